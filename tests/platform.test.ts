// The device layer against the real thing: Chromium, a small server and their own rules.
import { createVerify } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core';
import { build, type Rolldown } from 'vite';
import { afterAll, afterEach, beforeAll, beforeEach, expect, it } from 'vitest';
import { WebSocketServer } from 'ws';
import type * as Platform from '@/platform';
import { findChromium } from '../tools/chromium.mjs';

/**
 * The start script sets most of these in the page. They are declared here so that the functions
 * handed to evaluate, which run in the page, are type-checked.
 */
declare global {
  interface Window {
    platform: typeof Platform;
    platformForTests?: typeof Platform.platformForTests;
    startedForTests?: boolean;
    seen: unknown[];
    showWebView(props: Platform.WebViewProps): void;
    webView: Platform.WebView;
  }
}

/**
 * The button gives tests a real press where the browser asks for one. The root has a height of its
 * own so that a web view has room.
 */
const START_PAGE = `<!doctype html><title>Platform</title><button>Press</button>
  <div id="root" style="height: 300px"></div><script type="module" src="/start.js"></script>`;

/**
 * The platform is put on the window last, because start() waits for it: by then the list of things
 * seen and showWebView are there too.
 */
const START_SCRIPT = `
  import { createElement } from 'react';
  import { createRoot } from 'react-dom/client';
  import * as platform from '/src/platform/index.ts';
  const root = createRoot(document.getElementById('root'));
  window.showWebView = (props) =>
    root.render(createElement(platform.WebView, { ...props, ref: (view) => { window.webView = view; } }));
  window.seen = [];
  window.platform = platform;
`;

/**
 * A stand-alone page for the frame: it says hello on each load and echoes what it is sent. Its
 * links lead within the service, to a new window, and to a redirect out of it.
 */
const WEB_UI = `<!doctype html><a href="/ui/two">in</a> <a href="/r/account" target="_blank">out</a>
  <a href="/ui/leaves">redirected</a>
  <script>
    addEventListener('message', (event) => parent.postMessage('heard ' + event.data, '*'));
    parent.postMessage('hello', '*');
  </script>`;

interface Answer {
  status?: number;
  headers?: Record<string, string>;
  body?: string | Buffer;
}

/**
 * The keys are paths without their query. The table is read at each request, so tests can add
 * answers before they load a page; what they add stays for the tests after them.
 */
const answers: Record<string, Answer | undefined> = {
  '/': { body: START_PAGE },
  '/r/account': { body: START_PAGE },
  '/ui/one': { body: WEB_UI },
  '/ui/two': { body: WEB_UI },
  '/ui/leaves': { status: 302, headers: { location: '/r/account?token=x' } },
  '/go/abc': { status: 302, headers: { location: '/ui/two?from=go' } },
  '/file': { body: '%PDF-1.4' },
  '/refused': { status: 403 },
  '/auth': { headers: { 'content-type': 'application/json' }, body: '{"auth":"key:signature"}' },
};

/** The application's platform, with the files that it loads by their addresses. */
async function bundle(script: string): Promise<Record<string, Answer>> {
  // The build stays in memory, and the project's own Vite configuration is left aside.
  const result = await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, rollupOptions: { input: 'start-script' } },
    plugins: [
      {
        name: 'start-script',
        // The entry exists only as text: its id resolves to itself and load hands over the script.
        // Undefined leaves every other id to Vite.
        resolveId: (id) => (id === 'start-script' ? id : undefined),
        load: (id) => (id === 'start-script' ? script : undefined),
      },
    ],
  });
  const headers = { 'content-type': 'text/javascript' };
  // The entry chunk comes first in the output. It is served as start.js, whatever name the build
  // gave it, because the start page asks for that; assets keep their own names.
  const [start, ...others] = (result as Rolldown.RolldownOutput).output;
  const files = others.flatMap((file) => (file.type === 'asset' ? [[file.fileName, file.source]] : []));
  return Object.fromEntries(
    [['start.js', start.code], ...files].map(([name, body]) => [`/${name}`, { headers, body: String(body) }]),
  );
}

