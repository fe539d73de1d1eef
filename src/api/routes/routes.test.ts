/*
 * Checks what the client does around its requests: which token the session keeps, which further
 * reads follow an answer, how answers are joined and how failures are told. A test fills
 * `fake.answers` with a part of the request, a body and sometimes a status, then calls
 * `fake.client` and looks at the result and at what was recorded. Where two answers fit a request,
 * the one added later is used, and several tests rely on this to replace a good answer. A test
 * starts with the session token 'token' and with no recorded requests.
 */
import { expect, test, vi } from 'vitest';
import { fake } from './fake-service';
import { toUploadFile } from './upload-file';

/**
 * The id stands both on the document and in its attributes, and the given fields are added to the
 * attributes.
 */
const userDocument = (user: object) => ({ data: { id: 7, type: 'user', attributes: { id: 7, ...user } } });

test('Only the signed-in user and an invitation decide whose session it is', async () => {
  fake.answers = [['GET /api/v3/current_user', userDocument({ secure_authentication_token: 'another' })]];
  // The answer carries a token here too, but it was read for a dependent, so the session has to
  // keep its own.
  await fake.client.getUser({ userID: 1, dependentID: 7 });
  expect(fake.client.getAuthToken()).toBe('token');
  // Without ids the signed-in user is read, and the token of that same answer is now taken over.
  await fake.client.getUser();
  expect(fake.client.getAuthToken()).toBe('another');
});

// The day has to come from the text itself. Converted to local time, '1985-01-02T07:00:00.000Z'
// would be 23:00 on 1 January in a zone eight hours behind UTC.
test.each(['1985-01-02T12:00:00-05:00', '1985-01-02T07:00:00.000Z', '1985-01-02'])(
  'A patient was born on the day that is written: %s',
  async (dob) => {
    fake.answers = [
      ['/current_user', userDocument({ dob })],
      ['/patients', { success: false, errors: ['duplicate'], user: { patient: { dob } } }, 422],
    ];
    expect((await fake.client.getUser())?.data.users).toMatchObject([{ dob: '1985-01-02' }]);
    // The body of a refusal goes through the same treatment: the 422 holds the patient, and the
    // birthday in the error has to be the plain day as well.
    await expect(fake.client.advocateCheckInPatient({ practiceID: 1, patient: {} })).rejects.toMatchObject({
      response: { body: { user: { patient: { dob: '1985-01-02' } } } },
    });
  },
);

test('Of two readings of the user, the later answer says the token of the session', async () => {
  fake.answers = [['GET /api/v3/current_user', userDocument({ secure_authentication_token: 'later' })]];
  // Not awaited, so that the token changes while the reading is still under way.
  const reading = fake.client.getUser();
  fake.client.setAuthToken('earlier');
  await reading;
  expect(fake.client.getAuthToken()).toBe('later');
});

test('An answer that comes after the sign-out brings no session back', async () => {
  fake.answers = [['GET /api/v3/current_user', userDocument({ secure_authentication_token: 'another' })]];
  // Left pending on purpose: the sign-out has to happen between the request and the use of its
  // answer.
  const late = fake.client.getUser();
  fake.store.endSignIn();
  await fake.client.logout();
  // The late answer gives undefined and doesn't reject, and the token that it carries is dropped.
  expect(await late).toBeUndefined();
  expect(fake.client.getAuthToken()).toBeUndefined();
});

test('A sign-in reads its user with the new token', async () => {
  // Without a token at the start, the one seen in the second request can only come from the
  // sign-in's answer.
  fake.client.setAuthToken(null);
  fake.answers = [
    [
      'sign_in',
      { data: { attributes: { secure_authentication_token: 'fresh' } }, meta: { scopes: ['all'] } },
    ],
    ['current_user', userDocument({ secure_authentication_token: 'kept' })],
  ];
  const answer = await fake.client.createSession({ email: 'a@example.test', password: 'b' });
  // The second request is the reading of the user. It has to carry 'fresh' already, so the new
  // token must be set before that request is built.
  expect(fake.sent[1]?.headers.get('Secure-Authentication-Token')).toBe('fresh');
  expect(answer).toMatchObject({
    current_user: { id: 7 },
    data: { users: [{ id: 7 }] },
    meta: { scopes: ['all'] },
  });
  // The user's own answer came last, so its token replaces 'fresh'.
  expect(fake.client.getAuthToken()).toBe('kept');
});

