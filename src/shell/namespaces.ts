/*
 * Waits for two loads, the second obtained from the first, and joins their result with the shell's
 * own parts in one global object.
 */
import { importPages } from '@/app';
import { Application } from './application';
import { initializeAnalyticsIntegration } from './concerns/analytics-identity';
import { loginResponseHandler, restoreSavedSession } from './concerns/login-response';
import { SystemAnnouncements } from './concerns/system-alerts';
import { ConfigManager } from './config';

/** Puts the application's parts under the global `Rareze` for developers. They are loaded only then. */
export async function showNamespaces(): Promise<void> {
  const { importNamespaces } = await importPages();
  const { namespaces } = await importNamespaces();
  // Later members win over the spread ones, so `Mixins` is spread again to keep its other entries.
  const Rareze = {
    ...namespaces,
    APIUtils: { loginResponseHandler, restoreSavedSession, initializeAnalyticsIntegration },
    Application,
    ConfigManager,
    Mixins: { ...namespaces.Mixins, SystemAlerts: SystemAnnouncements },
  };
  // Reached only after both loads; a failed one rejects and leaves the global untouched.
  Object.assign(globalThis, { Rareze });
}
