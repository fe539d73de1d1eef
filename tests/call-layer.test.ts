// What a call really captures and sends, on the phone, in a desktop browser, and in a phone's browser with its lobby.
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { changeState } from '../service/visits/states';
import { expectMovingPicture, readMedia, watchMedia } from './call-media';
import {
  beginWaiting,
  type Caller,
  enterVisit,
  leaveVisit,
  pressControl,
  signIn,
  startVisit,
} from './call-people';
import { runFreshApplication } from './fixture';
import { enter } from './shortcuts';

const application = await runFreshApplication();

/**
 * Compared with toMatchObject, so bytes and senders are left out of it. A socket that is still
 * connecting counts as open, and a track counts until it has ended.
 */
const RELEASED = { liveDevices: 0, openConnections: 0, openSockets: 0 };

/**
 * Each retry reads the page anew, so a caller must await the matcher that follows; without the
 * await the test would go on before the figures fit.
 */
const mediaOf = ({ page }: Caller) => expect.poll(() => readMedia(page));

/**
 * The starting figure is read once and the polls have to get strictly above it: with 120 frames
 * before and `by` 10, 131 passes and 130 does not. The sum covers open connections, so use it
 * while the connection stays the same.
 */
async function expectGrowing({ page }: Caller, figure: 'audioEnergy' | 'framesDecoded', by = 0) {
  const before = (await readMedia(page))[figure];
  await expect.poll(async () => (await readMedia(page))[figure]).toBeGreaterThan(before + by);
}

/** From now on these devices fail to open, with an error of that name. The browser remembers a refusal, and names no such device. */
const breakDevices = (name: string, kinds: ('audio' | 'video')[]) => async (page: Page) => {
  // Comes first, because the script below wraps the getUserMedia that this one leaves behind. A
  // rejected request then does not get to the watcher, and is not counted as a device.
  await watchMedia(page);
  await page.addInitScript(
    (fault) => {
      const recall = navigator.permissions.query.bind(navigator.permissions);
      // Only a refusal changes permissions and the list of devices. With NotReadableError the list
      // of refused kinds is empty, so the camera is still named and its permission still asked of
      // the browser.
      const refused = fault.name === 'NotAllowedError' ? fault.kinds : [];
      navigator.permissions.query = async (asked) =>
        refused.some((kind) => asked.name === { audio: 'microphone', video: 'camera' }[kind])
          ? ({ state: 'denied' } as PermissionStatus)
          : recall(asked);
      const list = navigator.mediaDevices.enumerateDevices.bind(navigator.mediaDevices);
      navigator.mediaDevices.enumerateDevices = async () =>
        (await list()).filter(({ kind }) => !refused.some((each) => kind === `${each}input`));
      // Taken without bind, which works because watchMedia's replacement calls a function that is
      // already bound; the browser's own method would fail when called on its own.
      const open = navigator.mediaDevices.getUserMedia;
      // One broken kind fails the whole request: with a broken camera, audio and video together
      // are rejected and audio alone goes through. The mark in sessionStorage is read at each
      // request, so a test can mend the device without loading the page again.
      navigator.mediaDevices.getUserMedia = (constraints = {}) =>
        fault.kinds.some((kind) => constraints[kind]) && !sessionStorage.getItem('mended')
          ? Promise.reject(new DOMException('The device can not be opened.', fault.name))
          : open(constraints);
    },
    { name, kinds },
  );
};

