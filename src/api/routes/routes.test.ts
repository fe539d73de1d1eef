import moment from 'moment';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { platformForTests } from '../../platform';
import { RarezeAPIEngine } from '..';
import { toUploadFile } from './upload-file';

interface Sent {
  request: string;
  headers: Headers;
  body: unknown;
}

let client: RarezeAPIEngine;
let sent: Sent[];
/** What the service answers, by a part of the request such as "PUT /api/v3/visit_types"; the last one that fits. */
let answers: [request: string, body: unknown, status?: number][];

beforeEach(() => {
  const config = {
    rareze: { apiEndpoint: 'api.example.test' },
    services: { vozeza: { host: 'vault.example.test' } },
  };
  client = new RarezeAPIEngine({
    getConfigManager: () => ({ getConfig: () => config }),
    getStore: () => undefined,
    triggerAnalyticsEvent: () => undefined,
  });
  client.setAuthToken('token');
  sent = [];
  answers = [];
  platformForTests.use();
  platformForTests.setFetch(async (address, { method = 'GET', headers, body } = {}) => {
    if (address.startsWith('blob:')) return new Response('picture');
    const { host, pathname, search } = new URL(address);
    const request = `${method} ${host.replace('api.example.test', '')}${pathname}${decodeURIComponent(search)}`;
    sent.push({
      request,
      headers: new Headers(headers),
      body: typeof body === 'string' ? JSON.parse(body) : body,
    });
    const [, answer = { success: true }, status = 200] =
      answers.findLast(([part]) => request.includes(part)) ?? [];
    return Response.json(answer, { status });
  });
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
});

afterEach(() => {
  platformForTests.reset();
  vi.restoreAllMocks();
});

const requests = () => sent.map(({ request }) => request);

const time = moment.parseZone('2030-01-07T14:05:00-05:00');
const newVisit = { provider: { id: 5 }, patient: { id: 7 }, practiceID: 1, aasmState: 'submitted' };
const prescription = { practiceID: 1, patientID: 7, visitID: 9 };
const provider = { practiceID: 1, providerID: 5 };