let server: Server;
let sockets: WebSocketServer;
let browser: Browser;
let context: BrowserContext;
let page: Page;
let origin: string;
/** The same host as the application writes it. */
let secure: string;

beforeAll(async () => {
  Object.assign(answers, await bundle(START_SCRIPT));
  server = createServer((request, response) => {
    // The query is cut off, so "/?again" gets the start page as "/" does. A path that is not in
    // the table gets an empty 404.
    const answer = answers[request.url!.split('?')[0]!];
    response.writeHead(answer?.status ?? (answer ? 200 : 404), {
      'content-type': 'text/html',
      ...answer?.headers,
    });
    response.end(answer?.body);
  });
  // Sharing the HTTP server puts channels and pages on one port, as one host.
  sockets = new WebSocketServer({ server });
  // Port 0 lets the system pick a free one, which can be read only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, resolve));
  // Chromium leads names below localhost to this machine and treats them as a secure context even
  // over http, which features such as WebAuthn require.
  const host = `patient.localhost:${(server.address() as AddressInfo).port}`;
  origin = `http://${host}`;
  secure = `https://${host}`;
  // The switch replaces camera and microphone with made-up ones. It grants nothing, so permissions
  // still have to be given.
  browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--use-fake-device-for-media-stream'],
  });
});

afterAll(async () => {
  // If the setup failed halfway, some of these were never assigned; the question marks keep that
  // first error from being buried under another.
  await browser?.close();
  sockets?.close();
  server?.close();
});

beforeEach(async () => {
  // Storage, permissions and init scripts belong to the context, so none of them reach the next
  // test.
  context = await browser.newContext({ viewport: { width: 400, height: 800 } });
  page = await context.newPage();
});

afterEach(() => context.close());

async function start(path = '/') {
  await page.goto(origin + path);
  await page.waitForFunction(() => !!window.platform);
}

const seen = () => page.evaluate(() => window.seen);

it('reaches its own host without a certificate while addresses say https', async () => {
  await start();
  const fetched = (address: string) =>
    page.evaluate(async (url) => (await window.platform.http.fetch(url)).url, address);
  // The server speaks only http, so a request that really went out as https would fail. The
  // redirect from /go/abc is followed, and the final address is still reported with https.
  expect(await fetched(`${secure}/go/abc`)).toBe(`${secure}/ui/two?from=go`);
});

it('follows channels on that host, with authorization and without empty headers', async () => {
  // What the server receives, in order: first the path of the connection, then each message as
  // event, channel and authorization.
  const frames: string[] = [];
  sockets.on('connection', (socket, request) => {
    frames.push(request.url!.split('?')[0]!);
    // In this protocol data is itself JSON text within the JSON message, hence the two rounds of
    // stringify.
    const data = JSON.stringify({ socket_id: '1.1', activity_timeout: 120 });
    socket.send(JSON.stringify({ event: 'pusher:connection_established', data }));
    socket.on('message', (text) => {
      const { event, data } = JSON.parse(String(text));
      frames.push(`${event} ${data.channel} ${data.auth}`);
      const { channel } = data;
      socket.send(JSON.stringify({ event: 'pusher_internal:subscription_succeeded', channel, data: '{}' }));
      socket.send(JSON.stringify({ event: 'visitStateChanged', channel, data: '{"visit_id":7}' }));
    });
  });
  await start();
  // The wait begins before the client exists, since its request may leave at once. It is awaited
  // only after the subscription is made.
  const authorization = page.waitForRequest(/\/auth$/);
  await page.evaluate((host) => {
    const client = window.platform.createChannelClient({
      key: 'key',
      host,
      endpoint: `https://${host}/auth`,
      // A header without a value has to be left out altogether, not sent empty or as the word
      // "undefined". Playwright gives header names in lower case, hence the spelling in the check.
      getHeaders: () => ({ 'X-Target-Host': undefined }),
    });
    client.subscribe('private-visit-1').bind('visitStateChanged', (data) => window.seen.push(data));
  }, new URL(origin).host);
  expect((await authorization).headers()).not.toHaveProperty('x-target-host');
  await expect.poll(seen).toEqual([{ visit_id: 7 }]);
  expect(frames).toEqual(['/app/key', 'pusher:subscribe private-visit-1 key:signature']);
});