test('a phone and a desktop browser send only in an active visit, one track each, and release it all', async () => {
  const [patient, provider] = await Promise.all([
    signIn(application, 'patient', 'phone'),
    signIn(application, 'provider', 'desktop'),
  ]);
  const both = [patient, provider];
  const visitID = await beginWaiting(patient);
  await Promise.all(both.map((caller) => enterVisit(caller, visitID)));
  for (const caller of both) {
    await expectMovingPicture(caller.page, 'self');
    // Closed connections stay in the list, so the last one is the current one. Without this wait
    // the zeros below would also hold for a page that has not connected yet.
    await caller.page.waitForFunction(() => opened.connections.at(-1)?.connectionState === 'connected');
    await mediaOf(caller).toMatchObject({
      liveSenders: { audio: 0, video: 0 },
      bytesSent: { audio: 0, video: 0 },
    });
  }
  // Another program has half of the provider's screen: "Waiting for …" and its button still lie within their bar.
  await provider.page.setViewportSize({ width: 640, height: 640 });
  // A bar's scroll size exceeds its client size as soon as something in it does not fit, so two
  // zeros mean that nothing sticks out to the side or below.
  const waitingBar = provider.page.getByTestId('pending-controls');
  await expect
    .poll(() =>
      waitingBar.evaluate((bar) => [bar.scrollWidth - bar.clientWidth, bar.scrollHeight - bar.clientHeight]),
    )
    .toEqual([0, 0]);
  await provider.page.setViewportSize({ width: 1280, height: 800 });

  await startVisit(provider, visitID);
  await expectMovingPicture(patient.page, provider.userID);
  await expectMovingPicture(provider.page, patient.userID);
  for (const caller of both) {
    // Five rounds of off and on would show a track that is left behind: a second live audio
    // sender, or a third live device beside microphone and camera.
    for (let round = 0; round < 5; round += 1) {
      await pressControl(caller, 'disableMicrophone');
      await pressControl(caller, 'enableMicrophone');
    }
    await mediaOf(caller).toMatchObject({ liveSenders: { audio: 1, video: 1 }, liveDevices: 2 });
  }
  for (const caller of both) await expectGrowing(caller, 'audioEnergy');
  for (const { page } of both) expect(await page.locator('audio[data-identity]').count()).toBe(1);

  // While pictures go on arriving, no more sound leaves the muted phone.
  await pressControl(patient, 'disableMicrophone');
  await mediaOf(patient).toMatchObject({ liveSenders: { audio: 0, video: 1 } });
  // The first ten frames give sound that was already on its way out time to be counted; during the
  // next ten, the sum of audio bytes must stand still.
  await expectGrowing(provider, 'framesDecoded', 10);
  const { audio } = (await readMedia(patient.page)).bytesSent;
  await expectGrowing(provider, 'framesDecoded', 10);
  expect((await readMedia(patient.page)).bytesSent.audio).toBe(audio);

  await application.control('room/drop', { userID: patient.userID });
  await mediaOf(patient).toMatchObject(RELEASED);
  await patient.press('reconnectButton');
  await expectMovingPicture(provider.page, patient.userID);
  // The sums leave out closed connections, so zero audio bytes here are those of the new
  // connection: the phone was muted before the drop and is still muted after it.
  await mediaOf(patient).toMatchObject({ liveSenders: { audio: 0, video: 1 }, bytesSent: { audio: 0 } });

  for (const caller of both) {
    await leaveVisit(caller);
    await mediaOf(caller).toMatchObject(RELEASED);
  }
});

