// From opening the address to the first page at phone size, on a processor slowed four times, against an empty page
// of the same stack: signed out, and for a patient and a provider whose sessions are still open.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build, type Rolldown } from 'vite';
import { WebSocket } from 'ws';
import { sleep } from '@/utils';
import { PASSWORD } from '../tests/application';
import { findChromium } from '../tools/chromium.mjs';
import { findFreePort, median, startApplication } from './application';

/**
 * With an odd number of rounds there is a single middle value, so one slow round does not set the
 * figure.
 */
const ROUNDS = 7;
const SLOWNESS = 4;
/**
 * Bounds the looking for one text; past it `waitFor` throws, which ends the whole run by way of
 * its `finally`.
 */
const PATIENCE_MS = 60_000;
/**
 * Sent as it stands as the parameters of Emulation.setDeviceMetricsOverride, so the fields have to
 * keep the names of the protocol.
 */
const PHONE = { width: 412, height: 915, deviceScaleFactor: 1, mobile: false };

/** Each with a text that shows only once the page has its content; those of the homes are the demonstration's. */
const STARTS = [
  { subject: 'sign-in page', person: undefined, text: /sign in/i, limit: 3 },
  { subject: "a patient's home", person: 'patient', text: /Dr\. Amara Osei.*Join Visit/, limit: 5 },
  { subject: "a provider's waiting room", person: 'provider', text: /George Tanaka.*Join Visit/, limit: 5 },
];

/** Has the libraries that the application is built from, and shows one text. */
const EMPTY_PAGE = `
  import { sha256 } from '@noble/hashes/sha2.js';
  import DOMPurify from 'dompurify';
  import { Parser } from 'htmlparser2';
  import moment from 'moment-timezone';
  import Pusher from 'pusher-js';
  import { createElement } from 'react';
  import { createRoot } from 'react-dom/client';
  import { Animated, ScrollView, Text, TextInput, TouchableOpacity, View } from 'react-native';
  import { createStore } from 'redux';
  import { createSelector } from 'reselect';
  globalThis.stack = [sha256, DOMPurify, Parser, moment, Pusher, Animated, ScrollView, TextInput, TouchableOpacity, createStore, createSelector];
  createRoot(document.getElementById('root')).render(createElement(View, null, createElement(Text, null, 'Sign In')));
`;

/**
 * Builds in memory, from a module that exists only as the string above. Answers one script, since
 * the server below has a single address for code.
 */
async function buildEmptyPage(): Promise<string> {
  const result = await build({
    logLevel: 'error',
    build: {
      write: false,
      sourcemap: false,
      rolldownOptions: { input: 'empty-page', output: { codeSplitting: false } },
    },
    plugins: [
      {
        name: 'empty-page',
        // Claiming the name keeps Vite from looking for a file called so; undefined leaves every
        // other import to the usual resolution.
        resolveId: (id) => (id === 'empty-page' ? id : undefined),
        load: (id) => (id === 'empty-page' ? EMPTY_PAGE : undefined),
      },
    ],
  });
  // Without code splitting the libraries are all in the entry chunk, which is the first of the
  // output.
  return (result as Rolldown.RolldownOutput).output[0].code;
}

/**
 * The build is finished before the server listens, so no round waits for it. Every address but
 * that of the script answers the HTML.
 */
async function serveEmptyPage() {
  const script = await buildEmptyPage();
  const server = createServer((request, response) => {
    const isScript = request.url === '/start.js';
    response.setHeader('content-type', isScript ? 'text/javascript' : 'text/html');
    response.end(
      isScript
        ? script
        : '<!doctype html><div id="root"></div><script type="module" src="/start.js"></script>',
    );
  });
  // Port 0 lets the system choose a free one, which `address()` can tell only once the server
  // listens.
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const { port } = server.address() as AddressInfo;
  return { address: `http://localhost:${port}/`, stop: () => server.close() };
}

/**
 * The fields that are read here from the results of different commands. Each command fills only
 * its own, hence all are optional.
 */
interface Answer {
  browserContextId?: string;
  targetId?: string;
  sessionId?: string;
  result?: { value?: unknown };
  cookies?: object[];
}

/**
 * Chromium with nothing of the inspector switched on but the slower processor: the rest, such as noting where each
 * request came from, costs the more the larger the scripts are.
 */
