import type { Practice, StoreContext, User, Visit } from '@/store';

/** What the service tells of a visit that has changed. Members are left out when they say nothing new. */
export interface VisitEvent {
  visit_id?: number;
  obfuscated_id?: string;
  patient_id?: number | null;
  /** The one provider whom it is for; without it, all. */
  provider_id?: number | null;
  /** Who has changed the visit. */
  initiator_id?: number | null;
  preferred_physician_id?: number | null;
  from_state?: string | null;
  to_state?: string | null;
  requeued_by?: number | null;
  submitted_at?: string | null;
  segment_id?: number | null;
  patient_status?: string | null;
  platforms?: Visit['platforms'];
}

/** The visit of an event with its people, as far as they are stored. */
export interface VisitEventData {
  visit?: Visit;
  patient?: User;
  practice?: Practice;
  providerID?: number | null;
  provider?: User;
}

/** The number comes first: an obfuscated id may look like another visit's. */
export const getVisitKey = ({ visit_id, obfuscated_id }: VisitEvent) => visit_id || obfuscated_id;

export function readVisitEvent({ state, selectors }: StoreContext, event: VisitEvent): VisitEventData {
  const visit = selectors.getVisit(state, getVisitKey(event));
  const providerID = event.preferred_physician_id || event.provider_id || visit?.preferred_physician_id;
  return {
    visit,
    patient: visit && selectors.getVisitPatient(state, visit),
    practice: visit && selectors.getPractice(state, visit.practice_id),
    providerID,
    provider: selectors.getProvider(state, providerID),
  };
}
