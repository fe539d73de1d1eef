// A visit's call between real browsers, with real pictures and sound.
import { expect, test, vi } from 'vitest';
import { knock } from './call-guests';
import { expectMovingPicture, readMedia } from './call-media';
import { arrive, type Caller, enterVisit, pressControl, signIn, startVisit, takeCall } from './call-people';
import { runFreshApplication } from './fixture';
import { moveVisit } from './shortcuts';

/**
 * The top-level await holds the tests back until the application runs. They reach it from two
 * sides: through browsers that people sign in with, and through application.control and
 * application.world, which change the service directly.
 */
const application = await runFreshApplication();

/**
 * Takes a new reading on each call. The counters in it are running totals, so growth shows only
 * between two calls.
 */
const media = ({ page }: Caller) => readMedia(page);

/** Frames arrive and are shown, and the sound that arrives is no silence. */
async function expectToSeeAndHear(viewer: Caller, other: Caller) {
  // The picture has to move before the baseline is read, so the counts below must grow in a call
  // that is already running.
  await expectMovingPicture(viewer.page, other.userID);
  const before = await media(viewer);
  // With 120 frames decoded at the baseline, the first reading of 121 or more passes. Sound is
  // measured against the same baseline, not against a later one.
  await expect.poll(async () => (await media(viewer)).framesDecoded).toBeGreaterThan(before.framesDecoded);
  await expect.poll(async () => (await media(viewer)).audioEnergy).toBeGreaterThan(before.audioEnergy);
}

/** No sound arrives during a stretch of frames in which the test microphone beeps several times. */
async function expectSilence(viewer: Caller) {
  // The start of the silent stretch, which moves forward whenever sound is noticed.
  let since = await media(viewer);
  // Say the stretch starts at frame 300 and sound is noticed at frame 320: the start moves to 320,
  // this returns 0, and the silence must then last until frame 361.
  const countSilentFrames = async () => {
    const now = await media(viewer);
    // Growth is measured from the start of the stretch and not from the last poll, so faint sound
    // that adds up restarts the count too.
    if (now.audioEnergy - since.audioEnergy > 1e-6) since = now;
    return now.framesDecoded - since.framesDecoded;
  };
  // Sound still on its way when the mute is pressed only delays the result. As frames serve as the
  // clock, a call whose picture has stopped can't pass for a silent one.
  await expect.poll(countSilentFrames).toBeGreaterThan(40);
}

/**
 * Polled, because senders change some time after a button is pressed. The match is exact, so a
 * sender left over from an earlier state fails as surely as a missing one.
 */
const expectSenders = (person: Caller, audio: number, video: number) =>
  expect.poll(async () => (await media(person)).liveSenders).toEqual({ audio, video });

/**
 * Only these three counts must fall to zero. Totals such as decoded frames stay in the reading and
 * are ignored by toMatchObject.
 */
const expectReleased = (person: Caller) =>
  expect.poll(() => media(person)).toMatchObject({ liveDevices: 0, openConnections: 0, openSockets: 0 });

