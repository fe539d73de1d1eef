import { device } from './device';
import { http } from './http';
import { getPageHost, restartPage } from './page';
import { storage } from './storage';

/** "installed": the application restarts with the new package. */
export type UpdateStatus = 'checking' | 'downloading' | 'installing' | 'upToDate' | 'installed' | 'error';

export interface UpdateService {
  /** Looks for a newer package of the application's logic and installs it at once. Never rejects. */
  sync(options: { deploymentKey?: string }, onStatus: (status: UpdateStatus) => void): Promise<void>;
}

interface UpdateAnswer {
  is_available?: boolean;
  package_hash?: string;
  download_url?: string;
}

/** The start of the application waits for the check, so a silent server must not hold it up. */
const PATIENCE = 5_000;
const INSTALLED_PACKAGE = 'installedPackage';

export const updates: UpdateService = {
  async sync({ deploymentKey = '' }, onStatus) {
    try {
      onStatus('checking');
      const installed = (await storage.getItem(INSTALLED_PACKAGE)) ?? '';
      const { is_available, package_hash, download_url } = await checkForUpdate(deploymentKey, installed);
      // A server that offers the same package for ever would restart the application for ever.
      if (is_available === false || (package_hash && package_hash === installed)) {
        onStatus('upToDate');
        return;
      }
      if (!is_available || !package_hash || !download_url) throw new Error('The answer is not an update.');
      onStatus('downloading');
      // Loads the package anew into the browser's cache, from which the application restarts.
      const response = await http.fetch(download_url, { cache: 'reload' });
      if (!response.ok) throw new Error(`The package could not be loaded (${response.status}).`);
      await response.arrayBuffer();
      onStatus('installing');
      await storage.setItem(INSTALLED_PACKAGE, package_hash);
      onStatus('installed');
      restartPage();
    } catch (error) {
      console.warn('The check for an update failed:', error);
      onStatus('error');
    }
  },
};

async function checkForUpdate(deploymentKey: string, installed: string): Promise<UpdateAnswer> {
  const query = new URLSearchParams({
    deployment_key: deploymentKey,
    app_version: device.getVersion(),
    package_hash: installed,
  });
  const address = `https://${getPageHost()}/ota/update_check?${query}`;
  const response = await http.fetch(address, { cache: 'no-store', timeout: PATIENCE });
  if (!response.ok) throw new Error(`The update service answered ${response.status}.`);
  return response.json();
}
