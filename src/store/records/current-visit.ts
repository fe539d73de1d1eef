/*
 * Answers what the pages ask about the visit that is open, by joining two sources: the visit's
 * record in the store and the working state under data.session.visit. Where both can hold a value,
 * each selector sets its own order of preference, so a change to one source may be hidden by the
 * other. People, practice and pharmacy are then looked up in their tables by the ids found.
 * Prescriptions and the state of the call come from the session alone.
 */
import moment from 'moment';
import { noe } from '@/utils';
import { getCurrentPracticeID, getCurrentUser } from '../core/people';
import { getCurrentVisitType, getVisitTypeFromVisit } from '../core/visit-types';
import { getCurrentVisit } from '../core/visits';
import { getDisplayZone } from '../dates';
import { isPatientUser } from '../helpers/user-roles';
import { mapToArray, type Reference, recordAt } from '../read-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import type { ID } from '../template';
import { fillIntakeForm, readIntakeForm } from '../visits/intake-form';
import { findOutsideAppointmentID } from '../visits/outside-appointment';
import { getSelectedUser } from './accounts';
import { getVisitHealthRecord } from './health-documents';
import { getPharmacy, type Pharmacy } from './pharmacies';
import type { User } from './users';
import { getVisitPatient, getVisitProvider } from './visit-people';
import type { Visit } from './visits';

export { getCurrentVisitAttachments, getVisitAttachments } from './session-visit';

/**
 * The part of the session that belongs to the open visit. The selectors below read its parts
 * `video`, `lobby` and `prescription` without a check, so those must be present even before a call
 * or a prescription begins.
 */
const session = (state: StoreState) => state.data.session.visit;

// ---------------------------------------------------------------- the visit and its people

/** Read from the visit: its patient can change while it is open. */
export const getCurrentVisitPatientID = (state: StoreState) =>
  getCurrentVisit(state)?.patient_id ?? session(state).patientID;

/**
 * The users table is asked first, with an id that may come from the session. Only if it has no
 * such user does the visit's own way of finding its patient decide.
 */
export const getCurrentVisitPatient = (state: StoreState) =>
  recordAt(state.data.users, getCurrentVisitPatientID(state)) ??
  getVisitPatient(state, getCurrentVisit(state));

/** Whose health record the pages show: a patient's own, or that of the one with whom a member of staff works. */
export function getShownPatient(state: StoreState): User | undefined {
  // The user's role is tested before anything else, so a patient gets their own record whatever
  // visit is open or user is selected. For others the visit's patient goes before the selected
  // user.
  const user = getCurrentUser(state);
  return isPatientUser(user) ? user : (getCurrentVisitPatient(state) ?? getSelectedUser(state));
}

/**
 * Unlike the patient, the provider has no fallback in the session, so the answer depends on the
 * visit alone.
 */
export const getCurrentVisitProvider = (state: StoreState) => getVisitProvider(state, getCurrentVisit(state));

export function getCurrentVisitPracticeID(state: StoreState) {
  // The test is on the visit, not on its practice_id: an open visit without a practice gives its
  // empty value, and the user's current practice is used only when no visit is open.
  const visit = getCurrentVisit(state);
  return visit ? visit.practice_id : getCurrentPracticeID(state);
}
export const getCurrentVisitPractice = (state: StoreState) =>
  recordAt(state.data.practices, getCurrentVisitPracticeID(state));
/**
 * Undefined as long as the practice isn't in its table.
 */
export const getCurrentVisitSurvey = (state: StoreState) => getCurrentVisitPractice(state)?.visit_survey;

/** The pharmacy chosen for the visit, else the patient's own. */
export function getCurrentVisitPharmacy(state: StoreState): Pharmacy | undefined {
  // A choice held in the session outranks the one stored on the visit.
  const { pharmacy } = session(state);
  // The `!` only tells the compiler that a value is there; it relies on noe being true for null
  // and undefined.
  if (!noe(pharmacy)) return pharmacy!;
  const patient = getCurrentVisitPatient(state);
  // The stored choice carries the id of the patient it was made for. If it was made for patient 7
  // and the visit now belongs to patient 9, it is passed over and the pharmacy of patient 9 is
  // used.
  const choice = getCurrentVisit(state)?.pharmacy_choice;
  if (choice && choice.patientID === patient?.id) return choice.pharmacy;
  // The pharmacy's record in the store goes before the copy held on the patient, which serves when
  // the id leads to nothing. The last step turns null into undefined, as the return type requires.
  return getPharmacy(state, patient?.pharmacy_id) ?? patient?.pharmacy ?? undefined;
}

/**
 * Read from the session only; the visit's record has no say in it.
 */
export const isCurrentVisitPaymentSkipped = (state: StoreState) => session(state).skipPayment;

// ---------------------------------------------------------------- its times

