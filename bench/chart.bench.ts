// A keystroke in a chart of 30 questions, on a processor slowed four times, against one in a bare text area of the
// same page: from the key's event to the end of the frame that shows it.
import { chromium, type Locator, type Page } from 'playwright-core';
import { signIn } from '../tests/call-people';
import { findChromium } from '../tools/chromium.mjs';
import { findFreePort, median, startApplication } from './application';

const QUESTIONS = 30;
const ROUNDS = 5;
const SLOWNESS = 4;
/**
 * These 29 characters are typed one by one, so five rounds give 145 times for each of the two
 * fields.
 */
const TEXT = 'A dry cough for three weeks. ';
/** Of the demonstration: a finished visit that isn't signed. */
const VISIT = 1010;

/** Without the wait for the display's next refresh, which would hide most of the difference. */
const FLAGS = ['--disable-gpu', '--no-first-run', '--disable-frame-rate-limit'];

const openChart = (page: Page) =>
  page.evaluate(
    async ({ visitID, count }) => {
      // The visit's records must be in the store before it is loaded into the session, and the
      // questions must be in place before the charting page opens.
      const found = await app.rarezeAPI('getVisit', { visitID });
      await app.store.multiDispatchUpdate({ data: found?.data });
      await app.loadVisitIntoSession(found!.visit!);
      const chart_questions = Array.from({ length: count }, (_, position) => ({
        kind: 'text',
        name: `question${position}`,
        label: `Question ${position + 1}`,
        position,
      }));
      const practice = app.store.selectors.getCurrentPractice(app.store.getState())!;
      // Copies the practice and replaces its questions alone, so its other settings stay as they
      // are.
      await app.store.multiDispatchUpdate({ data: { practices: [{ ...practice, chart_questions }] } });
      await app.navigateTo({ flow: 'visitHistory', page: 'ChartingPage' });
    },
    { visitID: VISIT, count: QUESTIONS },
  );

/** Counts each drawing of a field, from the input up to its question, but for the one that is typed in. */
const watchOthers = (inputs: Locator, typedIn: number) =>
  inputs.evaluateAll((elements, skipped) => {
    // Declared inside because the function runs in the page, where nothing of this module exists.
    // The index to skip is handed over as an argument for the same reason.
    interface Fiber {
      return: Fiber | null;
      stateNode?: { props?: { question?: object }; render(): unknown } | null;
    }
    let watched = 0;
    for (const element of elements.filter((_, index) => index !== skipped)) {
      // React keeps its own node on each element under a name that ends in a random key, so only
      // the beginning can be looked for.
      let fiber: Fiber | null = Object.entries(element).find(([name]) =>
        name.startsWith('__reactFiber'),
      )?.[1];
      for (; fiber; fiber = fiber.return) {
        const field = fiber.stateNode;
        // On the way up, elements and function components have no instance with a `question` among
        // its props and are passed over.
        if (!field?.props?.question) continue;
        const { render } = field;
        watched += 1;
        // An own `render` hides the one of the class for this instance alone, and calls it with
        // the same `this`. The mark is the only addition, and the marks are counted after typing.
        field.render = () => {
          performance.mark('redrawn');
          return render.call(field);
        };
      }
    }
    return watched;
  }, typedIn);

async function timeKeystrokes(input: Locator): Promise<number[]> {
  const times: number[] = [];
  for (const key of TEXT) {
    // The promise is wrapped in an object because a bare one would be awaited here, before the key
    // that settles it is pressed.
    const shown = await input.evaluateHandle((element) => ({
      time: new Promise<number>((resolve) => {
        const measure = () => {
          const start = performance.now();
          const { port1, port2 } = new MessageChannel();
          // A message sent from an animation frame is handled as a task of its own, after that
          // frame's style, layout and painting on the page's main thread. Measuring in the frame's
          // callback itself would leave these out.
          port1.onmessage = () => resolve(performance.now() - start);
          element.addEventListener('input', () => requestAnimationFrame(() => port2.postMessage(null)), {
            once: true,
          });
        };
        // Capturing at the window starts the clock before the handlers further down see the key.
        // Each listener serves one key only.
        window.addEventListener('keydown', measure, { once: true, capture: true });
      }),
    }));
    await input.page().keyboard.type(key);
    // The next key waits until this one has been shown, so the times never overlap.
    times.push(await shown.evaluate(({ time }) => time));
  }
  return times;
}

export async function run() {
  const port = await findFreePort();
  const service = await startApplication(port);
  const browser = await chromium.launch({ executablePath: findChromium(), args: FLAGS });
  try {
    const { page } = await signIn(
      { browser, address: () => service.address },
      'provider',
      'phone',
      async () => undefined,
    );
    await openChart(page);
    const inputs = page.locator('textarea[data-testid^=question]');
    // Once the last of the 30 fields is there, the ones before it are too.
    await inputs.nth(QUESTIONS - 1).waitFor();
    // The bare field lies above everything else in the same page, so both fields share its
    // document and its slowed processor.
    await page.evaluate(() => {
      const bare = Object.assign(document.createElement('textarea'), { id: 'bare' });
      bare.style.cssText = 'position: fixed; top: 0; width: 100%; height: 80px; z-index: 9999';
      document.body.append(bare);
      app.popAllModals();
    });
    // Index 2 is the field that is typed in, which leaves 29 to be watched. With fewer, a count of
    // no redrawings would prove nothing. One field can add more than one component, so the number
    // may also be higher.
    if ((await watchOthers(inputs, 2)) < QUESTIONS - 1)
      throw new Error('The fields of the questions were not found.');
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWNESS });

    const [ours, bare]: [number[], number[]] = [[], []];
    let redrawn = 0;
    for (let round = 0; round < ROUNDS; round += 1) {
      await page.locator('#bare').focus();
      bare.push(...(await timeKeystrokes(page.locator('#bare'))));
      await inputs.nth(2).focus();
      // Drops what was drawn for the focus or in earlier rounds, so that only drawings caused by
      // typing are added up.
      await page.evaluate(() => performance.clearMarks());
      ours.push(...(await timeKeystrokes(inputs.nth(2))));
      redrawn += await page.evaluate(() => performance.getEntriesByName('redrawn').length);
    }
    const [oursMS, bareMS] = [median(ours), median(bare)];
    // 290 drawings over 145 keystrokes would make the second figure 2; its limit of 0 allows not
    // even one.
    return [
      {
        figure: `a keystroke in a chart (${oursMS.toFixed(1)} ms), against one in a bare text area (${bareMS.toFixed(1)} ms)`,
        ratio: oursMS / bareMS,
        // A mere copy of the field, to which nothing listens, takes 1.7 already.
        limit: 2.5,
      },
      { figure: 'other questions drawn anew, for each keystroke', ratio: redrawn / ours.length, limit: 0 },
    ];
  } finally {
    await browser.close();
    service.stop();
  }
}
