import { importPages } from '@/app';
import { Application } from './application';
import { initializeAnalyticsIntegration } from './concerns/analytics-identity';
import { loginResponseHandler, restoreSavedSession } from './concerns/login-response';
import { SystemAnnouncements } from './concerns/system-alerts';
import { ConfigManager } from './config';

/** Whoever develops the application finds its parts under the global `Rareze`. Nobody else has to load that. */
export async function showNamespaces(): Promise<void> {
  const { importNamespaces } = await importPages();
  const { namespaces } = await importNamespaces();
  const Rareze = {
    ...namespaces,
    APIUtils: { loginResponseHandler, restoreSavedSession, initializeAnalyticsIntegration },
    Application,
    ConfigManager,
    Mixins: { ...namespaces.Mixins, SystemAlerts: SystemAnnouncements },
  };
  Object.assign(globalThis, { Rareze });
}
