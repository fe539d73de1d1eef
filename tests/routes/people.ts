/*
 * Builds the test cases for accounts and the people who hold them, from a session refused for a
 * locked account to a patient added by the front desk. Calls given a made-up code, credential or
 * card id expect an error, and `toThrow` accepts a message that merely contains the given text, so
 * part of a sentence is enough. Other answers are compared as subsets: extra fields are ignored,
 * but arrays must have the same length. Cases change shared accounts, even the patient's password,
 * so later sign-ins with the common `password` rely on the reset before each test.
 */
import { expect } from 'vitest';
import type { RarezeAPIEngine } from '@/api';
import { address, type Calls, done, known, member, password, picture, some } from './setup';

/**
 * Card fields that saveUserCreditCard receives beside the user's id. That case expects `last4` to
 * be '4242', the last four digits of `number`, so a different number needs a different
 * expectation. The values are strings, which keeps the leading zero of month '01'; a number would
 * become 1. The user's id is added inside the call and not here, because this constant is built
 * once at import, when `known.patient` is still 0. The deleteUserCreditCard case does not save
 * this card first: it names card 1 and expects that it is not found.
 */
const card = {
  name: 'Elena Marsh',
  number: '4242424242424242',
  expiryYear: '2040',
  expiryMonth: '01',
  cvc: '123',
};

/**
 * Creates a filter view named 'Mine' and returns the created record, so that the read, list,
 * update and delete cases have one to work on. The engine must be signed in as the provider, whose
 * id is sent as the owner. The list case expects exactly 'Ready for me' followed by 'Mine', so a
 * view left over from another test would break it by length alone. The update case splits the
 * record into `id` and the rest, sends the id as `personalFilterViewID`, and sets `default` after
 * the spread so that true replaces the false it was created with.
 */
const newView = async (api: RarezeAPIEngine) => {
  // These values are put together on each call because both ids are read from `known`. A constant
  // at the top of the module would keep the 0 that `practiceID` and `userID` hold at import, and
  // the view would be asked for under ids that are not in the demonstration. `default` is not
  // sent, yet the createPersonalFilterView case expects it to be false, so that case also checks
  // what the service fills in. The name is repeated as 'Mine' in the expectations of the four
  // cases that look at a returned view; change them together.
  const props = {
    practiceID: known.practice,
    userID: known.provider,
    name: 'Mine',
    data: {},
    area: 'waiting_room',
  };
  // The answer holds a list even for a single new view, so the first entry is the one just made.
  // The exclamation marks only quiet the type checker and test nothing at run time. If the answer
  // or its list is missing, reading on throws a TypeError and the case fails here. If the list is
  // empty, undefined is returned: the create case then fails in its comparison, and the cases that
  // take `id` out of the view fail while unpacking it, before their own call is made.
  return (await api.createPersonalFilterView(props))!.data.personal_filter_views![0]!;
};

