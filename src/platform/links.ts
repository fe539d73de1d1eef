import { isDesktop } from './device-kind';
import { fromWireAddress, getStartAddress, toWireAddress } from './page';
import { toDialledNumber } from './phone-number';
import { createSignal } from './signal';
import { storage } from './storage';
import { heldByTest } from './test-device';
import { keepPage } from './unload';
import { getWindow } from './window';

export interface Links {
  /** The link that started the application, if one did. */
  getInitialURL(): Promise<string | undefined>;
  /** The application was loaded anew where it was: the address is the one that it had written itself. */
  isReload(): boolean;
  /**
   * A phone's address names no page, so a reload leads home. With this it follows that link instead, until the
   * answered function is called.
   */
  holdURL(url: string): () => void;
  /** The link that started the application has served: a reload leads home, and not to it once more. */
  forgetURL(): void;
  /** Links that arrive while the application runs. Answers the function that ends the listening. */
  onURL(listener: (event: { url: string }) => void): () => void;
  /** Hands an address to the browser, the mail program, the dialler … Rejects when nothing opens. */
  openURL(url: string): Promise<void>;
  /** Opens the dialler, which asks before it calls. */
  callNumber(phone: string): Promise<void>;
}

export const links: Links = {
  getInitialURL() {
    initialURL ??= readInitialURL();
    return initialURL;
  },
  isReload: () => isReload,
  holdURL(url) {
    storage.setItem(HELD_URL, url, 'window').catch(() => undefined);
    return () => void releaseURL(url).catch(() => undefined);
  },
  forgetURL() {
    const page = getWindow();
    if (!page || !linkOf(page.location.href)) return;
    const kept = new URLSearchParams(page.location.search);
    for (const name of [...kept.keys()]) if (name !== 'view' && name !== 'debug') kept.delete(name);
    page.history.replaceState(page.history.state, '', kept.size > 0 ? `/?${kept}` : '/');
  },
  onURL: (listener) => arrivals.add(listener),
  async openURL(given) {
    // Practices write addresses as they are spoken.
    const url = given.trim().replace(/^www\./i, 'https://$&');
    const [, scheme = ''] = /^([a-z][a-z0-9+.-]*):/i.exec(url) ?? [];
    // Never "javascript:" or "data:": addresses come from records and web pages.
    if (!OPENABLE.includes(scheme.toLowerCase()))
      throw new Error(`This kind of link can't be opened: ${scheme}`);
    if (!heldByTest({ kind: 'open', url })) open(toWireAddress(url), /^https?$/i.test(scheme));
  },
  callNumber: (phone) => links.openURL(`tel:${toDialledNumber(phone)}`),
};

const OPENABLE = ['http', 'https', 'mailto', 'tel', 'sms', 'geo', 'market'];

const HELD_URL = '_rarezeHeldURL';

let initialURL: Promise<string | undefined> | undefined;

/** An address that was opened afresh has no state in the history. */
const isReload = Boolean(getWindow()?.history.state);

/** For tests: the application started with that link; undefined: with what its address says. */
export const setInitialURL = (url: string | undefined) => {
  initialURL = url === undefined ? undefined : Promise.resolve(url);
};

export const arriveAtURL = (url: string) => arrivals.emit({ url });

interface LaunchingWindow {
  launchQueue?: { setConsumer(consumer: (launch: { targetURL?: string }) => void): void };
}

/** An installed application is told of a link when it runs already. */
const arrivals = createSignal<{ url: string }>((emit) => {
  const queue = (getWindow() as LaunchingWindow | undefined)?.launchQueue;
  // The start itself is told, too. Later the same link may come again.
  let startAddress: string | undefined = getStartAddress();
  queue?.setConsumer(({ targetURL }) => {
    const isStart = targetURL === startAddress;
    startAddress = undefined;
    const url = targetURL && !isStart ? linkOf(targetURL) : undefined;
    if (url) emit({ url });
  });
  return () => queue?.setConsumer(() => {});
});

/**
 * A page's address is a link into the application when it has a path; `?link=` carries one with the
 * application's own scheme, which a browser can't open by itself.
 */
function linkOf(address: string): string | undefined {
  if (!URL.canParse(address)) return undefined;
  const { pathname, searchParams } = new URL(address);
  const isStartPage = pathname === '/' || pathname === '/index.html';
  return searchParams.get('link') ?? (isStartPage ? undefined : fromWireAddress(address));
}

/** Forgets the link, unless the next page has stored another one meanwhile. */
async function releaseURL(url: string): Promise<void> {
  if ((await storage.getItem(HELD_URL, 'window')) === url) await storage.removeItem(HELD_URL, 'window');
}

/** Parameters that serve once, by which a link signs in or sets a new password. */
const SECRET = /^(secure_?authentication|reset_?password)_?token$/i;

async function readInitialURL(): Promise<string | undefined> {
  const url = linkOf(getStartAddress());
  const page = getWindow();
  // A reload must not follow a link twice. In the desktop view the address also names the page that shows.
  if (url && !isDesktop()) links.forgetURL();
  else if (url && page) {
    const { search, pathname, hash } = page.location;
    const kept = new URLSearchParams(search);
    for (const name of [...kept.keys()]) if (name === 'link' || SECRET.test(name)) kept.delete(name);
    const query = kept.size > 0 ? `?${kept}` : '';
    page.history.replaceState(page.history.state, '', pathname + query + hash);
  }
  const held = await storage.getItem(HELD_URL, 'window').catch(() => undefined);
  if (held) await releaseURL(held);
  return url ?? held;
}

function open(address: string, isPage: boolean): void {
  if (isPage) {
    const opened = window.open(address, '_blank');
    if (!opened)
      throw Object.assign(new Error('The browser did not let the application open a window.'), {
        error_codes: 'window-refused',
      });
    opened.opener = null;
    return;
  }
  const anchor = document.createElement('a');
  anchor.href = address;
  keepPage(() => anchor.click());
}
