/*
 * Adds a visit to the world's table from the few facts a caller must give, and fills in the rest
 * as for a visit in which nothing has happened yet. The state is stored as given, without the
 * checks, times or announcement of a transition; the segment is looked up from practice and state,
 * so that the two agree from the start.
 */
import { code } from '../core/codes';
import type { Fields } from '../core/tables';
import type { User, Visit, VisitState } from '../records';
import type { World } from '../world';
import { segmentFor } from './states';

type NewVisit = Partial<Visit> & {
  patient: User;
  practiceID: number;
  visitTypeID: number | null;
  providerID: number | null;
  state: VisitState;
};

/** A visit with its health document, which lies in the patient's vault. */
export function addVisit(world: World, visit: NewVisit, document: Fields = {}): Visit {
  // What stays in more is spread last below, so that a caller's own value replaces the default of
  // the same name.
  const { patient, practiceID, visitTypeID, providerID, state, ...more } = visit;
  // The document is put into the vault only when the caller gives no health_doc_id; otherwise that
  // id is kept and the document argument goes unused.
  return world.visits.add({
    obfuscated_id: code(),
    state,
    kind: null,
    mode: 'video',
    practice_id: practiceID,
    patient_id: patient.id,
    preferred_physician_id: providerID,
    prefers_first_available: false,
    visit_type_id: visitTypeID,
    current_segment_id: segmentFor(world, practiceID, state),
    created_at: new Date().toISOString(),
    submitted_at: null,
    confirmed_at: null,
    started_at: null,
    finished_at: null,
    completed_at: null,
    duration_seconds: null,
    scheduled_at: null,
    estimated_duration_in_minutes: null,
    needs_patient_confirmation: false,
    check_in_at: null,
    patient_status: null,
    patient_location: null,
    state_geo_determined_by: null,
    vault_id: patient.vault_vault_id,
    health_doc_id: more.health_doc_id ?? world.vault.add(patient.vault_vault_id, document),
    attachments: [],
    chat_session_id: null,
    pricing: null,
    copay: null,
    signed_at: null,
    cosigned_at: null,
    requires_cosign: false,
    canceled_by: null,
    last_requeued_by: null,
    reason_for_no_charge: null,
    visit_survey: [],
    platforms: ['android'],
    preferences: [],
    verbiages: [],
    ...more,
  });
}
