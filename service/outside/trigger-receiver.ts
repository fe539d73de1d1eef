import { OK, open, type Routes } from '../core/calls';
import { send } from '../outbox';

export const TRIGGER_PATH = '/records-system/visits';

/** A practice's own system, to which a trigger sends a visit's data. What arrives shows on the page /outbox. */
export const triggerReceiverRoutes: Routes = {
  [`POST root ${TRIGGER_PATH}`]: open(({ world, data }) => {
    send(world, 'data', 'the records system', JSON.stringify(data));
    return OK;
  }),
};

/** A trigger needs a whole address, and the service learns its own only from a request. */
export function withTriggerAddresses<T extends { name: string; value: unknown }>(
  preference: T,
  address: string,
): T {
  if (preference.name !== 'triggers' || !Array.isArray(preference.value)) return preference;
  const value = preference.value.map((trigger) =>
    trigger?.url === TRIGGER_PATH ? { ...trigger, url: new URL(TRIGGER_PATH, address).href } : trigger,
  );
  return { ...preference, value };
}
