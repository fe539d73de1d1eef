import { storage } from '@/platform';
import type { RouteTarget } from './route-types';

export const HELD_ROUTE = '_rarezeHeldRoute';

interface Held {
  userID: number;
  route: RouteTarget;
}

/**
 * A phone's address names no page, so a reload leads home. For somebody who has no home this notes where they
 * were, until the answered function is called. The route is written to the device: it must hold no secret.
 */
export function holdRoute(userID: number, route: RouteTarget): () => void {
  storage.setValue(HELD_ROUTE, { userID, route } satisfies Held, 'session').catch(() => undefined);
  return () => void storage.removeItem(HELD_ROUTE, 'session').catch(() => undefined);
}

export async function getHeldRoute(userID: number | undefined): Promise<RouteTarget | undefined> {
  const held = await storage.getValue<Held>(HELD_ROUTE, 'session').catch(() => undefined);
  return held && held.userID === userID ? held.route : undefined;
}
