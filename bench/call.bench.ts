// The call against a bare pair of RTCPeerConnections: how soon its picture comes, and how many frames the phone's call
// screen shows on a processor slowed four times. And whether calls leave anything in memory.
import { type Browser, chromium, type Page } from 'playwright-core';
import { build, type Rolldown } from 'vite';
import { sleep } from '@/utils';
import { FLAGS } from '../tests/application';
import { expectMovingPicture } from '../tests/call-media';
import { beginWaiting, type Caller, enterVisit, leaveVisit, signIn, startVisit } from '../tests/call-people';
import { findChromium } from '../tools/chromium.mjs';
import { findFreePort, median, startApplication } from './application';

const ROUNDS = 9;
const SLOWNESS = 4;
/**
 * The time left to a page after it is slowed, before the first reading of its frames.
 */
const SETTLING_MS = 3000;
const WATCHING_MS = 10_000;
const CALLS = 20;
/** For eight seconds the browser itself holds what has asked for the camera. */
const LETTING_GO_MS = 10_000;

/** Answers the function that opens a page with nothing but the script of `call-page.ts`. */
async function prepareBarePages(browser: Browser, address: string) {
  // The result stays in memory. Without code splitting the whole script is one chunk, so the first
  // output is all that a page needs.
  const built = await build({
    logLevel: 'error',
    build: {
      write: false,
      sourcemap: false,
      modulePreload: false,
      rolldownOptions: {
        input: 'bench/call-page.ts',
        external: ['twilio-video'],
        output: { codeSplitting: false },
      },
    },
  });
  const content = (built as Rolldown.RolldownOutput).output[0].code;
  return async () => {
    const page = await browser.newPage({ viewport: { width: 412, height: 915 } });
    // The script has to run on the application's host, because `timeRoom` builds the address of
    // the room from `location.host`.
    await page.goto(`${address}outbox`);
    await page.addScriptTag({ content, type: 'module' });
    // A module may run after its tag has been added, so the page is handed out only once the
    // global is there.
    await page.waitForFunction(() => globalThis.callBench);
    return page;
  };
}

async function compareFirstFrame(page: Page, callers: Caller[], visitID: number): Promise<number> {
  // The answers keep the order of the callers. The first caller's token therefore goes to the side
  // that waits in the room, and the second's to the side that is timed.
  const infos = await Promise.all(
    callers.map((caller) =>
      caller.page.evaluate((id) => app.rarezeAPI('getVisitSessionInfo', { visitID: id }), visitID),
    ),
  );
  const room = { name: infos[0]!.session!, tokens: infos.map((info) => info!.token!) };
  const times = { room: [] as number[], bare: [] as number[] };
  // Both kinds are timed in turn in the same page, so a change in the machine's load meets both.
  // With nine rounds the median is the fifth smallest time; medians of 600 ms and 400 ms would
  // give 1.5.
  for (let round = 0; round < ROUNDS; round += 1) {
    times.room.push(await page.evaluate(({ name, tokens }) => callBench.timeRoom(name, tokens), room));
    times.bare.push(await page.evaluate(() => callBench.timeBarePair()));
  }
  await page.close();
  return median(times.room) / median(times.bare);
}

/** The frames a second that reach the screen of the slowed page. */
async function countFrames(page: Page, selector: string): Promise<number> {
  const inspector = await page.context().newCDPSession(page);
  await inspector.send('Emulation.setCPUThrottlingRate', { rate: SLOWNESS });
  // The count and the time come from the same callback and so belong to the same frame. Reading
  // also waits until the video presents one.
  const read = () =>
    page
      .locator(selector)
      .evaluate(
        (video: HTMLVideoElement) =>
          new Promise<{ frames: number; time: number }>((resolve) =>
            video.requestVideoFrameCallback((time, { presentedFrames }) =>
              resolve({ frames: presentedFrames, time }),
            ),
          ),
      );
  await sleep(SETTLING_MS);
  const first = await read();
  await sleep(WATCHING_MS);
  const last = await read();
  // The patient's page goes on to make more calls after this, so it gets its full speed back.
  await inspector.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  // Divides by the time between the two frames rather than by the length of the sleep, which is
  // only approximate. 300 frames within 10,000 ms make 30 a second.
  return (1000 * (last.frames - first.frames)) / (last.time - first.time);
}

