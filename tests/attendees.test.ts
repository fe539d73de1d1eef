// Guests are invited into a call, wait, and are let in or turned away.
import { expect, test } from 'vitest';
import { changeState, isBooked } from '../service/visits/states';
import { PASSWORD } from './application';
import {
  answerInvitation,
  fillInName,
  giveAddress,
  giveName,
  openGuestDevice,
  shareVisit,
} from './call-guests';
import { expectMovingPicture } from './call-media';
import { beginWaiting, type Caller, enterVisit, pressControl, signIn, startVisit } from './call-people';
import { runFreshApplication } from './fixture';
import { Person } from './person';
import { moveVisit, readUserID, signOut } from './shortcuts';

const REFUSED = 'There was an error validating your invitation.';

/**
 * The tests below are registered once this top-level await has resolved, and they all work against
 * this one application, both through its pages and directly through its world.
 */
const application = await runFreshApplication();

/** The link of the latest invitation, under the host name of that person's device. */
async function readInvitation(person: string): Promise<string> {
  const outbox = await application.readOutbox();
  // exec without the g flag gives the first match, so the latest invitation has to come first in
  // the outbox text. The capture starts at "go/", which drops the host that the message was sent
  // with, and application.address then puts the path under that person's host. Without an
  // invitation in the outbox there is no match, and the destructuring throws.
  const [, path] = /href="[^"]*\/(go\/[^"]*JoinVisitPage[^"]*)"/.exec(outbox)!;
  return application.address(path, person);
}

/** A visit that has begun, with a provider who decides without a screen. */
async function beginVisit() {
  // The two sign-ins don't depend on each other and run side by side. From here on the order
  // matters: the patient's waiting yields the visit's id, and the provider needs that id to start
  // the visit and to share it.
  const [patient, provider] = await Promise.all([
    signIn(application, 'patient', 'phone'),
    signIn(application, 'provider', 'phone'),
  ]);
  const visitID = await beginWaiting(patient);
  await startVisit(provider, visitID);
  // The patient's device is closed before any guest arrives, so the tests go on with the
  // provider's page and the guest's alone.
  await patient.leave();
  return { provider, visitID, link: await shareVisit(application, provider, visitID, 'guest') };
}

/**
 * Decides on the newest attendee through the API in the provider's page, without touching a
 * button. The inner function runs in the browser and can't see variables of the test, so the visit
 * and the route are handed over as its argument.
 */
const decide = ({ page }: Caller, visitID: number, route: 'allowVisitAttendee' | 'denyAttendee') =>
  page.evaluate(
    async (request) => {
      const answer = await app.rarezeAPI('getVisitAttendees', request);
      // The list is read anew at each call and its last entry is taken as the guest in question. A
      // guest must therefore have asked already: with an empty list, at(-1) is undefined and
      // reading its id throws.
      await app.rarezeAPI(request.route, {
        ...request,
        attendeeID: answer!.data.visit_attendees!.at(-1)!.id,
      });
    },
    { visitID, route },
  );

