import { getStartAddress, isLoopbackPage } from './page';
import { storage } from './storage';
import { testDevice } from './test-device';

/** A debug build, or `?debug` in the address of a page on the developer's own machine. */
export function isDebugMode(): boolean {
  if (testDevice.debug !== undefined) return testDevice.debug;
  const { DEV, MODE, VITE_DEBUG } = import.meta.env ?? {};
  if ((DEV && MODE !== 'test') || VITE_DEBUG === 'true') return true;
  return isLoopbackPage() && /[?&]debug(?![^=&#])/.test(getStartAddress());
}

const TEST_MODE_HIDDEN = '_rarezeTestModeHidden';

/** Whether the person took the test-mode mark away in this session. */
export const isTestModeHidden = async () => (await storage.getItem(TEST_MODE_HIDDEN, 'session')) === 'true';

const DEVELOPER_SESSION = '_developerSession';

/** The developer session as it was saved, or nothing. It lasts until its window is closed. */
export const getDebugData = () => storage.getValue<Record<string, unknown>>(DEVELOPER_SESSION, 'window');

/**
 * A browser can't protect what it writes down, so the session's token and the records of its patients stay out: the
 * cookie signs in again after a reload, and the service has the records.
 */
export const saveDebugData = ({ sessionToken: _, data: __, ...record }: Record<string, unknown>) =>
  storage.setValue(DEVELOPER_SESSION, record, 'window');

export const removeDebugData = () => storage.removeItem(DEVELOPER_SESSION, 'window');
