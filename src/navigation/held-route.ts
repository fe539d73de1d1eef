import { type StorageScope, storage } from '@/platform';
import type { RouteTarget } from './route-types';

export const HELD_ROUTE = '_rarezeHeldRoute';

interface Held {
  userID: number;
  route: RouteTarget;
}

/**
 * A reload leads home. This notes where somebody was who should be there again, until the answered function is
 * called. In the scope "window" it lasts for reloads alone: whoever opens the application anew comes home. The route
 * is written to the device: it must hold no secret.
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
