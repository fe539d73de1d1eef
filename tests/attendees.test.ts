// Guests are invited into a call, wait, and are let in or turned away.
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { PASSWORD, TestApplication } from './application';
import { expectMovingPicture, watchMedia } from './call-media';
import { beginWaiting, type Caller, enterVisit, signIn, startVisit } from './call-people';
import { answerInvitation, shareVisit } from './video-people';

/** For browsers that encode video on a busy machine. */
const LIMIT_MS = 240_000;
const REFUSED = 'There was an error validating your invitation.';

let application: TestApplication;

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application?.stop());
afterEach(async () => {
  await application.closeAll();
  await application.control('reset');
});

const press = (page: Page, testID: string) => page.getByTestId(testID).click();
const sees = (page: Page, text: string) => page.getByText(text).first().waitFor();
const reaches = (page: Page, name: string) => page.locator(`[data-route-page=${name}]`).waitFor();
const userOf = (page: Page) =>
  page.evaluate(() => app.store.selectors.getCurrentUserID(app.store.getState()));

async function openDevice(person: string): Promise<Page> {
  const page = await application.open({ person });
  await watchMedia(page);
  return page;
}

/** The link of the latest invitation, under the host name of that person's device. */
async function readInvitation(person: string): Promise<string> {
  const outbox = await (await fetch(`http://localhost:${application.service.port}/outbox`)).text();
  const [, path] = /href="[^"]*\/(go\/[^"]*JoinVisitPage[^"]*)"/.exec(outbox)!;
  return application.address(path, person);
}

/** A visit that has begun, with a provider who decides without a screen. */
async function beginVisit() {
  const [patient, provider] = await Promise.all([
    signIn(application, 'patient', 'phone'),
    signIn(application, 'provider', 'phone'),
  ]);
  const visitID = await beginWaiting(patient);
  await startVisit(provider, visitID);
  await patient.page.context().close();
  return { provider, visitID, link: await shareVisit(application, provider, visitID, 'guest') };
}

const decide = ({ page }: Caller, visitID: number, route: 'allowVisitAttendee' | 'denyAttendee') =>
  page.evaluate(
    async (request) => {
      const answer = await app.rarezeAPI('getVisitAttendees', request);
      await app.rarezeAPI(request.route, {
        ...request,
        attendeeID: answer!.data.visit_attendees!.at(-1)!.id,
      });
    },
    { visitID, route },
  );

const cancel = ({ page }: Caller, visitID: number) =>
  page.evaluate((id) => app.rarezeAPI('updateVisitState', { visitID: id, state: 'cancel' }), visitID);

test(
  'one guest is invited, waits and joins the call; another is denied and stays out',
  async () => {
    // The demonstration has this provider in a call.
    const provider = await signIn(application, 'provider2', 'phone');
    await enterVisit(provider, application.service.world.users.get(provider.userID)!.current_visit_id!);
    const host = provider.page;
    await press(host, 'attendeesTab');
    await press(host, 'addAttendeeToVisit');
    await host.getByTestId('phone').fill('2075550142');
    await press(host, 'useSMS');
    await application.control('faults', { path: '/attendees', method: 'POST', status: 500, times: 1 });
    const failure = host.waitForResponse((response) => response.status() === 500);
    await press(host, 'sendPhoneInvite');
    expect((await failure).request().postDataJSON()).toMatchObject({ kind: 'sms' });
    // The number is still there for another try.
    await press(host, 'sendPhoneInvite');
    await sees(host, 'An invitation has been sent');
    const strangersLink = await readInvitation('stranger');
    await host.getByRole('tab', { name: 'Invite' }).click();
    await host.getByTestId('emailField').fill('ruth@example.test');
    await press(host, 'sendEmailInvite');
    await sees(host, 'ruth@example.test');
    expect(await host.getByTestId('emailField').inputValue()).toBe('');
    await press(host, 'cancelInviteForm');

    const guest = await openDevice('guest');
    const filing = guest.waitForResponse(/user_terms_agreements/, { timeout: LIMIT_MS });
    await answerInvitation(guest, await readInvitation('guest'), 'ruth@example.test', 'Ruth Marsh');
    const guestID = (await userOf(guest))!;
    expect([(await filing).ok(), (await filing).url()]).toEqual([
      true,
      expect.stringContaining(`/users/${guestID}/`),
    ]);
    await sees(host, 'Ruth Marsh would like access to the visit.');
    await press(host, 'attendeeRequestAllow');
    await expectMovingPicture(host, guestID);
    await guest.reload();
    await reaches(guest, 'VideoChatPage');
    await guest.context().close();

    const stranger = await openDevice('stranger');
    await answerInvitation(stranger, strangersLink, 'sam@example.test', 'Sam Stone');
    await press(host, 'attendeeRequestDeny');
    await sees(stranger, 'The organizer has denied your request');
    expect(await userOf(stranger)).toBeFalsy();
    await stranger.reload();
    await stranger.getByTestId(/^(invitedEmail|email)$/).waitFor();
    expect(await userOf(stranger)).toBeFalsy();
  },
  LIMIT_MS,
);

