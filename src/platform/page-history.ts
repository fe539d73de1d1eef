import { isDesktop } from './device-kind';
import { toWireAddress } from './page';
import { listen } from './signal';
import { getWindow } from './window';

/** The browser's list of pages, in the desktop view. A phone has none: there all of it does nothing. */
export interface PageHistory {
  push(state: Record<string, unknown>, address: string): void;
  replace(state: Record<string, unknown>, address: string): void;
  /** The person went back or forward to an entry; its state comes along, if it has one. */
  onPop(listener: (state: Record<string, unknown> | null) => void): () => void;
}

export const pageHistory: PageHistory = {
  push: (state, address) => getHistory()?.pushState(state, '', inSameView(address)),
  replace: (state, address) => getHistory()?.replaceState(state, '', inSameView(address)),
  onPop: (listener) =>
    listen(isDesktop() ? getWindow() : undefined, 'popstate', (event) =>
      listener((event as PopStateEvent).state),
    ),
};

const getHistory = () => (isDesktop() ? getWindow()?.history : undefined);

/** A reload starts from this address and must find the desktop view in it. */
function inSameView(address: string): URL {
  const url = new URL(toWireAddress(address), window.location.href);
  url.searchParams.set('view', 'desktop');
  return url;
}
