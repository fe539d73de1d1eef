import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { expect, vi } from 'vitest';
import { API, type RarezeAPIEngine } from '../../src/api';
import { platformForTests } from '../../src/platform';
import type { ID, Pharmacy, User, Visit } from '../../src/store';
import { type Service, startService } from '..';

export let service: Service;
export let patient: RarezeAPIEngine;
export let provider: RarezeAPIEngine;
export let guest: RarezeAPIEngine;
export let patientAPI: API;

/** What one call learns and a later one needs. */
export const the = {} as {
  me: User;
  clinician: User;
  visit: Visit;
  document_id: string;
  chatSessionID: number;
  token: string;
  invitation: { membership_id: number; token: string };
  guestID: number;
  blobID: string;
  prescriptionID: number;
  times: string[];
  appointment: Visit;
  blockID: number;
  viewID: ID;
  channelID: number;
  pharmacy: Pharmacy;
  uid: string;
  challenge: string;
};

export const keys = generateKeyPairSync('rsa', { modulusLength: 2048 });
export const publicKey = keys.publicKey.export({ format: 'der', type: 'spki' }).toString('base64');

function connect(): API {
  const host = `localhost:${service.port}`;
  const config = {
    rareze: { apiEndpoint: host },
    services: {
      vozeza: { host: `${host}/vault` },
      stripe: { host: `${host}/cards/v1` },
      rareze: { alerts: { url: `https://${host}/alerts/rareze-alerts.json` } },
    },
  };
  return new API({
    getConfigManager: () => ({ getConfig: () => config }),
    getStore: () => undefined,
    triggerAnalyticsEvent: () => undefined,
  });
}

/** What a browser does and Node does not: cookies, and the page's own scheme on its own host. */
async function browserFetch(this: Map<string, string>, address: string, options: RequestInit = {}) {
  const headers = new Headers(options.headers);
  headers.set('cookie', [...this].map((pair) => pair.join('=')).join('; '));
  if (options.body instanceof FormData) headers.delete('content-type');
  const response = await fetch(address.replace('https:', 'http:'), { ...options, headers });
  for (const line of response.headers.getSetCookie()) {
    const [, name = '', value = ''] = /^([^=]+)=([^;]*)/.exec(line) ?? [];
    this.set(name, value);
  }
  return response;
}

/** The newest one-time code that the service has sent. */
export async function readCode(): Promise<string> {
  const outbox = await (await fetch(`http://localhost:${service.port}/outbox`)).text();
  return /Your code is (\d+)/.exec(outbox)![1]!;
}

export async function begin(): Promise<void> {
  service = await startService({ port: 0 });
  platformForTests.use({ address: `http://localhost:${service.port}/` });
  platformForTests.setFetch(browserFetch.bind(new Map()));
  vi.spyOn(console, 'log').mockReturnValue();
  patientAPI = connect();
  patient = patientAPI.rarezeAPI;
  provider = connect().rarezeAPI;
  guest = connect().rarezeAPI;
}

export async function end(): Promise<void> {
  platformForTests.reset();
  vi.restoreAllMocks();
  await service.stop();
}

export const OK = { success: true };
export const some = expect.anything();
export const records = (table: string) => ({ data: { [table]: [some] } });
export const id = () => the.visit.id;
export const at = () => ({ practiceID: 12, patientID: the.me.id, visitID: id() });
export const codes = { kind: 'icd', practiceID: 12 };
export const prescription = {
  medicationName: 'Amoxicillin',
  strength: '250 mg capsule',
  dispense: 20,
  dispenseUnitID: 24,
};
export const newPassword = { password: 'Telehealth-2', confirmPassword: 'Telehealth-2' };
export const block = {
  date: '2031-01-07',
  begin_time: '19:00:00',
  end_time: '20:00:00',
  begin_datetime: '2031-01-07T19:00:00-05:00',
  end_datetime: '2031-01-07T20:00:00-05:00',
  available: true,
  schedulable: true,
  repeat: false,
};
export const member = () => ({ practiceID: 12, providerID: the.clinician.id, useCalendarBlocks: true });
export const insured = () => ({ userID: the.me.id, practiceID: 12 });
export const newPatient = {
  first_name: 'Nora',
  last_name: 'Winter',
  email: 'nora@example.test',
  dob: '1990-01-02',
};
export const address = { line1: '1 Cove Road', city: 'Portland', state: 'ME', zip: '04103' };

export const EMAIL = 'guest@example.test';
export const place = () => ({ visitID: id(), attendeeID: the.invitation.membership_id });
export const invited = () => ({ ...place(), token: the.invitation.token, email: EMAIL });

export const appointmentAt = (time: number) => ({
  practiceID: 12,
  provider: the.clinician,
  patient: the.me,
  date: the.times[time]!,
  time: the.times[time]!,
  duration_unit: 'Minutes',
  duration_quantity: 15,
  visitTypeID: 41,
  health_record: { document_id: the.document_id },
});

export const signed = (data: string | Buffer) =>
  sign('sha256', Buffer.from(data), keys.privateKey).toString('base64');

/** The answer of a browser's authenticator to the challenge. */
export function browserCredential(response: { publicKey?: string; authenticatorData?: string }) {
  const client = Buffer.from(JSON.stringify({ challenge: the.challenge }));
  const digest = createHash('sha256').update(client).digest();
  const data = Buffer.concat([Buffer.from(response.authenticatorData ?? '', 'base64url'), digest]);
  const clientDataJSON = client.toString('base64url');
  return { id: 'credential', response: { ...response, clientDataJSON, signature: signed(data) } };
}

/** A route, a call of it, and what comes back: members of its answer, or the words of its refusal. */
export type RouteCall = [name: keyof RarezeAPIEngine, call: () => Promise<unknown>, expected: unknown];
