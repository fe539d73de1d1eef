// Links from outside are hostile until proven otherwise, and a session that ends leaves one clean page.
import { expect, test } from 'vitest';
import { createResolvable } from '@/utils';
import type { VisitState } from '../service/records';
import { startSession } from '../service/sessions';
import { changeState } from '../service/visits/states';
import { runFreshApplication } from './fixture';
import { enterCard } from './journeys/shared-steps';
import { PATIENCE, Person } from './person';
import { enter, goTo, loadVisit, moveVisit, openLink, readUserID, signOut } from './shortcuts';

const application = await runFreshApplication();
/**
 * Built while the file loads, because the table of links that wake a phone uses it before any test
 * runs.
 */
const host = `https://patient.localhost:${application.service.port}`;

test('only a go link of the service is fetched, and only a page of its web UI is shown', async () => {
  const { page } = await enter(application, 'patient');
  const asked: string[] = [];
  // Listens before the first link is opened and notes just the addresses that must not be
  // requested, so the page's ordinary requests don't matter.
  page.on('request', (request) => {
    if (/sign_out|evil/.test(request.url())) asked.push(request.url());
  });
  // The function runs inside the page and can't see the test's variables, which is why the host is
  // passed in as `own`.
  const handedOver = await page.evaluate(async (own) => {
    const paths: string[] = [];
    const root = Reflect.get(globalThis, 'mainApp');
    // Replaced by a recorder, so the web UI isn't opened and the paths that would be shown can be
    // compared.
    root.switchToNuv = (path: string) => paths.push(path);
    const realFetch = globalThis.fetch;
    // Plays a go link that was redirected to another host. `url` has no setter on a Response, so
    // it is defined on the object itself. Other addresses go to the real fetch.
    globalThis.fetch = async (address, options) =>
      String(address).endsWith('/go/away')
        ? Object.defineProperty(new Response(), 'url', {
            value: 'https://other.test/ui/x?auth_token=theirs',
            configurable: true,
          })
        : realFetch(address, options);
    // The first address has /go/ merely in its query. In the next two, a URL parser reads %2e%2e
    // as "..", so /go/%2e%2e/users/sign_out.json becomes /users/sign_out.json although it begins
    // like a go link. The fourth has a foreign host, and the last is the one that may be shown.
    for (const url of [
      `${own}/users/sign_out.json?x=/go/`,
      `${own}/go/%2e%2e/users/sign_out.json`,
      `${own}/ui/%2e%2e/api/v3/current_user`,
      'https://evil.test/go/x',
      `${own}/ui/patient/register`,
    ]) {
      // Links can come in by both methods, so both get every address. The good one is therefore
      // recorded twice, and the Set below makes one of it.
      await root.handleOpenURL({ url });
      await app.handleIntentURI(url);
    }
    // This go link may be fetched, but it ends on a foreign host. Neither its path nor its token
    // may be handed over, so it must add nothing to `paths`.
    await app.handleIntentURI(`${own}/go/away`);
    return [...new Set(paths)];
  }, host);
  expect({ asked, handedOver }).toEqual({ asked: [], handedOver: ['patient/register'] });
});

test('a summary that was downloaded in the web UI is gone after its sign-out', async () => {
  const { page } = await enter(application, 'patient');
  // The summary is answered here with a few bytes marked as a PDF, so the test doesn't depend on a
  // real document.
  await page.route('**/summary*', (route) => route.fulfill({ contentType: 'application/pdf', body: '%PDF' }));
  const opens = await page.evaluate(async (own) => {
    const root = Reflect.get(globalThis, 'mainApp');
    let path = '';
    // Keeps the address instead of opening a tab, and returns a window as a successful `open`
    // does.
    globalThis.open = (address) => {
      path = String(address);
      return window;
    };
    // Imitates a message from the web UI: the sender's address lies under /ui/ of the same host,
    // and the data is a JSON string.
    const ask = (data: object) =>
      root.onNUVMessage({ nativeEvent: { url: `${own}/ui/`, data: JSON.stringify({ id: 1, data }) } });
    // A blob address can be fetched until it is revoked, after which fetch rejects. The two
    // handlers turn that into true and false.
    const canOpen = () => fetch(path).then(Boolean, () => false);
    await ask({ command: 'downloadSummary', visitId: 1, token: 'token' });
    // Checked before the logout, because `after: false` would prove nothing if the file had never
    // been there.
    const before = path.startsWith('blob:') && (await canOpen());
    await ask({ command: 'logout' });
    return { before, after: await canOpen() };
  }, host);
  expect(opens).toEqual({ before: true, after: false });
});

