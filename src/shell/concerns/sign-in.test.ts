// @vitest-environment jsdom
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import type { ConfirmModalProps } from '@/app/kit';
import { addPendingUnloadTask, http, platformForTests, storage } from '@/platform';
import { isOwnerUser } from '@/store';
import { createResolvable } from '@/utils';
import type { SessionEnd } from '../application-types';
import { type Core, mountCore } from '../for-tests';

let core: Core;

beforeAll(async () => {
  platformForTests.use();
  core = await mountCore();
  // A sign-in before the sign-in page has come would be redirected by that page.
  await vi.waitFor(() => expect(core.app.getState('currentRoute')).toBeDefined(), 50_000);
});
afterAll(() => core.unmount());

beforeEach(async () => {
  core.restore();
  const { store } = core.app;
  // Tests assign to this shared object directly, so its entries are deleted one by one; an answer
  // left over would decide a later test.
  for (const name of Object.keys(core.answers)) delete core.answers[name];
  core.call.mockClear();
  core.navigateTo.mockClear();
  core.app.setStatePassive({ defaultRoute: null });
  platformForTests.use({ device: { language: 'en-US' } });
  await storage.clear();
  await store.dispatch(store.actions.resetData());
  await store.dispatch(store.actions.updateUIIntentParams({}));
});

const PATIENT = { id: 2, email: 'a@x.test', role: 'patient', locale: 'en_US' };
const CLERK = { ...PATIENT, role: 'advocate', practice_ids: [7, 8] };
/**
 * Puts the given fields into both places where a sign-in answer has the person, `current_user` and
 * `data.users`, so that the two agree. `more` replaces whole keys beside them.
 */
const answer = (user: object, more: object = {}) => ({
  current_user: { ...PATIENT, ...user },
  data: { users: [{ ...PATIENT, ...user }] },
  meta: {},
  ...more,
});
const session = () => core.app.store.getState().data.session;
const credentials = { email: 'a@x.test', password: 'secret' };
const shown = () => core.navigateTo.mock.calls.map(([route]) => route);

describe('the first page', () => {
  const visit = { current_visit_id: 10 };
  // The same visit gives three pages: the role and the `flow` of the intent parameters decide. A
  // single expected route also means that there was exactly one navigation.
  test.each([
    ['of a patient who waits', visit, {}, { flow: 'enrollment', page: 'VerifyLocationPage' }],
    ['of an invited guest', visit, { flow: 'attendee' }, { flow: 'attendee', page: 'VerifyLocationPage' }],
    ['of a provider in a call', { ...visit, role: 'physician' }, {}, { flow: 'visit' }],
  ])('%s', async (_, user, params, route) => {
    const { store } = core.app;
    await store.dispatch(store.actions.updateUIIntentParams(params));
    core.answers['createSession'] = () => answer(user);
    await core.app.login(credentials);
    expect(shown()).toEqual([expect.objectContaining({ ...route, reset: true })]);
  });

  test('of a locked account asks for the unlocking, whose page knows the address', async () => {
    // The account is recognised as locked by the message, capitals and all, and `login` then
    // resolves instead of rejecting. The message names no address, so the one in the session can
    // only be that of the credentials.
    core.answers['createSession'] = () => {
      throw new Error('For your safety YOUR ACCOUNT has been temporarily locked.');
    };
    await core.app.login(credentials);
    expect(shown()).toMatchObject([{ flow: 'auth', page: 'UnlockPromptPage', reset: true }]);
    expect(session().unlock.email).toBe('a@x.test');
  });

  test('of somebody new to the practice asks for their consent', async () => {
    // The answer names nobody, so no one is signed in, but the password stays in the session's
    // auth data while the page asks.
    core.answers['createSession'] = () => ({ data: {}, meta: { belongs_to_practice: false } });
    await core.app.login(credentials);
    expect(shown()).toMatchObject([{ flow: 'auth', page: 'NotBelongToPracticePage', reset: true }]);
    expect(session()).toMatchObject({ masterUserID: null, currentUserAuthData: { password: 'secret' } });
  });

  test('of a guest with a password is the invitation that asked for it, and without one they hear why there is none', async () => {
    const { store } = core.app;
    const redirectBack = { flow: 'attendee', page: 'AttendeeJoinPage', urlParams: { token: 'a' } } as const;
    await store.multiDispatchSet({ ui: { redirectBack } });
    core.answers['createSession'] = () => answer({ role: 'attendee' });
    await core.app.login(credentials);
    expect(shown()).toMatchObject([{ page: 'AttendeeJoinPage', reset: true }]);
    expect(store.getState().ui.intentParams).toEqual({ token: 'a' });
    // The second sign-in is the same but for the invitation, which the first has used up: its
    // `urlParams` became the intent parameters. With nowhere to go the guest is turned away, and
    // nobody is left signed in.
    await expect(core.app.login(credentials)).rejects.toThrow('create a patient account');
    expect(session().masterUserID).toBeNull();
  });

  test('of an administrator is not on a phone', async () => {
    core.answers['createSession'] = () => answer({ role: 'admin' });
    expect(await core.app.login(credentials)).toBeUndefined();
    expect(shown()).toEqual([]);
    expect(core.app.getToasts()).toMatchObject([{ _originalItem: { type: 'error' } }]);
  });
});