test('one guest is invited, waits and joins the call; another is denied and stays out', async () => {
  // The demonstration has this provider in a call.
  const host = await signIn(application, 'provider2', 'phone');
  await enterVisit(host, application.user('provider2').current_visit_id!);
  await host.press('attendeesTab');
  await host.press('addAttendeeToVisit');
  await host.paste('phone', '2075550199');
  await host.press('useSMS');
  // The fault holds for one request. The first press of sendPhoneInvite meets the 500, and the
  // second, with nothing typed again, goes through.
  await application.control('faults', { path: '/attendees', method: 'POST', status: 500, times: 1 });
  // The wait is set up before the press, because a quick answer could otherwise arrive before
  // anyone listens for it.
  const failure = host.page.waitForResponse((response) => response.status() === 500);
  await host.press('sendPhoneInvite');
  expect((await failure).request().postDataJSON()).toMatchObject({ kind: 'sms' });
  // The number is still there for another try.
  await host.press('sendPhoneInvite');
  // The emptied field is the sign that the invitation was accepted. The outbox may be read after
  // that, and not before.
  await expect.poll(() => host.control('phone').inputValue()).toBe('');
  await host.seesNoMore(host.page.getByText('A system error occurred'));
  // This link has to be read before the invitation by email goes out, since readInvitation answers
  // with the latest one and would then find Ruth's.
  const strangersLink = await readInvitation('stranger');
  await host.page.getByRole('tab', { name: 'Invite' }).click();
  await host.paste('emailField', 'ruth@example.test');
  await host.press('sendEmailInvite');
  await expect.poll(() => host.control('emailField').inputValue()).toBe('');
  await host.press('cancelInviteForm');

  const guest = await openGuestDevice(application);
  // The agreement to the terms is filed somewhere within answerInvitation, so the wait starts
  // ahead of it. A timeout of 0 means no limit, as the steps in between take their own time.
  const filing = guest.page.waitForResponse(/user_terms_agreements/, { timeout: 0 });
  await answerInvitation(guest, await readInvitation('guest'), 'ruth@example.test', 'Ruth Marsh');
  const guestID = (await readUserID(guest))!;
  // The agreement must be filed under the id of the user who was created for this guest, which is
  // known only after the invitation has been answered.
  expect([(await filing).ok(), (await filing).url()]).toEqual([
    true,
    expect.stringContaining(`/users/${guestID}/`),
  ]);
  await host.sees('Ruth Marsh would like access to the visit.');
  await host.press('attendeeRequestAllow');
  await expectMovingPicture(host.page, guestID);
  await guest.page.reload();
  await guest.reaches('VideoChatPage');
  // The visit goes on without the guest, who leaves over a dead line, too, and has lost nothing.
  await application.control('faults', { path: '/attendees/', method: 'DELETE', delay: 30_000, times: 1 });
  // The DELETE request is held back for 30 seconds, so the guest's page has to show the end of the
  // visit on its own account instead of on the service's answer.
  await pressControl(guest, 'endCall');
  await guest.sees('THIS VISIT HAS ENDED');
  // count() looks once and doesn't wait. It proves something only because the text before it has
  // appeared, by which time an error dialog would be in the way.
  expect(await guest.page.getByRole('dialog').count()).toBe(0);
  await guest.leave();

  const stranger = await openGuestDevice(application, 'stranger');
  await answerInvitation(stranger, strangersLink, 'sam@example.test', 'Sam Stone');
  // The same link is opened again on a device where it has been answered already, and it starts
  // with the question for the address once more.
  await stranger.page.goto(strangersLink);
  await stranger.finds('invitedEmail');
  // A guest who was invited by telephone has only a placeholder, which isn't shown.
  expect(await stranger.control('invitedEmail').inputValue()).toBe('');
  // The address is enough this time: the stranger reaches the waiting page without giving the name
  // again.
  await giveAddress(stranger, strangersLink, 'sam@example.test');
  await stranger.reaches('AttendeeWaitingPage');
  await host.press('attendeeRequestDeny');
  await stranger.sees('The organizer has denied your request');
  // A denial ends the session of a guest who came by invitation. An account that is denied keeps
  // its session, which a later test checks.
  expect(await readUserID(stranger)).toBeFalsy();
  await stranger.page.reload();
  await stranger.finds(/^(invitedEmail|email)$/);
  expect(await readUserID(stranger)).toBeFalsy();
});

