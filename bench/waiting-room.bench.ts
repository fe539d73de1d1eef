// A provider's waiting room with 500 visits, at phone size: which rows an event and the clock draw again, and how it
// scrolls on a processor slowed four times, against a FlatList of plain rows.
import { type Browser, chromium, type Page } from 'playwright-core';
import { sleep } from '@/utils';
import { PASSWORD } from '../tests/application';
import { findChromium } from '../tools/chromium.mjs';
import { findFreePort, startApplication } from './application';
import { buildListPage, compareLateFrames, type Frames, PHONE, scroll, scrollList } from './scrolling';

const VISITS = 500;
/** Of the demonstration: who has waited longest. */
const FIRST = 'George Tanaka';
const ROUNDS = 4;
/** Milliseconds in which the waiting times tick several times, and in which an event has long been drawn. */
const WATCH = 4000;

async function signIn(browser: Browser, port: number, name: string): Promise<Page> {
  const page = await (await browser.newContext(PHONE)).newPage();
  await page.goto(`http://${name}.localhost:${port}/`);
  await page.getByTestId('email').waitFor();
  const credentials = { email: `${name}@example.test`, password: PASSWORD };
  await page.evaluate(async (given) => void (await app.login(given, { navigate: false })), credentials);
  return page;
}

async function scrollUntil(page: Page, name: string, distance: number): Promise<void> {
  await page.mouse.move(200, 600);
  while (!(await page.getByText(name, { exact: true }).isVisible())) {
    await page.mouse.wheel(0, distance);
    await sleep(100);
  }
}

/** From now on each drawing of a row that is there leaves a mark with the id of its visit. Answers how many are. */
const watchRows = (page: Page) =>
  page.getByTestId(/^joinVisit/).evaluateAll((buttons) => {
    interface Fiber {
      return: Fiber | null;
      stateNode?: { props?: { visit?: { id: number }; rowColumns?: unknown }; render(): unknown } | null;
    }
    let watched = 0;
    for (const button of buttons) {
      let fiber: Fiber | null = Object.entries(button).find(([name]) => name.startsWith('__reactFiber'))?.[1];
      while (fiber && !fiber.stateNode?.props?.rowColumns) fiber = fiber.return;
      const row = fiber?.stateNode;
      if (!row) continue;
      const { render } = row;
      watched += 1;
      row.render = () => {
        performance.mark('row', { detail: row.props?.visit?.id });
        return render.call(row);
      };
    }
    return watched;
  });

async function listRedrawnRows(page: Page, act?: () => Promise<unknown>): Promise<number[]> {
  await page.evaluate(() => performance.clearMarks());
  await act?.();
  await sleep(WATCH);
  return page.evaluate(() =>
    performance.getEntriesByName('row').map((mark) => (mark as PerformanceMark).detail),
  );
}

export async function run() {
  const files = await buildListPage();
  const port = await findFreePort();
  const service = await startApplication(port, { RAREZE_TEST: '1' });
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-gpu', '--no-first-run'],
  });
  try {
    const crowd = await fetch(`http://localhost:${port}/_test/crowd`, {
      method: 'POST',
      body: JSON.stringify({ count: VISITS }),
    });
    const changedID = ((await crowd.json()) as number[])[2]!;
    const page = await signIn(browser, port, 'provider');
    await page.evaluate(() => app.navigateTo({ flow: 'providerHome', reset: true }));
    await page.getByText(FIRST, { exact: true }).waitFor();
    // A patient is read as their place comes near.
    await scrollUntil(page, `Patient ${VISITS}`, PHONE.viewport.height);
    await scrollUntil(page, FIRST, -100_000);
    await sleep(WATCH);

    if ((await watchRows(page)) < 5) throw new Error('The rows of the waiting room were not found.');
    const byClock = await listRedrawnRows(page);
    const owner = await signIn(browser, port, 'owner');
    const byEvent = await listRedrawnRows(page, () =>
      owner.evaluate(
        (visitID) => app.rarezeAPI('updateVisit', { visitID, patch: { patient_status: 'ready' } }),
        changedID,
      ),
    );
    await owner.context().close();
    if (!byEvent.includes(changedID)) throw new Error('The event did not reach the row of its visit.');

    const [ours, plain]: [Frames[], Frames[]] = [[], []];
    for (let round = 0; round < ROUNDS; round += 1) {
      ours.push(await scroll(page));
      await scrollUntil(page, FIRST, -100_000);
      plain.push(await scrollList(browser, files, 'plain'));
    }
    return [
      { figure: 'rows drawn anew while the waiting times tick', ratio: byClock.length, limit: 0 },
      {
        figure: 'other rows drawn anew for the event of one visit',
        ratio: byEvent.filter((id) => id !== changedID).length,
        limit: 0,
      },
      compareLateFrames(`a waiting room of ${VISITS} visits`, ours, plain),
    ];
  } finally {
    await browser.close();
    service.stop();
  }
}
