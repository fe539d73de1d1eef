/*
 * Marks records with the kind and id of the entity they belong to, and reads or copies those
 * marks. Both marks are kept as metadata through the shared helpers, under two fixed keys.
 */
import { getMeta, noe, setMeta } from '@/utils';
import type { ID } from '../template';

export type TrackableEntity = 'user' | 'visit' | 'attachment';

const TYPE = '_entity_type';
const ENTITY_ID = '_entity_id';

/** Notes on a record whose protected health information it holds, for the access audit. */
export function asTrackableRecord<T extends object>(
  record: T,
  entityType: TrackableEntity,
  entityID: ID | null | undefined,
): T {
  setMeta(record, TYPE, entityType);
  return setMeta(record, ENTITY_ID, entityID);
}

export const getMetaEntityType = (record: unknown) => getMeta<TrackableEntity>(record, TYPE);
export const getMetaEntityId = (record: unknown) => getMeta<ID>(record, ENTITY_ID);

export function mergeMeta(from: unknown, to: object): void {
  for (const key of [TYPE, ENTITY_ID]) {
    const value = getMeta(from, key);
    // A mark that `from` lacks is skipped, so `to` keeps its own.
    if (!noe(value)) setMeta(to, key, value);
  }
}