test('A sign-in at a practice that the account is not in is an answer, not a failure', async () => {
  fake.client.setAuthToken(null);
  // The code makes the difference: with it the 403 becomes `belongs_to_practice: false` instead of
  // an error.
  fake.answers = [['sign_in', { errors: ['No.'], error_codes: ['not-belong-to-practice'] }, 403]];
  expect(await fake.client.createSession({ secure_authentication_token: 'old' })).toEqual({
    data: {},
    meta: { belongs_to_practice: false },
  });
  expect(fake.sent[0]?.body).toEqual({ secure_authentication_token: 'old' });
  expect(fake.client.getAuthToken()).toBeUndefined();
  // No user is read after this, since there is no session to read one with.
  expect(fake.requests).toHaveLength(1);
});

test('A sign-out carries the session that it ends, and holds it no longer whatever comes back', async () => {
  fake.answers = [['sign_out', { error: 'Down.' }, 503]];
  // The sign-out fails with a 503, yet the token has to be gone afterwards. The header checked
  // below shows that it was still there when the request was built.
  await expect(fake.client.logout()).rejects.toThrow('Down.');
  expect(fake.sent[0]).toMatchObject({ request: 'GET /users/sign_out.json' });
  expect(fake.sent[0]?.headers.get('Secure-Authentication-Token')).toBe('token');
  expect(fake.client.getAuthToken()).toBeUndefined();
});

// The service tells its errors in three shapes. Items of a list get a capital letter and are
// joined by a comma. In an object the field's name goes before its text, except for `base`, whose
// name is dropped; the space after it stays, hence the two spaces in the expected message.
test.each([
  [{ errors: ['email is taken', 'password is short'] }, 'Email is taken, Password is short'],
  [{ errors: { email: ['is taken'], base: ['No more accounts'] } }, 'Email is taken,  No more accounts'],
  [{ error: 'Closed.' }, 'Closed.'],
])('A refused registration says why: %j', async (body, message) => {
  fake.answers = [['invitation', body, 422]];
  await expect(
    fake.client.createUser({ user: { email: 'a@example.test' }, clearToken: true }),
  ).rejects.toThrow(message);
  // `clearToken` makes the registration go out without the current session.
  expect(fake.sent[0]?.headers.has('Secure-Authentication-Token')).toBe(false);
});

// The id of the address may be known in two ways, as `address_id` or inside `address`. Both rows
// have to lead to the same two requests.
test.each([
  ['the user’s', { address_id: 3 }],
  ['its own', { address: { id: 3, line1: '2 Oak St' } }],
])('A changed address is saved by itself, by %s id, which goes into the user', async (_, known) => {
  fake.answers = [
    ['PATCH /api/v2/current_user/7', { current_user: { id: 7, first_name: 'Elena' } }],
    ['/addresses/3', { address: { id: 3, line1: '1 Main St' }, mfa_data: { sms: '..42' } }],
  ];
  // The new address has no id of its own, so the client has to find it in `user`.
  const userData = { first_name: 'Elena', address: { line1: '1 Main St' } };
  // `has_mfa_data` follows from the `mfa_data` in the answer for the address, and `address_id` is
  // put into the user from the known id.
  expect(await fake.client.updateUser({ user: { id: 7, ...known }, userData })).toMatchObject({
    currentUser: { address_id: 3, has_mfa_data: true },
    addresses: [{ id: 3 }],
  });
  expect(fake.requests).toEqual(['PATCH /api/v2/current_user/7', 'PUT /api/v2/users/7/addresses/3']);
});

