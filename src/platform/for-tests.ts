import { setAppState } from './app-state';
import { pressBack } from './back-button';
import { http } from './http';
import { setKeyboardHeight } from './keyboard';
import { arriveAtURL, setInitialURL } from './links';
import { setNetwork } from './network';
import { resetTestDevice, type TestDevice, testDevice } from './test-device';
import { getWindow } from './window';

/**
 * The device in the hands of a test. What isn't set stays real; what would leave the application (windows, calls,
 * sounds, a restart) is noted in `acts` and not done, from the first `use` on.
 *
 * A unit test imports it. In a page it is `window.platformForTests`, there only in the build for tests, and
 * only when the test set `window.startedForTests = true` before the page's own scripts.
 */
export const platformForTests = {
  /** Puts facts, answers and records in the place of the device's own. */
  use(changes: Partial<Omit<TestDevice, 'active' | 'acts' | 'network'>> = {}): void {
    Object.assign(testDevice, changes, { active: true });
  },
  /** Everything as the device has it again. */
  reset(): void {
    resetTestDevice();
    setAppState(undefined);
    setInitialURL(undefined);
    http.setFetch(undefined);
  },
  get acts() {
    return testDevice.acts;
  },
  get clipboard() {
    return testDevice.clipboard;
  },
  pressBack,
  showKeyboard: (height = 300) => setKeyboardHeight(height),
  hideKeyboard: () => setKeyboardHeight(0),
  setAppState,
  setNetwork,
  goOffline: () => setNetwork({ isConnected: false, type: 'none' }),
  setInitialURL,
  openLink: arriveAtURL,
  setFetch: http.setFetch,
};

interface TestedWindow {
  startedForTests?: boolean;
  platformForTests?: typeof platformForTests;
}

const page = getWindow() as (Window & TestedWindow) | undefined;
if (page?.startedForTests === true) {
  page.platformForTests = platformForTests;
  platformForTests.use();
}