test('a link for one visit keeps its patient to that visit, after a reload too, and closes as for a guest', async () => {
  const { world } = application;
  const patient = application.user('family');
  const visit = application.arrangeVisit('family', { state: 'unsubmitted', kind: 'quick_entry' });
  changeState(world, visit, 'submitted');
  // The visit is the third argument here, while the sessions for ordinary links below are started
  // without one. It is what ties this session to a single visit.
  const token = startSession(world, patient, visit);
  const path = `r?command=auth&secureAuthenticationToken=${token}`;
  const invited = await Person.open(application, 'family', { path });
  // There is nowhere else to go, so there is no "No".
  await invited.sees('Join the visit of');
  expect(await invited.button('No').count()).toBe(0);
  await invited.pressButton('Join Visit');
  await invited.reaches('VideoChatPage');
  // This address carries no token, so what was kept from the first opening has to bring the person
  // back to the visit.
  await invited.page.goto(application.address('', 'family'));
  await invited.sees(/Waiting for Dr. Amara Osei/);
  // Asks for the home page and must end up in the call again, as this session has no other place
  // to go.
  await goTo(invited, 'patientHome');
  await invited.reaches('VideoChatPage');

  changeState(world, visit, 'canceled');
  await invited.reaches('AttendeeThanksPage');
  await invited.sees(/this visit has ended/i);
  // Without a field for the email there is no sign-in form, so the person sees the closing page as
  // a guest would.
  expect(await invited.all('email').count()).toBe(0);
});

const GEORGES_VISIT = 1006;
const SOFIAS_VISIT = 1007;

/**
 * Reads the ID from the application's own store, so a test can tell which visit is open and not
 * merely which page is shown.
 */
const readVisitID = ({ page }: Person) =>
  page.evaluate(() => app.store.selectors.getCurrentVisitID(app.store.getState()));

test('a link alone turns on no camera, and its visit is opened once', async () => {
  const provider = await enter(application, 'provider');
  await openLink(provider, `rareze://navigate?flow=visit&requestedVisitID=${GEORGES_VISIT}`);
  await provider.reads('Join the visit of George Tanaka?');
  // Checked while the question is still unanswered: opening the link must not have put any picture
  // of the person on the page.
  expect(await provider.page.locator('video').count()).toBe(0);
  await provider.pressButton('No');
  await provider.reaches('WaitingRoomPage');
  // Whom the provider opens now is their own choice.
  await moveVisit(provider, SOFIAS_VISIT, 'initiate');
  await loadVisit(provider, SOFIAS_VISIT);
  // No visit is named here, so the application uses the one it holds. If George's declined visit
  // were still remembered from the link, it would show up in the ID below.
  await provider.page.evaluate(() => void app.navigateTo({ flow: 'visit' }));
  await provider.reaches('VideoChatPage');
  expect(await readVisitID(provider)).toBe(SOFIAS_VISIT);
  await expect.poll(() => provider.page.evaluate(() => app.isInCall()), PATIENCE).toBe(true);
});

test('at a desk, a provider who has declined a link’s visit isn’t in that call after a reload, and who has joined it is', async () => {
  const provider = await enter(application, 'provider', { device: 'desktop' });
  const path = `r?command=navigate&flow=visit&requestedVisitID=${GEORGES_VISIT}&view=desktop`;
  await provider.page.goto(application.address(path, 'provider'));
  await provider.pressButton('No');
  await provider.finds('waitingRoomTab');
  // The reload repeats whatever the address says, so the declined visit must have been taken out
  // of it by now. The check of the URL below confirms that.
  await provider.page.reload();
  await provider.finds('waitingRoomTab');
  expect(provider.page.url()).not.toContain('requestedVisitID');
  await provider.page.goto(application.address(path, 'provider'));
  await provider.pressButton('Yes');
  // The patient waits for this.
  await expect.poll(() => application.world.visits.get(GEORGES_VISIT)?.state, PATIENCE).toBe('pending');
  await provider.reaches('VideoChatPage');
  // After a "Yes" the same reload has the opposite result: it has to lead back into the call.
  await provider.page.reload();
  await provider.reaches('VideoChatPage');
});