it('hands a press of back to the newest handler, and leaves only when nobody uses it', async () => {
  // Gives the history an entry before the application, for the last press of back to arrive at.
  await page.goto('about:blank');
  await start();
  await page.evaluate(() => {
    // push answers the new length. After "modal" the list has one entry; the second press makes it
    // two, which is below 3 and counts as used; the third makes it three, so the handler declines
    // and the page is left.
    window.platform.backButton.onPress(() => window.seen.push('page') < 3);
    const stop = window.platform.backButton.onPress(async () => {
      // The handler takes itself off during its own call, so the next press falls to the older
      // one. It also answers with a promise, which has to be awaited before anything is decided.
      stop();
      return window.seen.push('modal') > 0;
    });
  });
  await page.click('button');
  await page.goBack();
  await expect.poll(seen).toEqual(['modal']);
  await page.goBack();
  await expect.poll(seen).toEqual(['modal', 'page']);
  await page.goBack();
  await expect.poll(() => page.url()).toBe('about:blank');
});

it('hears the back button of an Android phone', async () => {
  const phone = await browser.newContext({
    userAgent:
      'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 Chrome/150.0 Mobile Safari/537.36',
  });
  // The shared variable is replaced so that start and seen work on the phone's page. The cleanup
  // after each test closes only the usual context, so this one is closed at the end here.
  page = await phone.newPage();
  await start();
  await page.evaluate(() => {
    window.platform.backButton.onPress(() => window.seen.push('page') > 0);
  });
  await page.click('button');
  // Chromium takes Escape for the same wish on machines without that button.
  for (let press = 0; press < 3; press++) await page.keyboard.press('Escape');
  // Three entries show that a handler stays in force after a press it has used, and has to be
  // armed again each time.
  await expect.poll(seen).toEqual(['page', 'page', 'page']);
  await phone.close();
});

it('signs with a key that stays on the device, once the person agreed', async () => {
  await start();
  const client = await context.newCDPSession(page);
  await client.send('WebAuthn.enable');
  // A virtual authenticator answers in place of a fingerprint or face. While isUserVerified is
  // true it agrees without any dialog.
  const { authenticatorId } = await client.send('WebAuthn.addVirtualAuthenticator', {
    options: { protocol: 'ctap2', transport: 'internal', hasUserVerification: true, isUserVerified: true },
  });
  // The é takes two bytes in UTF-8, so the signature verifies only if the page encodes the text as
  // Node does.
  const sign = () =>
    page.evaluate(() =>
      window.platform.biometrics.createSignature({ payload: 'challenge é', promptMessage: 'Sign in' }),
    );
  const { publicKey } = await page.evaluate(() => window.platform.biometrics.createKeys());
  // Neither a new start nor an emptied storage takes the key or the device's id away.
  const deviceID = await page.evaluate(() => window.platform.device.getUniqueID());
  await page.evaluate(() => window.platform.storage.clear());
  await start();
  expect(await page.evaluate(() => window.platform.device.getUniqueID())).toBe(deviceID);
  // The key comes as bare base64, and Node reads it as PEM only between these two lines.
  const pem = `-----BEGIN PUBLIC KEY-----\n${publicKey}\n-----END PUBLIC KEY-----`;
  for (const prompt of ['the first', 'a later one']) {
    // A failed attempt brings no signature; the empty default then yields an invalid result in the
    // comparison instead of an exception.
    const { success, signature = '' } = await sign();
    const valid = createVerify('RSA-SHA256').update('challenge é').verify(pem, signature, 'base64');
    expect({ success, valid }, prompt).toEqual({ success: true, valid: true });
  }
  // The person now refuses. That has to come back as a result with an error, not as a rejection.
  await client.send('WebAuthn.setUserVerified', { authenticatorId, isUserVerified: false });
  expect(await sign()).toEqual({ success: false, error: 'User cancellation' });
});

