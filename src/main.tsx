// Before all that relies on it.
import './shell/older-browsers';
import { device, http, isInsideWebView, restartPage, showInPhoneFrame } from '@/platform';
// For its effect: it puts the device into a test's hands. The build that users get has an empty module here.
import '@/platform/for-tests';
import { silenceConsole } from './shell/console/app-console';
import { checkForUpdates } from './shell/update-check';

const RETRY_MS = 3000;

async function start() {
  // The start waits for both, and both can be under way while its scripts load. It asks for the id itself again.
  void checkForUpdates();
  device.getUniqueID().catch(() => undefined);
  const [{ createRoot }, { AppRoot }] = await Promise.all([import('react-dom/client'), import('@/shell')]);
  createRoot(document.getElementById('root')!).render(<AppRoot />);
}

/** The connection broke while the application was loading. */
async function startAgain() {
  const answers = await http.fetch('/', { method: 'HEAD', cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  );
  if (answers) restartPage();
  else setTimeout(startAgain, RETRY_MS);
}

/** The page itself says so, in place of an application that works by halves. */
const isBrowserTooOld = !('structuredClone' in globalThis);

if (!isBrowserTooOld && !isInsideWebView() && !showInPhoneFrame()) {
  silenceConsole();
  start().catch((error) => {
    // Any other fault would be there again.
    if (!/import/i.test(String(error))) throw error;
    setTimeout(startAgain, RETRY_MS);
  });
}
