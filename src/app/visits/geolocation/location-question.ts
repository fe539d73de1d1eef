import { langTerm } from '@/language';
import { getVisitPatientLocation, type Visit } from '@/store';

/** Whether the patient is in the state that is recorded for the visit. */
export function getLocationQuestion(visit: Visit): string {
  const state = getVisitPatientLocation(visit).name;
  return state
    ? langTerm('are_you_currently_in_the_state', { state })
    : langTerm('are_you_currently_in_the_state_you_gave');
}
