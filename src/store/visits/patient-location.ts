/*
 * Works out the state a patient is in for a visit, with a readable name and a caption that tells
 * how it is known.
 */
import { langTerm, type TermKey } from '@/language';
import { statesObject } from '../helpers/places';
import type { Visit } from '../records/visits';

export interface PatientLocation {
  /** The state's code. */
  state?: string;
  name?: string;
  /** How it is known. */
  locationOrigin?: string;
  caption?: string;
}

/**
 * An origin that is not listed here, such as "other", gives a location without a caption.
 */
const ORIGINS: Readonly<Record<string, TermKey | undefined>> = {
  provider_override: 'override',
  geoip: 'geo_ip',
  patient_override: 'patient_selected',
};

/** The state in which the patient is during the visit, and who said so. */
export function getVisitPatientLocation(visit: Visit | null | undefined): PatientLocation {
  if (!visit) return {};
  const { patient_location: location } = visit;
  // In a list the first entry with an overridden code wins: [{}, { overridden_state_code: 'CA' }]
  // gives "CA". An empty list gives undefined, and with it the caption for no location.
  const state = Array.isArray(location)
    ? location.find((entry) => entry?.overridden_state_code)?.overridden_state_code
    : location;
  if (!state) return { caption: `(${langTerm('no_location_set')})` };
  const name = statesObject[state] ?? state;
  // An empty origin counts as the provider's override too, hence `||`.
  const locationOrigin = visit.state_geo_determined_by || 'provider_override';
  const term = ORIGINS[locationOrigin];
  return { state, name, locationOrigin, ...(term && { caption: `${name} (${langTerm(term)})` }) };
}
