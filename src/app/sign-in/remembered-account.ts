import { storage } from '../../platform';

export const REMEMBER_ACCOUNT_STORAGE_KEY = '_rarezeRememberAccount';

/** What a device knows of the account that signed in last. Signing out leaves it there. */
export interface RememberedAccount {
  email?: string;
  /** Milliseconds since the epoch. */
  logoutTime?: number;
  biometricsEnabled?: boolean;
  [name: string]: unknown;
}

/** Stores the record; passwords never get into it. */
export async function saveAuthParams({
  password: _password,
  password_confirmation: _confirmation,
  ...record
}: RememberedAccount = {}): Promise<void> {
  await storage.setValue(REMEMBER_ACCOUNT_STORAGE_KEY, record);
}

export const resetAuthParams = () => saveAuthParams();

export const loadAuthParams = async (): Promise<RememberedAccount> =>
  (await storage.getValue<RememberedAccount>(REMEMBER_ACCOUNT_STORAGE_KEY)) ?? {};

export const updateAuthParams = async (changes: RememberedAccount): Promise<void> =>
  saveAuthParams({ ...(await loadAuthParams()), ...changes });
