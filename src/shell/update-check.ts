import { storage, type UpdateStatus, updates } from '@/platform';
// Not the whole configuration: this is part of the first script.
import { BuildInfo } from './config/build-info';
import { findEnvironment } from './config/environments';

type Listener = (status: UpdateStatus) => void;

const seen: UpdateStatus[] = [];
let listener: Listener | undefined;

/** Asks for a newer version of the application, while the present one is still loading. */
export async function checkForUpdates(): Promise<void> {
  const environment = await storage.getItem('_rarezeEnvironmentOverride', 'session').catch(() => undefined);
  const config = findEnvironment(environment || BuildInfo.deploymentConfig);
  await updates.sync(config?.codePush.android ?? {}, (status) => {
    if (listener) listener(status);
    else seen.push(status);
  });
}

/** Tells how far the check is, from its beginning on. */
export function followUpdateCheck(follow: Listener): void {
  listener = follow;
  for (const status of seen.splice(0)) follow(status);
}