test('a provider begins a visit by a link and the lobby', async () => {
  // The visit begins in 600,000 milliseconds, which is ten minutes. The returned object is the
  // service's own record, so its state can be read directly at the end.
  const visit = application.arrangeVisit('family', {
    state: 'impending',
    scheduled_at: new Date(Date.now() + 600_000).toISOString(),
  });
  const provider = await enter(application, 'provider', { device: 'phoneBrowser' });
  await openLink(provider, `rareze://navigate?flow=visit&requestedVisitID=${visit.id}`);
  await provider.press('lobbyJoinVisit');
  await provider.reaches('VideoChatPage');
  expect(visit.state).toBe('pending');
});

test.each(['is open', 'is loaded anew', 'waits for an answer'])(
  'a second invitation takes the place of the first one, whose page %s',
  async (state) => {
    // Both visits must be submitted, and their tokens differ, so the newest attendee shows at the
    // end which invitation was followed.
    const [first, second] = application.world.visits.where((visit) => visit.state === 'submitted');
    Object.assign(first!, { share_token: 'first' });
    Object.assign(second!, { share_token: 'second' });
    const path = 'r/harbor/invitations/JoinVisitPage?token=';
    const guest = await Person.open(application, 'guest', { path: `${path}first` });
    const goOn = async () => {
      await guest.paste('invitedEmail', `${state.replaceAll(' ', '.')}@example.test`);
      await guest.press('continue');
    };
    // Holds back the answer to the first invitation until it is resolved below. That matters for
    // the case that waits, where the email is sent before the second link arrives.
    const followed = createResolvable();
    await guest.page.route('**/first/authorize*', (route) => followed.then(() => route.continue()));
    if (state === 'waits for an answer') await goOn();
    else await guest.finds('invitedEmail');
    await guest.page.evaluate(
      (url) => Reflect.get(globalThis, 'mainApp').handleOpenURL({ url }),
      `https://guest.localhost:${application.service.port}/go/${path}second`,
    );
    // Released only after the second link has been handled, so the answer to the first one comes
    // late and must not win the page back.
    followed.resolve();
    if (state === 'is loaded anew') await guest.page.reload();
    // The waiting guest has already given an email and isn't asked to type it again. In the other
    // two cases it is entered now, on the page of the second invitation.
    if (state !== 'waits for an answer') await goOn();
    await guest.finds('firstName');
    expect(application.world.attendees.all().at(-1)).toMatchObject({ visit_id: second!.id });
  },
);

test.each([
  [
    'for a new password',
    'rareze://reset_password?resetPasswordToken=once',
    (patient: Person) => patient.reaches('SetNewPasswordPage'),
  ],
  [
    'to the web UI',
    `${host}/go/ui/patient/register`,
    ({ page }: Person) => page.frameLocator('iframe').getByText('patient/register').waitFor(),
  ],
])('a link %s leads on, though it wakes a phone whose session is over', async (_name, link, leadsOn) => {
  // The phone may report the link before or after it reports being visible again. Both orders must
  // lead to the same page, so both are tried, with a new person for each.
  for (const isHeardFirst of [true, false]) {
    const patient = await enter(application, 'patient');
    await patient.page.evaluate(
      async ([url, isFirst]) => {
        const { app } = globalThis;
        // No timer runs while a phone sleeps.
        app.updateLogoutTimeout(0.001);
        // Keeps the page's single thread busy for five milliseconds. The time for the logout
        // passes, but its timer can't fire, so the expiry is noticed only on waking.
        for (const end = Date.now() + 5; Date.now() < end; );
        const wake = () => document.dispatchEvent(new Event('visibilitychange'));
        if (!isFirst) wake();
        // Not awaited yet, so that in the first order the wake-up arrives while the link is still
        // being handled.
        const followed = Reflect.get(globalThis, 'mainApp').handleOpenURL({ url });
        if (isFirst) wake();
        await followed;
        // Waits for the end of a logout that waking has begun, since the page that counts is the
        // one that remains after it.
        await app.runningLogout;
      },
      [link, isHeardFirst] as const,
    );
    await leadsOn(patient);
    await patient.leave();
  }
});