test('A saved change counts, also where the person was read before its answer came', async () => {
  fake.answers = [
    ['GET /api/v3/current_user', userDocument({ first_name: 'Elena' })],
    ['PATCH /api/v2/current_user/7', { current_user: { id: 7, first_name: 'Helen' } }],
  ];
  // The saving starts first and isn't awaited, so the reading overlaps it and still brings the
  // former name.
  const saving = fake.client.updateUser({ user: { id: 7 }, userData: { first_name: 'Helen' } });
  const read = await fake.client.getUser();
  await fake.store.multiDispatchUpdate({ data: read?.data });
  // Goes in after the reading with 'Elena'; the store has to end with 'Helen'.
  await fake.store.multiDispatchUpdate({ data: { users: (await saving)?.users } });
  expect(fake.store.getState().data.users[7]?.data?.first_name).toBe('Helen');
});

/**
 * Unless a visit brings its own id, its attributes count from 1 while the documents count from 0.
 * The total of 57 is far above the number of visits given, so a total counted from the list would
 * be noticed.
 */
const visitDocument = (...visits: object[]) => ({
  data: visits.map((visit, index) => ({ id: index, type: 'visit', attributes: { id: index + 1, ...visit } })),
  meta: { total: 57, total_in_set: 3 },
});
/**
 * This type, the membership and the provider below fit together: membership 4 ties type 2 to user
 * 5.
 */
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

/**
 * Adds to the list, so call it after an assignment to `fake.answers`, which would throw these
 * away. An answer pushed afterwards takes the place of one of these.
 */
function answerVisitTypes() {
  fake.answers.push(
    ['PUT /api/v3/visit_types/bulk_show', visitTypes],
    ['PUT /api/v3/visit_type_memberships/bulk_show', memberships],
    ['PUT /api/v3/providers/bulk_show', providers],
    ['PUT /api/v3/visit_type_custom_verbiages/bulk_show', { data: [], meta: { definitions: [] } }],
  );
}

test('A waiting room asks once for what its visits share, and keeps its own total', async () => {
  // Used three times below, so that type 2, provider 5 and their pair each have to be asked for
  // once and not three times.
  const visit = { visit_type_id: 2, preferred_physician_id: 5, practice_id: 1 };
  fake.answers = [['GET /api/v3/visits', visitDocument(visit, visit, visit)]];
  answerVisitTypes();
  const answer = await fake.client.getVisits();
  // Skips the reading of the visits itself. The order of the four further requests is part of the
  // expectation.
  expect(fake.sent.slice(1).map(({ request, body }) => [request, body])).toEqual([
    ['PUT /api/v3/visit_types/bulk_show', { ids: [2] }],
    [
      'PUT /api/v3/visit_type_memberships/bulk_show',
      { visit_type_and_provider_pairs: [{ visit_type_id: 2, provider_id: 5 }] },
    ],
    ['PUT /api/v3/visit_type_custom_verbiages/bulk_show', { visit_type_ids: [2] }],
    ['PUT /api/v3/providers/bulk_show', { ids: [5], practice_id: 1, lite: true }],
  ]);
  // The further answers have a total of 1, which must not replace the 57 of the visits.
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
  fake.answers = [['GET /api/v3/visits/9', { data: { id: 9, type: 'visit', attributes } }]];
  answerVisitTypes();
  // The visit already held has the type and the provider of the answer, so nothing further is
  // read.
  await fake.client.getVisit({ visitID: 9, onlyVisit: true, visit: { ...attributes } });
  expect(fake.requests).toHaveLength(1);
  // The held visit names provider 6 and the answer provider 5; this difference has to set off the
  // further reads.
  await fake.client.getVisit({
    visitID: 9,
    onlyVisit: true,
    visit: { ...attributes, preferred_physician_id: 6 },
  });
  // Two requests are the two readings of the visit, so a third one proves that more was read.
  expect(fake.requests.length).toBeGreaterThan(2);
});