test('a visit that the service can never give keeps its patient out for a few tries, and not for good', async () => {
  core.answers['getUser'] = () => answer({ current_visit_id: 10 });
  core.answers['getVisit'] = () => Promise.reject(Object.assign(new Error('Broken'), { status: 500 }));
  // Turns both ways of not getting in, an empty result and a rejection, into false, so that
  // `waitFor` can repeat the sign-in until it gives true.
  const start = () => core.app.login({ withCookie: true }).then(Boolean, () => false);
  expect(await start()).toBe(false);
  // `getVisit` still fails with 500 here, so the person is let in without the visit, and the toast
  // offers to try for it again.
  await vi.waitFor(async () => expect(await start()).toBe(true));
  expect(core.app.getToasts().at(-1)).toMatchObject({ _originalItem: { action: { caption: 'Try again' } } });
});

test('a wrong password reaches the page, and nobody is signed in', async () => {
  core.answers['createSession'] = () => {
    throw new Error('wrong');
  };
  await expect(core.app.login(credentials)).rejects.toThrow('wrong');
  expect(session().masterUserID).toBeNull();
  expect(await storage.getItem('_rarezeLastLoginType', 'session')).toBeUndefined();
});

// The person's 7 and the children's 8, 9 and 9, 7 make one request for 7, 8, 9. The answer leaves
// 8 out, so 8 is asked for again by itself. A front desk asks for its first practice and then the
// rest, and with 7 already held only 8 is left to ask for.
test.each([
  [
    'a family',
    PATIENT,
    [
      { id: 3, practice_ids: [8, 9] },
      { id: 4, practice_ids: [9, 7] },
    ],
    [],
    [[7, 8, 9], [8]],
    [7, 8, 9],
  ],
  ['a front desk', CLERK, [], [], [[7], [8]], [7, 8]],
  ['a front desk that comes back to its first one', CLERK, [], [{ id: 7 }], [[8]], [7, 8]],
])(
  'the practices of %s are asked for once, and those left out again',
  async (_, person, family, known, asked, held) => {
    // Each practice has one segment, with ten times its id: 7 gives 70, the one that the waiting
    // room is checked for below.
    const withSegments = (practices: { id: number }[]) => ({
      practices,
      visit_segments: practices.map(({ id }) => ({ id: id * 10, owner_type: 'Practice', owner_id: id })),
    });
    await core.write(withSegments(known));
    core.answers['getPracticesBulk'] = ({ practiceIDs }: { practiceIDs: number[] }) => ({
      data: withSegments(
        practiceIDs.filter((id) => id !== 8 || practiceIDs.length === 1).map((id) => ({ id })),
      ),
    });
    const user = { practice_ids: [7], ...person, primary_practice_id: 7 };
    const response = { current_user: user, data: { users: [user, ...family] } };
    await core.app.loginResponseHandler(response, { start: 'resumed' });
    const requests = core.call.mock.calls
      .filter(([name]) => name === 'getPracticesBulk')
      .map(([, props]) => props);
    expect(requests).toMatchObject(asked.map((practiceIDs) => ({ practiceIDs })));
    expect(requests.at(-1)).toEqual({ practiceIDs: [8], lite: true, paginate: false });
    const { selectors, getState } = core.app.store;
    expect(Object.keys(getState().data.practices)).toEqual(held.map(String));
    // Without them, their waiting room is blank.
    expect(selectors.getVisitSegmentsForCurrentPractice(getState())).toMatchObject([{ id: 70 }]);
  },
);