const cases: [
  title: string,
  call: (api: RarezeAPIEngine) => Promise<unknown>,
  request: string,
  body?: unknown,
][] = [
  [
    'A handle out of a link stays one step of the path',
    (api) => api.getPractice({ practiceHandle: '../users/7?a=1' }),
    'GET /api/v3/practices/search/..%2Fusers%2F7%3Fa%3D1',
  ],
  [
    'A visit without an appointment says nothing of times',
    (api) => api.createVisit({ ...newVisit, estimatedDuration: 15, athenaAppointmentID: 3 }),
    'POST /api/v2/visits.json',
    {
      practice_id: 1,
      preferred_physician_id: 5,
      prefers_first_available: false,
      patient_id: 7,
      aasm_state: 'submitted',
    },
  ],
  [
    'An appointment is told in its own time zone',
    (api) =>
      api.createVisit({
        ...newVisit,
        provider: { id: 5, integration_schedulability: {} },
        time,
        estimatedDuration: 15,
        athenaAppointmentID: 3,
        healthDocument: { document_id: 'd1' },
      }),
    'POST /api/v2/visits.json',
    expect.objectContaining({
      time: '14:05 -05:00',
      date: '2030-01-07',
      estimated_duration_in_minutes: 15,
      athena_appointment_to_schedule: 3,
      health_doc: { document_id: 'd1' },
    }),
  ],
  [
    'An appointment is moved without a health record',
    (api) =>
      api.scheduleVisit({
        visitID: 42,
        provider: { id: 5 },
        patient: { id: 7 },
        date: time,
        time,
        duration_unit: 'Minutes',
        duration_quantity: 15,
        visitTypeID: 2,
      }),
    'PUT /api/v2/scheduling/appointments/42',
    expect.objectContaining({ health_record: {}, provider_id: 5, time: '14:05 -05:00' }),
  ],
  [
    'Filters replace the waiting visits',
    (api) => api.getVisits({ limit: 20, filters: { status: 'completed', limit: 3 }, fields: ['id'] }),
    'GET /api/v3/visits?limit=3&status=completed&fields[visit][]=id',
  ],
  [
    'All scheduled visits are page -1',
    (api) => api.getScheduledVisits({ page: -1, filters: { physician_id: 5 } }),
    'GET /api/v2/scheduling/visits?offset=0&limit=9999&physician_id=5',
  ],
  [
    'A transition goes in small letters',
    (api) => api.updateVisitState({ visitID: 9, state: 'Cancel' }),
    'PUT /api/v2/visits/9/transition/cancel',
  ],
  [
    'A forced charge',
    (api) => api.chargeVisit({ visitID: 9, amount: 25, forcePrice: true }),
    'POST /api/v2/visits/9/charge',
    { visit: { amount: 25, force_price: true } },
  ],
  [
    'A charge without an amount',
    (api) => api.chargeVisit({ visitID: 9 }),
    'POST /api/v2/visits/9/charge',
    { visit: { base_price: 0 } },
  ],
  [
    'A price without insurance',
    (api) => api.getVisitPrice(provider),
    'POST /api/v2/visit_price_calculations',
    { provider_id: 5, practice_id: 1, insurance: {} },
  ],
  [
    'A prescription takes units and yes-or-no as texts',
    (api) =>
      api.createPrescription({
        ...prescription,
        prescription: { medicationName: 'Ibuprofen', dispenseUnitID: 7, substitutionAllowed: true },
      }),
    'POST /api/v2/practices/1/patients/7/visits/9/prescriptions',
    {
      prescriptions: [
        {
          medication: {
            dispense_unit_id: '7',
            instructions: '',
            lexi_drug_syn_id: null,
            lexi_gen_product_id: null,
            lexi_synonym_type_id: null,
            no_substitutions: 'false',
            pharmacy_notes: '',
            display_name: 'Ibuprofen',
            not_controlled: true,
          },
        },
      ],
    },
  ],
  [
    'A calendar block',
    (api) =>
      api.addScheduledBlock({
        ...provider,
        useCalendarBlocks: true,
        block: { date: '2030-01-07', begin_time: '09:00:00', begin_datetime: 'b', repeat: true },
      }),
    'POST /api/v3/practices/1/calendar_blocks',
    {
      calendar_block: {
        begin_datetime: 'b',
        repeat: true,
        repeat_duration: 'weekly',
        user_id: 5,
        full_day: false,
        separation_count: 0,
      },
    },
  ],
  [
    'The rest of a repeated block wins over one of its days',
    (api) =>
      api.deleteScheduledBlock({
        ...provider,
        blockID: 3,
        onlySingleBlock: true,
        isRepeatingBlock: true,
        date: '2030-01-07',
      }),
    'DELETE /api/v2/practices/1/members/5/schedule_blocks/3?date_to_remove_from=2030-01-07',
  ],
  [
    'Open times are asked for 30 days',
    (api) =>
      api.getProviderSchedule({
        ...provider,
        date: 'd',
        days: 0,
        duration: 15,
        visitTypeID: 2,
        offset: '-0500',
      }),
    'GET /api/v2/practices/1/members/5/appointment_times?begin_date=d&number_of_days=30&visit_duration=15&visit_type_id=2&offset=-0500',
  ],
  [
    'Memberships by name, whatever pairs there are',
    (api) =>
      api.getVisitTypeMemberships({
        visitType: { id: 2 },
        visitTypeID: 3,
        search: 'osei',
        visitTypeAndProviderComboIDs: [],
        skipLoadingUserIDs: [null],
      }),
    'PUT /api/v3/visit_type_memberships/search_by_provider_name',
    { search: 'osei', visit_type_id: 2 },
  ],
  [
    'A preference by its parts',
    (api) => api.updatePreference({ ownerType: 'User', ownerID: 7, name: 'sms', value: true }),
    'PUT /api/v2/preferences/User:7:sms',
    { preference: { id: 'User:7:sms', value: true } },
  ],
  [
    'A patient who skips the pharmacy',
    (api) => api.setFavoritePharmacy({ userID: 7, dependentID: 8, pharmacy: { skip: true } }),
    'POST /api/v2/current_user/7/dependents/8/favorite_pharmacy',
    { skip: true, favorite_pharmacy: { skip: true } },
  ],
  [
    'A view that comes without the default mark loses it',
    (api) => api.updatePersonalFilterView({ personalFilterViewID: 3, name: 'Mine' }),
    'PUT /api/v3/personal_filter_views/3',
    { name: 'Mine', default: false },
  ],
  [
    'A birthday typed in a form',
    (api) =>
      api.addPatient({ ...provider, patient: { first_name: 'Noah', dob: '04/09/2016' }, isDependent: true }),
    'POST /api/v2/practices/1/new_patient',
    {
      first_name: 'Noah',
      dob: '2016-04-09',
      practice_id: 1,
      provider_id: 5,
      skip_welcome_email: false,
      is_dependent: true,
    },
  ],
  [
    'Favourite codes are removed by a body',
    (api) => api.chartCodesRemoveFavorites({ kind: 'icd', code: 'J06.9', practiceID: 1 }),
    'DELETE /api/v3/chart_codes/favorites',
    { kind: 'icd', code: 'J06.9', practice_id: 1 },
  ],
  [
    'A refused camera fails the lobby test',
    (api) => api.lobbyPretestOutcome({ visitId: 9, previsitArrivalId: 4, isSuccessful: false }),
    'POST /api/v3/visits/9/pretest/4/outcome',
    { success: false },
  ],
];