test('a guest at a desk waits on after a reload, comes in although the visit fails to load at first, and can come back by the link', async () => {
  const { provider, visitID, link } = await beginVisit();
  const guest = await openGuestDevice(application);
  // The link already carries a query, so the view is added with "&".
  await answerInvitation(guest, `${link}&view=desktop`, 'ruth@example.test', 'Ruth Marsh');
  await guest.page.reload();
  await guest.reaches('AttendeeWaitingPage');
  // For visit 12 this matches "/visits/12" and "/visits/12?x=1", but neither "/visits/123" nor
  // "/visits/12/attendees". Just the loading of the visit itself is meant to fail.
  const visit = new RegExp(`/visits/${visitID}(\\?|$)`);
  // This has to be in place before the provider allows the guest, because the visit is loaded in
  // answer to that. The first load gets the 500 and a further one reaches the service.
  await guest.page.route(visit, (route) => route.fulfill({ status: 500 }), { times: 1 });
  await decide(provider, visitID, 'allowVisitAttendee');
  await guest.reaches('VideoChatPage');

  // A guest who was let in before isn't asked for their name again.
  await guest.page.goto(`${link}&view=desktop`);
  await guest.press('continue');
  // Waiting for the terms makes sure that the step after the address has been drawn. The count of
  // name fields below doesn't wait and would be zero on an empty page, too.
  await guest.finds('tos0');
  expect(await guest.all('firstName').count()).toBe(0);

  // Another guest on this device would end the first one's session, so the application asks.
  await giveAddress(guest, `${link}&view=desktop`, 'kim@example.test');
  await fillInName(guest, 'Kim Stone');
  await guest.sees('Sign in as Kim Stone?');
  // No keeps the form as it was filled in, so pressing joinVisit raises the same question again
  // without another name being typed.
  await guest.pressButton('No');
  await guest.press('joinVisit');
  await guest.pressButton('Yes');
  await guest.reaches('AttendeeWaitingPage');
});

test('a guest on a phone goes on after a reload at each step, and hears of a missed answer or the end of the visit', async () => {
  const { provider, visitID, link } = await beginVisit();
  const guest = await openGuestDevice(application);
  await guest.page.goto(link);
  await guest.reaches('JoinVisitPage');
  // Each reload falls on a different step: before the address is given, before the name is given,
  // and while waiting. The guest must be able to go on from that step each time.
  await guest.page.reload();
  await guest.paste('invitedEmail', 'ruth@example.test');
  await guest.press('continue');
  await guest.reaches('AttendeeJoinPage');
  await guest.page.reload();
  await giveName(guest, 'Ruth Marsh');
  await guest.page.reload();
  await guest.reaches('AttendeeWaitingPage');
  // The channels have to be subscribed before the line is cut. Otherwise the guest might learn of
  // the denial by the page's ordinary start, and not by catching up after a lost connection.
  await guest.page.waitForFunction(() => app.pusher?.allChannels().every(({ subscribed }) => subscribed));
  // The cut would last ten minutes, far beyond the decision. The second call, without a duration,
  // ends it once the denial has been made unheard.
  await application.control('cut', { milliseconds: 600_000 });
  await decide(provider, visitID, 'denyAttendee');
  await application.control('cut');
  // The client waits longer after each connection that was refused.
  await guest.page.locator('[data-route-page=AttendeeDenyPage]').waitFor({ timeout: 0 });

  await answerInvitation(guest, link, 'sam@example.test', 'Sam Stone');
  // A second guest takes the same phone.
  const first = await readUserID(guest);
  await answerInvitation(guest, link, 'kim@example.test', 'Kim Stone');
  // The second guest must not be taken for the first one, whose session was still on the phone;
  // the id was read beforehand for this comparison.
  expect(await readUserID(guest)).not.toBe(first);
  await moveVisit(provider, visitID, 'cancel');
  await guest.reaches('AttendeeThanksPage');
  expect(await readUserID(guest)).toBeFalsy();
});