test.each(['currentUser', 'current_user', 'user'])(
  'whom an answer names as its %s is let in',
  async (name) => {
    await core.app.loginResponseHandler({ [name]: PATIENT, data: { users: [PATIENT] } });
    expect(session()).toMatchObject({ masterUserID: 2, currentUserID: 2 });
  },
);

test.each([
  ['provider', 'physician', 7],
  ['patient', 'patient', 7],
  ['member of the support', 'support', null],
])('a %s whose first practice is left open begins in one of theirs', async (_, role, expected) => {
  core.answers['getPracticesBulk'] = ({ practiceIDs }: { practiceIDs: number[] }) => ({
    data: { practices: practiceIDs.map((id) => ({ id })) },
  });
  // There is no `primary_practice_id`, so the provider and the patient get 7, the first of the
  // two, while the member of the support begins in none.
  const user = { ...PATIENT, role, practice_ids: [7, 8] };
  await core.app.loginResponseHandler({ current_user: user, data: { users: [user] } });
  const { store } = core.app;
  expect(store.selectors.getCurrentPractice(store.getState())?.id ?? null).toBe(expected);
});

test.each([
  ['the same person', 2, 3],
  ['somebody else', 5, 2],
])('a session that was saved by %s', async (_, masterUserID, currentUserID) => {
  // The saved session counts only for its own `masterUserID`: with 2 the child 3 is chosen again,
  // with 5 the person stays 2.
  await storage.setValue(
    '_rarezeSession',
    { masterUserID, currentUserID: 3, selectedVisitCaption: 'x' },
    'window',
  );
  await core.app.loginResponseHandler(answer({}), { start: 'resumed' });
  expect(session()).toMatchObject({ masterUserID: 2, currentUserID });
  await core.app.store.dispatch(core.app.store.actions.resetData());
  // The first start has used the saved session up; otherwise the child would be chosen once more
  // here in the first row.
  await core.app.loginResponseHandler(answer({}), { start: 'resumed' });
  expect(session()).toMatchObject({ currentUserID: 2 });
});

test('reading the account anew leaves a parent with the child they act for', async () => {
  core.answers['getUser'] = () => answer({});
  await core.enter({ id: 2 });
  await core.write({ users: [{ id: 3, email: 'c@x.test' }], session: { currentUserID: 3 } });
  await core.app.login({ withCookie: true }, { navigate: false });
  expect(session()).toMatchObject({ masterUserID: 2, currentUserID: 3 });
});

test('reading the account anew turns nobody to the child whose visit they have left', async () => {
  core.answers['getUser'] = () => answer({});
  await core.enter({ id: 2, role: 'patient' });
  await core.write({
    visits: [{ id: 20, patient_id: 3, state: 'scheduled' }],
    session: { visit: { visitID: 20, patientID: 3 } },
  });
  // The visit in the session is the child's while the chosen person is the parent. Reading the
  // account keeps both as they are and does not derive the person from the visit.
  await core.app.login({ withCookie: true }, { start: 'translated', navigate: false });
  expect(session()).toMatchObject({ currentUserID: 2, visit: { visitID: 20 } });
});

test('requests name the practice of the person, whatever the application began with', async () => {
  core.answers['getPractice'] = () => ({ practice: { id: 7, handle: 'north' }, data: {} });
  await core.app.loadPractice('north');
  expect(engine().getDefaultHeader('Practice-Id')).toBe('7');
  core.answers['getPracticesBulk'] = () => ({ data: { practices: [{ id: 8, handle: 'south' }] } });
  await core.app.loginResponseHandler(answer({ role: 'physician', primary_practice_id: 8 }));
  // The application began with 7, and the person's first practice is 8. The header may follow the
  // store later than the handler resolves, hence the wait.
  await vi.waitFor(() => expect(engine().getDefaultHeader('Practice-Id')).toBe('8'));
  expect(core.app.getCurrentPracticeHandle()).toBe('south');
});

/**
 * Tests further up can use it because their bodies run only after the whole module has been
 * evaluated.
 */
const engine = () => core.app.API.rarezeAPI;