test('a camera that was switched off in the lobby sends no byte, and a shared screen takes the place of one', async () => {
  const [patient, provider] = await Promise.all([
    signIn(application, 'patient', 'phoneBrowser'),
    signIn(application, 'provider', 'desktop'),
  ]);
  const visitID = await beginWaiting(patient);
  await enterVisit(patient, visitID);
  await patient.page.getByRole('heading', { name: /with\s+Amara Osei/ }).waitFor();
  await expectMovingPicture(patient.page, 'self');
  for (const size of [
    { width: 800, height: 360 },
    { width: 360, height: 640 },
  ]) {
    await patient.page.setViewportSize(size);
    const join = patient.page.getByTestId('lobbyJoinVisit');
    await expect
      .poll(() => join.evaluate((button) => button.getBoundingClientRect().bottom))
      .toBeLessThan(size.height);
  }
  await patient.press('disableVideo');
  await patient.finds('lobbyAvatar');
  // One live device is the microphone alone, so the camera was really closed and not just hidden.
  // No room socket is open before the patient has joined.
  await mediaOf(patient).toMatchObject({ liveDevices: 1, openSockets: 0 });
  await patient.page.setViewportSize({ width: 412, height: 915 });

  await startVisit(provider, visitID);
  await enterVisit(provider, visitID);
  await patient.press('lobbyJoinVisit');
  await expectMovingPicture(patient.page, provider.userID);
  await expectGrowing(provider, 'audioEnergy');
  await mediaOf(patient).toMatchObject({ liveDevices: 1, bytesSent: { video: 0 } });

  // Another program has half of the provider's screen, and the side bar is open.
  await provider.page.setViewportSize({ width: 683, height: 640 });
  await provider.page.getByTestId('video-container').hover({ position: { x: 100, y: 260 } });
  const firstControl = provider.page.getByTestId('disableVideo');
  await expect
    .poll(() => firstControl.evaluate((button) => button.getBoundingClientRect().left))
    .toBeGreaterThan(0);
  await provider.page.setViewportSize({ width: 1280, height: 800 });

  // Despite its name this is the ratio of width to height, of the picture that arrives and not of
  // its element: 640 by 480 gives about 1.33, 1280 by 720 about 1.78.
  const shownWidth = () =>
    patient.page
      .locator('video[data-identity]')
      .first()
      .evaluate((video: HTMLVideoElement) => video.videoWidth / video.videoHeight);
  const cameraWidth = await shownWidth();
  await pressControl(provider, 'startScreenShareButton');
  await expect.poll(shownWidth).toBeGreaterThan(cameraWidth);
  // Tracks of a shared screen count as devices, too. Two live ones are therefore the microphone
  // and the screen, and a camera left open would make three.
  await mediaOf(provider).toMatchObject({ liveSenders: { audio: 1, video: 1 }, liveDevices: 2 });
  await provider.page.getByText('Stop Sharing').click();
  await expect.poll(shownWidth).toBeCloseTo(cameraWidth, 1);

  await pressControl(patient, 'buttonBarMore');
  await patient.pressText('Settings');
  await patient.page.getByTestId('micSourcesSelect').first().click();
  await patient.page.getByText('Fake Audio Input 2').click();
  await patient.press('updateCameraAndMic');
  // The new microphone has to reach a sender of the current connection; the count below then shows
  // that the old one was stopped, since both together would make two.
  await patient.page.waitForFunction(() =>
    opened.connections
      .at(-1)
      ?.getSenders()
      .some(({ track }) => track?.label === 'Fake Audio Input 2'),
  );
  await mediaOf(patient).toMatchObject({ liveDevices: 1, liveSenders: { audio: 1, video: 0 } });
});

test('a lobby whose microphone is refused shows the way, tells the service, and keeps no camera open', async () => {
  const patient = await signIn(
    application,
    'patient',
    'phoneBrowser',
    breakDevices('NotAllowedError', ['audio']),
  );
  // Listening starts before the visit is entered, and is awaited only afterwards, since the
  // request could otherwise go out unnoticed.
  const outcome = patient.page.waitForRequest(/pretest\/\d+\/outcome/);
  await enterVisit(patient, await beginWaiting(patient));
  await patient.sees('You must allow access to your mic & camera');
  expect((await outcome).postDataJSON()).toEqual({ success: false });
  await patient.press('showMeHowButton');
  await patient.finds('showMeStep2Image-androidChrome');
  await patient.press('showMeHowClose');
  await patient.seesNoMore('showMeStep2Image-androidChrome');
  await mediaOf(patient).toMatchObject(RELEASED);
});