test.each(cases)('%s', async (_title, call, request, body) => {
  await call(client).catch(() => undefined);
  expect(sent[0]).toMatchObject({ request });
  expect(sent[0]?.body).toEqual(body);
});

const missing: [title: string, call: (api: RarezeAPIEngine) => Promise<unknown>, message: string][] = [
  ['an error without its details', (api) => api.logVisitEvent({ visitID: 9, type: 'error' }), '"data"'],
  [
    'a password changed without the old one',
    (api) => api.updateUserPassword({ password: 'a', confirmPassword: 'a', userID: 7 }),
    '"currentPassword"',
  ],
  [
    'an agreement without its text',
    (api) =>
      api.createUserTermsAgreements({ userID: 7, agreements: [{ practiceID: 1, name: 'a' }] as never }),
    'terms',
  ],
  [
    'a download in the parent folder',
    (api) => api.getPharmacyByID({ pharmacyID: '..' }),
    "can't be part of a service address",
  ],
];

test.each(missing)('Sends nothing for %s', async (_title, call, message) => {
  await expect(call(client)).rejects.toThrow(message);
  expect(sent).toEqual([]);
});

const userDocument = (user: object) => ({ data: { id: 7, type: 'user', attributes: { id: 7, ...user } } });

test('Only the signed-in user and an invitation decide whose session it is', async () => {
  answers = [['GET /api/v3/current_user', userDocument({ secure_authentication_token: 'another' })]];
  await client.getUser({ userID: 1, dependentID: 7 });
  expect(client.getAuthToken()).toBe('token');
  await client.getUser();
  expect(client.getAuthToken()).toBe('another');
});

test('A sign-in reads its user with the new token', async () => {
  client.setAuthToken(null);
  answers = [
    [
      'sign_in',
      { data: { attributes: { secure_authentication_token: 'fresh' } }, meta: { scopes: ['all'] } },
    ],
    ['current_user', userDocument({ secure_authentication_token: 'kept' })],
  ];
  const answer = await client.createSession({ email: 'a@example.test', password: 'b' });
  expect(sent[1]?.headers.get('Secure-Authentication-Token')).toBe('fresh');
  expect(answer).toMatchObject({
    current_user: { id: 7 },
    data: { users: [{ id: 7 }] },
    meta: { scopes: ['all'] },
  });
  expect(client.getAuthToken()).toBe('kept');
});

test('A sign-in at a practice that the account is not in is an answer, not a failure', async () => {
  client.setAuthToken(null);
  answers = [['sign_in', { errors: ['No.'], error_codes: ['not-belong-to-practice'] }, 403]];
  expect(await client.createSession({ secure_authentication_token: 'old' })).toEqual({
    data: {},
    meta: { belongs_to_practice: false },
  });
  expect(sent[0]?.body).toEqual({ secure_authentication_token: 'old' });
  expect(client.getAuthToken()).toBeUndefined();
  expect(requests()).toHaveLength(1);
});

test('A sign-out carries the session that it ends, and holds it no longer whatever comes back', async () => {
  answers = [['sign_out', { error: 'Down.' }, 503]];
  await expect(client.logout()).rejects.toThrow('Down.');
  expect(sent[0]).toMatchObject({ request: 'GET /users/sign_out.json' });
  expect(sent[0]?.headers.get('Secure-Authentication-Token')).toBe('token');
  expect(client.getAuthToken()).toBeUndefined();
});

test.each([
  [{ errors: ['email is taken', 'password is short'] }, 'Email is taken, Password is short'],
  [{ errors: { email: ['is taken'], base: ['No more accounts'] } }, 'Email is taken,  No more accounts'],
  [{ error: 'Closed.' }, 'Closed.'],
])('A refused registration says why: %j', async (body, message) => {
  answers = [['invitation', body, 422]];
  await expect(client.createUser({ user: { email: 'a@example.test' }, clearToken: true })).rejects.toThrow(
    message,
  );
  expect(sent[0]?.headers.has('Secure-Authentication-Token')).toBe(false);
});