it.each<[string, () => void]>([
  [
    'is too full to keep it',
    () => {
      const { put } = IDBObjectStore.prototype;
      IDBObjectStore.prototype.put = function (...entry) {
        // The put itself is accepted and the transaction aborted right after, so code that trusts
        // the request alone would believe the entry was stored. The arrow function keeps the store
        // as its this.
        queueMicrotask(() => this.transaction.abort());
        return put.apply(this, entry);
      };
    },
  ],
  [
    'has a damaged database',
    () => {
      // The database still opens; every attempt to use it throws.
      IDBDatabase.prototype.transaction = () => {
        throw new DOMException('Internal error', 'UnknownError');
      };
    },
  ],
  [
    'has a database that never answers',
    () => {
      // No event ever fires on this object, so code waiting for success or error would wait for
      // ever.
      IDBFactory.prototype.open = () => new EventTarget() as IDBOpenDBRequest;
    },
  ],
])('has an id on a device that %s', async (_, harm) => {
  // Runs in the page before its own scripts, on every load. The function is sent as text, so it
  // can use nothing from outside itself.
  await page.addInitScript(harm);
  await start();
  expect(await page.evaluate(() => window.platform.device.getUniqueID())).toMatch(/^[\da-f-]{36}$/);
});

it('keeps a page given as HTML apart from the application', async () => {
  await start();
  await page.evaluate(() => {
    const html = `<!doctype html><a href="https://elsewhere.test/">link</a><script>
      let reach = 'the application';
      try { parent.document.title; } catch { reach = 'nothing'; }
      parent.postMessage('reaches ' + reach, '*');
      addEventListener('message', ({ data }) => { location.href = data; });
    </script>`;
    window.showWebView({
      source: { html },
      onMessage: ({ nativeEvent }) => window.seen.push(nativeEvent),
      // push answers at least 1, which is never below 0: each address is noted and each refused.
      onShouldStartLoadWithRequest: ({ url }) => window.seen.push(url) < 0,
    });
  });
  const hello = { data: 'reaches nothing', url: 'about:blank' };
  await expect.poll(seen).toEqual([hello]);
  await page.frameLocator('iframe').locator('a').click();
  // The page inside takes this message as an address and leads itself away, with no link pressed.
  // The service page there says hello, then the given HTML is loaded again and reports a second
  // time.
  await page.evaluate(() => window.webView.postMessage('/ui/one'));
  // The frame that a script led away has its page again.
  await expect.poll(seen).toEqual([hello, 'https://elsewhere.test/', { ...hello, data: 'hello' }, hello]);
});

it('asks before a page of the service leads elsewhere, even by a redirect', async () => {
  await start();
  await page.evaluate((uri) => {
    window.showWebView({
      source: { uri },
      onMessage: ({ nativeEvent }) => window.seen.push(nativeEvent),
      onShouldStartLoadWithRequest: ({ url }) => {
        window.seen.push(url);
        // Only addresses of the service may load in the frame; the rest are noted and refused.
        return url.includes('/ui/');
      },
    });
  }, `${secure}/ui/one`);
  const take = async (count: number) => {
    await expect.poll(seen).toHaveLength(count);
    // splice empties the list as it hands it over, so each step below is compared on its own. An
    // entry too many keeps the length from matching and fails the step.
    return page.evaluate(() => window.seen.splice(0));
  };
  const frame = page.frameLocator('iframe');
  expect(await take(1)).toEqual([{ data: 'hello', url: `${secure}/ui/one` }]);
  await page.evaluate(() => window.webView.postMessage('you'));
  expect(await take(1)).toEqual([{ data: 'heard you', url: `${secure}/ui/one` }]);
  await frame.getByText('in').click();
  expect(await take(2)).toEqual([`${secure}/ui/two`, { data: 'hello', url: `${secure}/ui/two` }]);
  await frame.getByText('out').click();
  expect(await take(1)).toEqual([`${secure}/r/account`]);
  await frame.getByText('redirected').click();
  // The first address is allowed, since it holds /ui/. The server then redirects to the account
  // page, which is asked about separately and refused.
  expect(await take(2)).toEqual([`${secure}/ui/leaves`, `${secure}/r/account?token=x`]);
  // After the refusal the frame is left blank and the application's own page has not moved. The
  // browser itself knows that page by http.
  await expect.poll(() => page.frames().map((each) => each.url())).toEqual([`${origin}/`, 'about:blank']);
});

