import type { SessionChanges, StoreState } from '@/store';

/** Whom a page is about: the patient and the visit that the person worked with when it came. */
export type Subject = SessionChanges;

/** Nothing when the page is about nobody in particular, such as a list. */
export function getSubject({ data: { session } }: StoreState): Subject | undefined {
  const { currentUserID, currentVisitTypeID, selectedUserID } = session;
  const { currentlySelectedPatientID, currentlySelectedVisitID } = session;
  const { visitID, patientID } = session.visit;
  if (!(visitID ?? patientID ?? currentlySelectedPatientID ?? selectedUserID)) return undefined;
  // Devices and call are those of now; pages read prescriptions and messages anew.
  const { video, connections, lobby, prescription, chatSession, ...visit } = session.visit;
  return {
    ...{ currentUserID, currentVisitTypeID, selectedUserID },
    ...{ currentlySelectedPatientID, currentlySelectedVisitID },
    visit: { ...visit, prescription: null, chatSession: null },
  };
}

const idsOf = ({ selectedUserID, currentlySelectedPatientID, visit }: Subject) =>
  [selectedUserID, currentlySelectedPatientID, visit?.patientID, visit?.visitID].join();

export const isSameSubject = (one: Subject, other: Subject | undefined) =>
  other !== undefined && idsOf(one) === idsOf(other);
