import { API } from '@/api';
import {
  biometricKeysExist,
  createKeys,
  createSignature,
  deleteKeys,
  getBiometricSensor,
  passcodePrompt,
  simplePrompt,
} from '@/app/sign-in';
import { langTerm } from '@/language';
import {
  type DownloadOptions,
  device,
  downloadBinaryFile,
  getPlatformName,
  openFile,
  picturePicker,
  requestPermissions,
  showSystemAlert,
  storage,
} from '@/platform';
import type { ID } from '@/store';
import { encodeBase64, messageOf } from '@/utils';
import { ConfigManager } from '../config';
import { signOutAtService } from '../session-end';

/** A file of the document vault. */
export interface VaultAttachment {
  vaultHost: string;
  vaultToken: string;
  vaultId: ID;
  blob_id: ID;
  filename: string;
}

/** A command of the page to the device. Each command reads the members that it needs. */
export interface WebUIRequest {
  command: string;
  key: string;
  value: string;
  prompt: string;
  challenge: string;
  attachment: VaultAttachment;
  visitId: ID;
  token: string;
  media: string;
  userId: ID;
  creatorId?: ID;
}

/** At most one member; an empty reply says that the work is done. */
export interface WebUIReply {
  result?: unknown;
  /** A stored text that is no JSON. */
  item?: string;
  error?: string;
  cancelled?: true;
}

/** What the root component does for the page. */
export interface WebUIHost {
  getHost(): string;
  lockOrientation(kind: string): void;
  unlockOrientation(): void;
  logout(): Promise<void>;
}

type Command = (request: WebUIRequest, host: WebUIHost) => Promise<WebUIReply | undefined>;

const result = async (answer: unknown): Promise<WebUIReply> => ({ result: await answer });
const done = async (...work: unknown[]): Promise<WebUIReply> => {
  await Promise.all(work);
  return {};
};

/** Each answers what the page is told, or nothing when it is told nothing. */
export const commands: Readonly<Record<string, Command>> = {
  async openAppSettings() {
    // A browser opens no settings for a page, so the person is told where they are.
    showSystemAlert(langTerm('settings'), langTerm('open_app_settings'));
    return undefined;
  },
  async localStorageGetItem({ key }) {
    const item = await storage.getItem(key);
    try {
      return { result: JSON.parse(item || '{}') };
    } catch {
      return { item };
    }
  },
  localStorageSetItem: ({ key, value }) => done(storage.setItem(key, value)),
  localStorageRemoveItem: ({ key }) => done(storage.removeItem(key)),
  lockToPortrait: (_, host) => done(host.lockOrientation('portrait')),
  unlockAllOrientations: (_, host) => done(host.unlockOrientation()),
  logout: async (_, host) => done(await host.logout()),
  queryBiometricSensor: () => result(getBiometricSensor()),
  passcodePrompt: ({ prompt }) => result(passcodePrompt(prompt)),
  activateBiometricSensor: ({ prompt }) => result(simplePrompt(prompt)),
  createBiometricKeys: () => result(createKeys()),
  deleteBiometricKeys: () => result(deleteKeys()),
  getDeviceID: () => result(device.getUniqueID()),
  createSignature: ({ challenge, prompt }) => result(createSignature(challenge, prompt)),
  biometricKeysExist: async () => result({ success: await biometricKeysExist() }),
  getPlatform: () => result({ os: getPlatformName() }),
  downloadSummary: ({ visitId, token }, host) =>
    result(
      showDownload({
        uri: `https://${host.getHost()}/api/v2/visits/${encodeURIComponent(visitId)}/summary?disposition=inline`,
        fileName: `visit-summary-${visitId}.pdf`,
        contentType: 'application/pdf',
        extension: 'pdf',
        header: { 'Secure-Authentication-Token': token },
      }),
    ),
  downloadAttachment: async ({ attachment }) => done(await downloadAttachment(attachment)),
  uploadAvatar,
};

export function downloadAttachment({ vaultHost, vaultToken, vaultId, blob_id, filename }: VaultAttachment) {
  const token = encodeBase64(new TextEncoder().encode(vaultToken));
  return showDownload({
    uri: `${vaultHost}/v1/vaults/${encodeURIComponent(vaultId)}/blobs/${encodeURIComponent(blob_id)}`,
    fileName: filename,
    header: { authorization: `Basic ${token}` },
  });
}

async function showDownload(options: DownloadOptions) {
  const download = await downloadBinaryFile(options);
  openFile(download.data).catch((error) => console.error('The file could not be shown:', error));
  return download;
}

const PICKERS = {
  launchImageLibrary: 'photo',
  launchCamera: 'camera',
} as const;

async function uploadAvatar({ media, token, userId, creatorId }: WebUIRequest): Promise<WebUIReply> {
  const picker = media as keyof typeof PICKERS;
  if (!Object.hasOwn(PICKERS, picker)) return { error: `There is no picker "${media}"` };
  const permission = PICKERS[picker];
  if ((await requestPermissions(permission))[permission] !== 'authorized') {
    return { error: 'Permission denied' };
  }
  const picture = await picturePicker[picker]();
  if (picture.didCancel) return { cancelled: true };
  if (picture.error !== undefined) return { error: picture.error };
  try {
    const api = await startAPI();
    api.rarezeAPI.setAuthToken(token);
    const data = { ...picture, blob: picture.file };
    await api.rarezeAPI.uploadUserAvatar({ userID: userId, creatorID: creatorId, data });
    return { result: { success: true } };
  } catch (error) {
    return { error: messageOf(error) };
  }
}

/** The cookie of the web UI's session is hidden from scripts: only the service can end it. Never rejects. */
export async function signOutByCookie(): Promise<void> {
  await signOutAtService(async () => (await startAPI()).rarezeAPI.logout({})).catch(() => undefined);
}

/** A client for one call: while the web UI shows, the application's own is gone. */
async function startAPI(): Promise<API> {
  const configManager = new ConfigManager();
  const api = new API({
    getConfigManager: () => configManager,
    getStore: () => undefined,
    triggerAnalyticsEvent: () => undefined,
  });
  await api.start();
  return api;
}