/** Signing in, accounts, patients, providers and their filter views. */
export const peopleCalls = () =>
  ({
    createSession: [
      'nobody',
      (api) => api.createSession({ email: 'locked@example.test', password }),
      new Error('your account has been temporarily locked'),
    ],
    loginUser: [
      'nobody',
      (api) => api.loginUser({ email: 'patient@example.test', password }),
      { current_user: { id: known.patient } },
    ],
    logout: ['patient', (api) => api.logout(), done],
    getUser: [
      'patient',
      (api) => api.getUser({ userID: known.patient, dependentID: known.child }),
      { data: { users: [{ id: known.child }] } },
    ],
    getSessionOwner: [
      'patient',
      (api) => api.getSessionOwner({ token: api.getAuthToken() }),
      { current_user: { id: known.patient } },
    ],
    keepAlive: ['patient', (api) => api.keepAlive({ userID: known.patient }), done],
    preflightAuth: ['patient', (api) => api.preflightAuth(), done],
    preflight: ['patient', (api) => api.preflight({ failureCount: 0, duration: 1, details: {} }), done],
    resetUserPassword: ['nobody', (api) => api.resetUserPassword({ email: 'patient@example.test' }), done],
    updateUserPassword: [
      'patient',
      (api) =>
        api.updateUserPassword({
          password: 'longer-one',
          confirmPassword: 'longer-one',
          userID: known.patient,
          currentPassword: password,
        }),
      done,
    ],
    getRecoveryPhoneNumber: [
      'nobody',
      (api) => api.getRecoveryPhoneNumber({ email: 'locked@example.test' }),
      { data: [{ auth: { sms: 'xxx-xxx-0142' } }] },
    ],
    sendUnlockCode: [
      'nobody',
      (api) => api.sendUnlockCode({ email: 'locked@example.test', type: 'SMS' }),
      done,
    ],
    verifyUnlockCode: [
      'nobody',
      (api) => api.verifyUnlockCode({ email: 'locked@example.test', token: '1' }),
      new Error('This code is wrong.'),
    ],
    mobileAuthRegister: [
      'patient',
      (api) => api.mobileAuthRegister({ deviceID: 'a', credential: 'b' }),
      new Error('The public key could not be read.'),
    ],
    mobileAuthInit: ['nobody', (api) => api.mobileAuthInit({ deviceID: 'a', uid: 'b' }), { challenge: some }],
    mobileAuthVerify: [
      'nobody',
      (api) => api.mobileAuthVerify({ signature: 'a' }),
      new Error('Please start again.'),
    ],
    webAuthnRegisterInit: [
      'patient',
      (api) => api.webAuthnRegisterInit(),
      { options: { user: { id: some } } },
    ],
    webAuthnRegisterVerify: [
      'patient',
      (api) => api.webAuthnRegisterVerify({ publicKeyCredential: { id: 'a', response: { publicKey: 'b' } } }),
      new Error('Please start again.'),
    ],
    webAuthnInit: ['nobody', (api) => api.webAuthnInit({ uid: 'a' }), { challenge: some }],
    webAuthnVerify: [
      'nobody',
      (api) => api.webAuthnVerify({ publicKeyCredential: {} }),
      new Error('Please start again.'),
    ],
    createUser: [
      'patient',
      (api) =>
        api.createUser({
          userID: known.patient,
          dependent: { first_name: 'Ada', last_name: 'Marsh', dob: '2020-02-03' },
        }),
      { dependent_id: some, users: [{ first_name: 'Ada', dob: '2020-02-03' }] },
    ],
    updateUser: [
      'patient',
      (api) => api.updateUser({ user: { id: known.patient }, userData: { first_name: 'Helen', address } }),
      { currentUser: { first_name: 'Helen', address_id: some } },
    ],
    updateUserAddress: [
      'patient',
      (api) => api.updateUserAddress({ userID: known.patient, address }),
      { address },
    ],
    updateUserEmail: [
      'patient',
      (api) =>
        api.updateUserEmail({ userID: known.patient, email: 'new@example.test', currentPassword: 'wrong' }),
      new Error('The email address or the password is'),
    ],
    updateUserLocale: ['patient', (api) => api.updateUserLocale({ locale: 'es' }), done],
    updateUserTimezone: [
      'patient',
      (api) =>
        api.updateUserTimezone({
          user: { id: known.patient },
          newTimezoneName: 'America/Chicago',
          dontAskAgain: true,
        }),
      done,
    ],
    userSetLocationOverride: [
      'patient',
      (api) => api.userSetLocationOverride({ userID: known.patient, data: { state_code: 'ME' } }),
      { practice_members_ids: some },
    ],
    forceProfileCompleteness: [
      'patient',
      (api) => api.forceProfileCompleteness(),
      { currentUser: { id: known.patient } },
    ],
    welcomeUser: [
      'patient',
      (api) => api.welcomeUser({ userID: known.patient }),
      { current_user: { id: known.patient } },
    ],
    setTargetPracticeID: [
      'provider',
      (api) => api.setTargetPracticeID({ userID: known.provider, targetPracticeID: known.practice }),
      { users: some },
    ],
    saveUserCreditCard: [
      'patient',
      (api) => api.saveUserCreditCard({ data: { userID: known.patient, ...card } }),
      { last4: '4242' },
    ],
    deleteUserCreditCard: [
      'patient',
      (api) => api.deleteUserCreditCard({ userID: known.patient, cardID: 1 }),
      new Error('This card was not found.'),
    ],
    getUserTermsAgreements: [
      'patient',
      (api) => api.getUserTermsAgreements({ userID: known.patient }),
      { meta: { total: 1 } },
    ],
    createUserTermsAgreements: [
      'patient',
      (api) =>
        api.createUserTermsAgreements({
          userID: known.patient,
          agreements: [{ practiceID: known.practice, terms: 'Yes.', name: 'visit_consent' }],
        }),
      done,
    ],
    uploadUserAvatar: [
      'patient',
      (api) => api.uploadUserAvatar({ userID: known.patient, data: picture }),
      done,
    ],
    removeUserAvatar: [
      'patient',
      (api) =>
        api.removeUserAvatar({
          user: { id: known.child, is_dependent: true, creator_user_id: known.patient },
        }),
      done,
    ],
    getUserInviteData: [
      'nobody',
      (api) => api.getUserInviteData({ email: 'nobody@example.test' }),
      new Error('An invitation for this address was not found.'),
    ],
    getIntegrationMatchData: [
      'patient',
      (api) => api.getIntegrationMatchData({ userID: known.patient }),
      { data: [{ auth: { email: 'patient@example.test' } }] },
    ],
    sendCode: ['patient', (api) => api.sendCode({ userID: known.patient, type: 'sms' }), done],
    verifyCode: [
      'patient',
      (api) => api.verifyCode({ userID: known.patient, token: '1' }),
      new Error('This code is wrong.'),
    ],
    skipIntegration: ['patient', (api) => api.skipIntegration({ userID: known.patient }), done],
    getUserVisitHistory: [
      'patient',
      (api) => api.getUserVisitHistory({ userID: known.patient }),
      expect.arrayContaining([known.completed]),
    ],
    searchPatients: [
      'provider',
      (api) => api.searchPatients({ id: known.otherPatient }),
      { data: { users: [{ id: known.otherPatient }] }, meta: { total_users: some } },
    ],
    searchProviders: [
      'provider',
      (api) => api.searchProviders({ practiceID: known.practice, search: 'osei' }),
      { data: { users: [{ id: known.provider }] } },
    ],
    getScheduableUsers: [
      'provider',
      (api) => api.getScheduableUsers({ search: 'noah' }),
      [{ id: known.child, email: 'patient@example.test' }],
    ],
    getProvidersBulk: [
      'patient',
      (api) => api.getProvidersBulk({ providerIDs: [known.provider] }),
      { data: { users: [{ id: known.provider }] } },
    ],
    addPatient: [
      'provider',
      (api) =>
        api.addPatient({
          ...member(),
          patient: { first_name: 'Ada', last_name: 'Hill', email: 'ada@example.test' },
        }),
      { user: { patient_lite: { first_name: 'Ada' } } },
    ],
    advocateCheckInPatient: [
      'frontdesk',
      (api) =>
        api.advocateCheckInPatient({
          practiceID: known.practice,
          patient: { first_name: 'Ada', last_name: 'Hill', email: 'ada@example.test' },
        }),
      { patient: { first_name: 'Ada' } },
    ],
    advocateCreatePatient: [
      'frontdesk',
      (api) =>
        api.advocateCreatePatient({
          patient: {
            practice_id: known.practice,
            first_name: 'Ada',
            last_name: 'Hill',
            email: 'ada@example.test',
            address,
          },
        }),
      { currentUser: { first_name: 'Ada', address_id: some }, addresses: [address] },
    ],
    advocateMimicPatient: [
      'frontdesk',
      (api) => api.advocateMimicPatient({ practiceID: known.practice, patientID: known.patient }),
      { secure_authentication_token: some },
    ],
    saveProfile: [
      'provider',
      (api) => api.saveProfile({ userID: known.provider, published: true, profile: 'Hello.' }),
      done,
    ],
    unpublishProfile: ['provider', (api) => api.unpublishProfile({ userID: known.provider }), done],
    createPersonalFilterView: ['provider', (api) => newView(api), { name: 'Mine', default: false }],
    getPersonalFilterView: [
      'provider',
      (api) => newView(api).then(({ id }) => api.getPersonalFilterView({ personalFilterViewID: id })),
      { data: { personal_filter_views: [{ name: 'Mine' }] } },
    ],
    getPersonalFilterViews: [
      'provider',
      (api) => newView(api).then(() => api.getPersonalFilterViews({ practiceID: known.practice })),
      { data: { personal_filter_views: [{ name: 'Ready for me' }, { name: 'Mine' }] } },
    ],
    updatePersonalFilterView: [
      'provider',
      (api) =>
        newView(api).then(({ id, ...view }) =>
          api.updatePersonalFilterView({ ...view, personalFilterViewID: id, default: true }),
        ),
      { data: { personal_filter_views: [{ name: 'Mine', default: true }] } },
    ],
    deletePersonalFilterView: [
      'provider',
      (api) => newView(api).then(({ id }) => api.deletePersonalFilterView({ personalFilterViewID: id })),
      done,
    ],
  }) satisfies Calls;