test('A visit is created even when its type can’t be read; a visit that is read then fails', async () => {
  const visit = { id: 9, visit_type_id: 2, preferred_physician_id: 5 };
  fake.answers = [
    ['POST /api/v2/visits.json', { visit: { visit } }],
    ['GET /api/v3/visits', visitDocument(visit)],
  ];
  answerVisitTypes();
  // Pushed after the good answer for the same address, and so used instead of it.
  fake.answers.push(['visit_types/bulk_show', { errors: ['Down.'] }, 500]);
  const newVisit = { provider: { id: 5 }, patient: { id: 7 }, practiceID: 1, aasmState: 'submitted' };
  // The visit exists by now, so the failed reading of its type must not make the creation look
  // failed.
  expect(await fake.client.createVisit(newVisit)).toMatchObject({
    visit: { id: 9 },
    data: { visits: [{ id: 9 }] },
  });
  await expect(fake.client.getVisits()).rejects.toThrow('Down.');
});

test('A refusal that is told by a code has it, and keeps a text as it is', async () => {
  const move = () => fake.client.updateVisitState({ visitID: 9, state: 'initiate' });
  // The answer's own list of codes is empty in both rounds. 'preauth-error' has the form of a code
  // and is taken as one, while the sentence stays just a message.
  for (const [error, codes] of [
    ['preauth-error', ['preauth-error']],
    ['It has ended.', []],
  ] as const) {
    fake.answers = [['/transition/initiate', { errors: [error], error_codes: [] }, 422]];
    await expect(move()).rejects.toMatchObject({ message: error, error_codes: codes });
  }
});

test('The coming visits stand in the same place, whether or not one of them has a type', async () => {
  answerVisitTypes();
  // Has no type, so no further reads are due. The state comes as `aasm_state` and has to be handed
  // on as `state`.
  fake.answers.push(['visits_for_patient', { scheduled: [{ id: 9, aasm_state: 'scheduled' }] }]);
  const untyped = await fake.client.getScheduledVisitsForPatients();
  expect(untyped).toMatchObject({ data: { visits: [{ id: 9, state: 'scheduled' }] } });
  // Replaces the answer above, and the visit now stands under another key. It has a type, so the
  // answer is joined with further reads and must still keep its shape.
  fake.answers.push(['visits_for_patient', { impending: [{ id: 9, visit_type_id: 2 }] }]);
  const typed = await fake.client.getScheduledVisitsForPatients();
  expect(typed).toMatchObject({ data: { visits: [{ id: 9 }], visit_types: [{ id: 2 }] } });
});

test('Visits may have types that the user does not', async () => {
  fake.answers = [['GET /api/v3/visits', visitDocument({ visit_type_id: 2 })]];
  answerVisitTypes();
  // This refusal means that there are no memberships, so the visits and their types are still
  // given; the 500 in an earlier test made the whole reading fail.
  fake.answers.push(['visit_type_memberships', { errors: ['visit-type-memberships-not-found'] }, 422]);
  expect(await fake.client.getVisits()).toMatchObject({ data: { visits: [{}], visit_types: [{ id: 2 }] } });
});

test('Providers come in the order of the memberships, and only those not yet held are read', async () => {
  const membership = (id: number, user_id: number) => ({
    id,
    type: 'visit_type_membership',
    attributes: { id, user_id },
  });
  // The memberships name users 6, 5 and 99, in this order.
  fake.answers = [
    ['memberships', { data: [membership(1, 6), membership(2, 5), membership(3, 99)], meta: { total: 3 } }],
  ];
  answerVisitTypes();
  // Provider 6 is already held, which leaves 5 and 99 to be asked for.
  const props = { visitTypeID: 2, loadedProviders: [{ id: 6 }] };
  const answer = await fake.client.getVisitTypeMemberships(props);
  expect(fake.sent[1]?.body).toMatchObject({ ids: [5, 99] });
  // The order is that of the memberships, with the held provider in its place. User 99 was asked
  // for but didn't come back, and is left out without an error.
  expect(answer?.data.users?.map(({ id }) => id)).toEqual([6, 5]);
  expect(answer?.meta).toMatchObject({ total: 3, total_visit_type_memberships: 3 });
});