test('a link that lets nobody in is followed once, and says why', async () => {
  for (const device of ['phone', 'desktop'] as const) {
    // The link is itself the value of a parameter, so its own "?" and "=" have to be encoded or
    // they could be read as part of the outer address.
    const link = encodeURIComponent('rareze://auth?secure_authentication_token=old');
    const person = await Person.open(application, 'patient', { device, path: `?link=${link}` });
    await person.reaches('LoginPage');
    await person.sees('Your session has ended');
    // The token must leave the address, or a reload would follow the same link once more.
    expect(person.page.url()).not.toContain('old');
    await person.leave();
  }
});

test('whoever came to a desk by a link is signed out when they sign out', async () => {
  const token = startSession(application.world, application.user('patient'));
  const link = encodeURIComponent(`rareze://auth?secure_authentication_token=${token}`);
  const person = await Person.open(application, 'patient', { device: 'desktop', path: `?link=${link}` });
  await expect.poll(() => readUserID(person)).toBe(application.user('patient').id);
  // The service refuses the sign-out with 503, so the application can't rely on the server to have
  // ended the session.
  await application.control('faults', { path: '/users/sign_out', status: 503 });
  // The refused request may make the helper fail. That is swallowed here, because the pages
  // reached afterwards decide the test.
  await signOut(person).catch(() => undefined);
  await person.reaches('LoginPage');
  // A reload shows whether the session is really gone on this side, or was merely hidden behind
  // the login page.
  await person.page.reload();
  await person.reaches('LoginPage');
});

test('no way leads back to the sign-in form from where a link has signed somebody in', async () => {
  const person = await Person.open(application, 'patient');
  // Waits for the sign-in form, so that there is a page which the link could wrongly leave behind
  // as a way back.
  await person.finds('email');
  const token = startSession(application.world, application.user('patient'));
  await openLink(person, `rareze://navigate?flow=patientHome&secure_authentication_token=${token}`);
  await person.reaches('UpcomingVisitPage');
  expect(await person.page.evaluate(() => app.canNavigateBack())).toBe(false);
});

test('a link that leads nowhere takes nobody away from their page', async () => {
  const { world } = application;
  // Visits are placed 86,400,000 milliseconds ahead, which is one day, so none of them begins
  // during the test.
  const arrange = (name: string) =>
    application.arrangeVisit(name, {
      state: 'scheduled',
      scheduled_at: new Date(Date.now() + 86_400_000).toISOString(),
    });
  const [canceled, expired] = [arrange('patient'), arrange('patient')];
  changeState(world, canceled, 'canceled');
  changeState(world, expired, 'expired');
  // The patient signs in only now: otherwise the cancellation itself would have been announced.
  const patient = await enter(application, 'patient');
  // The cases are a token that isn't valid, visits that have ended, by two different flows, and a
  // visit of somebody else. Each has its message, and the page must stay the same.
  for (const [link, message] of [
    ['rareze://navigate?flow=auth&secure_authentication_token=old', 'could not open this link'],
    [`rareze://navigate?flow=confirmVisit&visitID=${canceled.id}`, 'This visit has ended'],
    [`rareze://navigate?flow=confirmVisit&visitID=${expired.id}`, 'This visit has ended'],
    [
      `rareze://navigate?flow=editVisit&page=ScheduleVisitPage&visitID=${canceled.id}`,
      'This visit has ended',
    ],
    [`rareze://navigate?flow=confirmVisit&visitID=${arrange('family').id}`, 'Forbidden'],
  ] as const) {
    await openLink(patient, link);
    await patient.sees(message);
    await patient.reaches('UpcomingVisitPage');
    // The message is removed after each link. "This visit has ended" comes three times in a row,
    // and an old one would otherwise pass for the next.
    await patient.page.evaluate(() => app.popToast(app.getToasts()));
  }
  await openLink(patient, `rareze://navigate?flow=visit&requestedVisitID=${expired.id}`);
  await patient.reaches('UpcomingVisitPage');
});

const readPractice = ({ page }: Person) =>
  page.evaluate(() => app.store.selectors.getCurrentPractice(app.store.getState())?.handle);

test.each(['rareze://shutdown', 'rareze://launch?practice=juniper'])(
  'the link %s leads people home, to the practice that it names',
  async (link) => {
    const clinician = await enter(application, 'clinician');
    // Starts away from home, so that reaching WaitingRoomPage proves that the link has led there.
    await goTo(clinician, 'account', 'HelpPage');
    await openLink(clinician, link);
    await clinician.reaches('WaitingRoomPage');
    // A link without a practice leaves the clinician in harbor, while the other one switches to
    // the juniper that it names.
    expect(await readPractice(clinician)).toBe(link.includes('juniper') ? 'juniper' : 'harbor');
  },
);

