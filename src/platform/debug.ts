import { getStartAddress, isLoopbackPage } from './page';
import { protectedStorage, storage } from './storage';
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

/** The developer session as it was saved, or nothing. */
export const getDebugData = () => protectedStorage.getValue<Record<string, unknown>>(DEVELOPER_SESSION);

export const saveDebugData = (record: Record<string, unknown>) =>
  protectedStorage.setValue(DEVELOPER_SESSION, record);