// Each row is a write whose answer has to contain what was written. The title names the thing that
// is absent.
test.each<[result: string, write: () => Promise<unknown>]>([
  ['setting', () => fake.client.updatePreference({ id: 'User:7:email_reminder', value: false })],
  ['signature', () => fake.client.signVisit({ visitID: 9 })],
  ['cosignature', () => fake.client.cosignVisit({ visitID: 9 })],
  ['charged visit', () => fake.client.chargeVisit({ visitID: 9, amount: 25 })],
  [
    'new order',
    () => fake.client.createPrescription({ practiceID: 1, patientID: 7, visitID: 9, prescription: {} }),
  ],
])('An answer without the %s doesn’t say that it is done', async (_, write) => {
  // One answer serves whichever of the writes is sent. It claims success but holds no result, and
  // that has to count as a failure.
  fake.answers = [['', { success: true }]];
  await expect(write()).rejects.toThrow('invalid response');
});

test('No providers found is an empty list', async () => {
  fake.answers = [['', { errors: ['Not found.'] }, 404]];
  expect(await fake.client.getProvidersBulk({ providerIDs: [5] })).toEqual({
    data: { users: [] },
    meta: { total: 0 },
  });
  expect(await fake.client.getVisitTypeMemberships({ visitTypeID: 2 })).toMatchObject({
    data: { users: [] },
  });
  // One request for each call: without memberships there are no providers to read.
  expect(fake.requests).toHaveLength(2);
});

test('A file goes into the vault and then to the visit', async () => {
  fake.answers = [['vault.example.test', { blob: { blob_id: 'b1', blob_filename: 'a.jpg' } }]];
  const props = { vaultAccessToken: 'v', vaultID: 'v1', userID: 7, visitID: 9 };
  const attachment = { uri: 'blob:1', fileName: 'a.jpg', type: 'image/jpeg' };
  // The vault's `blob_filename` becomes `filename`, and the access token and the vault's id are
  // handed on for later use of the file.
  const stored = { blob_id: 'b1', filename: 'a.jpg', vaultAccessToken: 'v', vaultID: 'v1' };
  expect(await fake.client.attachmentUpload({ ...props, attachment })).toEqual(stored);
  // The visit is told second, because it needs the `blob_id` that the vault gives out.
  expect(fake.sent[1]).toMatchObject({
    request: 'POST /api/v2/visits/9/attachment_upload',
    body: { uid: 7, id: 9, result: 'success', blob_id: 'b1', filename: 'a.jpg' },
  });
  fake.answers = [['vault.example.test', { errors: ['Full.'] }, 507]];
  await expect(fake.client.attachmentUpload({ ...props, attachment })).rejects.toThrow('Full.');
  // Two requests belong to the first upload and one to the failed one: a file that wasn't stored
  // is not reported to the visit.
  expect(fake.requests).toHaveLength(3);
});

// The vault has the file, but the report to the visit ends in a 504, which leaves open whether it
// arrived. The visit is then read: with 'b1' among its attachments the upload counts as done, with
// 'b2' the error is passed on.
test.each([
  ['b1', true],
  ['b2', false],
])('After lost answers the visit has file %s: the new one is there: %s', async (blob_id, isThere) => {
  fake.answers = [
    ['vault.example.test', { blob: { blob_id: 'b1', blob_filename: 'a.jpg' } }],
    ['attachment_upload', {}, 504],
    [
      'GET /api/v3/visits/9',
      { data: { id: 9, type: 'visit', attributes: { id: 9, attachments: [{ blob_id }] } } },
    ],
  ];
  const props = {
    vaultAccessToken: 'v',
    vaultID: 'v1',
    userID: 7,
    visitID: 9,
    attachment: { uri: 'blob:1' },
  };
  const answer = fake.client.attachmentUpload(props);
  if (isThere) expect(await answer).toMatchObject({ blob_id });
  else await expect(answer).rejects.toThrow('system error');
});

