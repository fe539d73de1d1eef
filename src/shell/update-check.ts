import { storage, type UpdateStatus, updates } from '../platform';
import { ConfigManager } from './config';

type Listener = (status: UpdateStatus) => void;

const seen: UpdateStatus[] = [];
let listener: Listener | undefined;

/** Asks for a newer version of the application, while the present one is still loading. */
export async function beginUpdateCheck(): Promise<void> {
  const environment = await storage.getItem('_rarezeEnvironmentOverride', 'session').catch(() => undefined);
  const { codePush } = new ConfigManager(environment).getConfig();
  await updates.sync(codePush?.android ?? {}, (status) => {
    if (listener) listener(status);
    else seen.push(status);
  });
}

/** Tells how far the check is, from its beginning on. */
export function followUpdateCheck(follow: Listener): void {
  listener = follow;
  for (const status of seen.splice(0)) follow(status);
}
