// Counts the late frames of a list that is scrolled on a slowed processor.
import type { Browser, Page } from 'playwright-core';
import { build, type Rolldown } from 'vite';
import { sleep } from '@/utils';

/** How many frames there were, and how many were late. */
export type Frames = [all: number, late: number];

/** The same for every list: without `isMobile` the browser paints texts as on a desktop, in layers of their own. */
export const PHONE = { viewport: { width: 412, height: 915 }, isMobile: true, hasTouch: true };

const SLOWNESS = 4;
/** Pixels, and pixels in a second. */
const DISTANCE = 30_000;
const SPEED = 4000;
/** Milliseconds: a frame later than this has been missed, at 60 in a second. */
const FRAME = 16.7 + 2;

const HTML = `<!doctype html><meta name="viewport" content="width=device-width">
<style>html, body { height: 100%; margin: 0 } #root { height: 100%; display: flex; flex-direction: column }</style>
<div id="root"></div><script type="module" src="/PAGE"></script>`;

export async function buildListPage(): Promise<Map<string, string>> {
  const input = { page: 'bench/list-page.tsx' };
  const result = await build({
    logLevel: 'error',
    build: { write: false, sourcemap: false, copyPublicDir: false, rolldownOptions: { input } },
  });
  const files = new Map<string, string>();
  for (const file of (result as Rolldown.RolldownOutput).output) {
    if (file.type !== 'chunk') continue;
    files.set(`/${file.fileName}`, file.code);
    if (file.isEntry) files.set('/', HTML.replace('PAGE', file.fileName));
  }
  return files;
}

/** Scrolls one of the lists of that page, on a phone of its own. */
export async function scrollList(
  browser: Browser,
  files: Map<string, string>,
  kind: string,
): Promise<Frames> {
  const context = await browser.newContext(PHONE);
  const page = await context.newPage();
  await page.route('**/*', (route) => {
    const path = new URL(route.request().url()).pathname;
    const contentType = path === '/' ? 'text/html' : 'text/javascript';
    return route.fulfill({ contentType, body: files.get(path) ?? '' });
  });
  await page.goto(`http://localhost/?${kind}`);
  await page.getByText('Patient 1', { exact: true }).waitFor();
  const frames = await scroll(page);
  await context.close();
  return frames;
}

export async function scroll(page: Page): Promise<Frames> {
  // Each list starts from rest.
  await sleep(1000);
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWNESS });
  const watch = await page.evaluateHandle(() => {
    const frames: number[] = [];
    const note = (time: number) => {
      frames.push(time);
      next = requestAnimationFrame(note);
    };
    let next = requestAnimationFrame(note);
    return { frames, stop: () => cancelAnimationFrame(next) };
  });
  await session.send('Input.synthesizeScrollGesture', {
    x: 200,
    y: 600,
    yDistance: -DISTANCE,
    speed: SPEED,
    gestureSourceType: 'mouse',
  });
  const frames = await watch.evaluate((watched) => {
    // A page that stays open would go on drawing frames, and take the processor from the next list.
    watched.stop();
    return watched.frames;
  });
  await session.detach();
  return [frames.length - 1, frames.filter((time, index) => time - frames[index - 1]! > FRAME).length];
}

/** The figure of a benchmark, from the rounds of our list and those of the plain one. */
export function compareLateFrames(subject: string, ours: Frames[], plain: Frames[]) {
  const sum = (rounds: Frames[], place: 0 | 1) => rounds.reduce((total, round) => total + round[place], 0);
  const share = (rounds: Frames[]) => sum(rounds, 1) / sum(rounds, 0);
  const percent = (rounds: Frames[]) => `${(share(rounds) * 100).toFixed(1)} %`;
  return {
    figure: `late frames of ${subject} (${percent(ours)}), against a plain FlatList (${percent(plain)})`,
    ratio: share(ours) / Math.max(share(plain), 0.001),
    limit: 1.1,
  };
}
