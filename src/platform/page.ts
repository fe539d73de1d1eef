import { listen } from './signal';
import { heldByTest, testDevice } from './test-device';
import { getWindow } from './window';

let startAddress: string | undefined;

/** The address with which the application was started. The address bar may show another one since. */
export function getStartAddress(): string {
  if (testDevice.address !== undefined) return testDevice.address;
  startAddress ??= getWindow()?.location.href;
  return startAddress ?? '';
}

function getPage(): URL | undefined {
  const address = testDevice.address ?? getWindow()?.location.href;
  return address && URL.canParse(address) ? new URL(address) : undefined;
}

/** The page's own host with its port, such as "patient.localhost:8080"; empty in plain Node. */
export const getPageHost = () => getPage()?.host ?? '';

const LOOPBACK = /^(localhost|.+\.localhost|127(\.\d+){3}|\[::1\])$/i;

export const isLoopbackPage = () => LOOPBACK.test(getPage()?.hostname ?? '');

/**
 * Code above the platform says https and wss everywhere. On a developer's own machine the page comes without
 * a certificate: there, addresses of the page's own host take the page's scheme and port on their way out.
 */
export function toWireAddress(address: string): string {
  const page = getPage();
  const [, scheme = '', host = '', rest = ''] = /^(https|wss):\/\/([^/?#]*)(.*)$/is.exec(address) ?? [];
  if (page?.protocol !== 'http:' || !LOOPBACK.test(page.hostname)) return address;
  if (![page.host, page.hostname].includes(host.toLowerCase())) return address;
  return `${scheme.toLowerCase() === 'wss' ? 'ws' : 'http'}://${page.host}${rest}`;
}

/** The way back of `toWireAddress`. */
export function fromWireAddress(address: string): string {
  const page = getPage();
  const own = page?.protocol === 'http:' && LOOPBACK.test(page.hostname) && `${page.origin}/`;
  return own && `${address}/`.startsWith(own) ? address.replace(/^http:/, 'https:') : address;
}

/** The address that the browser shows, as the application writes it. */
export const getPageAddress = () => fromWireAddress(getPage()?.href ?? '');

export function setPageTitle(title: string): void {
  const page = getWindow();
  if (page) page.document.title = title;
}

/** Tells the browser in which language to read the page out, and whether to offer a translation. */
export function setPageLanguage(language: string): void {
  const page = getWindow();
  if (page) page.document.documentElement.lang = language;
}

/** Shows another picture in the browser's tab, where the page has one. */
export function setPageIcon(uri: string): void {
  getWindow()?.document.getElementById('favicon')?.setAttribute('href', uri);
}

/** Leaves the page for another address; only in a browser build, where pages have addresses. */
export function navigatePage(address: string): void {
  const page = getWindow();
  const target = page && new URL(toWireAddress(address), page.location.href);
  if (!target || !/^https?:$/.test(target.protocol)) throw new Error(`Not an address of a page: ${address}`);
  if (!heldByTest({ kind: 'open', url: fromWireAddress(target.href) })) page.location.assign(target);
}

/**
 * Posts the fields to an address, whose answer opens in a new window that knows nothing of this one.
 * False when the browser refuses the window; nothing has been sent then.
 */
export function postToNewWindow(address: string, fields: Readonly<Record<string, string>>): boolean {
  if (!/^https?:\/\//i.test(address)) throw new Error(`Not an address of a page: ${address}`);
  // The window is opened first, since a form that opens its own never learns of a refusal.
  const opened = getWindow()?.open('', '_blank');
  if (!opened) return false;
  opened.opener = null;
  // A new window starts with a copy of this one's session storage.
  opened.sessionStorage.clear();
  const { document } = opened;
  const form = Object.assign(document.createElement('form'), {
    method: 'POST',
    action: toWireAddress(address),
  });
  for (const [name, value] of Object.entries(fields))
    form.append(Object.assign(document.createElement('input'), { type: 'hidden', name, value }));
  document.body.append(form);
  form.submit();
  return true;
}

/** The page is being closed or left. Answers the function that ends the listening. */
export const onPageHide = (listener: () => void) => listen(getWindow(), 'pagehide', listener);

/** Starts the application afresh. */
export function restartPage(): void {
  if (!heldByTest({ kind: 'restart' })) getWindow()?.location.reload();
}