test('a patient and a provider see and hear each other, mute, come back, take in a guest, and end the visit', async () => {
  const [patient, provider] = await Promise.all([
    signIn(application, 'patient', 'phone'),
    signIn(application, 'provider', 'phone'),
  ]);
  // The provider has to take this same visit, so its ID is kept for all that follows.
  const visitID = await arrive(patient);
  await patient.sees('Waiting for Dr. Amara Osei to join the call.');
  await expectMovingPicture(patient.page, 'self');
  // Nothing is sent before the visit begins. Their devices are on all the same.
  await patient.press('attendeesTab');
  await patient.sees(patient.control('attendee-row-0').locator('video'));
  // count() doesn't wait, so it comes after the row's video has been seen. Asked earlier, it would
  // find 0 in a list that isn't there yet.
  expect(await patient.page.getByTestId('muteBadge').count()).toBe(0);
  await patient.press('closeSelectedView');
  await takeCall(provider, visitID);
  await Promise.all([expectToSeeAndHear(patient, provider), expectToSeeAndHear(provider, patient)]);

  await pressControl(patient, 'disableMicrophone');
  await expectSilence(provider);
  // The microphone is off at this point, so these five presses end with it on. Afterwards one
  // audio sender is expected, not one for each time it was enabled.
  for (const button of ['enable', 'disable', 'enable', 'disable', 'enable'])
    await pressControl(patient, `${button}Microphone`);
  await expectToSeeAndHear(provider, patient);
  await expectSenders(patient, 1, 1);

  // The network goes, and the room turns the first tries away.
  await application.control('room/drop', { userID: patient.userID });
  // Waiting for this notice makes sure that the drop has taken effect before the room starts to
  // refuse and the patient reconnects.
  await provider.sees('Patient Elena Marsh has disconnected');
  await application.control('room/refuse', { milliseconds: 1000 });
  await patient.press('reconnectButton');
  await Promise.all([expectToSeeAndHear(patient, provider), expectToSeeAndHear(provider, patient)]);

  const guest = await knock(application, provider, visitID);
  await provider.sees('Ruth Marsh would like access to the visit.');
  // Enter, pressed in a note, doesn't let the guest in.
  await provider.control('attendeeRequestAllow').click({ trial: true });
  // The trial click above waits until the button could be clicked but doesn't click it, so Enter
  // is pressed while the request is really on show.
  await provider.page.keyboard.press('Enter');
  await expectToSeeAndHear(provider, patient);
  // This press needs a request that is still open, which makes it the proof that Enter didn't
  // answer it.
  await provider.press('attendeeRequestAllow');
  await provider.seesNoMore('attendeeRequestAllow');
  await guest.reaches('VideoChatPage');
  // With three people in the call the guest has two senders of each kind, where the patient had
  // one of each in the call of two.
  await expectSenders(guest, 2, 2);
  for (const [viewer, other] of [
    [provider, guest],
    [guest, patient],
  ] as const) {
    await viewer.press('attendeesTab');
    await expectMovingPicture(viewer.page, other.userID);
  }
  // The loop has just opened the guest's list of attendees, so the absence of mute buttons is
  // looked for where they would be.
  expect(await guest.page.getByTestId(/^muteAttendee/).count()).toBe(0);
  await provider.press(`muteAttendee${guest.userID}`);
  await guest.sees('The visit officiator has muted you.');
  // The mute takes both audio senders away, one for each of the others, and leaves the two for
  // video alone.
  await expectSenders(guest, 0, 2);

  // Who is put out while a guest is there can come back, and the visit goes on.
  await provider.press(`endAttendeeConnection${patient.userID}`);
  await provider.pressButton('Yes');
  await patient.press('reconnectButton');
  await expectMovingPicture(provider.page, patient.userID);
  // The guest does nothing between the hold and the new start, and must still be seen by the
  // provider afterwards.
  await moveVisit(provider, visitID, 'requeue');
  await guest.sees('The provider has placed the visit on hold:');
  await startVisit(provider, visitID);
  await expectMovingPicture(provider.page, guest.userID);

  await pressControl(provider, 'endCall');
  await provider.press('confirm-end-visit');
  await provider.reaches('VisitSummaryPage');
  await patient.reaches('VisitSurveyPage');
  await guest.reaches('AttendeeThanksPage');
  await guest.sees('THIS VISIT HAS ENDED');
  for (const person of [patient, provider, guest]) await expectReleased(person);
  await guest.page.waitForFunction(() => !app.API.rarezeAPI.getAuthToken());
});

test('a provider at a desk calls a phone, reloads, puts the patient on hold, and goes on to the next one', async () => {
  const [patient, provider] = await Promise.all([
    signIn(application, 'patient', 'phone'),
    signIn(application, 'provider', 'desktop'),
  ]);
  // Fails one answer only, so the first try shows the error and "Try again" gets through.
  await application.control('faults', { path: '/get_video_session_info', status: 500, times: 1 });
  // Without its presence on the visit's channel the patient would wait for ever.
  await application.control('faults', { path: '/pusher/auth', status: 503, times: 2 });
  // The next person in this browser has a session of their own, or no cookie is kept at all.
  await patient.page.context().clearCookies();
  const visitID = await arrive(patient);
  await patient.sees('We could not connect you to this visit.');
  await patient.pressButton('Try again');
  // The camera goes off before the provider joins. That is why the total of video bytes can be
  // expected to be exactly 0 further down.
  await pressControl(patient, 'disableVideo');
  await takeCall(provider, visitID);
  await expectToSeeAndHear(patient, provider);
  await provider.page.getByTestId('mainTile').getByTestId('noVideoAvatar').waitFor();
  await provider.page.getByTestId('sideBarHeader').getByText('Elena Marsh').waitFor();
  await expectSenders(patient, 1, 0);
  expect((await media(patient)).bytesSent.video).toBe(0);

  await provider.page.getByLabel('Attendees', { exact: true }).click();
  await provider.press(`muteAttendee${patient.userID}`);
  // Video was off already, so the provider's mute brings both counts to zero.
  await expectSenders(patient, 0, 0);

  // The choice outlasts the page.
  await pressControl(provider, 'disableMicrophone');
  await provider.page.reload();
  await provider.finds('mainTile');
  await expectSenders(provider, 0, 1);
  // The reloaded page counts from zero, so this shows that no sound went out even in its first
  // moments, before the kept choice could be looked at.
  expect((await media(provider)).bytesSent.audio).toBe(0);
  // The new page knows of no mute that it could lift, so the patient may end it.
  await patient.seesNoMore(patient.page.getByText('The visit officiator has muted you.'));
  await pressControl(patient, 'enableMicrophone');
  await expectSenders(patient, 1, 0);

  // Without a mouse, too, the controls come back to be pressed.
  await provider.page.mouse.move(1250, 400);
  // Each poll presses Tab once and reads which element has the focus. It stops on the requeue
  // button, so the Enter below presses exactly that one.
  await expect
    .poll(async () => {
      await provider.page.keyboard.press('Tab');
      return provider.page.evaluate(() => document.activeElement?.getAttribute('data-testid'));
    })
    .toBe('requeuePatient');
  await provider.page.keyboard.press('Enter');
  await provider.pressButton('Requeue');
  await provider.reaches('WaitingRoomPage');
  await expectReleased(provider);
  await patient.sees('Your provider has placed you on hold:');
  await takeCall(provider, visitID);
  await expectMovingPicture(patient.page, provider.userID);

  // Loads the practice's visits into the provider's store, from which a next patient can be
  // offered at the end.
  await provider.page.evaluate(async () => {
    const waiting = await app.rarezeAPI('getVisits', { practiceID: app.state.currentPracticeID });
    await app.store.multiDispatchUpdate({ data: waiting?.data });
  });
  await pressControl(patient, 'endCall');
  await patient.press('confirm-end-visit');
  await patient.reaches('VisitSurveyPage');
  await provider.page.getByTestId('visitSummaryChart').getByText('Not Signed').waitFor();
  await expectReleased(provider);
  await provider.press('completeVisit');
  // Which of the two comes next isn't fixed, so the name is read from the dialog and looked for
  // again on the call screen.
  const next = await provider.page
    .getByRole('dialog')
    .getByText(/Tanaka|Reyes/)
    .innerText();
  await provider.press('startNextVisit');
  await provider.sees(`Waiting for ${next} to join the call.`);
  await expectMovingPicture(provider.page, 'self');
  expect((await media(provider)).openConnections).toBe(0);
});