it('lets an application know that it runs in its own web view', async () => {
  await start();
  await page.evaluate((uri) => window.showWebView({ source: { uri } }), `${secure}/`);
  // The start page is framed within itself, so the same script runs in both. The child frame and
  // its platform may not be there at first, hence the question marks.
  await expect.poll(() => page.frames()[1]?.evaluate(() => window.platform?.isInsideWebView())).toBe(true);
  expect(await page.evaluate(() => window.platform.isInsideWebView())).toBe(false);
});

it('takes a picture from the picker', async () => {
  await start();
  await page.evaluate(() => {
    // A browser opens a file chooser only on a person's act, so the call is made from a real click
    // and not straight from evaluate.
    document.querySelector('button')!.onclick = async () => {
      const {
        uri: _,
        file: __,
        ...picture
      } = (await window.platform.picturePicker.launchCamera()) as Platform.Picture;
      window.seen.push(picture);
    };
  });
  const data =
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';
  const file = { name: 'face.png', mimeType: 'image/png' };
  // The second file has the name and type of a picture but not the content. It has to end in an
  // error that names the file.
  for (const buffer of [Buffer.from(data, 'base64'), Buffer.from('no picture')]) {
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.click('button')]);
    await chooser.setFiles({ ...file, buffer });
  }
  await expect
    .poll(seen)
    .toEqual([
      { type: 'image/png', fileName: 'face.png', fileSize: 70, width: 1, height: 1, data },
      { error: 'face.png is not a picture that can be read.' },
    ]);
  // Who took long to allow the camera chooses once more: nothing has failed.
  const late = await page.evaluate(() => {
    // Covers the browser's own answer with one that says the press is too long ago. The platform
    // then has to report a cancelled choice instead of trying to open the chooser.
    Object.defineProperty(navigator, 'userActivation', { value: { isActive: false } });
    return window.platform.picturePicker.launchCamera();
  });
  expect(late).toEqual({ didCancel: true });
});

it('shows a downloaded file, but never runs one', async () => {
  await start();
  const open = (path: string, fileName: string) =>
    page.evaluate(
      async ([uri = '', name = '']) => {
        const { data } = await window.platform.downloadBinaryFile({ uri, fileName: name });
        await window.platform.openFile(data);
      },
      [secure + path, fileName],
    );
  // The name tries to climb out of its folder and must not keep the file from being shown. Address
  // and answer are the same for each /file below, so here the name alone decides between showing
  // and saving.
  const [shown] = await Promise.all([context.waitForEvent('page'), open('/file', '../summary.txt')]);
  expect(shown.url()).toMatch(/^blob:/);
  // After signing out it would still be there to read, in front of the application.
  const closed = shown.waitForEvent('close');
  await page.evaluate(() => window.platform.removeSavedFiles());
  await closed;
  // A blob address carries the origin of the page that made it, so HTML opened from one would run
  // its scripts as the application. It is saved instead.
  const [saved] = await Promise.all([page.waitForEvent('download'), open('/file', 'script.html')]);
  expect(saved.suggestedFilename()).toBe('script.html');
  // A phone's browser opens nothing from memory in a new window.
  await page.evaluate(() =>
    Object.defineProperty(navigator, 'userAgent', { value: 'Mozilla/5.0 (Linux; Android 14) Chrome/150.0' }),
  );
  const [kept] = await Promise.all([page.waitForEvent('download'), open('/file', 'summary.pdf')]);
  expect(kept.suggestedFilename()).toBe('summary.pdf');
  // A refused download has to reject with the status, and not hand over an empty file.
  await expect(open('/refused', 'x.pdf')).rejects.toThrow('403');
});

