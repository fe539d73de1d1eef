import { getVisit } from './core/visits';
import type { Reference } from './read-table';
import type { Visit } from './records/visits';
import type { StoreState } from './state';

/** A given record as it is, which may know more than the store; an id's stored record. */
export const visitOf = (state: StoreState, visit: Reference<Visit>): Visit | undefined =>
  typeof visit === 'object' ? (visit ?? undefined) : getVisit(state, visit);