test('A changed address is saved by itself, and its id goes into the user', async () => {
  answers = [
    ['PATCH /api/v2/current_user/7', { current_user: { id: 7, first_name: 'Elena' } }],
    ['/addresses/3', { address: { id: 3, line1: '1 Main St' }, mfa_data: { sms: '..42' } }],
  ];
  const userData = { first_name: 'Elena', address_id: 3, address: { line1: '1 Main St' } };
  expect(await client.updateUser({ user: { id: 7 }, userData })).toMatchObject({
    currentUser: { address_id: 3, has_mfa_data: true },
    addresses: [{ id: 3 }],
  });
  expect(requests()).toEqual(['PATCH /api/v2/current_user/7', 'PUT /api/v2/users/7/addresses/3']);
});

const visitDocument = (...visits: object[]) => ({
  data: visits.map((visit, index) => ({ id: index, type: 'visit', attributes: { id: index + 1, ...visit } })),
  meta: { total: 57, total_in_set: 3 },
});
const visitTypes = {
  data: [{ id: 2, type: 'visit_type', attributes: { id: 2, name: 'Urgent care' } }],
  meta: { total: 1 },
};
const memberships = {
  data: [{ id: 4, type: 'visit_type_membership', attributes: { id: 4, visit_type_id: 2, user_id: 5 } }],
  meta: { total: 1 },
};
const providers = {
  data: [
    { id: 5, type: 'practice_provider', attributes: { id: 5, email: 'p@example.test', role: 'physician' } },
  ],
  meta: { total: 1 },
};

function answerVisitTypes() {
  answers.push(
    ['PUT /api/v3/visit_types/bulk_show', visitTypes],
    ['PUT /api/v3/visit_type_memberships/bulk_show', memberships],
    ['PUT /api/v3/providers/bulk_show', providers],
    ['PUT /api/v3/visit_type_custom_verbiages/bulk_show', { data: [], meta: { definitions: [] } }],
  );
}

test('A waiting room asks once for what its visits share, and keeps its own total', async () => {
  const visit = { visit_type_id: 2, preferred_physician_id: 5, practice_id: 1 };
  answers = [['GET /api/v3/visits', visitDocument(visit, visit, visit)]];
  answerVisitTypes();
  const answer = await client.getVisits();
  expect(sent.slice(1).map(({ request, body }) => [request, body])).toEqual([
    ['PUT /api/v3/visit_types/bulk_show', { ids: [2] }],
    [
      'PUT /api/v3/visit_type_memberships/bulk_show',
      { visit_type_and_provider_pairs: [{ visit_type_id: 2, provider_id: 5 }] },
    ],
    ['PUT /api/v3/visit_type_custom_verbiages/bulk_show', { visit_type_ids: [2] }],
    ['PUT /api/v3/providers/bulk_show', { ids: [5], practice_id: 1, lite: true }],
  ]);
  expect(answer).toMatchObject({
    data: {
      visits: [{}, {}, {}],
      visit_types: [{ id: 2 }],
      visit_type_memberships: [{ id: 4 }],
      users: [{ id: 5 }],
    },
    meta: { total: 57, total_in_set: 3, total_visits: 57 },
  });
});

test('A visit read again with the same provider needs nothing more', async () => {
  const attributes = { id: 9, visit_type_id: 2, preferred_physician_id: 5 };
  answers = [['GET /api/v3/visits/9', { data: { id: 9, type: 'visit', attributes } }]];
  answerVisitTypes();
  await client.getVisit({ visitID: 9, onlyVisit: true, visit: { ...attributes } });
  expect(requests()).toHaveLength(1);
  await client.getVisit({ visitID: 9, onlyVisit: true, visit: { ...attributes, preferred_physician_id: 6 } });
  expect(requests().length).toBeGreaterThan(2);
});

test('A visit is created even when its type can’t be read; a visit that is read then fails', async () => {
  const visit = { id: 9, visit_type_id: 2, preferred_physician_id: 5 };
  answers = [
    ['POST /api/v2/visits.json', { visit: { visit } }],
    ['GET /api/v3/visits', visitDocument(visit)],
  ];
  answerVisitTypes();
  answers.push(['visit_types/bulk_show', { errors: ['Down.'] }, 500]);
  expect(await client.createVisit(newVisit)).toMatchObject({ visit: { id: 9 }, visits: [{ id: 9 }] });
  await expect(client.getVisits()).rejects.toThrow('Down.');
});