test('a guest who is removed while the visit loads does not reach the call', async () => {
  const { provider, visitID, link } = await beginVisit();
  const guest = await openGuestDevice(application);
  await answerInvitation(guest, link, 'ruth@example.test', 'Ruth Marsh');
  // Here some() asks for at least one subscribed channel, as the denial below has to reach the
  // guest while the answer with the visit is being held.
  await guest.page.waitForFunction(() => app.pusher?.allChannels().some(({ subscribed }) => subscribed));
  // The order inside this handler makes the race certain. The visit is fetched while the guest is
  // still allowed, then the guest is denied and sees it, and after that the outdated answer is let
  // through to the page.
  await guest.page.route(new RegExp(`/visits/${visitID}(\\?|$)`), async (route) => {
    // Playwright sends this request itself instead of the page, to the address without its
    // "guest." prefix, and the response is kept for later.
    const response = await route.fetch({ url: route.request().url().replace('guest.', '') });
    await decide(provider, visitID, 'denyAttendee');
    await guest.reaches('AttendeeDenyPage');
    await route.fulfill({ response });
  });
  await decide(provider, visitID, 'allowVisitAttendee');
  await guest.reaches('AttendeeDenyPage');
  // With "wait" this returns after running handlers have finished, so the late answer has been
  // handed to the page before the store and the current page are looked at.
  await guest.page.unrouteAll({ behavior: 'wait' });
  // The late answer must leave nothing behind: a guest who was removed keeps no visit in the store
  // and isn't moved on to the call.
  expect(await guest.page.evaluate(() => app.store.getState().data.visits)).toEqual({});
  expect(await guest.page.evaluate(() => app.navigationService.getCurrentPage())).toBe('AttendeeDenyPage');
});

test('an account is asked for its password first, stays signed in when it is denied, and waits or talks on after a reload; links that are broken or too late let nobody in', async () => {
  const { provider, visitID, link } = await beginVisit();
  const guest = await openGuestDevice(application);
  // One letter more at the end spoils the link. It is refused after the address has been given,
  // and the address stays in its field.
  await giveAddress(guest, `${link}x`, 'ruth@example.test');
  await guest.sees(REFUSED);
  expect(await guest.control('invitedEmail').inputValue()).toBe('ruth@example.test');

  await giveAddress(guest, link, 'frontdesk@example.test');
  await guest.paste('password', PASSWORD);
  await guest.control('password').press('Enter');
  await guest.reaches('AttendeeWaitingPage');
  await guest.page.reload();
  await guest.reaches('AttendeeWaitingPage');
  await decide(provider, visitID, 'denyAttendee');
  await guest.sees('The organizer has denied your request');
  // A guest without an account ends on AttendeeDenyPage. An account goes back to its own
  // WaitingRoomPage, because its session outlives the denial.
  await guest.reaches('WaitingRoomPage');
  // Still signed in.
  await guest.page.goto(link);
  // Neither address nor password is entered between opening the link and arriving here, which
  // shows that the session was kept.
  await guest.reaches('AttendeeWaitingPage');
  await decide(provider, visitID, 'allowVisitAttendee');
  await guest.reaches('VideoChatPage');
  await guest.page.reload();
  await guest.reaches('VideoChatPage');

  await moveVisit(provider, visitID, 'cancel');
  // The link was made for the guest's host, so the prefix is exchanged to open it in the
  // provider's own session.
  await provider.page.goto(link.replace('guest.', 'provider.'));
  await provider.reaches('WaitingRoomPage');
  await provider.sees('This visit has ended');
  await guest.leave();
  // A new device holds no session, so the latecomer is judged by the link alone: the address is
  // still accepted, but the way leads to the closing page.
  const latecomer = await openGuestDevice(application);
  await giveAddress(latecomer, link, 'sam@example.test');
  await latecomer.reaches('AttendeeThanksPage');
});

test('a broken link leads a patient who is signed in to the request for a visit', async () => {
  const patient = await signIn(application, 'patient', 'phone');
  await patient.page.goto(application.address('r/harbor/invitations/JoinVisitPage?token=broken'));
  await patient.webUI.getByText('Who is this visit for?').waitFor();
});

