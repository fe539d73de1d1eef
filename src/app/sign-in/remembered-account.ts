import { storage } from '@/platform';
import { oneAtATime } from '@/utils';
import { deleteKeys } from './biometric-keys';

export const REMEMBER_ACCOUNT_STORAGE_KEY = '_rarezeRememberAccount';

/** What a device knows of the account that signed in last. Signing out leaves it there. */
export interface RememberedAccount {
  email?: string;
  rememberMe?: boolean;
  biometricsEnabled?: boolean;
  /** The service's id of this device's key. */
  uid?: string | null;
  /** The id of the user whom the key signs in; missing for a key that the web UI has made. */
  uidOwner?: number | null;
  /** Identifies the set of fingers and faces that the device knew when the key was made. */
  domainState?: string | null;
  /** The text that the device signs for the next sign-in. */
  challenge?: string;
  /** The challenge for a browser's own credentials. */
  options?: unknown;
  /** Milliseconds since the epoch. */
  logoutTime?: number;
  [name: string]: unknown;
}

/** Changes run one after another, since each reads and writes the whole record. */
const inTurn = oneAtATime();

// A device whose storage fails must not keep anybody out.

/** Also removes the passwords from the given record. */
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

/** Remembers the values of a sign-in form, but the address only if its owner wants that. */
export const rememberForm = ({ email, rememberMe, ...form }: RememberedAccount) =>
  updateAuthParams({ ...form, rememberMe, email: rememberMe ? String(email ?? '') : undefined });

/** Puts a changed address into the sign-in form, too. */
export const changeRememberedEmail = (from: string | null | undefined, to: string) =>
  inTurn(async () => {
    const record = await read();
    if (record.email && record.email.toLowerCase() === from?.toLowerCase())
      await write({ ...record, email: to });
  });

/** Removes a key that another user has made on this device: it would sign in that user when the new one turns it on. */
export async function forgetKeyOfOthers(userID: number, withPassword: boolean): Promise<void> {
  const { uid, uidOwner } = await loadAuthParams();
  if (uidOwner ? uidOwner === userID : !withPassword) return;
  await updateAuthParams({ biometricsEnabled: false, uid: null, uidOwner: null, domainState: null });
  if (uid) await deleteKeys();
}