test.each(['Elena Marsh', 'Noah Marsh'])(
  'the link of a practice that is new to a family leads to a visit there, for %s',
  async (name) => {
    const parent = await enter(application, 'patient');
    const patient_id = application.user(name).id;
    // For Noah this makes the parent act for the child before the link arrives. For Elena it is
    // the parent's own ID.
    await parent.page.evaluate((currentUserID) => app.enterSession({ currentUserID }), patient_id);
    const path = 'r/juniper/requestVisit/VisitTypePage';
    await openLink(parent, `https://patient.localhost:${application.service.port}/go/${path}`);
    await parent.pressButton('I do not want to add insurance');
    await parent.pressText('Select');
    await parent.pressText('See Now');
    await parent.reads('Please confirm');
    await parent.pressButton('Yes');
    await parent.reaches('VisitDetailsPage');
    // The newest visit must belong to the person chosen at the beginning, even where that isn't
    // the one who signed in.
    expect(application.world.visits.all().at(-1)).toMatchObject({ patient_id, practice_id: 15 });
  },
);

test('a link to a visit opens it, wherever the person is in the application', async () => {
  const [first, second] = application.world.visits.where(({ state }) => state === 'completed');
  const linkTo = (id: number) =>
    `rareze://navigate?flow=providerHome&page=WaitingRoomPage&areaMode=visit-history&visitID=${id}`;
  const provider = await enter(application, 'provider', { device: 'desktop' });
  // The first visit comes twice, so going back to a visit that was open before is covered, not
  // just moving on to a new one.
  for (const { id, patient_id } of [first!, second!, first!]) {
    await openLink(provider, linkTo(id));
    await provider.reads('Chat was not utilized in this visit.');
    await expect.poll(() => readVisitID(provider)).toBe(id);
    const name = application.world.users.get(patient_id)!.full_name;
    // One occurrence of the name isn't enough, because a list of visits could show it without the
    // right visit being open.
    await expect.poll(() => provider.page.getByText(name, { exact: true }).count()).toBeGreaterThan(1);
  }
  // The same visit opens on a different page depending on who follows the link, and the store must
  // hold its ID in both cases.
  for (const [name, link, page] of [
    ['provider', linkTo(first!.id), 'VisitSummaryPage'],
    ['patient', `rareze://navigate?flow=visitHistory&visitID=${first!.id}`, 'VisitInfoPage'],
  ] as const) {
    const onPhone = await enter(application, name);
    await openLink(onPhone, link);
    await onPhone.reaches(page);
    expect(await readVisitID(onPhone)).toBe(first!.id);
  }
});

test('a page that a link has opened leads on, though there is no way back', async () => {
  const patient = await enter(application, 'patient');
  const visit = application.world.visits.find(
    ({ patient_id, state }) => patient_id === patient.userID && state === 'scheduled',
  )!;
  // Loads the whole application at the link's address, so the page opens without an earlier one to
  // return to.
  const follow = (parameters: string) =>
    patient.page.goto(application.address(`r?command=navigate&${parameters}`));
  await follow(`flow=editVisit&page=ScheduleVisitPage&visitID=${visit.id}`);
  await patient.reaches('ScheduleVisitPage');
  await patient.press('next');
  await patient.reaches('UpcomingVisitPage');

  // The parent's card pays for the child, and is refused.
  application.user('Elena Marsh')['card'] = { id: 1, last4: '1111', kind: 'Visa' };
  // The card was added in the service's data, and loading the page anew lets the application read
  // it.
  await patient.page.reload();
  const patient_id = application.user('Noah Marsh').id;
  const scheduled_at = new Date(Date.now() + 60_000).toISOString();
  // The same record becomes the child's visit, due in one minute, so that the next link leads to
  // paying and joining.
  Object.assign(visit, { state: 'impending', patient_id, scheduled_at });
  const body = { errors: ['preauth-error'] };
  // `times: 1` refuses just the first attempt. The one after the new card has been entered goes
  // through, and the visit ends up submitted.
  await application.control('faults', { path: '/begin_impending', status: 422, body, times: 1 });
  await follow(`flow=visit&requestedVisitID=${visit.id}`);
  await patient.pressButton('Yes');
  await patient.press('useGuarantorCard');
  await enterCard(patient);
  await patient.reaches('VideoChatPage');
  expect(visit.state).toBe('submitted');
});

