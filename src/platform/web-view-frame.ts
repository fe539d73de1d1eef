import { getWindow } from './window';

export const FRAME_NAME = 'rareze-web-view';

/** An application that finds itself in its own web view must not start: the link there is meant for the outer one. */
export const isInsideWebView = () => {
  const page = getWindow();
  return page !== undefined && page.parent !== page && page.name === FRAME_NAME;
};