// Spaces become hyphens, and brackets, accents and inner dots go. An ending is added from the type
// for the images that lack one, but not for the PDF 'scan'. In 'Scan 12.05.2026' the last part
// passes for an ending and keeps its dot, and '.jpg' follows it. A name with no usable letters
// falls back to 'attachment', as does a data address, whose text is no file name.
test.each([
  [{ fileName: 'My Photo (1).JPG', type: 'image/jpeg' }, 'My-Photo-1.JPG'],
  [{ uri: 'content://media/external/images/815', type: 'image/png' }, '815.png'],
  [{ fileName: 'scan', type: 'application/pdf' }, 'scan'],
  [{ name: 'scan', type: 'IMAGE/GIF' }, 'scan.gif'],
  [{ fileName: 'notes.final.pdf' }, 'notesfinal.pdf'],
  [{ fileName: 'Scan 12.05.2026', type: 'image/jpeg' }, 'Scan-1205.2026.jpg'],
  [{ fileName: 'Análisis de sangre.pdf' }, 'Analisis-de-sangre.pdf'],
  [{ fileName: '血液検査.pdf' }, 'attachment.pdf'],
  [{ fileName: 'результаты анализов_2.pdf' }, 'attachment_2.pdf'],
  [{ uri: 'data:image/png;base64,iVBOR/w0KG', type: 'image/png' }, 'attachment.png'],
])('A file is stored under a safe name: %j', (file, name) => {
  expect(toUploadFile(file).name).toBe(name);
});

test('A system of the practice’s choice never learns the session', async () => {
  await fake.client.sendTriggerData({
    method: 'POST',
    url: 'https://other.example.test/hook',
    data: { a: 1 },
  });
  // The address is recorded with its host, as it lies outside the service, and the body goes out
  // unchanged.
  expect(fake.sent[0]).toMatchObject({ request: 'POST other.example.test/hook', body: { a: 1 } });
  expect(fake.sent[0]?.headers.has('Secure-Authentication-Token')).toBe(false);
  fake.client.setAuthToken(null);
  await fake.client.sendTriggerData({ method: 'POST', url: 'https://other.example.test/hook' });
  // Still the one request from before: without a session the second trigger isn't sent at all.
  expect(fake.requests).toHaveLength(1);
});

test('Insurers are read once in ten minutes for each practice', async () => {
  // Replaces only the clock that `Date` reads; real timers keep running, so awaited calls still
  // finish.
  vi.useFakeTimers({ toFake: ['Date'] });
  // The null entry has to be dropped, and `label` is filled from the name.
  fake.answers = [['trading_partners', { trading_partners: [null, { id: 1, name: 'Acme Health' }] }]];
  expect(await fake.client.getTradingPartners({ practiceID: 1 })).toEqual([
    { id: 1, name: 'Acme Health', label: 'Acme Health' },
  ]);
  await fake.client.getTradingPartners({ practiceID: 1 });
  expect(fake.requests).toHaveLength(1);
  await fake.client.getTradingPartners({ practiceID: 2 });
  // One millisecond more than ten minutes (600,000), so the list of practice 1 has expired. With
  // the first reading and the one for practice 2, this makes three requests.
  vi.advanceTimersByTime(600_001);
  await fake.client.getTradingPartners({ practiceID: 1 });
  expect(fake.requests).toHaveLength(3);
  vi.useRealTimers();
});
