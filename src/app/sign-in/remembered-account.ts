import { storage } from '@/platform';
import { oneAtATime } from '@/utils';
import { deleteKeys } from './biometric-keys';

export const REMEMBER_ACCOUNT_STORAGE_KEY = '_rarezeRememberAccount';

/** What a device knows of the account that signed in last. Signing out leaves it there. */
export interface RememberedAccount {
  email?: string;
  rememberMe?: boolean;
  biometricsEnabled?: boolean;
  /** Under which the service knows this device's key. */
  uid?: string | null;
  /** Whom that key signs in. The web UI, which makes keys of its own, doesn't say it. */
  uidOwner?: number | null;
  /** Tells which fingers and faces the device knew when the key was made. */
  domainState?: string | null;
  /** What the device has to sign for the next sign-in. */
  challenge?: string;
  /** The same for a browser's own credentials. */
  options?: unknown;
  /** Milliseconds since the epoch. */
  logoutTime?: number;
  [name: string]: unknown;
}

/** Each reads the whole record and writes it whole. */
const inTurn = oneAtATime();

// A device whose storage fails must not keep anybody out.

/** Takes the passwords out of the record itself, too. */
async function write(record: RememberedAccount): Promise<void> {
  delete record['password'];
  delete record['password_confirmation'];
  await storage
    .setValue(REMEMBER_ACCOUNT_STORAGE_KEY, record)
    .catch((error) => console.error('The account could not be remembered:', error));
}

async function read(): Promise<RememberedAccount> {
  const stored = storage.getValue<RememberedAccount>(REMEMBER_ACCOUNT_STORAGE_KEY);
  const record = (await stored.catch(() => undefined)) ?? {};
  await write(record);
  return record;
}

export const saveAuthParams = (record: RememberedAccount = {}) => inTurn(() => write(record));
export const loadAuthParams = () => inTurn(read);
export const updateAuthParams = (changes: RememberedAccount) =>
  inTurn(async () => write({ ...(await read()), ...changes }));

/** What a sign-in form held. An address stays on the device only if its owner wants that. */
export const rememberForm = ({ email, rememberMe, ...form }: RememberedAccount) =>
  updateAuthParams({ ...form, rememberMe, email: rememberMe ? String(email ?? '') : undefined });

/** Who changes their address signs in with the new one. */
export const changeRememberedEmail = (from: string | null | undefined, to: string) =>
  inTurn(async () => {
    const record = await read();
    if (record.email && record.email.toLowerCase() === from?.toLowerCase())
      await write({ ...record, email: to });
  });

/**
 * Whoever signs in must not find the key that somebody else has made on this device: it would open that one's account
 * when they turn it on.
 */
export async function forgetKeyOfOthers(userID: number, withPassword: boolean): Promise<void> {
  const { uid, uidOwner } = await loadAuthParams();
  if (uidOwner ? uidOwner === userID : !withPassword) return;
  await updateAuthParams({ biometricsEnabled: false, uid: null, uidOwner: null, domainState: null });
  if (uid) await deleteKeys();
}
