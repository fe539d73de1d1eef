/*
 * Signs people in at the local service and collects the ids that the cases read from `known`.
 * `readDemonstration` must finish before a case runs, since the ids start at 0. It fills the one
 * shared object in place, so modules that imported it see the new values.
 */
import { expect } from 'vitest';
import { RarezeAPIEngine } from '@/api';

export type Person = 'patient' | 'provider' | 'provider2' | 'frontdesk' | 'owner' | 'nobody';

/** Signs another person in. */
type As = (person: Person) => Promise<RarezeAPIEngine>;

/** Who calls, the call, and what comes back: a part of it, or the error. */
export type Case = [
  person: Person,
  call: (api: RarezeAPIEngine, as: As) => Promise<unknown>,
  expected: unknown,
];
export type Calls = Record<string, Case>;

export const done = { success: true };
/**
 * Matches everything except null and undefined, so 0, false and an empty string pass too.
 */
export const some = expect.anything();
export const password = 'Telehealth-1';
export const picture = { uri: 'data:image/png;base64,iVBORw0KGgo=', fileName: 'me.png', type: 'image/png' };
export const address = { line1: '9 Elm St', city: 'Portland', state: 'ME', zip: '04101' };

/** Ids of the demonstration, the same after each fresh start. */
export const known = {
  port: 0,
  practice: 0,
  patient: 0,
  child: 0,
  provider: 0,
  provider2: 0,
  otherPatient: 0,
  visitType: 0,
  /** Visits by their state; those of `patient` are scheduled and completed. */
  waiting: 0,
  scheduled: 0,
  completed: 0,
  active: 0,
};

/**
 * A function, so that the ids are read when a case runs and not at import.
 */
export const member = () => ({ practiceID: known.practice, providerID: known.provider });

export async function signIn(person: Person) {
  const host = `localhost:${known.port}`;
  const config = {
    rareze: { apiEndpoint: host },
    services: {
      vozeza: { host: `${host}/vault` },
      rareze: { alerts: { url: `https://${host}/alerts/rareze-alerts.json` } },
    },
  };
  const api = new RarezeAPIEngine({
    getConfigManager: () => ({ getConfig: () => config }),
    getStore: () => undefined,
    triggerAnalyticsEvent: () => undefined,
  });
  const answer =
    person === 'nobody' ? undefined : await api.createSession({ email: `${person}@example.test`, password });
  return { api, user: answer?.current_user };
}

export async function readDemonstration(port: number): Promise<void> {
  // Set before signing in, because `signIn` builds its host from it.
  known.port = port;
  const { api, user } = await signIn('provider');
  const patients = (await api.searchPatients())?.data.users ?? [];
  const providers = (await api.searchProviders())?.data.users ?? [];
  const person = (email: string) =>
    [...patients, ...providers].find((one) => one.email === `${email}@example.test`)!.id;
  // Stored ahead of the others because the visit searches below filter by it while `Object.assign`
  // is still waiting for its values.
  known.patient = person('patient');
  const visit = async (status: string, patient_id?: number) => {
    const visits = (await api.getVisits({ filters: { status, patient_id } }))?.data.visits;
    return visits!.find((one) => one.state === status)!;
  };
  const waiting = await visit('submitted');
  Object.assign(known, {
    practice: user?.primary_practice_id,
    child: person('patient+noah'),
    provider: person('provider'),
    provider2: person('provider2'),
    otherPatient: waiting.patient_id,
    visitType: waiting.visit_type_id,
    waiting: waiting.id,
    scheduled: (await visit('scheduled', known.patient)).id,
    completed: (await visit('completed', known.patient)).id,
    active: (await visit('active')).id,
  });
}
