import { version } from '../../package.json';
import { getUserAgent } from './device-kind';
import { kept } from './kept';
import { testDevice } from './test-device';
import { getWindow } from './window';

/** What a test may say about the device. */
export interface DeviceFacts {
  view: 'phone' | 'desktop';
  isiPad: boolean;
  userAgent: string;
  language: string;
  timeZone: string;
  uniqueID: string;
  version: string;
  buildNumber: string;
  model: string;
}

export interface Device {
  /** The same for as long as the application stays installed; signing out doesn't change it. */
  getUniqueID(): Promise<string>;
  /** Of the installed application, such as "2.0.0". */
  getVersion(): string;
  getBuildNumber(): string;
  /** "Android", "Linux" … */
  getSystemName(): Promise<string>;
  getSystemVersion(): Promise<string>;
  getModel(): Promise<string>;
  getUserAgent(): string;
  /** Such as "America/Phoenix". */
  getTimeZone(): string;
}

export const device: Device = {
  getUniqueID,
  getVersion: () => testDevice.device.version ?? version,
  getBuildNumber: () => testDevice.device.buildNumber ?? buildNumberOf(version),
  getSystemName: async () => (await getHints()).platform,
  getSystemVersion: async () => (await getHints()).platformVersion,
  getModel: async () => testDevice.device.model ?? (await getHints()).model,
  getUserAgent,
  getTimeZone: () => testDevice.device.timeZone ?? Intl.DateTimeFormat().resolvedOptions().timeZone,
};

/** The device's language, such as "en-US". */
export const getDeviceLanguage = () =>
  testDevice.device.language ?? getWindow()?.navigator.language ?? 'en-US';

let uniqueID: Promise<string> | undefined;

async function getUniqueID(): Promise<string> {
  if (testDevice.device.uniqueID) return testDevice.device.uniqueID;
  uniqueID ??= loadUniqueID();
  try {
    return await uniqueID;
  } catch (error) {
    uniqueID = undefined;
    throw error;
  }
}

/** A damaged database may never answer. */
const PATIENCE_MS = 5000;

/** A full device or a damaged database must not keep anybody out: the next start has another id. */
async function loadUniqueID(): Promise<string> {
  const id = crypto.randomUUID();
  const keep = async () => {
    const known = await kept.get<string>('deviceID');
    if (!known) await kept.set('deviceID', id);
    return known || id;
  };
  const patience = new Promise<string>((resolve) => setTimeout(resolve, PATIENCE_MS, id));
  return Promise.race([keep(), patience]).catch(() => id);
}

/** 2.13.4 is build 21304: grows with each version. */
const buildNumberOf = (text: string) =>
  String(text.split('.').reduce((sum, part) => sum * 100 + Number.parseInt(part, 10), 0));

interface Hints {
  platform: string;
  platformVersion: string;
  model: string;
}

interface HintingNavigator {
  userAgentData?: { getHighEntropyValues(names: string[]): Promise<Hints> };
}

/** Chromium tells the model only when asked; other engines have it, if at all, in the user agent. */
async function getHints(): Promise<Hints> {
  const hints = (getWindow()?.navigator as HintingNavigator | undefined)?.userAgentData;
  if (hints && !testDevice.device.userAgent) {
    return hints.getHighEntropyValues(['platform', 'platformVersion', 'model']);
  }
  const [, system = ''] = /\(([^)]*)\)/.exec(getUserAgent()) ?? [];
  const [, platformVersion = '', model = ''] = /Android ([\d.]+)(?:; ([^;)]+))?/.exec(system) ?? [];
  return { platform: platformVersion ? 'Android' : (system.split(';')[0] ?? ''), platformVersion, model };
}