// The first entry of a row says whose visit it is, the second picks the branch below; "signed out"
// is the case left to the last else. The titles are filled in the same order, so the third row
// reads "a parent who is called in, signed out, goes to their call".
test.each([
  ['patient', 'signed out'],
  ['patient', 'signed in'],
  ['parent', 'signed out'],
  ['parent', 'known by their address alone'],
])(
  'a %s who is called in, %s, goes to their call, where the provider finds them waiting',
  async (whose, session) => {
    const provider = await signIn(application, 'provider', 'phone');
    const patient = application.user('patient');
    const visit = application.world.visits.find(
      (one) => one.patient_id === patient.id && one.state === 'scheduled',
    )!;
    // For the parent's cases the scheduled visit is given to Noah before it starts. The same
    // account, the patient's, then answers the call for a child.
    if (whose === 'parent') visit.patient_id = application.user('Noah Marsh').id;
    await provider.page.evaluate(
      async (request) => {
        // The visit is started first, and then the patient of the visit is called as attendee.
        // That call produces the message whose link is read next.
        await app.rarezeAPI('startVisit', request);
        await app.rarezeAPI('notifyAttendee', request);
      },
      { visitID: visit.id, attendeeID: visit.patient_id },
    );
    const link = await readInvitation('patient');
    if (session === 'known by their address alone') {
      // Without a first name and a password the account is known by its address alone, so the
      // device asks for a name where the signed-out case asks for the password. Both are changed
      // before the address is entered.
      patient.first_name = '';
      application.world.accounts.get(patient.id)!.password = null;
      const device = await openGuestDevice(application, 'patient');
      await giveAddress(device, link, patient.email);
      // Reading the visit types fails once, which stops the first attempt to join. Pressing
      // joinVisit again must be enough, with the name still in the form.
      await application.control('faults', { path: '/visit_types/', method: 'GET', status: 500, times: 1 });
      await fillInName(device, 'Elena Marsh');
      await device.sees('A system error occurred');
      await device.press('joinVisit');
      await device.reaches('VideoChatPage');
    } else if (session === 'signed in') {
      const device = await signIn(application, 'patient', 'phone');
      await device.page.goto(link);
      await device.pressButton('Yes');
      await device.reaches('VideoChatPage');
    } else {
      const device = await openGuestDevice(application, 'patient');
      await giveAddress(device, link, patient.email);
      await device.paste('password', PASSWORD);
      await device.control('password').press('Enter');
      await device.reaches('VideoChatPage');
    }
    // The person called in is the patient's side of the visit and no guest: the visit itself
    // becomes "submitted", and the provider has no request to allow.
    expect(visit.state).toBe('submitted');
    expect(await provider.all('attendeeRequestAllow').count()).toBe(0);
  },
);

test('an invitation leads a patient whose own visit waits to the visit that it names, signed out or in', async () => {
  const { world } = application;
  const patient = application.user('patient');
  // The patient's own booked visit is made to wait, so there are two places the link could lead
  // to. The one it names has to win.
  changeState(
    world,
    world.visits.find((one) => one.patient_id === patient.id && isBooked(one))!,
    'submitted',
  );
  // The named visit is the one that provider2 is in. It gets a known token, which the link below
  // carries.
  const named = world.visits.get(application.user('provider2').current_visit_id)!;
  Object.assign(named, { share_token: 'shared' });
  const link = application.address('r/harbor/invitations/JoinVisitPage?token=shared');
  const device = await openGuestDevice(application, 'patient');
  await giveAddress(device, link, patient.email);
  await device.paste('password', PASSWORD);
  await device.control('password').press('Enter');
  await device.reaches('AttendeeWaitingPage');
  await device.page.goto(link);
  await device.reaches('AttendeeWaitingPage');
  expect(world.attendees.find((one) => one.user_id === patient.id)).toMatchObject({
    visit_id: named.id,
    status: 'waiting_for_permission',
  });
});