test('Visits may have types that the user does not', async () => {
  answers = [['GET /api/v3/visits', visitDocument({ visit_type_id: 2 })]];
  answerVisitTypes();
  answers.push(['visit_type_memberships', { errors: ['visit-type-memberships-not-found'] }, 422]);
  expect(await client.getVisits()).toMatchObject({ data: { visits: [{}], visit_types: [{ id: 2 }] } });
});

test('Providers come in the order of the memberships, and only those not yet held are read', async () => {
  const membership = (id: number, user_id: number) => ({
    id,
    type: 'visit_type_membership',
    attributes: { id, user_id },
  });
  answers = [
    ['memberships', { data: [membership(1, 6), membership(2, 5), membership(3, 99)], meta: { total: 3 } }],
  ];
  answerVisitTypes();
  const props = { visitTypeID: 2, loadedProviders: [{ id: 6 }] };
  const answer = await client.getVisitTypeMemberships(props);
  expect(sent[1]?.body).toMatchObject({ ids: [5, 99] });
  expect(answer?.data.users?.map(({ id }) => id)).toEqual([6, 5]);
  expect(answer?.meta).toMatchObject({ total: 3, total_visit_type_memberships: 3 });
});

test('No providers found is an empty list', async () => {
  answers = [['', { errors: ['Not found.'] }, 404]];
  expect(await client.getProvidersBulk({ providerIDs: [5] })).toEqual({
    data: { users: [] },
    meta: { total: 0 },
  });
  expect(await client.getVisitTypeMemberships({ visitTypeID: 2 })).toMatchObject({ data: { users: [] } });
  expect(requests()).toHaveLength(2);
});

test('A file goes into the vault and then to the visit', async () => {
  answers = [['vault.example.test', { blob: { blob_id: 'b1', blob_filename: 'a.jpg' } }]];
  const props = { vaultAccessToken: 'v', vaultID: 'v1', userID: 7, visitID: 9 };
  const attachment = { uri: 'blob:1', fileName: 'a.jpg', type: 'image/jpeg' };
  expect(await client.attachmentUpload({ ...props, attachment })).toEqual({
    blob_id: 'b1',
    filename: 'a.jpg',
    vaultAccessToken: 'v',
    vaultID: 'v1',
  });
  expect(sent[1]).toMatchObject({
    request: 'POST /api/v2/visits/9/attachment_upload',
    body: { uid: 7, id: 9, result: 'success', blob_id: 'b1', filename: 'a.jpg' },
  });
  answers = [['vault.example.test', { errors: ['Full.'] }, 507]];
  await expect(client.attachmentUpload({ ...props, attachment })).rejects.toThrow('Full.');
  expect(requests()).toHaveLength(3);
});

test.each([
  [{ fileName: 'My Photo (1).JPG', type: 'image/jpeg' }, 'My-Photo-1.JPG'],
  [{ uri: 'content://media/external/images/815', type: 'image/png' }, '815.png'],
  [{ fileName: 'scan', type: 'application/pdf' }, 'scan'],
  [{ name: 'scan', type: 'IMAGE/GIF' }, 'scan.gif'],
  [{ fileName: 'notes.final.pdf' }, 'notesfinal.pdf'],
  [{ uri: 'data:image/png;base64,iVBOR/w0KG', type: 'image/png' }, 'attachment.png'],
])('A file is stored under a safe name: %j', (file, name) => {
  expect(toUploadFile(file).name).toBe(name);
});

test('A system of the practice’s choice never learns the session', async () => {
  await client.sendTriggerData({ method: 'POST', url: 'https://other.example.test/hook', data: { a: 1 } });
  expect(sent[0]).toMatchObject({ request: 'POST other.example.test/hook', body: { a: 1 } });
  expect(sent[0]?.headers.has('Secure-Authentication-Token')).toBe(false);
});

test('Insurers are read once in ten minutes for each practice', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  answers = [['trading_partners', { trading_partners: [null, { id: 1, name: 'Acme Health' }] }]];
  expect(await client.getTradingPartners({ practiceID: 1 })).toEqual([
    { id: 1, name: 'Acme Health', label: 'Acme Health' },
  ]);
  await client.getTradingPartners({ practiceID: 1 });
  expect(requests()).toHaveLength(1);
  await client.getTradingPartners({ practiceID: 2 });
  vi.advanceTimersByTime(600_001);
  await client.getTradingPartners({ practiceID: 1 });
  expect(requests()).toHaveLength(3);
  vi.useRealTimers();
});
