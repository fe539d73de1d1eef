/*
 * Lists calls of the application's client as rows of name, function and expected answer, which the
 * test runs from top to bottom. A function runs when its row is reached, so it can read ids and
 * challenges that earlier rows left in the shared object named the. Objects are matched in part,
 * arrays and strings in full, and a refused call is compared by its error message. Order matters:
 * the password changes late, because earlier rows still send PASSWORD, and the patient's logout
 * follows the last call of that client.
 */
import { expect } from 'vitest';
import { PASSWORD } from '../demonstration';
import {
  address,
  block,
  browserCredential,
  codes,
  guest,
  insured,
  member,
  newPassword,
  newPatient,
  OK,
  patient,
  provider,
  publicKey,
  type RouteCall,
  readCode,
  records,
  service,
  signed,
  some,
  the,
} from './story';

/** The practice at work, the people and their accounts, and what serves them. */
export const practiceCalls: RouteCall[] = [
  [
    'toggleProviderAvailability',
    () => provider.toggleProviderAvailability({ ...member(), available: false }),
    OK,
  ],
  ['loadScheduledBlocks', () => provider.loadScheduledBlocks(member()), { schedule_blocks: some }],
  [
    'addScheduledBlock',
    async () => {
      // The block has to be stored here first, so that the next row, which sends the same block
      // again, can expect a refusal that mentions overlapping. The update then sends it once more
      // with its own id and must succeed, so a block may not count as overlapping itself.
      const answer = await provider.addScheduledBlock({ ...member(), block });
      // Made a number for the rows that update and delete the block. The exclamation mark checks
      // nothing at run time: with no answer, reading the field throws, and the test then compares
      // that error message with the expected object and fails.
      the.blockID = Number(answer!.schedule_block_id);
      // The test compares what the function returns, so a row that keeps something from the answer
      // must still hand the answer on; otherwise the result would be undefined.
      return answer;
    },
    { schedule_block_id: some },
  ],
  [
    'addScheduledBlock',
    () => provider.addScheduledBlock({ ...member(), block }),
    expect.stringContaining('overlapping'),
  ],
  [
    'updateScheduledBlock',
    () => provider.updateScheduledBlock({ ...member(), block: { ...block, id: the.blockID } }),
    OK,
  ],
  ['deleteScheduledBlock', () => provider.deleteScheduledBlock({ ...member(), blockID: the.blockID }), OK],

  ['searchMembers', () => provider.searchMembers({ practiceID: 12, limit: 2 }), { users: [some, some] }],
  [
    'searchProviders',
    () => provider.searchProviders({ practiceID: 12, search: 'raman' }),
    { data: { users: [some] }, meta: { total: 4, total_in_set: 1 } },
  ],
  ['getProvidersBulk', () => patient.getProvidersBulk({ providerIDs: [1] }), { data: { users: [] } }],
  [
    'searchPatients',
    () => provider.searchPatients({ search: 'marsh' }),
    { data: { users: [some, some, some] } },
  ],
  [
    'getScheduableUsers',
    () => provider.getScheduableUsers({ search: 'noah' }),
    [expect.objectContaining({ email: 'patient@example.test' })],
  ],
  [
    'addPatient',
    () => provider.addPatient({ patient: newPatient, practiceID: 12, providerID: the.clinician.id }),
    { user: { patient_lite: { full_name: 'Nora Winter' } } },
  ],
  [
    'advocateCheckInPatient',
    () => provider.advocateCheckInPatient({ patient: newPatient, practiceID: 12 }),
    'duplicate',
  ],
  [
    'advocateCreatePatient',
    () =>
      provider.advocateCreatePatient({
        patient: { ...newPatient, first_name: 'Nell', email: 'nell@example.test', practice_id: 12, address },
      }),
    { currentUser: { full_name: 'Nell Winter' } },
  ],
  [
    'advocateMimicPatient',
    () => provider.advocateMimicPatient({ patientID: the.me.id, practiceID: 12 }),
    { secure_authentication_token: some },
  ],
  [
    'saveProfile',
    () => provider.saveProfile({ userID: the.clinician.id, published: true, profile: 'Born by the sea.' }),
    OK,
  ],
  ['unpublishProfile', () => provider.unpublishProfile({ userID: the.clinician.id }), OK],

  [
    'createPersonalFilterView',
    async () => {
      // The view belongs to the clinician in practice 12. Its name differs from the Ours that the
      // update sends later, so that row can tell a changed view from the one created here.
      const view = {
        practiceID: 12,
        userID: the.clinician.id,
        name: 'Mine',
        data: { version: 1 },
        area: 'waiting_room',
      };
      // Has to come before the four rows that read, list, rename and delete the view. The delete
      // is the last of them, because the others need the view to be there.
      const answer = await provider.createPersonalFilterView(view);
      // The answer holds a list even for a single new view, so the id is taken from its first
      // record. An empty list would throw here and fail the row with the text of that error.
      the.viewID = answer!.data.personal_filter_views![0]!.id;
      // The whole answer goes back, not just the new record, because the expectation is the same
      // one that the two reading rows use.
      return answer;
    },
    records('personal_filter_views'),
  ],
  [
    'getPersonalFilterView',
    () => provider.getPersonalFilterView({ personalFilterViewID: the.viewID }),
    records('personal_filter_views'),
  ],
  [
    'getPersonalFilterViews',
    () => provider.getPersonalFilterViews({ practiceID: 12 }),
    records('personal_filter_views'),
  ],
  [
    'updatePersonalFilterView',
    () => provider.updatePersonalFilterView({ personalFilterViewID: the.viewID, name: 'Ours' }),
    { data: { personal_filter_views: [{ name: 'Ours' }] } },
  ],
  [
    'deletePersonalFilterView',
    () => provider.deletePersonalFilterView({ personalFilterViewID: the.viewID }),
    OK,
  ],

  [
    'updateUser',
    () =>
      patient.updateUser({
        user: the.me,
        userData: { first_name: 'Ella', address, address_id: the.me.address_id },
      }),
    { currentUser: { full_name: 'Ella Marsh' } },
  ],
  [
    'updateUserAddress',
    () => patient.updateUserAddress({ userID: the.me.id, address: { ...address, zip: '041' } }),
    'The ZIP code must have 5 or 9 digits.',
  ],
  [
    'getAddress',
    () => patient.getAddress({ addressID: the.me.address_id! }),
    { address: { line1: '1 Cove Road' } },
  ],
  [
    'updateAddress',
    () => patient.updateAddress({ address: { ...address, id: the.me.address_id! } }),
    { city: 'Portland' },
  ],
  [
    'updateUserEmail',
    () =>
      patient.updateUserEmail({ userID: the.me.id, email: 'raman@example.test', currentPassword: PASSWORD }),
    'This email address is in use.',
  ],
  ['updateUserLocale', () => patient.updateUserLocale({ locale: 'es' }), OK],
  [
    'updateUserTimezone',
    () =>
      patient.updateUserTimezone({ user: the.me, newTimezoneName: 'America/New_York', dontAskAgain: true }),
    OK,
  ],
  [
    'userSetLocationOverride',
    () => patient.userSetLocationOverride({ userID: the.me.id, data: { state_code: 'ME' } }),
    { practice_members_ids: some },
  ],
  [
    'setTargetPracticeID',
    () => patient.setTargetPracticeID({ userID: the.me.id, targetPracticeID: 12 }),
    { currentUser: some },
  ],
  ['forceProfileCompleteness', () => patient.forceProfileCompleteness({}), { currentUser: some }],
  ['welcomeUser', () => patient.welcomeUser({ userID: the.me.id }), { current_user: some }],
  [
    'createUserTermsAgreements',
    () =>
      patient.createUserTermsAgreements({
        userID: the.me.id,
        agreements: [{ practiceID: 12, terms: 'Yes.', name: 'rareze_tos' }],
      }),
    OK,
  ],
  [
    'getUserTermsAgreements',
    () => patient.getUserTermsAgreements({ userID: the.me.id }),
    { data: { terms_agreements: [some, some] } },
  ],
  [
    'uploadUserAvatar',
    () => patient.uploadUserAvatar({ user: the.me, data: { blob: new Blob(['x'], { type: 'image/png' }) } }),
    OK,
  ],
  ['removeUserAvatar', () => patient.removeUserAvatar({ user: the.me }), OK],
  [
    'getUserVisitHistory',
    () => patient.getUserVisitHistory({ userID: the.me.id }),
    expect.arrayContaining([some]),
  ],
  [
    'createUser',
    () =>
      patient.createUser({
        userID: the.me.id,
        dependent: { first_name: 'Tim', last_name: 'Marsh', dob: '2020-02-03' },
      }),
    { dependent_id: some },
  ],

  [
    'getIntegrationMatchData',
    () => patient.getIntegrationMatchData({ userID: the.me.id }),
    { data: [{ auth: { sms: 'xxx-xxx-0142' } }] },
  ],
  ['sendCode', () => patient.sendCode({ userID: the.me.id, type: 'sms' }), OK],
  ['verifyCode', () => patient.verifyCode({ userID: the.me.id, token: 'x' }), 'This code is wrong.'],
  ['verifyCode', async () => patient.verifyCode({ userID: the.me.id, token: await readCode() }), OK],
  ['skipIntegration', () => patient.skipIntegration({ userID: the.me.id }), OK],

  [
    'updatePreference',
    () => patient.updatePreference({ ownerType: 'User', ownerID: the.me.id, name: 'locale', value: 'es_MX' }),
    { value: 'es_MX' },
  ],
  [
    'createChannel',
    async () => {
      // Created active, so that the next row can switch it off and expect is_active to be false.
      // The expected object names just the kind, so other fields in the answer don't affect the
      // match.
      const answer = await patient.createChannel({
        default: true,
        is_active: true,
        kind: 'sms',
        target: '2075550142',
      });
      // Two rows need this id under different names: the update takes it as id within data, the
      // delete as channelID. The update must come first, while the channel still exists.
      the.channelID = answer!.id;
      return answer;
    },
    { kind: 'sms' },
  ],
  [
    'updateChannel',
    () => patient.updateChannel({ data: { id: the.channelID, is_active: false } }),
    { is_active: false },
  ],
  ['deleteChannel', () => patient.deleteChannel({ channelID: the.channelID }), OK],
  [
    'eligibilityLookup',
    () => patient.eligibilityLookup({ ...insured(), insurance: { policy_number: '77' } }),
    { validated: true },
  ],
  ['verificationOptOut', () => patient.verificationOptOut(insured()), OK],
  ['verificationClear', () => patient.verificationClear(insured()), OK],
  ['getTradingPartners', () => patient.getTradingPartners({ practiceID: 12 }), [some, some, some]],
  ['getReports', () => provider.getReports({ practiceID: 12 }), { reports: [{ id: 1 }] }],
  [
    'runReport',
    () => provider.runReport({ reportID: 1, practiceID: 12, start: '2020-01-01', finish: '2040-01-01' }),
    { report_run_id: 1 },
  ],
  ['getReport', () => provider.getReport({ reportID: 1 }), { name: 'Visits' }],
  [
    'getBulkUserImport',
    () => provider.getBulkUserImport({ bulkUserImportID: 1 }),
    records('bulk_user_imports'),
  ],
  ['bulkUserImportExecute', () => provider.bulkUserImportExecute({ bulkUserImportID: 1 }), OK],
  ['getFunFacts', () => patient.getFunFacts({}), expect.arrayContaining([some])],
  ['createReferral', () => provider.createReferral({ referral: {} }), OK],
  [
    'trackPHIAccess',
    () => patient.trackPHIAccess({ entity_type: 'user', entity_id: 1, practice_id: 12 }),
    OK,
  ],
  ['getSystemAlerts', () => patient.getSystemAlerts({}), []],
  [
    'sendTriggerData',
    () =>
      provider.sendTriggerData({
        method: 'POST',
        url: `https://localhost:${service.port}/api/v3/projects/1/notices`,
      }),
    OK,
  ],

  [
    'searchPharmacies',
    async () => {
      // Latitude comes first. Harbor Drugs lies 0.0016 degrees south and 0.0051 degrees west of
      // this point, about 0.3 miles, well inside the radius of 5. The const assertion types the
      // coordinates as a pair, where a plain literal would be an array of any length.
      const near = { coordinates: [43.66, -70.25], miles: 5, retail: true, mailOrder: false } as const;
      // The demonstration stores coordinates as text, but the expected lat is the number 43.6584,
      // so the answer has to carry it converted.
      const answer = await patient.searchPharmacies(near);
      // The rows that fetch a pharmacy by id and set a favourite both expect Harbor Drugs, so they
      // depend on its being first here. A nested array must also match in length, so exactly three
      // pharmacies have to come back.
      the.pharmacy = answer!.pharmacies[0]!;
      return answer;
    },
    { pharmacies: [{ name: 'Harbor Drugs', location: { lat: 43.6584 } }, some, some] },
  ],
  [
    'searchPharmaciesZip',
    () => patient.searchPharmaciesZip({ zip: '04101', miles: 10 }),
    { pharmacies: expect.arrayContaining([some]) },
  ],
  [
    'getPharmacyByID',
    () => patient.getPharmacyByID({ pharmacyID: the.pharmacy.id! }),
    { pharmacies: [{ name: 'Harbor Drugs' }] },
  ],
  [
    'setFavoritePharmacy',
    () => patient.setFavoritePharmacy({ userID: the.me.id, pharmacy: the.pharmacy }),
    { name: 'Harbor Drugs' },
  ],

  [
    'chartCodeSearch',
    () => provider.chartCodeSearch({ query: 'headache', ...codes }),
    { data: [{ code: 'R51.9' }] },
  ],
  [
    'chartCodesAddFavorites',
    () => provider.chartCodesAddFavorites({ code: 'I10', ...codes }),
    { data: [{ code: 'I10' }] },
  ],
  ['chartCodesFavorites', () => provider.chartCodesFavorites(codes), { meta: { total: 1 } }],
  [
    'chartCodesRemoveFavorites',
    () => provider.chartCodesRemoveFavorites({ code: 'I10', ...codes }),
    { data: [] },
  ],

  [
    'mobileAuthRegister',
    async () => {
      // Registers the public key under the device name phone, which the next row must repeat. A
      // signature can be verified with this key only if it was made with the matching private key.
      const answer = await patient.mobileAuthRegister({ deviceID: 'phone', credential: publicKey });
      // Needed by the next row. The browser registration further down overwrites it, so the mobile
      // sign-in has to be finished before that begins.
      the.uid = answer!.uid!;
      return answer;
    },
    OK,
  ],
  [
    'mobileAuthInit',
    async () => {
      // The device and the uid together point to the registration of the row before, which must
      // therefore have succeeded.
      const answer = await patient.mobileAuthInit({ deviceID: 'phone', uid: the.uid });
      // The next row signs this value. It reads it inside its function, at the time of the call;
      // read while the list was being built, the challenge wouldn't have been there yet.
      the.challenge = answer!.challenge!;
      return answer;
    },
    OK,
  ],
  [
    'mobileAuthVerify',
    () => patient.mobileAuthVerify({ signature: signed(the.challenge) }),
    { secure_authentication_token: some },
  ],
  [
    'webAuthnRegisterInit',
    async () => {
      // The row expects localhost as the id of the relying party, the domain to which WebAuthn
      // binds a credential.
      const answer = await patient.webAuthnRegisterInit({});
      // In the options of WebAuthn this id is the handle of the account. It takes the place of the
      // mobile uid and is what webAuthnInit sends below.
      the.uid = answer!.options!.user!.id!;
      // Replaces the challenge of the mobile sign-in. A missing challenge wouldn't throw here,
      // because String turns it into the text undefined, so the failure would show up later.
      the.challenge = String(answer!.options!['challenge']);
      return answer;
    },
    { options: { rp: { id: 'localhost' } } },
  ],
  [
    'webAuthnRegisterVerify',
    () => patient.webAuthnRegisterVerify({ publicKeyCredential: browserCredential({ publicKey }) }),
    OK,
  ],
  [
    'webAuthnInit',
    async () => {
      // The credential must have been registered and verified by the rows above, since the answer
      // is expected to list it in allowCredentials, under the id credential.
      const answer = await patient.webAuthnInit({ uid: the.uid });
      // Takes the place of the registration's challenge. Signing in has a challenge of its own, so
      // registration must be verified before this row runs.
      the.challenge = String(answer!.options!['challenge']);
      return answer;
    },
    { options: { allowCredentials: [{ id: 'credential' }] } },
  ],
  [
    'webAuthnVerify',
    () => patient.webAuthnVerify({ publicKeyCredential: browserCredential({ authenticatorData: 'AAAA' }) }),
    { secure_authentication_token: some },
  ],

  [
    'updateUserPassword',
    () => patient.updateUserPassword({ userID: the.me.id, currentPassword: 'wrong', ...newPassword }),
    'The email address or the password is wrong.',
  ],
  [
    'updateUserPassword',
    () => patient.updateUserPassword({ userID: the.me.id, currentPassword: PASSWORD, ...newPassword }),
    OK,
  ],
  ['resetUserPassword', () => guest.resetUserPassword({ email: the.me.email! }), OK],
  [
    'getRecoveryPhoneNumber',
    () => guest.getRecoveryPhoneNumber({ email: the.me.email! }),
    { data: [{ auth: { sms: 'xxx-xxx-0142' } }] },
  ],
  ['sendUnlockCode', () => guest.sendUnlockCode({ email: the.me.email!, type: 'SMS' }), OK],
  [
    'verifyUnlockCode',
    async () => guest.verifyUnlockCode({ email: the.me.email!, token: await readCode() }),
    OK,
  ],
  [
    'getUserInviteData',
    () => guest.getUserInviteData({ email: newPatient.email }),
    { data: { first_name: 'Nora' } },
  ],
  [
    'loginUser',
    () => patient.loginUser({ email: the.me.email, password: newPassword.password }),
    { current_user: some },
  ],
  ['logout', () => patient.logout({}), OK],
  [
    'createSession',
    () => guest.createSession({ email: 'locked@example.test', password: PASSWORD }),
    expect.stringContaining('your account has been temporarily locked'),
  ],
];
