/*
 * Checks the two halves of sending a trigger separately. The first table runs `collectTriggerData`
 * on one shared context, a key at a time, and compares what ends up under the foreign key. The
 * remaining tests hand fixed values to `buildTriggerRequest` and compare the content type and body
 * for combinations of version and content type.
 */
import { expect, test } from 'vitest';
import { toQueryString } from '@/utils';
import { collectTriggerData, type TriggerContext, type TriggerDefinition } from './trigger-data';
import { buildTriggerRequest } from './trigger-request';

const TRIGGER = { name: 'send', url: 'https://ehr.example.test/in', method: 'POST' };
const FORM = 'application/x-www-form-urlencoded';
const JSON_TYPE = 'application/json';

/**
 * The values are chosen to collide or to be dropped: `Latex` stands in both allergy lists beside
 * an empty text, `none` and null, and the result must be just `Latex` and `Codeine`. Fields
 * holding `hush` must not come back, so `currentUser` is expected as its id alone.
 */
const context: Omit<TriggerContext, 'trigger'> = {
  config: { vozezaEndpoint: 'https://vault.example.test/v1' },
  currentUser: {
    id: 1,
    vault_access_key: 'key',
    vault_secret_key: 'hush',
    vault_access_token: 'hush',
    secure_authentication_token: 'hush',
  },
  patient: { id: 2, phone_home: '555' },
  patientAddress: undefined,
  patientPHI: {
    phh: {
      allergies_general: ['Latex', '', 'none'],
      allergies_medications: [{ label: 'Latex' }, { label: 'Codeine' }, null],
    },
    insurance: {
      identification_number: 'FORMER1',
      policy_number: 'NEW2',
      policy_holder_first_name: 'Rosa',
      policy_holder_last_name: 'Hale',
    },
  },
  practice: { id: 3, azadb2c_providers: [{ name: 'sso', client_secret: 'hush' }] },
  prescriptions: [{ id: 9, name: 'Amoxicillin', pharmacy: { id: 4, name: 'Cove' } }],
  visit: {
    id: 5,
    state: 'paid',
    vault_id: 'v',
    attachments: [{ id: 1, blob_id: 'b' }],
    copay: '12.50',
  },
  visitPHI: {
    reason: { label: 'Why?', response: 'Cough' },
    description: [{ label: 'More', response: { response: 'Dry' } }],
    chart: [
      { label: 'Plan', value: 'Rest' },
      {
        generated_from_dynamic_template_id: 1,
        value: 'SpO2 &lt;90',
        concise_template_responses: [{ label: 'Name', name: 'esignature', response: 'A', timestamp: 'T' }],
      },
    ],
  },
};

// Each row pairs a key with the value it must yield. The attachment link is matched by pattern,
// which pins its start and the presence of a signature but not the signature itself.
test.each<[string, unknown]>([
  ['patient.phone', '555'],
  ['phh_allergies', ['Latex', 'Codeine']],
  ['visit.copay', '12.50'],
  ['visit.state', 'paid'],
  ['insurance_policy_number', 'NEW2'],
  ['insurance_policy_holder', 'Rosa Hale'],
  ['insurance_policy_holder_name', 'Rosa Hale'],
  ['visit_intake_description_one', 'Dry'],
  ['visit_chart_note_two', 'SpO2 <90'],
  [
    'visit_request_questions',
    [
      { label: 'Why?', response: 'Cough' },
      { label: 'More', response: 'Dry' },
    ],
  ],
  [
    'visitPHI.chart',
    [
      { label: 'Plan', value: 'Rest' },
      { label: 'Name', value: 'A', timestamp: 'T' },
    ],
  ],
  ['prescriptions', [{ name: 'Amoxicillin', pharmacy: { name: 'Cove' } }]],
  [
    'visit_attachments',
    expect.stringMatching(/^https:\/\/vault\.example\.test\/v1\/download\/\?access_key=key&.*signature=/),
  ],
  ['currentUser', { id: 1 }],
  ['currentUser.vault_secret_key', undefined],
  ['currentUser[secure_authentication_token].0', undefined],
  ['practice.azadb2c_providers', [{ name: 'sso' }]],
])('the key %s sends %j', (key, value) => {
  // The null entry shows that gaps in the trigger's list are tolerated. The dot in `sent.value`
  // makes the result nested, hence the expected `sent` object. Since `toEqual` ignores undefined
  // properties, the rows that expect undefined also pass when `value` is absent, though `sent`
  // must exist.
  const trigger = { ...TRIGGER, data: [null, { key, foreign_key: 'sent.value' }] };
  expect(collectTriggerData({ ...context, trigger })).toEqual({ sent: { value } });
});

/**
 * One value for each path of version 0: a number, a text, a plain list, a list of objects and a
 * list of answers. `asked` takes the last path only because `request` maps it to a question key.
 */
const VALUES = {
  id: 2,
  name: 'Ann',
  lists: ['a', 'b'],
  rows: [{ x: 1 }],
  asked: [{ label: 'A', value: 'yes' }, { label: 'B' }],
};
/**
 * `more` is spread last, so a case can replace any default of the trigger, its `data` included.
 */
const request = (more: Partial<TriggerDefinition>, values: Record<string, unknown> = VALUES) =>
  buildTriggerRequest(
    { ...TRIGGER, data: [{ key: 'visit_chart_questions', foreign_key: 'asked' }], ...more },
    values,
  );

test('version 0 sends a form without numbers, with every one of the questions', () => {
  const { headers, data } = request({});
  expect(headers['Content-Type']).toBe(FORM);
  // Decoding makes the brackets readable. `id` is missing because it is a number, and the
  // unanswered `B` still appears, with nothing after its colon.
  expect(decodeURIComponent(toQueryString({ ...data }))).toBe(
    '?name=Ann&lists=a, b&rows[0][x]=1&asked[]=A:yes&asked[]=B:',
  );
});

/**
 * An object beside a text tells the encodings apart: unencoded it stays nested, version 1 spells
 * it `a[b]`, and version 0 drops it and keeps `c`.
 */
const NESTED = { a: { b: 1 }, c: 'd' };

test.each<[Partial<TriggerDefinition>, string, unknown]>([
  [{ version: '2' }, JSON_TYPE, NESTED],
  [
    { version: 1 },
    JSON_TYPE,
    [
      { name: 'a[b]', value: 1 },
      { name: 'c', value: 'd' },
    ],
  ],
  [{ version: 3 }, JSON_TYPE, [{ name: 'c', value: 'd' }]],
  [{ version: -1 }, JSON_TYPE, NESTED],
  [{ content_type: JSON_TYPE }, JSON_TYPE, NESTED],
  [{ content_type: FORM, version: 2 }, FORM, { 'a[b]': 1, c: 'd' }],
  [{ content_type: 'multipart/form-data', version: 1 }, 'multipart/form-data', NESTED],
])('%j is sent as %s', (trigger, type, data) => {
  // `toMatchObject` lets the request have further fields, but arrays must agree in length, so the
  // row for version 3 also proves that `a` was dropped.
  expect(request(trigger, NESTED)).toMatchObject({ headers: { 'Content-Type': type }, data });
});