describe('whoever has gone over to another practice on another device stays in that of their visit', () => {
  // The questions differ so that the final comparison covers the record of the practice, and not
  // its id and handle alone.
  const HERE = { id: 7, handle: 'north', chart_questions: [{ label: 'Here' }] };
  const ELSEWHERE = { id: 8, handle: 'south', chart_questions: [{ label: 'Elsewhere' }] };
  const isIn = { current_visit_id: 10 };
  const cookie = { withCookie: true };
  const link = { sessionToken: 'token' };
  test.each([
    ['a provider in the call', 'physician', isIn, cookie, 'active'],
    ['a provider whose call can be read at a second try', 'physician', isIn, cookie, 'active', 1],
    ['a patient who follows a link into it', 'patient', isIn, link, 'submitted'],
    ['or of the window, once they are back from the web UI', 'physician', {}, cookie, undefined],
  ])('%s', async (_, role, more, parameters, state, failures = 0) => {
    // Person 2 is both patient and physician of this visit, which lets one record serve every row
    // whatever the role. It belongs to 7 while the account's first practice is 8.
    const visit = { id: 10, practice_id: 7, state, patient_id: 2, preferred_physician_id: 2 };
    // Owner at 8, and the role of the row at 7: that the person does not count as owner at the end
    // shows that the role was taken from practice 7.
    const roles = [
      { role: 'owner', practice_id: 8 },
      { role, practice_id: 7 },
    ];
    const own = { secure_authentication_token: 'own', practice_ids: [7, 8], primary_practice_id: 8 };
    const user = { ...more, ...own, role, roles };
    Object.assign(core.answers, {
      getUser: () => answer(user),
      createSession: () => answer(user),
      // Changes the record that later answers are built from, so that an account read after the
      // move names 7.
      updateUser: ({ userData }: { userData: { last_practice_id: number } }) => {
        user.primary_practice_id = userData.last_practice_id;
      },
      getPracticesBulk: ({ practiceIDs }: { practiceIDs: number[] }) => ({
        data: { practices: [HERE, ELSEWHERE].filter(({ id }) => practiceIDs.includes(id)) },
      }),
      getPractice: () => ({ practice: HERE, data: { practices: [HERE] } }),
      getVisit: () => {
        // With `failures` at 1 the first reading throws and lowers it to 0, so the second one
        // gives the visit.
        if (failures-- > 0) throw new Error('Broken');
        return { visit, data: { visits: [visit] } };
      },
      getProvidersBulk: () => ({ data: { users: [{ ...PATIENT, ...user }] } }),
    });
    if (!state) await storage.setValue('_rarezeSession', { masterUserID: 2, currentPracticeID: 7 }, 'window');
    await core.app.login(parameters);
    const action = core.app.getToasts().at(-1)?._originalItem.action;
    // Where the last toast has a button, as after a failed reading of the visit, it is pressed as
    // the person would do for the second try.
    await action?.onPress?.({ event: null, action, toast: null });
    const { selectors, getState } = core.app.store;
    expect(selectors.getCurrentVisitID(getState())).toBe(state ? 10 : null);
    expect(selectors.getCurrentPractice(getState())).toMatchObject(HERE);
    expect(isOwnerUser(selectors.getCurrentUser(getState()))).toBe(false);
    await vi.waitFor(() => expect(engine().getDefaultHeader('Practice-Id')).toBe('7'));
  });
});

test.each([
  ['a sign-out', 'before the service lets the person in', 'createSession'],
  ['a sign-out', 'while the first page is prepared', 'getPracticesBulk'],
  ['leaving the page', 'while the first page is prepared', 'getPracticesBulk'],
])('%s %s wins', async (act, _, slowRoute) => {
  const gate = createResolvable();
  const slowly = async <T>(route: string, result: T) => {
    // Only the route of the row waits, so that the sign-out or the leaving falls into exactly that
    // stage.
    if (route === slowRoute) await gate;
    return result;
  };
  core.answers['getPracticesBulk'] = () => slowly('getPracticesBulk', { data: { practices: [{ id: 7 }] } });
  core.answers['createSession'] = async () => {
    await slowly('createSession', undefined);
    // Set after the wait, as the answer to a sign-in would set it: in the first row it arrives
    // when the sign-out is already over, and must still be gone at the end.
    engine().setAuthToken('token');
    return answer({ practice_ids: [7] });
  };
  core.answers['logout'] = () => engine().setAuthToken(null);
  let isWanted = true;
  const login = core.app.login(credentials, { isWanted: () => isWanted });
  await vi.waitFor(() => expect(core.count(slowRoute)).toBe(1));
  if (act === 'a sign-out') await core.app.logout({ navigate: false });
  else isWanted = false;
  gate.resolve();
  expect(await login).toBeUndefined();
  expect(session().masterUserID).toBeNull();
  // Leaving the page signs nobody out by itself, so in the last row the sign-in has to drop the
  // token that it got.
  expect(engine().getAuthToken()).toBeUndefined();
  expect(shown()).toEqual([]);
});