it('asks for permissions', async () => {
  await start();
  const ask = () =>
    page.evaluate(() => window.platform.requestPermissions(['camera', 'microphone', 'location']));
  const refused = { camera: 'denied', microphone: 'denied', location: 'denied', all: false };
  expect(await ask()).toEqual(refused);
  // The browser says geolocation where the platform says location. The microphone is still denied,
  // so all stays false.
  await context.grantPermissions(['camera', 'geolocation']);
  expect(await ask()).toEqual({ ...refused, camera: 'authorized', location: 'authorized' });
});

it('plays a sound and draws with a font that came as data', async () => {
  // 44 bytes of header and 800 samples. In unsigned 8-bit sound 128 is the middle, which is
  // silence; the header is then written over the start.
  const silence = Buffer.alloc(844, 128);
  // The underscores keep the place of the size, which is written at offset 4 below.
  silence.write('RIFF____WAVEfmt ');
  silence.write('data', 36);
  // One channel, 8000 samples a second, 8 bits; then the sizes of the whole and of the samples.
  Buffer.from([16, 0, 0, 0, 1, 0, 1, 0, 64, 31, 0, 0, 64, 31, 0, 0, 1, 0, 8, 0]).copy(silence, 16);
  // The size counts what follows its own field: 844 less the first 8 bytes is 836. The 800 samples
  // at 8000 a second make a tenth of a second.
  silence.writeUInt32LE(836, 4);
  silence.writeUInt32LE(800, 40);
  answers['/font'] = {
    body: readFileSync('node_modules/@expo-google-fonts/inter/400Regular/Inter_400Regular.ttf'),
  };
  await start();
  const result = await page.evaluate(
    async (sound) => {
      const { loadSound, registerFont } = window.platform;
      const played = await loadSound(sound);
      // The state is read right after play has resolved, before any other wait, or so short a
      // sound could be over.
      await played.play();
      // It lasts a tenth of a second.
      const { isPlaying } = played;
      const broken = await loadSound('data:audio/wav;base64,AAAA').catch(() => 'no sound');
      // An unknown family falls back to monospace, so the width changes only once the font is
      // really in use for drawing.
      const widthOf = (family: string) => {
        const pen = document.createElement('canvas').getContext('2d')!;
        pen.font = `40px ${family}, monospace`;
        return pen.measureText('Width').width;
      };
      const before = widthOf('OurFont');
      await registerFont('OurFont', await (await fetch('/font')).arrayBuffer());
      return { isPlaying, broken, drawn: widthOf('OurFont') !== before };
    },
    `data:audio/wav;base64,${silence.toString('base64')}`,
  );
  expect(result).toEqual({ isPlaying: true, broken: 'no sound', drawn: true });
});

it('tells the on-screen keyboard from a zoomed page and a moving address bar, and where it is once turned', async () => {
  await start();
  await page.evaluate(() => {
    const { keyboard } = window.platform;
    keyboard.onShow(({ endCoordinates: { height, screenY } }) => window.seen.push([height, screenY]));
    keyboard.onHide(() => window.seen.push('hidden'));
    // What the page sees of its window: all but the address bar, a zoomed part, the keyboard's rest.
    for (const [height, scale, innerHeight] of [
      [744, 1, 800],
      [400, 2, 800],
      [480, 1, 800],
      [480, 1, 800],
      [80, 1, 400],
      [400, 1, 400],
    ]) {
      // Configurable, so that the next round can define it again. Redefining a size fires no
      // event, so the resize is sent by hand.
      Object.defineProperty(window, 'innerHeight', { value: innerHeight, configurable: true });
      Object.defineProperties(window.visualViewport, {
        height: { value: height, configurable: true },
        scale: { value: scale, configurable: true },
      });
      window.visualViewport!.dispatchEvent(new Event('resize'));
    }
  });
  // 744 of 800 is only the address bar, and 400 at scale 2 is the full 800: neither counts. 800
  // less 480 is a keyboard of 320 starting at 480, told once though it comes twice. Turned, 400
  // less 80 is again 320 but starts at 80, so it is told anew. The full 400 means hidden.
  expect(await seen()).toEqual([[320, 480], [320, 80], 'hidden']);
});

