import { HELD_ROUTE } from '@/navigation';
import { removeSavedFiles, type StorageChange, storage } from '@/platform';
import { withTimeLimit } from '@/utils';
import { LANGUAGE_CONFIRMED } from './concerns/language-choice';
import { SAVED_SESSION, SESSION_SCOPES, UNSAVED_FILTER_VIEW } from './concerns/login-response';

/** Set while the service hasn't heard of a sign-out: its cookie would still let the last person in. */
const SIGN_OUT_OWED = '_rarezeSignOutOwed';
/** How long a person waits for a service that doesn't answer. */
const SIGN_OUT_LIMIT_MS = 4000;

/** A device whose storage fails must not keep a session from ending. */
const quietly = (step: Promise<unknown>) =>
  step.catch((error) => console.error('A part of the session could not be cleared: ', error));

/** Takes away what a session has noted on the device or downloaded to it, whichever way the session ends. */
export async function clearSessionNotes(): Promise<void> {
  removeSavedFiles();
  const keys = [
    ...[SESSION_SCOPES, LANGUAGE_CONFIRMED, UNSAVED_FILTER_VIEW, HELD_ROUTE],
    '_rarezeTestModeHidden',
  ];
  for (const key of keys) await quietly(storage.removeItem(key, 'session'));
  for (const key of [SAVED_SESSION, HELD_ROUTE]) await quietly(storage.removeItem(key, 'window'));
}

/** Rejects when the service doesn't take it in time; the sign-out is then owed. */
export async function signOutAtService(call: () => PromiseLike<unknown> | undefined): Promise<void> {
  console.log('AUTO-LOGOUT: logout endpoint call');
  await quietly(storage.setItem(SIGN_OUT_OWED, 'true'));
  try {
    await withTimeLimit(call(), SIGN_OUT_LIMIT_MS);
    console.log('AUTO-LOGOUT: logout endpoint success');
  } catch (error) {
    console.log('AUTO-LOGOUT: logout endpoint error', error);
    throw error;
  }
  await forgiveSignOut();
}

export const isSignOutOwed = async () =>
  (await storage.getItem(SIGN_OUT_OWED).catch(() => undefined)) === 'true';

/** The service knows, or its cookie is another session's now. */
export const forgiveSignOut = () => quietly(storage.removeItem(SIGN_OUT_OWED));

/** True for the change by which another window tells of a sign-out, which may have been another person's. */
export const isSignOut = ({ key, newValue }: StorageChange) => key === SIGN_OUT_OWED && newValue === null;

/**
 * Noted while the page loads anew after a session that has ended by itself, so that it can say so. The message has this
 * id, too: the next sign-in takes it away.
 */
export const SESSION_ENDED = '_rarezeSessionEnded';