test.each(['phone', 'phoneBrowser', 'desktop'] as const)(
  'who refuses only the camera is heard in the call (%s)',
  async (device) => {
    const refuseCamera = breakDevices('NotAllowedError', ['video']);
    const [patient, provider] = await Promise.all([
      signIn(application, 'patient', device, refuseCamera),
      signIn(application, 'provider', 'phone'),
    ]);
    const visitID = await beginWaiting(patient);
    await enterVisit(patient, visitID);
    await patient.sees('Without a camera you can still be heard');
    if (device === 'phoneBrowser') await patient.press('lobbyJoinVisit');
    await startVisit(provider, visitID);
    await enterVisit(provider, visitID);
    await expectGrowing(provider, 'audioEnergy');
    await mediaOf(patient).toMatchObject({ liveSenders: { audio: 1, video: 0 }, liveDevices: 1 });
  },
);

test('a phone whose camera is busy says so, keeps its microphone, and tries again on a press', async () => {
  const patient = await signIn(application, 'patient', 'phone', breakDevices('NotReadableError', ['video']));
  await enterVisit(patient, await beginWaiting(patient));
  await patient.sees('close any other apps currently using the camera');
  await mediaOf(patient).toMatchObject({ liveDevices: 1, openSockets: 1 });
  // From the next request on the camera opens, and the press below makes that request.
  await patient.page.evaluate(() => sessionStorage.setItem('mended', 'true'));
  await pressControl(patient, 'enableVideo');
  await expectMovingPicture(patient.page, 'self');
  await patient.seesNoMore(patient.page.getByText('close any other apps currently using the camera'));
});

test('whoever loses their only microphone at a desk reads that, and is shown as muted', async () => {
  const { page } = await enter(application, 'provider2', { device: 'desktop', prepare: watchMedia });
  const control = (name: string) => page.getByRole('button', { name, exact: true });
  await control('Disable Audio').waitFor();
  await expect.poll(async () => (await readMedia(page)).liveDevices).toBe(2);
  await page.evaluate(async () => {
    const { mediaDevices } = navigator;
    const left = (await mediaDevices.enumerateDevices()).filter(({ kind }) => kind !== 'audioinput');
    mediaDevices.enumerateDevices = async () => left;
    mediaDevices.getUserMedia = async () => {
      throw new DOMException('There is none.', 'NotFoundError');
    };
    // Replacing the functions tells the page nothing, so the event that the browser sends for an
    // unplugged device is sent by hand.
    mediaDevices.dispatchEvent(new Event('devicechange'));
  });
  await page.getByText("We can't find a camera or microphone.").waitFor();
  await control('Enable Audio').waitFor();
});

test('the controls answer a screen reader while they are out of sight, and then no key', async () => {
  const { page } = await enter(application, 'provider2', { device: 'desktop' });
  const control = (name: string) => page.getByRole('button', { name, exact: true });
  const areSeen = (expected: boolean) =>
    expect
      .poll(() => page.getByTestId('controls-container').evaluate((bar) => getComputedStyle(bar).opacity))
      .toBe(expected ? '1' : '0');
  await areSeen(false);
  // The event goes straight to the button. A real click would move the mouse over the picture and
  // bring the controls, which must stay unseen for this step.
  await control('Disable Audio').dispatchEvent('click');
  await control('Enable Audio').waitFor();
  // A mouse brings them, presses one, and goes.
  await page.mouse.move(400, 300);
  await control('Enable Audio').click();
  await control('Disable Audio').waitFor();
  await page.mouse.move(1250, 400);
  await areSeen(false);
  // The button clicked last could still have the focus. If it did, Enter would press it and its
  // name would change to Enable Audio, which the count at the end rules out.
  await page.keyboard.press('Enter');
  await areSeen(false);
  expect(await control('Disable Audio').count()).toBe(1);
});

test('a lobby whose visit is canceled lets go of camera and microphone, and leads on', async () => {
  const patient = await signIn(application, 'patient', 'phoneBrowser');
  const visitID = await beginWaiting(patient);
  await enterVisit(patient, visitID);
  await patient.finds('lobbyJoinVisit');
  // The change is made in the service's world and not by the page, so the lobby has to learn of it
  // from there.
  changeState(application.world, application.world.visits.get(visitID)!, 'canceled');
  await patient.seesNoMore('lobbyJoinVisit');
  await mediaOf(patient).toMatchObject(RELEASED);
});