// A refused session is compared by its token: `token` is its own and is signed out, `new` belongs
// to a newer sign-in and is left. An idle one is compared by person, so a renewed token still
// counts as its own, while person 5 or a 401 does not. If the owner can't be learned, the sign-out
// is sent.
test.each<[SessionEnd, string, () => unknown, number]>([
  ['refused', 'its own', () => answer({ secure_authentication_token: 'token' }), 1],
  ['refused', 'that of a newer sign-in', () => answer({ secure_authentication_token: 'new' }), 0],
  ['idle', 'its own, renewed', () => answer({ secure_authentication_token: 'new' }), 1],
  ['idle', 'somebody else’s', () => answer({ id: 5 }), 0],
  ['idle', 'nobody’s', () => Promise.reject({ status: 401 }), 0],
  ['idle', 'not known', () => Promise.reject(new Error('no network')), 1],
])(
  'a session that was %s is signed out at the service if the cookie is still its own: it is %s',
  async (ended, _cookie, owner, calls) => {
    await core.enter({ id: 2 });
    core.answers['getSessionOwner'] = owner;
    await core.app.logout({ navigate: false, ended });
    expect([core.count('logout'), session().masterUserID]).toEqual([calls, null]);
  },
);

test('whoever comes while the last person is being signed out stays', async () => {
  await core.enter({ id: 2 });
  core.answers['createSession'] = () => answer({ id: 5, email: 'b@x.test' });
  // Slow enough for the new sign-in to begin in between; clearing the session when this answer
  // comes would put person 5 out.
  core.answers['logout'] = () => new Promise((resolve) => setTimeout(resolve, 50));
  const signOut = core.app.logout({ navigate: false });
  await core.app.login(credentials);
  await signOut;
  expect(session().masterUserID).toBe(5);
});

test('of two people who come at once, nobody gets the records of the other', async () => {
  // Only the slow one has a practice to load, so it hangs there while the quick one, begun after
  // it, has nothing of the kind to wait for.
  const people = { slow: answer({ practice_ids: [7] }), quick: answer({ id: 5, email: 'b@x.test' }) };
  const practices = createResolvable<unknown>();
  core.answers['getPracticesBulk'] = () => practices;
  core.answers['getSessionOwner'] = ({ token }: { token: 'slow' | 'quick' }) => people[token];
  core.answers['createSession'] = ({ secure_authentication_token: token }: Record<string, string>) => {
    engine().setAuthToken(token);
    return people[token as 'slow' | 'quick'];
  };
  const ask = core.stub('showConfirmModal', ({ onConfirm }: ConfirmModalProps) => {
    void onConfirm?.({});
    return () => undefined;
  });
  const links = ['slow', 'quick'].map((token) => core.app.authWithToken(token));
  await vi.waitFor(() => expect(core.count('getPracticesBulk')).toBe(1));
  // Gives the quick sign-in time to go as far as it can before the slow one gets its practices.
  await new Promise((resolve) => setTimeout(resolve, 50));
  practices.resolve({ data: { practices: [{ id: 7 }] } });
  await Promise.all(links);
  expect(ask).toHaveBeenCalledOnce();
  expect([session().masterUserID, engine().getAuthToken()]).toEqual([5, 'quick']);
});

test.each([
  ['goes with whoever signs out', 'physician', 0],
  ['can be read by a guest whose session ends with the visit', 'attendee', 1],
] as const)('what was told %s', async (_, role, left) => {
  await core.enter({ id: 2, role });
  const message = 'Elena Marsh: Visit in progress';
  core.app.pushToast({ type: 'info', message, sticky: true, outlastsPages: true });
  await core.app.logout({ navigate: false });
  expect(core.app.getToasts()).toHaveLength(left);
  core.app.popToast(core.app.getToasts());
});

