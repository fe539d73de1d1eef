import { isTestModeHidden, storage } from '@/platform';
import type { Store } from '@/store';
import { toQueryString } from '@/utils';

export type WebUIParameters = Record<string, unknown>;

/** The address of a page of the web UI, with what signs the person in there. */
export async function buildWebUIAddress(
  host: string,
  path: string,
  { practice, ...parameters }: WebUIParameters,
  store: Store | undefined,
): Promise<string> {
  const state = store?.getState();
  const userID = state && store?.selectors.getCurrentUserID(state);
  const masterUser = state && store?.selectors.getMasterUser(state);
  const query = {
    auth_token: masterUser?.secure_authentication_token ?? '',
    ...(userID ? { selectedUserId: userID } : { practice }),
    _rarezeTestModeHidden: await isTestModeHidden(),
    ...parameters,
  };
  return `https://${host}/ui/${path}${toQueryString(query)}`;
}

/**
 * Kept for this window's way back: in another one, the person may act for another child. Credentials of a sign-in
 * that waits are never written down.
 */
export async function saveSession(store: Store): Promise<void> {
  const { data, ui } = store.getState();
  const { currentUserAuthData, resetPasswordToken, ...session } = data.session;
  const { isLocationSelected } = ui;
  await storage.setValue('_rarezeSession', { ...session, isLocationSelected }, 'window');
}
