// A list of 1,000 rows that scrolls at phone size, on a processor slowed four times, against a FlatList of plain rows.
import { chromium } from 'playwright-core';
import { findChromium } from '../tools/chromium.mjs';
import { buildListPage, compareLateFrames, type Frames, scrollList } from './scrolling';

const ROUNDS = 4;

export async function run() {
  const files = await buildListPage();
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-gpu', '--no-first-run'],
  });
  try {
    const [ours, plain]: [Frames[], Frames[]] = [[], []];
    for (let round = 0; round < ROUNDS; round += 1) {
      ours.push(await scrollList(browser, files, 'ours'));
      plain.push(await scrollList(browser, files, 'plain'));
    }
    return [compareLateFrames('a scrolled list', ours, plain)];
  } finally {
    await browser.close();
  }
}
