/*
 * Holds the starting state of the one visit in progress, with its chat, lobby and video, and reads
 * the attachments of visits in date order. In the template, null stands for what isn't known yet,
 * and the connections list changes through a reducer that takes join and leave messages. The two
 * selectors at the end look a visit up through the core visit functions and share one sort, so
 * they differ only in which visit they ask for.
 */
import { getCurrentVisit, getVisit } from '../core/visits';
import type { Reference } from '../read-table';
import { mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { createReducer, type ID } from '../template';
import type { IntakeAnswers } from '../visits/intake-form';
import type { ChatRecord } from './chat-records';
import type { Pharmacy } from './pharmacies';
import type { Prescription, PrescriptionListState } from './prescriptions';
import type { Attachment, Visit } from './visits';

export interface VideoConnection {
  id: ID;
}

/**
 * Works on the present list as `this` and returns that same list when nothing changes: on a null
 * change, a join of an id already there or a leave of one that isn't. A real change gives a new
 * array and leaves the old one as it was. From [{ id: 5 }], joining 5 again returns the same
 * array, joining 6 gives two entries, and leaving 5 gives an empty list.
 */
function updateConnections(this: VideoConnection[], change?: { op: 'join' | 'leave'; id: ID } | null) {
  // The comparison is strict, so 5 and "5" would count as two connections.
  const present = this.some((connection) => connection.id === change?.id);
  if (change?.op === 'join' && !present) return [...this, { id: change.id }];
  if (change?.op === 'leave' && present) return this.filter((connection) => connection.id !== change.id);
  return this;
}

/** The one visit that is being requested, held or charted. */
export const template = {
  patientID: null as number | null,
  providerID: null as number | null,
  visitID: null as number | null,
  /** Intake answers. */
  questions: null as IntakeAnswers | null,
  skipPayment: null as boolean | null,
  scheduledAt: null as string | number | null,
  /** Milliseconds since the epoch. */
  startedAt: null as number | null,
  visitTypeID: null as number | null,
  /** What the patient reads in the review of the request, to tell whether that still holds when they submit it. */
  reviewed: null as string | null,
  prefers_first_available: null as boolean | null,
  obfuscatedID: null as string | null,
  requires_cosign: false as boolean,
  prescription: {
    savedPrescription: mapPayloadToID<Prescription>(),
    submittedPrescription: mapPayloadToID<Prescription>(),
    savedPrescriptionIDs: [] as ID[],
    selectedPrescriptionID: null as ID | null,
    listState: 'unread' as PrescriptionListState,
  },
  connections: createReducer(updateConnections, []),
  pharmacy: null as Pharmacy | null,
  chatSession: {
    chatRecords: [] as ChatRecord[],
    vaultID: null as string | null,
    unreadMessages: 0 as number,
    user_ids: null as number[] | null,
    alertPlayed: false as boolean,
    typingNotice: { userID: null as number | null, isTyping: false as boolean },
  },
  lobby: { arrivalId: null as ID | null },
  video: {
    pinnedUserID: null as ID | null,
    pinnedUserIdentity: null as ID | null,
    currentUserIdentity: null as ID | null,
    talkingUserIdentity: null as ID | null,
    videoSessionProvider: null as string | null,
    videoSessionID: null as string | null,
    /** The camera in use: "front" when unset. */
    videoSourceDirection: null as string | null,
    audioDeviceId: null as string | null,
    videoDeviceId: null as string | null,
    audioSinkId: null as string | null,
  },
};

/**
 * A missing or unreadable date parses to NaN, which would make the sort inconsistent. Taken as 0
 * it counts as 1970, so such an attachment comes after those with later dates.
 */
const createdAt = (attachment: Attachment) => Date.parse(attachment.created_at ?? '') || 0;

/**
 * Sorts a copy, because the array belongs to the store. Equal dates keep their stored order, and a
 * visit without attachments gives an empty list.
 */
const newestFirst = (attachments: readonly Attachment[] | null | undefined) =>
  (attachments ?? []).toSorted((a, b) => createdAt(b) - createdAt(a));

export const getVisitAttachments = createSelector(
  (state: StoreState, visit: Reference<Visit>) => getVisit(state, visit)?.attachments,
  newestFirst,
);
export const getCurrentVisitAttachments = createSelector(
  (state: StoreState) => getCurrentVisit(state)?.attachments,
  newestFirst,
);