test(
  'a guest at a desk waits on after a reload, and tries again when the visit fails to load',
  async () => {
    const { provider, visitID, link } = await beginVisit();
    const guest = await openDevice('guest');
    await answerInvitation(guest, `${link}&view=desktop`, 'ruth@example.test', 'Ruth Marsh');
    await guest.reload();
    await reaches(guest, 'AttendeeWaitingPage');
    const visit = new RegExp(`/visits/${visitID}(\\?|$)`);
    await guest.route(visit, (route) => route.fulfill({ status: 500 }));
    await decide(provider, visitID, 'allowVisitAttendee');
    await sees(guest, 'We could not connect you to this visit.');
    await guest.unroute(visit);
    await guest.getByRole('button', { name: 'Try again' }).click();
    await reaches(guest, 'VideoChatPage');
  },
  LIMIT_MS,
);

test(
  'a guest on a phone waits on after a reload, and hears of a missed answer or the end of the visit',
  async () => {
    const { provider, visitID, link } = await beginVisit();
    const guest = await openDevice('guest');
    await answerInvitation(guest, link, 'ruth@example.test', 'Ruth Marsh');
    await guest.reload();
    await reaches(guest, 'AttendeeWaitingPage');
    await guest.waitForFunction(() => app.pusher?.allChannels().every(({ subscribed }) => subscribed));
    await application.control('cut', { milliseconds: LIMIT_MS });
    await decide(provider, visitID, 'denyAttendee');
    await application.control('cut');
    // The client waits longer after each connection that was refused.
    await guest.locator('[data-route-page=AttendeeDenyPage]').waitFor({ timeout: LIMIT_MS });

    await answerInvitation(guest, link, 'sam@example.test', 'Sam Stone');
    await cancel(provider, visitID);
    await reaches(guest, 'AttendeeThanksPage');
    expect(await userOf(guest)).toBeFalsy();
  },
  LIMIT_MS,
);

test(
  'a guest who is removed while the visit loads does not reach the call',
  async () => {
    const { provider, visitID, link } = await beginVisit();
    const guest = await openDevice('guest');
    await answerInvitation(guest, link, 'ruth@example.test', 'Ruth Marsh');
    await guest.waitForFunction(() => app.pusher?.allChannels().some(({ subscribed }) => subscribed));
    await guest.route(new RegExp(`/visits/${visitID}(\\?|$)`), async (route) => {
      const response = await route.fetch({ url: route.request().url().replace('guest.', '') });
      await decide(provider, visitID, 'denyAttendee');
      await reaches(guest, 'AttendeeDenyPage');
      await route.fulfill({ response });
    });
    await decide(provider, visitID, 'allowVisitAttendee');
    await reaches(guest, 'AttendeeDenyPage');
    await guest.unrouteAll({ behavior: 'wait' });
    expect(await guest.evaluate(() => app.store.getState().data.visits)).toEqual({});
    expect(await guest.evaluate(() => app.navigationService.getCurrentPage())).toBe('AttendeeDenyPage');
  },
  LIMIT_MS,
);

test(
  'an account is asked for its password first; links that are broken or too late let nobody in',
  async () => {
    const { provider, visitID, link } = await beginVisit();
    const guest = await openDevice('guest');
    const follow = async (address: string, email: string) => {
      await guest.goto(address);
      await guest.getByTestId('invitedEmail').fill(email);
      await press(guest, 'continue');
    };
    await follow(`${link}x`, 'ruth@example.test');
    await sees(guest, REFUSED);
    expect(await guest.getByTestId('invitedEmail').inputValue()).toBe('ruth@example.test');

    await follow(link, 'frontdesk@example.test');
    await guest.getByTestId('password').fill(PASSWORD);
    await guest.getByTestId('password').press('Enter');
    await reaches(guest, 'AttendeeWaitingPage');

    await cancel(provider, visitID);
    await provider.page.goto(link.replace('guest.', 'provider.'));
    await reaches(provider.page, 'WaitingRoomPage');
    await sees(provider.page, REFUSED);
  },
  LIMIT_MS,
);
