import { noe } from '@/utils';
import { getCurrentUser } from '../core/people';
import { getCurrentVisit, getVisit } from '../core/visits';
import { NONE } from '../group-records';
import { getModelID, mapToArray, type Reference, recordAt } from '../read-table';
import { type Fields, mapPayloadToID, type RecordTable } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias, type ID } from '../template';
import type { User } from './users';
import type { Visit } from './visits';

export interface VisitAttendee
  extends Fields<{
    visit_id: number;
    user_id: number;
    /** "allowed", "waiting_for_permission", "removed" … */
    status: string;
    /** Set once the attendee has been let in. */
    allowed_at: string;
    user_agent: string;
    /** From here on: the person's state in the running call, which only this device's store knows. */
    muteAudio: boolean;
    muteVideo: boolean;
    videoSourceDirection: 'front' | 'back';
    moderatorMuteAudio: boolean;
    /** The devices of the person that the provider has muted, by their identities in the room. */
    moderatorMuteAudioIdentities: readonly string[];
    screenShare: boolean;
    screenSharePaused: boolean;
  }> {
  id: ID;
}

export const template = {
  visit_attendees: _actionNameAlias('visitAttendees', mapPayloadToID<VisitAttendee>()),
};

/** The current visit's patient and provider, who need no permission to join, then the invited guests. */
export const getAllVisitAttendees = createSelector(
  getCurrentVisit,
  'data.visit_attendees',
  (visit, attendees): readonly VisitAttendee[] => {
    if (!visit) return NONE;
    const hosts = [
      { id: `patient:${visit.id}`, user_id: visit.patient_id },
      { id: `provider:${visit.id}`, user_id: visit.preferred_physician_id },
    ].map((host) => ({
      ...recordAt(attendees, host.id),
      ...host,
      visit_id: visit.id,
      status: 'allowed',
      allowed_at: visit.started_at,
    }));
    const isHost = ({ id }: VisitAttendee) => hosts.some((host) => host.id === id);
    return [
      ...hosts,
      ...mapToArray(attendees).filter((attendee) => attendee.visit_id === visit.id && !isHost(attendee)),
    ];
  },
);

/** Only those of the current visit are known. */
export const getVisitAttendees = (state: StoreState, visit: Reference<Visit>) => {
  const current = getCurrentVisit(state);
  return current && getVisit(state, visit)?.id === current.id ? getAllVisitAttendees(state) : NONE;
};

export function getVisitAttendee(state: StoreState, attendee: Reference<VisitAttendee>) {
  const wanted = getModelID(attendee);
  return getAllVisitAttendees(state).find(({ id }) => id === wanted);
}

const isAllowed = ({ status }: VisitAttendee) => status === 'allowed';
const wasAllowed = ({ allowed_at }: VisitAttendee) => !noe(allowed_at);
const isPending = ({ status }: VisitAttendee) => status === 'waiting_for_permission';

const withUsers = (attendees: readonly VisitAttendee[], users: RecordTable<User>) =>
  attendees.map((attendee) => ({ attendee, user: recordAt(users, attendee.user_id) }));

export const getAllowedVisitAttendees = createSelector(getVisitAttendees, (attendees) =>
  attendees.filter(isAllowed),
);
/** Those who are in, and those who once were. */
export const getOnceAllowedVisitAttendees = createSelector(getVisitAttendees, (attendees) =>
  attendees.filter(wasAllowed),
);
/** Those who ask to be let in. */
export const getPendingVisitAttendees = createSelector(getAllVisitAttendees, (attendees) =>
  attendees.filter(isPending),
);

export const getAllowedVisitAttendeesWithUsers = createSelector(
  getAllowedVisitAttendees,
  'data.users',
  withUsers,
);
export const getOnceAllowedVisitAttendeesWithUsers = createSelector(
  getOnceAllowedVisitAttendees,
  'data.users',
  withUsers,
);
export const getPendingVisitAttendeesWithUsers = createSelector(
  getPendingVisitAttendees,
  'data.users',
  withUsers,
);

export function getVisitAttendeeForUser(state: StoreState, visit: Reference<Visit>, user: Reference<User>) {
  const id = recordAt(state.data.users, getModelID(user))?.id;
  return id === undefined ? undefined : getVisitAttendees(state, visit).find(({ user_id }) => user_id === id);
}
export const getVisitAttendeeForCurrentUser = (state: StoreState, visit: Reference<Visit>) =>
  getVisitAttendeeForUser(state, visit, getCurrentUser(state));

export const getUserFromVisitAttendee = (state: StoreState, attendee: Reference<VisitAttendee>) =>
  recordAt(state.data.users, getVisitAttendee(state, attendee)?.user_id);

/** The stored record alone. */
export const getAteendeeMembership = (state: StoreState, id: ID | null | undefined) =>
  recordAt(state.data.visit_attendees, id);
