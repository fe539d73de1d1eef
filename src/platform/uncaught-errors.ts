import { listen } from './signal';
import { getWindow } from './window';

/** Tells of errors that nothing has caught, also those of promises. Answers the function that ends the listening. */
export const onUncaughtError = (listener: (error: unknown) => void): (() => void) =>
  listen(getWindow(), 'error unhandledrejection', (event) => {
    const { error, message, reason } = event as Partial<ErrorEvent & PromiseRejectionEvent>;
    listener(error ?? reason ?? message);
  });
