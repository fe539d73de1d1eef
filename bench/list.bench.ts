// A list of 1,000 rows that scrolls at phone size, on a processor slowed four times, against a FlatList of plain rows.
import { type Browser, chromium } from 'playwright-core';
import { build, type Rolldown } from 'vite';
import { sleep } from '@/utils';
import { findChromium } from '../tools/chromium.mjs';

const ROUNDS = 4;
const SLOWNESS = 4;
/** Pixels, and pixels in a second. */
const DISTANCE = 30_000;
const SPEED = 4000;
/** Milliseconds: a frame later than this has been missed, at 60 in a second. */
const FRAME = 16.7 + 2;

const HTML = `<!doctype html><meta name="viewport" content="width=device-width">
<style>html, body { height: 100%; margin: 0 } #root { height: 100%; display: flex; flex-direction: column }</style>
<div id="root"></div><script type="module" src="/PAGE"></script>`;

async function buildPage(): Promise<Map<string, string>> {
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

/** How many frames there were, and how many were late. */
async function scroll(browser: Browser, files: Map<string, string>, kind: string): Promise<[number, number]> {
  const phone = { viewport: { width: 412, height: 915 }, isMobile: true, hasTouch: true };
  const context = await browser.newContext(phone);
  const page = await context.newPage();
  await page.route('**/*', (route) => {
    const path = new URL(route.request().url()).pathname;
    const contentType = path === '/' ? 'text/html' : 'text/javascript';
    return route.fulfill({ contentType, body: files.get(path) ?? '' });
  });
  await page.goto(`http://localhost/?${kind}`);
  await page.getByText('Patient 1', { exact: true }).waitFor();
  await sleep(1000);
  const session = await context.newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWNESS });
  const times = await page.evaluateHandle(() => {
    const frames: number[] = [];
    const note = (time: number) => {
      frames.push(time);
      requestAnimationFrame(note);
    };
    requestAnimationFrame(note);
    return frames;
  });
  await session.send('Input.synthesizeScrollGesture', {
    x: 200,
    y: 600,
    yDistance: -DISTANCE,
    speed: SPEED,
    gestureSourceType: 'mouse',
  });
  const frames = await times.jsonValue();
  await context.close();
  return [frames.length - 1, frames.filter((time, index) => time - frames[index - 1]! > FRAME).length];
}

export async function run() {
  const files = await buildPage();
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-gpu', '--no-first-run'],
  });
  try {
    const counts = { ours: [0, 0], plain: [0, 0] };
    for (let round = 0; round < ROUNDS; round += 1) {
      for (const kind of ['ours', 'plain'] as const) {
        const [all, late] = await scroll(browser, files, kind);
        counts[kind][0]! += all;
        counts[kind][1]! += late;
      }
    }
    const share = ([all, late]: number[]) => late! / all!;
    const percent = (kind: keyof typeof counts) => `${(share(counts[kind]) * 100).toFixed(1)} %`;
    return [
      {
        figure: `late frames of a scrolled list (${percent('ours')}), against a plain FlatList (${percent('plain')})`,
        ratio: share(counts.ours) / Math.max(share(counts.plain), 0.001),
        limit: 1.1,
      },
    ];
  } finally {
    await browser.close();
  }
}
