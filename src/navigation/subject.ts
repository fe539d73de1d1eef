import type { SessionChanges, StoreState } from '@/store';

/** Whom a page is about: the patient and the visit that the person worked with when it came, and in whose name. */
export type Subject = SessionChanges;

export function getSubject({ data: { session } }: StoreState): Subject {
  const { currentUserID, actsForVisit, currentVisitTypeID, selectedUserID } = session;
  const { currentlySelectedPatientID, currentlySelectedVisitID } = session;
  // Devices and call are those of now; pages read prescriptions and messages anew.
  const { video, connections, lobby, prescription, chatSession, ...visit } = session.visit;
  return {
    ...{ currentUserID, actsForVisit, currentVisitTypeID, selectedUserID },
    ...{ currentlySelectedPatientID, currentlySelectedVisitID },
    visit: { ...visit, prescription: null, chatSession: null },
  };
}

const idsOf = ({ selectedUserID, currentlySelectedPatientID, visit }: Subject) => [
  selectedUserID,
  currentlySelectedPatientID,
  visit?.patientID,
  visit?.visitID,
];

/** Such as a list. */
export const isAboutNobody = (subject: Subject) => idsOf(subject).every((id) => !id);

export const isSameSubject = (one: Subject, other: Subject) =>
  one.currentUserID === other.currentUserID && idsOf(one).join() === idsOf(other).join();
