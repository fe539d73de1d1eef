import { type StorageScope, storage } from '@/platform';
import type { RouteTarget } from './route-types';

export const HELD_ROUTE = '_rarezeHeldRoute';

interface Held {
  userID: number;
  route: RouteTarget;
}

/**
 * Has a reload lead to this route in place of home, until the answered function is called. In the scope
 * "window" it holds for reloads alone, and not when the application is opened anew. The route is written to
 * the device: in the other scopes it must hold no secret.
 */
export function holdRoute(userID: number, route: RouteTarget, scope: StorageScope = 'session'): () => void {
  storage.setValue(HELD_ROUTE, { userID, route } satisfies Held, scope).catch(() => undefined);
  return () => void storage.removeItem(HELD_ROUTE, scope).catch(() => undefined);
}

export async function getHeldRoute(userID: number | undefined): Promise<RouteTarget | undefined> {
  for (const scope of ['session', 'window'] as const) {
    const held = await storage.getValue<Held>(HELD_ROUTE, scope).catch(() => undefined);
    if (held && held.userID === userID) return held.route;
  }
  return undefined;
}