async function startBrowser() {
  const profile = mkdtempSync(join(tmpdir(), 'rareze-bench-'));
  const flags = ['--headless=new', '--disable-gpu', '--no-first-run'];
  // Chromium does not run as root without it.
  if (process.getuid?.() === 0) flags.push('--no-sandbox');
  const path = findChromium() ?? 'chromium';
  // With port 0 Chromium picks the port itself and writes the socket's address to its error
  // output, the one stream that is piped.
  const browser = spawn(path, [...flags, '--remote-debugging-port=0', `--user-data-dir=${profile}`], {
    stdio: ['ignore', 'ignore', 'pipe'],
  });
  // The listener stays after the address is found and so keeps the pipe drained; a later call of
  // `resolve` changes nothing.
  const address = await new Promise<string>((resolve) => {
    browser.stderr.on('data', (text) => {
      const [found] = /ws:\/\/\S+/.exec(String(text)) ?? [];
      if (found) resolve(found);
    });
  });
  const socket = new WebSocket(address);
  await once(socket, 'open');
  const waiting = new Map<number, (result: Answer) => void>();
  socket.on('message', (data) => {
    // Events carry no id and find nobody waiting. A command that failed has no result and resolves
    // to an empty record instead of rejecting, so its caller sees missing fields.
    const { id, result } = JSON.parse(String(data));
    waiting.get(id)?.(result ?? {});
    waiting.delete(id);
  });
  let count = 0;
  // Ids count up over all pages, as they share one socket. Without a session id, which
  // JSON.stringify then leaves out, the command goes to the browser itself.
  const send = (method: string, params: object = {}, sessionId?: string) =>
    new Promise<Answer>((resolve) => {
      count += 1;
      waiting.set(count, resolve);
      socket.send(JSON.stringify({ id: count, method, params, sessionId }));
    });
  const stop = async () => {
    // Killed, it would leave processes that still write to the profile.
    void send('Browser.close');
    // Waits for the end of the process and its streams, because the profile can be removed only
    // when nothing writes to it any more.
    await once(browser, 'close');
    rmSync(profile, { recursive: true, force: true, maxRetries: 5 });
  };
  return { send, stop };
}

type Browser = Awaited<ReturnType<typeof startBrowser>>;

/** Opens the address on a device that has nothing but the cookies. */
async function open({ send }: Browser, url: string, cookies: object[] = []) {
  const { browserContextId } = await send('Target.createBrowserContext');
  await send('Storage.setCookies', { cookies, browserContextId });
  // The page starts blank so that the slowness and the size are in force before the address is
  // opened; otherwise the first scripts would run at full speed.
  const { targetId } = await send('Target.createTarget', { url: 'about:blank', browserContextId });
  const { sessionId } = await send('Target.attachToTarget', { targetId, flatten: true });
  await send('Emulation.setCPUThrottlingRate', { rate: SLOWNESS }, sessionId);
  await send('Emulation.setDeviceMetricsOverride', PHONE, sessionId);
  await send('Page.navigate', { url }, sessionId);
  // Awaits a promise that the expression yields. Only plain values such as numbers and booleans
  // come back; an object arrives without a `value`, and so as undefined.
  const evaluate = async (expression: string) =>
    (await send('Runtime.evaluate', { expression, awaitPromise: true }, sessionId)).result?.value;
  return {
    evaluate,
    /** Answers the milliseconds from the opening until the text is there. */
    async waitFor(text: RegExp): Promise<number> {
      // The pattern is written into the source as a literal, as in `/sign in/i.test(…)`. The page
      // reads its own clock, which starts with the navigation, in the same step as it finds the
      // text. The way back over the socket is thus not counted, but the pause between two looks
      // can be.
      const look = `${text}.test(document.getElementById('root')?.textContent ?? '') && performance.now()`;
      for (const start = Date.now(); Date.now() - start < PATIENCE_MS; await sleep(25)) {
        const time = await evaluate(look);
        // False means that the text is not there yet, undefined that the expression gave no value;
        // both lead to another look.
        if (typeof time === 'number') return time;
      }
      throw new Error(`${url} does not show ${text}.`);
    },
    readCookies: async () => (await send('Storage.getCookies', { browserContextId })).cookies,
    close: () => send('Target.disposeBrowserContext', { browserContextId }),
  };
}

/** Answers the cookies of the new session. */
async function signIn(browser: Browser, url: string, person: string) {
  // None of this is measured. The text shows that the application has started, so that `app` can
  // be called, and the cookies are read before closing, which discards them with their context.
  const page = await open(browser, url);
  await page.waitFor(/sign in/i);
  const credentials = JSON.stringify({ email: `${person}@example.test`, password: PASSWORD });
  await page.evaluate(`app.login(${credentials})`);
  const cookies = await page.readCookies();
  await page.close();
  return cookies;
}

/**
 * Every call opens a context of its own and closes it, so no round finds the cache of an earlier
 * one.
 */
async function time(browser: Browser, url: string, text: RegExp, cookies?: object[]): Promise<number> {
  const page = await open(browser, url, cookies);
  const milliseconds = await page.waitFor(text);
  await page.close();
  return milliseconds;
}

export async function run() {
  const empty = await serveEmptyPage();
  const application = await startApplication(await findFreePort());
  const browser = await startBrowser();
  try {
    const figures = [];
    for (const { subject, person, text, limit } of STARTS) {
      const cookies = person === undefined ? [] : await signIn(browser, application.address, person);
      const [ours, floor]: [number[], number[]] = [[], []];
      // The two pages take turns, so a machine that grows slower or faster during the run affects
      // both alike. All rounds of a person reuse the cookies of one session.
      for (let round = 0; round < ROUNDS; round += 1) {
        ours.push(await time(browser, application.address, text, cookies));
        floor.push(await time(browser, empty.address, /sign in/i));
      }
      const [took, least] = [median(ours), median(floor)];
      const figure = `${subject} (${took.toFixed()} ms), against an empty page of the same stack (${least.toFixed()} ms)`;
      // For example, 900 ms against 300 ms gives a ratio of 3.
      figures.push({ figure, ratio: took / least, limit });
    }
    return figures;
  } finally {
    // The browser is gone before the servers that its pages talk to are stopped.
    await browser.stop();
    application.stop();
    empty.stop();
  }
}