test('a link that wakes a phone leads into a visit that could not be joined when the phone was locked', async () => {
  const scheduled_at = new Date(Date.now() + 7_200_000).toISOString();
  const visit = application.arrangeVisit('patient', { state: 'scheduled', scheduled_at });
  const patient = await enter(application, 'patient');
  const follow = () => openLink(patient, `rareze://navigate?flow=visit&requestedVisitID=${visit.id}`);
  await follow();
  // Waits until the application has loaded the visit as it is two hours before its time. Otherwise
  // the change of state below could come before the first reading.
  await expect.poll(() => readVisitID(patient), PATIENCE).toBe(visit.id);
  await patient.reaches('UpcomingVisitPage');
  // Without an event, as for a phone that sleeps.
  visit.state = 'impending';
  // The same link again, with an old copy of the visit already in the store. The question appears
  // only if the new state is read.
  await follow();
  await patient.reads('Join the visit of Elena Marsh?');
});

test('by a link to a child’s visit a parent acts for the child, and for themselves once they have left it', async () => {
  const arrange = (name: string, state: VisitState) =>
    application.arrangeVisit(name, {
      state,
      // So late that no question about its beginning comes in between.
      scheduled_at: new Date(Date.now() + 3_600_000).toISOString(),
    });
  const [noahs, lilys] = [arrange('Noah Marsh', 'impending'), arrange('Lily Marsh', 'scheduled')];
  const parent = await enter(application, 'patient');
  // Polled, because the change of the acting person follows a link or a page change with some
  // delay.
  const actsFor = (name: string) =>
    expect.poll(() => readUserID(parent), PATIENCE).toBe(application.user(name).id);

  await openLink(parent, `rareze://navigate?flow=visit&requestedVisitID=${noahs.id}`);
  await parent.reads('Join the visit of Noah Marsh?');
  await actsFor('Noah Marsh');
  // Declining ends the acting for Noah at once, with no further page change by the parent.
  await parent.pressButton('No');
  await actsFor('Elena Marsh');

  // The second time, the session holds the visit.
  for (const _ of ['first', 'second']) {
    await openLink(parent, `rareze://navigate?flow=confirmVisit&visitID=${lilys.id}`);
    await parent.reaches('AddInsuranceQuestionPage');
    await actsFor('Lily Marsh');
    await goTo(parent, 'account', 'HelpPage');
    await actsFor('Elena Marsh');
  }
  // This link names no visit, yet the parent has to act for Lily, whose visit the page announces.
  await openLink(parent, 'rareze://navigate?flow=requestVisit&page=JoinAppointmentPage');
  await parent.reads("Lily Marsh's visit is starting");
  await actsFor('Lily Marsh');

  // A parent who goes to another page while a link to a child's new visit still loads acts for themselves.
  await application.control('cut', { milliseconds: 600_000 });
  // `isRead` decides how far the link gets before the parent leaves. If true, the visit has been
  // read and its document is held up; if false, the visit itself is.
  for (const [state, link, isRead] of [
    ['scheduled', 'confirmVisit&visitID', true],
    ['scheduled', 'confirmVisit&visitID', false],
    ['impending', 'visit&requestedVisitID', false],
  ] as const) {
    const { id, health_doc_id } = arrange('Lily Marsh', state);
    const path = isRead ? `/documents/${health_doc_id}` : `/visits/${id}`;
    // Two seconds of delay, once, leave time to go to another page while the request is under way.
    await application.control('faults', { path, method: 'GET', delay: 2000, times: 1 });
    // Set up before the link is opened, since a request that was sent earlier would be missed.
    const asked = parent.page.waitForRequest((request) => request.url().includes(path));
    // Kept as a promise and not awaited, because the parent has to move on before the link has
    // been handled.
    const opening = parent.page.evaluate(
      (url) => Reflect.get(globalThis, 'mainApp').handleOpenURL({ url }),
      `rareze://navigate?flow=${link}=${id}`,
    );
    await asked;
    await goTo(parent, 'account', 'PersonalInfoPage');
    // Lets the late answer arrive and the link finish. After that the ID is read once, without
    // polling, and must be the parent's own.
    await opening;
    expect(await readUserID(parent), link).toBe(parent.userID);
  }
});