it('does pending work before the page goes', async () => {
  await start();
  // Chromium asks its question on leaving only if the person has used the page before.
  await page.click('button');
  await page.evaluate(() => {
    const onBeforeUnload = () => localStorage.setItem('note', 'saved');
    // The promise never settles, so the task is still pending when the page is left, and its
    // onBeforeUnload has to run.
    window.platform.addPendingUnloadTask(Object.assign(new Promise(() => {}), { onBeforeUnload }));
  });
  // A call by telephone leaves the page where it is.
  await page.evaluate(() => window.platform.links.callNumber('8005550199'));
  // Had the call counted as leaving, the note would already be saved.
  expect(await page.evaluate(() => window.platform.storage.getItem('note'))).toBeUndefined();
  // The listener has to be in place before start() navigates, since the navigation waits until the
  // dialog is accepted.
  const question = new Promise<string>((resolve) => {
    page.once('dialog', (dialog) => dialog.accept().then(() => resolve(dialog.type())));
  });
  await start('/?again');
  expect(await question).toBe('beforeunload');
  expect(await page.evaluate(() => window.platform.storage.getItem('note'))).toBe('saved');
});

it('installs an update once', async () => {
  // The server offers the same update at every check, even after it is installed. The device has
  // to remember the hash to know that it is up to date.
  const update = { is_available: true, package_hash: 'b2', download_url: `${secure}/` };
  answers['/ota/update_check'] = { body: JSON.stringify(update) };
  await start();
  const sync = () =>
    page.evaluate(() => window.platform.updates.sync({}, (status) => window.seen.push(status)));
  // The restart takes the page away while sync still runs in it, so that call may reject; the
  // catch lets it.
  const [restarted] = await Promise.all([page.waitForNavigation(), sync().catch(() => {})]);
  expect(restarted?.ok()).toBe(true);
  await page.waitForFunction(() => !!window.platform);
  await sync();
  // The reload began a new list, so it holds only what the second sync told.
  expect(await seen()).toEqual(['checking', 'upToDate']);
});

it('lies in the hands of a test only when started for one', async () => {
  await start();
  expect(await page.evaluate(() => window.platformForTests)).toBeUndefined();
  // The flag has to be there before the start script runs, so it takes effect only with the next
  // start().
  await page.addInitScript(() => {
    window.startedForTests = true;
  });
  await start();
  const result = await page.evaluate(async () => {
    const { links, requestPermissions, keyboard, backButton } = window.platform;
    const device = window.platformForTests!;
    keyboard.onShow(({ endCoordinates }) => window.seen.push(endCoordinates.height));
    backButton.onPress(() => window.seen.push('back') > 0);
    // From here the answers come from what the test sets and not from the browser: the camera is
    // denied, and the keyboard and back are played through the same handlers as real ones.
    device.use({ permissions: { camera: 'denied' } });
    device.showKeyboard(280);
    await device.pressBack();
    // The call is noted among the acts, with the number stripped to its digits.
    await links.callNumber('(800) 555-0199');
    return { seen: window.seen, acts: device.acts, camera: (await requestPermissions('camera')).camera };
  });
  expect(result).toEqual({
    seen: [280, 'back'],
    acts: [{ kind: 'open', url: 'tel:8005550199' }],
    camera: 'denied',
  });
});