test('on a parent’s phone a text message calls in the parent; a guest’s link asks first, and No leads home', async () => {
  const { provider, visitID } = await beginVisit();
  // Invites from the provider's page and answers the link under the family's host. The API call is
  // awaited first, so the outbox holds this invitation when it is read.
  const invite = async (kind: 'sms' | 'email', target: string) => {
    await provider.page.evaluate((request) => app.rarezeAPI('inviteVisitAttendee', request), {
      visitID,
      kind,
      target,
    });
    return readInvitation('family');
  };
  const forRuth = await invite('email', 'ruth@example.test');
  const guest = await openGuestDevice(application, 'family');
  // Ruth answers on the family's phone and is signed out again before the parent signs in. Her
  // link is therefore already tied to a name, which the question further down mentions.
  await answerInvitation(guest, forRuth, 'ruth@example.test', 'Ruth Marsh');
  await signOut(guest);
  await guest.signIn();
  await guest.reaches('UpcomingVisitPage');
  const parent = application.user('family').id;

  await guest.page.goto(forRuth);
  await guest.sees('Sign in as Ruth Marsh?');
  // After No the parent's session must be untouched, also after a reload: the id read below is
  // still the parent's.
  await guest.pressButton('No');
  await guest.reaches('UpcomingVisitPage');
  await guest.page.reload();
  await guest.reaches('UpcomingVisitPage');
  expect(await readUserID(guest)).toBe(parent);

  // A text message to the parent's number brings no question. The parent goes to the waiting page
  // under the same id and stands in the attendees as waiting for permission.
  await guest.page.goto(await invite('sms', '2075550142'));
  await guest.reaches('AttendeeWaitingPage');
  expect(await readUserID(guest)).toBe(parent);
  expect(application.world.attendees.find(({ user_id }) => user_id === parent)?.status).toBe(
    'waiting_for_permission',
  );
});

test('the host hears of a guest whose request was lost in the lobby of a phone’s browser', async () => {
  const { visitID, link } = await beginVisit();
  const guest = await Person.open(application, 'guest', { device: 'phoneBrowser' });
  await application.control('faults', { path: '/request_permission', status: 500, times: 1 });
  await giveAddress(guest, `${link}&view=desktop`, 'ruth@example.test');
  await fillInName(guest, 'Ruth Marsh');
  await guest.reaches('VideoAttendeeLobbyPage');
  // The lobby sends the first request for permission by itself, and that one is lost. It has to be
  // on its way before the button is pressed, or the fault would hit the second request instead.
  await expect.poll(() => application.countRequests('/request_permission')).toBe(1);
  await guest.press('lobbyJoinVisit');
  await guest.reaches('AttendeeWaitingPage');
  // The status is looked up anew at each poll, since the waiting page may appear before the
  // service has recorded the request.
  const readStatus = () => application.world.attendees.find(({ visit_id }) => visit_id === visitID)?.status;
  await expect.poll(readStatus).toBe('waiting_for_permission');
});

test('a guest in a phone’s browser goes on after a reload in the lobby, in the waiting room and in the call', async () => {
  const { provider, visitID, link } = await beginVisit();
  const guest = await Person.open(application, 'guest', { device: 'phoneBrowser' });
  // The page is awaited before the reload as well as after it, so that the reload surely happens
  // on that page and not on the one before.
  const reloadIn = async (page: string) => {
    await guest.reaches(page);
    await guest.page.reload();
    await guest.reaches(page);
  };
  await giveAddress(guest, `${link}&view=desktop`, 'ruth@example.test');
  await fillInName(guest, 'Ruth Marsh');
  await reloadIn('VideoAttendeeLobbyPage');
  await guest.press('lobbyJoinVisit');
  // This request comes after a reload in the lobby, so a token in its body shows that the page
  // still had the invitation's token.
  expect((await application.requests('/request_permission')).at(-1)?.body).toMatch(/"token":"\w+"/);
  await reloadIn('AttendeeWaitingPage');
  await decide(provider, visitID, 'allowVisitAttendee');
  await reloadIn('VideoChatPage');
});