test('a sign-out that the service has not heard of in time is no fault', async () => {
  await core.enter({ id: 2 });
  const { configManager } = core.app;
  const own = configManager.getConfig();
  // Adds a project to report to. With `fetch` replaced nothing leaves the test, and what was sent
  // is read from the bodies.
  const services = { ...own.services!, airbrake: { projectID: 1, apiKey: 'key' } };
  const config = vi.spyOn(configManager, 'getConfig').mockReturnValue({ ...own, services });
  const send = vi.spyOn(http, 'fetch').mockResolvedValue(new Response());
  core.answers['logout'] = () => Promise.reject(new Error('Too late'));
  const refusal = await core.app.logout({ navigate: false }).catch((error) => error);
  // Both go through the same call, so the ordinary fault proves that reporting works and that the
  // missing one was held back.
  for (const error of [refusal, new Error('A fault')]) core.app.airbrakeNotify({ error });
  const sent = send.mock.calls.map(([, options]) => JSON.parse(String(options?.body)).errors[0].message);
  // Restored before the comparison, so that a failing test leaves no replaced `fetch` or
  // configuration to the next.
  for (const spy of [config, send]) spy.mockRestore();
  expect([refusal.message, sent]).toEqual(['Too late', ['A fault']]);
});

describe('what was typed a moment ago', () => {
  const write = (onBeforeUnload: () => unknown) =>
    addPendingUnloadTask(Object.assign(createResolvable(), { onBeforeUnload }));

  test('is saved with the session that a sign-out ends', async () => {
    await core.enter({ id: 2 });
    const saved: unknown[] = [];
    write(async () => {
      // The delay makes the save outlast a sign-out that does not wait for it. What it finds
      // afterwards has to be the session still whole: person 2, the token and no `logout` call
      // yet.
      await new Promise((resolve) => setTimeout(resolve, 20));
      saved.push(session().masterUserID, engine().getAuthToken(), core.count('logout'));
    });
    await core.app.logout({ navigate: false });
    expect(saved).toEqual([2, 'token', 0]);
  });

  test('and can not be saved is not lost in silence', async () => {
    write(() => Promise.reject(new Error('The vault is closed')));
    await core.app.logout();
    expect(session().masterUserID).toBeNull();
    const [modal] = core.app.getModals();
    const { message, onClose } = modal!.props as { message: string; onClose(): unknown };
    expect(message).toContain('could not save');
    // False would keep it open.
    expect(await onClose()).not.toBe(false);
    core.app.popAllModals();
  });
});

// Parts are compared as numbers, from the left: 10 is more than 9, so 5.10 is newer than 5.9, and
// 5.3.7 is not older than 5.3. With 5.2 against 6.0 the first part already decides.
test.each([
  ['5.10', '5.9', false],
  ['5.3.7', '5.3', false],
  ['5.2', '6.0', true],
  ['6.1', '6.2', true],
])('application %s at a practice that asks for %s', async (own, current_version, isOld) => {
  Object.defineProperty(core.app, '_binaryVersion', { value: own, configurable: true });
  const open = (handle: string) =>
    core.write({ practices: [{ id: 7, handle, current_version }], session: { currentPracticeID: 7 } });
  await open('north');
  expect(core.app.needUpdateBinary()).toBe(isOld);
  // The same versions under this other handle ask for no update, even in the rows where the first
  // one does.
  await open('fenmarsh-hospital');
  expect(core.app.needUpdateBinary()).toBe(false);
});

describe('the language is asked for', () => {
  // Only the language counts, not the region: `es-US` and `es_MX` agree, though the practice of
  // that row has `en`. An account without a locale is judged by its practice instead, so a device
  // in `es-US` asks nothing at one with `es` and asks once at one with `en`.
  test.each([
    ['an account in the language of the device', 'es-US', 'es_MX', 'en', false],
    ['an account in another one', 'en-US', 'es_MX', 'en', true],
    ['a new account whose practice speaks as the device does', 'es-US', null, 'es', false],
    ['a new account whose practice speaks another', 'es-US', null, 'en', true],
  ])('%s', async (_, language, locale, default_locale, isAsked) => {
    platformForTests.use({ device: { language } });
    const pushModal = core.stub('pushModal', (_modal: unknown) => () => undefined);
    const practice = { id: 7, handle: 'north', default_locale };
    core.answers['getPracticesBulk'] = () => ({ data: { practices: [practice] } });
    const user = { locale, practice_ids: [7], primary_practice_id: 7 };
    await core.app.loginResponseHandler(answer(user));
    // However quick the language of this device is saved with the account.
    await core.app.updateLanguage();
    await core.app.evaluateLanguagePreferences();
    expect(pushModal).toHaveBeenCalledTimes(isAsked ? 1 : 0);
  });
});
