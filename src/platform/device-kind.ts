import { getStartAddress } from './page';
import { testDevice } from './test-device';
import { getWindow } from './window';

export interface BrowserDetails {
  type: 'browser' | 'bot';
  /** "chrome", "edge", "firefox", "safari", "opera", "samsung". */
  name: string;
  versionParsed: number;
  /** "android", "ios", "macos", "windows", "chromeos" or "linux". */
  os: string;
}

let start = { address: '', isDesktop: false };

/** The application runs as on a phone unless it was started with `?view=desktop`. */
export function isDesktop(): boolean {
  if (testDevice.device.view) return testDevice.device.view === 'desktop';
  const address = getStartAddress();
  // Every component asks each time it is drawn.
  if (address !== start.address) {
    const [, query = ''] = address.split('#')[0]!.split('?');
    start = { address, isDesktop: new URLSearchParams(query).get('view') === 'desktop' };
  }
  return start.isDesktop;
}

export function getPlatformName() {
  if (!isDesktop()) return 'android';
  return isMobileBrowser() ? 'mobile_browser' : 'desktop';
}

export const isAndroid = () => !isDesktop() || getBrowserDetails()?.os === 'android';

/** A phone or tablet. A large tablet asks for pages as a computer does, but has no mouse. */
export const isHandheld = () =>
  /^(android|ios)$/.test(getBrowserDetails()?.os ?? '') ||
  Boolean(getWindow()?.matchMedia?.('(pointer: coarse)').matches);

/** Its browser gives itself out for a Mac's, which has no touch screen. */
export const isiPad = () =>
  testDevice.device.isiPad ??
  (/iPad|Macintosh/.test(getUserAgent()) && (getWindow()?.navigator.maxTouchPoints ?? 0) > 1);

// The phone application is no browser, though a browser engine runs it: the next four are about visitors who
// come with a phone's browser to the desktop view.
export const isMobileBrowser = () => isDesktop() && /^(android|ios)$/.test(getBrowserDetails()?.os ?? '');

export const isMobileSafari = () => isMobileBrowser() && getBrowserDetails()?.name === 'safari';

export const isAndroidChrome = () => {
  const browser = getBrowserDetails();
  return isMobileBrowser() && browser?.os === 'android' && browser.name === 'chrome';
};

const PLATFORM_BITS = { desktop: 1, mobileBrowser: 2, android: 4 };

/** The bit of the running platform in a practice's `disallow_patient_enrollment`. */
export function getPlatformBitmask(): number {
  if (!isDesktop()) return PLATFORM_BITS.android;
  return isMobileBrowser() ? PLATFORM_BITS.mobileBrowser : PLATFORM_BITS.desktop;
}

/** Reads the user agent; nothing when there is none or it is unknown. */
export function getBrowserDetails(): BrowserDetails | undefined {
  const agent = getUserAgent();
  const [name, pattern] = BROWSERS.find(([, candidate]) => candidate.test(agent)) ?? [];
  if (!name || !pattern) return undefined;
  return {
    type: /bot\b|crawler|spider/i.test(agent) ? 'bot' : 'browser',
    name,
    versionParsed: Number.parseFloat(pattern.exec(agent)![1]!),
    os: SYSTEMS.find(([, candidate]) => candidate.test(agent))?.[0] ?? '',
  };
}

export const getUserAgent = () => testDevice.device.userAgent ?? getWindow()?.navigator.userAgent ?? '';

// The order matters: most browsers also name those they want to be taken for.
const BROWSERS: [string, RegExp][] = [
  ['edge', /Edg(?:e|A|iOS)?\/([\d.]+)/],
  ['opera', /OPR\/([\d.]+)/],
  ['samsung', /SamsungBrowser\/([\d.]+)/],
  ['firefox', /(?:Firefox|FxiOS)\/([\d.]+)/],
  ['chrome', /(?:Chrome|Chromium|CriOS)\/([\d.]+)/],
  ['safari', /Version\/([\d.]+).*Safari\//],
];

const SYSTEMS: [string, RegExp][] = [
  ['android', /Android/],
  ['ios', /iPhone|iPad|iPod/],
  ['macos', /Macintosh/],
  ['windows', /Windows/],
  ['chromeos', /CrOS/],
  ['linux', /Linux/],
];