const startedAt = createSelector(
  'data.session.visit.startedAt',
  (_state: StoreState, zone: string | undefined) => zone,
  (time) => (time ? moment(time) : null),
);

/** When the call began. */
export const getCurrentVisitStartedAt = (state: StoreState) => startedAt(state, getDisplayZone());

/** Whether the patient still chooses the time. */
export const getCurrentVisitScheduledTimeCanSelect = (state: StoreState) =>
  Boolean(
    getCurrentVisitProvider(state)?.is_scheduling_available &&
      getCurrentVisit(state)?.needs_patient_confirmation,
  );

/** The provider's appointment in their own calendar at the chosen time; null when there is none then. */
export function getCurrentVisitAthenaAppointmentID(state: StoreState): ID | null | undefined {
  // The time is taken from the session and the provider from the visit, so a change to either can
  // change the answer.
  return findOutsideAppointmentID(getCurrentVisitProvider(state), session(state).scheduledAt);
}

// ---------------------------------------------------------------- its papers

export const getVisitCancellationInfo = (state: StoreState, visit: Reference<Visit>) =>
  getVisitHealthRecord(state, visit)?.document?.cancel_details;

/** What the visit's patient was asked, with the answers. */
export const getVisitIntakeForm = createSelector(
  (state: StoreState, visit: Reference<Visit>) => getVisitTypeFromVisit(state, visit)?.active_intake_form,
  (state: StoreState, visit: Reference<Visit>) => getVisitHealthRecord(state, visit)?.document,
  readIntakeForm,
);
/**
 * Differs from getVisitIntakeForm in where the answers come from: here they are the questions held
 * in the session, there the visit's health document. The form itself is that of the current visit
 * type.
 */
export const getCurrentVisitIntakeForm = createSelector(
  (state: StoreState) => getCurrentVisitType(state)?.active_intake_form,
  'data.session.visit.questions',
  fillIntakeForm,
);

/**
 * Holds both prescription tables and the selected id, which the selectors below read from it.
 */
export const getPrescription = (state: StoreState) => session(state).prescription;
/**
 * Gives the saved table as a list; the submitted one has its own selector, and the two are not
 * merged.
 */
export const getSavedPrescription = createSelector(
  'data.session.visit.prescription.savedPrescription',
  (table) => mapToArray(table),
);
export const getSubmittedPrescription = createSelector(
  'data.session.visit.prescription.submittedPrescription',
  (table) => mapToArray(table),
);
export const getSelectedPrescriptionID = (state: StoreState) => getPrescription(state).selectedPrescriptionID;
/**
 * One id is tried in both tables, the saved one first. If prescription 12 is in both, the saved
 * version is returned; if it is only in the submitted table, that one is.
 */
export function getSelectedPrescription(state: StoreState) {
  const { savedPrescription, submittedPrescription, selectedPrescriptionID } = getPrescription(state);
  return (
    recordAt(savedPrescription, selectedPrescriptionID) ??
    recordAt(submittedPrescription, selectedPrescriptionID)
  );
}

// ---------------------------------------------------------------- its call

export const getCurrentVisitConnections = (state: StoreState) => session(state).connections;
export const getCurrentVisitVideoSessionID = (state: StoreState) => session(state).video.videoSessionID;
/**
 * An empty string also counts as no choice here, because of `||`, and gives 'front'.
 */
export const getCurrentVisitVideoSessionVideoSourceDirection = (state: StoreState) =>
  session(state).video.videoSourceDirection || 'front';
export const getCurrentVisitVideoSessionAudioDeviceId = (state: StoreState) =>
  session(state).video.audioDeviceId;
export const getCurrentVisitVideoSessionVideoDeviceId = (state: StoreState) =>
  session(state).video.videoDeviceId;
export const getCurrentVisitVideoSessionAudioSinkId = (state: StoreState) => session(state).video.audioSinkId;
export const getCurrentVisitVideoSessionPinnedUserID = (state: StoreState) =>
  session(state).video.pinnedUserID;
/**
 * Goes through the users table by the pinned user's id. The pinned identity below is a separate
 * value of the session and isn't derived from this user, so whoever changes the pin has to keep
 * both in step.
 */
export const getCurrentVisitVideoSessionPinnedUser = (state: StoreState) =>
  recordAt(state.data.users, getCurrentVisitVideoSessionPinnedUserID(state));
export const getCurrentVisitVideoSessionPinnedUserIdentity = (state: StoreState) =>
  session(state).video.pinnedUserIdentity;
export const getCurrentVisitVideoSessionIdentity = (state: StoreState) =>
  session(state).video.currentUserIdentity;
export const getCurrentVisitVideoSessionTalkingUserIdentity = (state: StoreState) =>
  session(state).video.talkingUserIdentity;
/**
 * Comes from the session's `lobby`, not from `video` as the values above do.
 */
export const getCurrentVisitVideoSessionLobbyArrivalId = (state: StoreState) =>
  session(state).lobby.arrivalId;