async function countBareFrames(slowed: Page, other: Page): Promise<number> {
  // The slowed page makes the offer, the other answers it, and the slowed page takes the answer.
  // The three calls must keep this order, as each needs the result of the one before.
  const offer = await slowed.evaluate(() => callBench.describeBare());
  const answer = await other.evaluate((given) => callBench.describeBare(given), offer);
  await slowed.evaluate((given) => callBench.describeBare(given), answer);
  // The hidden element is the one that plays the sound and shows no frames.
  const frames = await countFrames(slowed, 'video:not([hidden])');
  await Promise.all([slowed.close(), other.close()]);
  return frames;
}

/** The page's objects once the garbage is collected. Their bytes would grow with each function that is compiled. */
async function countObjects(page: Page): Promise<number> {
  await sleep(LETTING_GO_MS);
  const inspector = await page.context().newCDPSession(page);
  // Nearly every object inherits from this prototype, so asking for its heirs finds the page's
  // objects of whatever kind.
  const { result: prototype } = await inspector.send('Runtime.evaluate', { expression: 'Object.prototype' });
  const { objects } = await inspector.send('Runtime.queryObjects', {
    prototypeObjectId: prototype.objectId!,
  });
  // The list stays in the page and only its length is sent over.
  const { result: count } = await inspector.send('Runtime.callFunctionOn', {
    objectId: objects.objectId,
    functionDeclaration: 'function () { return this.length; }',
  });
  // Until then the answer holds all of them.
  await inspector.detach();
  return count.value;
}

export async function run() {
  const port = await findFreePort();
  const service = await startApplication(port);
  const browser = await chromium.launch({ executablePath: findChromium(), args: FLAGS });
  try {
    const application = {
      browser,
      address: (path = '', person = 'patient') => `http://${person}.localhost:${port}/${path}`,
    };
    const unwatched = async () => undefined;
    const patient = await signIn(application, 'patient', 'phone', unwatched);
    const provider = await signIn(application, 'provider', 'phone', unwatched);
    const visitID = await beginWaiting(patient);
    const openBarePage = await prepareBarePages(browser, service.address);
    // The bare pages use the visit's own session and tokens, so this comes before either caller
    // enters the visit.
    const firstFrame = await compareFirstFrame(await openBarePage(), [provider, patient], visitID);
    const bareFrames = await countBareFrames(await openBarePage(), await openBarePage());

    await startVisit(provider, visitID);
    await enterVisit(provider, visitID);
    // Waits until the provider's picture moves, so that each counted call has really carried video
    // before it is left.
    const join = async () => {
      await enterVisit(patient, visitID);
      await expectMovingPicture(patient.page, provider.userID);
    };
    await join();
    const frames = await countFrames(patient.page, `video[data-identity^="${provider.userID}_"]`);
    await leaveVisit(patient);
    // Counted after one whole call, so that what is created once and kept doesn't pass for growth.
    const afterFirst = await countObjects(patient.page);
    // Starts at one because the first call has been made already: 19 more make 20.
    for (let call = 1; call < CALLS; call += 1) {
      await join();
      await leaveVisit(patient);
    }
    const afterAll = await countObjects(patient.page);

    // Each ratio grows as the application does worse. That is why the bare pair's frames stand
    // above the line: 30 of them against 28 on the call screen give 1.07.
    return [
      { figure: 'from connect to the first remote frame, against a bare pair', ratio: firstFrame, limit: 2 },
      {
        figure: "a bare pair's frames, against those of the slowed call screen",
        ratio: bareFrames / frames,
        limit: 1.11,
      },
      {
        figure: `objects in memory after ${CALLS} calls, against those after the first`,
        ratio: afterAll / afterFirst,
        limit: 1.05,
      },
    ];
  } finally {
    // Runs after a failed step too, so neither the browser nor the application's process is left
    // behind.
    await browser.close();
    service.stop();
  }
}
