import { fromWireAddress, toWireAddress } from './page';
import { getWindow } from './window';

export interface WindowWatcher {
  /** A page of the application's own origin has loaded. Other pages are hidden from the application. */
  onOwnPage(page: { url: string; text: string }): void;
  /** By the person, not by `close`. */
  onClosed?(): void;
}

export interface OwnWindow {
  close(): void;
}

/** Milliseconds between looks at the window's address, since no event tells that it has changed. */
const LOOK_INTERVAL = 100;

/** Opens a page in a window with an address bar. Nothing when the browser refuses, as it does without a press. */
export function openOwnWindow(address: string, watcher: WindowWatcher): OwnWindow | undefined {
  const target = toWireAddress(address);
  if (!/^https?:\/\//i.test(target)) return undefined;
  const opened = getWindow()?.open('', '_blank', 'popup,width=480,height=680');
  if (!opened) return undefined;
  // The pages that come in the window must not lead the application's page elsewhere.
  opened.opener = null;
  opened.location.href = target;

  let told: Document | undefined;
  const timer = setInterval(() => {
    if (opened.closed) {
      clearInterval(timer);
      watcher.onClosed?.();
      return;
    }
    const page = ownPageIn(opened);
    if (!page || page === told || page.readyState === 'loading') return;
    told = page;
    watcher.onOwnPage({ url: fromWireAddress(page.URL), text: page.body?.textContent ?? '' });
  }, LOOK_INTERVAL);

  return {
    close() {
      clearInterval(timer);
      opened.close();
    },
  };
}

function ownPageIn(opened: Window): Document | undefined {
  try {
    return opened.document.URL === 'about:blank' ? undefined : opened.document;
  } catch {
    return undefined;
  }
}