test('an expired token is renewed, a late answer for the last visit opens no room, and a patient who cancels leaves the call', async () => {
  const [patient, provider] = await Promise.all([
    signIn(application, 'patient', 'phone'),
    signIn(application, 'provider', 'desktop'),
  ]);
  // The patient's first token has expired, as after a long wait.
  const { rooms } = application.world;
  // Bound before the spy replaces the method. Looked up later, rooms.issueToken would be the spy
  // itself.
  const issueToken = rooms.issueToken.bind(rooms);
  // Only the first token is issued this way, and the patient arrives first. Reconnecting therefore
  // gets an ordinary one.
  vi.spyOn(rooms, 'issueToken').mockImplementationOnce((room, personID, accountID) =>
    issueToken(room, personID, accountID, 0),
  );
  const visitID = await arrive(patient);
  await patient.press('reconnectButton');
  await expectMovingPicture(patient.page, 'self');

  const otherID = await provider.page.evaluate(async (own) => {
    const waiting = await app.rarezeAPI('getVisits', { practiceID: app.state.currentPracticeID });
    return waiting!.data.visits!.find(({ id }) => id !== own)!.id;
  }, visitID);
  // Set up without await before the visit is entered, so the request can't slip by unnoticed.
  const held = provider.page.waitForRequest(`**/${visitID}/get_video_session_info*`);
  const answers: (() => Promise<void>)[] = [];
  // Requests for the first visit are neither answered nor passed on. Their continuations are
  // collected, and answers[0] later lets the first one go.
  await provider.page.route(
    `**/${visitID}/get_video_session_info*`,
    (route) => void answers.push(() => route.continue()),
  );
  await enterVisit(provider, visitID);
  await held;
  // The provider moves on to another visit while the answer for the first is still held back.
  await enterVisit(provider, otherID);
  await expectMovingPicture(provider.page, 'self');
  const room = () =>
    provider.page.evaluate(() => app.store.getState().data.session.visit.video.videoSessionID);
  const current = await room();
  // The wait for the response is listed first, so it is in place before the held request is
  // released.
  await Promise.all([provider.page.waitForResponse(`**/${visitID}/get_video_session_info*`), answers[0]!()]);
  await expectMovingPicture(provider.page, 'self');
  expect(await room()).toBe(current);

  await patient.press('cancelRequeueVisit');
  await patient.press('cancelButton');
  await patient.page.getByText('I waited too long for my provider').click();
  await patient.pressButton('Submit');
  await patient.seesNoMore('video-container');
  await expectReleased(patient);
  // Asked of the service through the provider's page, so the result doesn't rest on what the
  // patient's own page believes.
  const answer = await provider.page.evaluate((id) => app.rarezeAPI('getVisit', { visitID: id }), visitID);
  expect(answer?.visit?.state).toBe('canceled');
});
