// How the built application starts, hands over to the web UI, and comes back.
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page, Response } from 'playwright-core';
import { Server } from 'socket.io';
import { expect, test } from 'vitest';
import type { Application } from '@/shell';
import { BUILD_FOLDER } from '../service/application';
import { signIn } from './call-people';
import { runFreshApplication } from './fixture';
import { Person, type PersonOptions } from './person';

declare global {
  var app: Application;
  /** Each text that the screen has shown, and the practice that the application knew then. */
  var shown: { text: string; practice?: string | null }[];
}

const application = await runFreshApplication();
let page: Page;

/** Opens the application and notes all that shows on the way. */
async function open({ prepare, ...options }: PersonOptions = {}): Promise<void> {
  // The caller's `prepare` comes first. The script added after it runs in each new document, so
  // `shown` starts empty at every load. It looks each 10 ms and skips a text equal to the last: A,
  // A, B, A is kept as A, B, A.
  const prepareAndNote = async (fresh: Page) => {
    await prepare?.(fresh);
    await fresh.addInitScript(() => {
      globalThis.shown = [];
      setInterval(() => {
        const text = document.getElementById('root')?.textContent.replace(/\s+/g, ' ').trim();
        if (!text || text === globalThis.shown.at(-1)?.text) return;
        globalThis.shown.push({ text, practice: globalThis.app?.state.currentPractice?.handle });
      }, 10);
    });
  };
  ({ page } = await Person.open(application, 'patient', { ...options, prepare: prepareAndNote }));
}

const fail = (fault: object) => application.control('faults', fault);
/**
 * `app` is undefined before the scripts have run and null while the web UI has the screen, hence
 * the optional access. A route is asked for as well, since `read` is to find a page.
 */
const isReady = () =>
  page.waitForFunction(() => globalThis.app?.isAppReady() && globalThis.app.state.currentRoute);
const read = () =>
  page.evaluate(() => ({
    page: globalThis.app.state.currentRoute?.page,
    practice: globalThis.app.state.currentPractice?.handle,
    user: globalThis.app.state.masterUser?.email,
    shown: globalThis.shown,
  }));

test('opens on its practice, and shows no page before that is there', async () => {
  // Only the first search is slow. In those 1500 ms a page shown too early would be noted with
  // another practice or none, and the filter below would keep it.
  await fail({ path: '/practices/search', delay: 1500, times: 1 });
  await open();
  await isReady();
  const { shown, ...state } = await read();
  expect(state).toMatchObject({ page: 'LoginPage', practice: 'harbor' });
  expect(shown.filter(({ practice }) => practice !== 'harbor')).toEqual([]);
});

test.each([
  ['', 'LoginPage'],
  ['r/harbor/invitations/JoinVisitPage?token=1', 'JoinVisitPage'],
])('waits for a service that is down, says so, and goes on when it is back: /%s', async (path, target) => {
  await fail({ path: '/api/', status: 503, body: 'down' });
  await fail({ path: '/ota/', drop: true });
  await open({ path });
  await page.getByText('The service does not answer').waitFor();
  // As people do who wait.
  await page.reload();
  await page.getByText('The service does not answer').waitFor();
  await application.clearFaults();
  await isReady();
  const { shown, ...state } = await read();
  expect(state).toMatchObject({ page: target, practice: 'harbor' });
  // `shown` began anew with the reload above, so its first text is still the notice only if the
  // application went on in the same document when the service came back. Another load would have
  // emptied it.
  expect(shown[0]?.text).toContain('does not answer');
});

test('starts without an answer of the update service', async () => {
  // A handler that does nothing leaves the request open: neither an answer nor an error comes, so
  // the start can rely on neither.
  await open({ prepare: (fresh) => fresh.route('**/ota/**', () => undefined) });
  await isReady();
});

test('whose connection broke before the first script had come can try again', async () => {
  const breakOnce = (fresh: Page) =>
    fresh.route('**/assets/index-*.js', (route) => route.abort(), { times: 1 });
  await open({ prepare: breakOnce });
  await page.evaluate(() => {
    for (const wait of document.getAnimations()) wait.finish();
  });
  await page.getByText('Try again').click();
  await isReady();
});

test('starts in a browser that may keep nothing', async () => {
  // Sent to the browser as text, so it can use nothing from outside itself. `get` serves twice: as
  // a getter it throws as soon as either storage is touched, and as `open` it throws when a
  // database is asked for.
  const keepNothing = () => {
    const get = () => {
      throw new DOMException('Access is denied for this document', 'SecurityError');
    };
    for (const name of ['localStorage', 'sessionStorage']) Object.defineProperty(window, name, { get });
    IDBFactory.prototype.open = get;
  };
  await open({ prepare: (fresh) => fresh.addInitScript(keepNothing) });
  await isReady();
});

/** Makes the browser one of early 2022, as far as scripts can tell. */
function forgetNewerFeatures() {
  // Helpers such as `map` and `take` sit on the prototype that the built-in iterators share, two
  // steps up from an array's iterator: first the array iterators' own prototype, then the shared
  // one.
  const iterator = Object.getPrototypeOf(Object.getPrototypeOf([].values()));
  const newer: [object, string][] = [
    [URL, 'canParse parse'],
    [AbortSignal, 'any timeout'],
    [Array, 'fromAsync'],
    [Array.prototype, 'toSorted toReversed toSpliced with'],
    [Object, 'groupBy'],
    [Map, 'groupBy'],
    [Promise, 'withResolvers try'],
    [
      Set.prototype,
      'union intersection difference symmetricDifference isSubsetOf isSupersetOf isDisjointFrom',
    ],
    [iterator, 'map filter take drop flatMap reduce toArray forEach some every find'],
    [String.prototype, 'isWellFormed toWellFormed'],
    [window, 'Iterator CloseWatcher navigation scheduler'],
  ];
  // One entry gives several deletions: `[URL, 'canParse parse']` removes `URL.canParse` and
  // `URL.parse`. A name that this browser does not have is no error.
  for (const [owner, names] of newer)
    for (const name of names.split(' ')) Reflect.deleteProperty(owner, name);
}

test('starts in the last browser that an old phone gets', async () => {
  ({ page } = await signIn(application, 'provider', 'phone', (fresh) =>
    fresh.addInitScript(forgetNewerFeatures),
  ));
  await page.reload();
  await page.getByTestId('joinVisit0').waitFor();
});

test('names all scripts of the first screen at once, and has the large ones compiled while they load', async () => {
  const loaded = new Map<string, Response>();
  await open({
    prepare: (fresh) => {
      fresh.on('response', (response) => loaded.set(new URL(response.url()).pathname, response));
      // Never answered, so the first screen has to show without the other pages, and their script
      // is not in `loaded`, which notes responses only.
      return fresh.route('**/assets/pages-*.js', () => undefined);
    },
  });
  await page.getByTestId('email').waitFor();
  const html = await loaded.get('/')?.text();
  const paths = [...loaded.keys()].filter((path) => path.endsWith('.js'));
  // Lists the scripts that the HTML does not name. Such a one would be found only by running
  // another, at the cost of a further trip.
  expect(paths.filter((path) => !html?.includes(path))).toEqual([]);
  for (const name of ['react', 'framework', 'shell']) {
    const text = await loaded.get(paths.find((path) => path.startsWith(`/assets/${name}-`))!)?.text();
    expect(text?.split('\n', 1)[0]).toBe('//# allFunctionsCalledOnLoad');
  }
});

test('somebody who is still signed in has the connection before their first page, and waits for nothing else', async () => {
  await open();
  await isReady();
  await page.evaluate(() =>
    globalThis.app.login({ email: 'patient@example.test', password: 'Telehealth-1' }, { navigate: false }),
  );
  await page.reload();
  // The first truthy value ends the wait, so the object shows how things stood when the route was
  // first seen. A later look might find a connection that came after the page.
  const found = await page.waitForFunction(() => {
    const { app } = globalThis;
    return (
      app?.state.currentRoute && {
        hasClient: Boolean(app.pusher),
        waitsForTheme: Boolean(app._brandingUpdatePromise),
      }
    );
  });
  expect(await found.jsonValue()).toEqual({ hasClient: true, waitsForTheme: false });
});

/** What loads only when it is used, by the paths of its sources. */
const ON_DEMAND = {
  map: /leaflet/,
  'template engine': /dustjs-linkedin/,
  editor: /^tinymce|tinymce\/.*\.js$/,
  gallery: /debug\/gallery/,
};
const ASSETS = `${BUILD_FOLDER}/assets`;

/** Those of them that the built scripts hold. A script without a source map is a library's own file. */
function findOnDemand(scripts: string[]): string[] {
  // With a source map a script counts as all its sources, otherwise as its own name.
  // `tinymce.min.js` without a map would thus match `^tinymce`, while a bundled copy is found by
  // its path.
  const sources = scripts.flatMap((name): string[] => {
    const map = `${ASSETS}/${name}.map`;
    return existsSync(map) ? JSON.parse(readFileSync(map, 'utf8')).sources : [name];
  });
  return Object.entries(ON_DEMAND).flatMap(([name, path]) =>
    sources.some((source) => path.test(source)) ? [name] : [],
  );
}

test('a provider reaches the waiting room without any of the heavy libraries', async () => {
  const loaded: string[] = [];
  // The pattern keeps what follows `/assets/`, such as `pages-1.js`; any other request gives null
  // and adds nothing. Scripts from before and after the reload are gathered alike.
  ({ page } = await signIn(application, 'provider', 'phone', async (fresh) =>
    fresh.on('request', (request) => loaded.push(...(request.url().match(/(?<=\/assets\/).+\.js$/) ?? []))),
  ));
  await page.reload();
  await page.getByTestId('joinVisit0').waitFor();
  expect(loaded).toContainEqual(expect.stringMatching(/^pages-/));
  expect(findOnDemand(loaded)).toEqual([]);
  // A call must not depend on a file that a newer build may have taken away by then.
  await expect.poll(() => loaded).toContainEqual(expect.stringMatching(/^library-/));
  const built = readdirSync(ASSETS).filter((name) => name.endsWith('.js'));
  // The counterpart to the empty list above: over all built scripts each pattern must find
  // something, or a library whose path had changed would go unnoticed.
  expect(findOnDemand(built)).toEqual(Object.keys(ON_DEMAND));
});

test('hands over to the web UI with the session, serves it, and returns signed in', async () => {
  await open();
  await isReady();
  await page.evaluate(async () => {
    const { app } = globalThis;
    await app.login({ email: 'patient@example.test', password: 'Telehealth-1' }, { navigate: false });
    // This first call must be refused, which shows that the setting below is what makes the second
    // hand over.
    if (app.switchToNuv('patient/visit_history'))
      throw new Error('The local configuration hands nothing over');
    app.configManager.setEntries({ webUI: undefined });
    app.switchToNuv('patient/visit_history', { tab: 'past' });
  });
  // A locator looks up its frame on each use, so `ui` also serves the second handover, whose frame
  // is a new one.
  const ui = page.frameLocator('iframe');
  await ui.getByText('patient/visit_history').waitFor();
  expect(await ui.getByText('past').count()).toBe(1);
  expect(await page.evaluate(() => globalThis.app)).toBeNull();
  await ui.getByRole('button', { name: 'Platform' }).click();
  await ui.getByText('"os":"android"').waitFor();

  await ui.locator('#home').click();
  await isReady();
  expect(await read()).toMatchObject({ page: 'UpcomingVisitPage', user: 'patient@example.test' });

  await page.evaluate(() => {
    globalThis.app.configManager.setEntries({ webUI: undefined });
    globalThis.app.switchToNuv('patient/visit_history');
  });
  // The session's cookie no longer signs in, even when the service fails to end the session.
  await fail({ path: '/users/sign_out', status: 503 });
  await ui.getByRole('button', { name: 'Sign out' }).click();
  await isReady();
  const state = await read();
  expect(state).toMatchObject({ page: 'LoginPage' });
  expect(state.user).toBeUndefined();
});

test('the newest choice of a practice wins over a late answer, and its logo with it', async () => {
  await open();
  await isReady();
  // Holds back the first answer for `lakeside` by a second, so that `harbor`, chosen after it, is
  // answered first.
  await fail({ path: '/practices/search/lakeside', delay: 1000, times: 1 });
  // Starts all loads at once in the order given, waits for the last, and then compares three
  // places that could disagree: the handle, the header of the requests and the logo of the theme.
  const choose = (...handles: string[]) =>
    page.evaluate(async (wanted) => {
      const { app } = globalThis;
      await Promise.all(wanted.map((handle) => app.loadPractice(handle)));
      const logo = app.state.currentPractice?.branding?.['logo'];
      return {
        handle: app.getCurrentPracticeHandle(),
        header: app.API.rarezeAPI.getDefaultHeader('Practice-Id') === String(app.state.currentPracticeID),
        logo: app.theme.getThemeProperties().LOGO === logo,
      };
    }, handles);
  expect(await choose('lakeside', 'harbor')).toEqual({ handle: 'harbor', header: true, logo: true });
  expect(await choose('lakeside')).toEqual({ handle: 'lakeside', header: true, logo: true });
  expect(await choose('harbor')).toEqual({ handle: 'harbor', header: true, logo: true });
});

test('follows each link that arrives once: into a page, into the web UI, and back', async () => {
  await open({
    prepare: (fresh) => fresh.addInitScript(() => Object.assign(globalThis, { startedForTests: true })),
  });
  await isReady();
  const follow = (link: string) =>
    page.evaluate((url) => {
      const { platformForTests } = globalThis as typeof globalThis & {
        platformForTests: { openLink(url: string): void };
      };
      platformForTests.openLink(url);
    }, link);
  const asked: string[] = [];
  page.on('request', (request) => {
    if (request.url().includes('/go/')) asked.push(request.url());
  });
  const host = `https://patient.localhost:${application.service.port}`;
  await follow(`${host}/go/r/harbor/setNewPassword/SetNewPasswordPage`);
  await page.waitForFunction(() => globalThis.app.state.currentRoute?.page === 'SetNewPasswordPage');
  expect(asked).toHaveLength(1);
  await follow(`${host}/go/ui/patient/register`);
  await page.frameLocator('iframe').getByText('patient/register').waitFor();
  // The web UI has the screen at this point and `app` is null, so the link itself has to bring the
  // application back.
  await follow('rareze://debug');
  await isReady();
  expect(await read()).toMatchObject({ page: 'DebugPage' });
});

test('a session that the service has ended is over', async () => {
  await open();
  await isReady();
  await page.evaluate(async () => {
    const { app } = globalThis;
    await app.login({ email: 'patient@example.test', password: 'Telehealth-1' }, { navigate: false });
    // A token that the service does not know stands for a session it has ended. The call below is
    // made only to be refused, and its error is dropped because what the application does about it
    // is the matter here.
    app.API.rarezeAPI.setAuthToken('ended');
    await app.rarezeAPI('getScheduledVisitsForPatients', {}).catch(() => undefined);
  });
  await page.getByText('Your session has ended').waitFor();
  expect((await read()).user).toBeUndefined();
});

test('a debugging link asks before a developer can look in', async () => {
  // The inner link has a `?` and an `&` of its own. Unencoded, `rcport=8085` would be read as a
  // parameter of the outer address.
  await open({ path: `?link=${encodeURIComponent('rareze://debug?rcip=127.0.0.1&rcport=8085')}` });
  await page.getByText('Connect this device to the console at 127.0.0.1:8085?').waitFor();
  await page.getByText('No', { exact: true }).click();
  await isReady();
  expect(await read()).toMatchObject({ page: 'DebugPage' });
});

test('a developer who was let in runs a command, and reads what it answers', async () => {
  let secret: string | undefined;
  const cors = { origin: '*' };
  // Answers every plain request with the secret known at that moment: `{}` before the device has
  // subscribed, and afterwards what the device itself sent over the socket.
  const http = createServer((_, response) => {
    response.setHeader('access-control-allow-origin', cors.origin);
    response.end(JSON.stringify({ secret }));
  });
  const host = new Server(http, { cors });
  // Settles with the first `console_write`. The order is: the device connects, is greeted,
  // subscribes with its secret, is sent the command and writes the answer. Both handlers are set
  // before the greeting, so neither message is missed.
  const answer = new Promise((resolve) => {
    host.on('connection', (device) => {
      device.on('console_write', ({ args }) => resolve(args));
      device.on('subscribe', (told) => {
        secret = told.secret;
        device.emit('run', { senderID: 'developer', command: 'app.getCurrentPracticeHandle()' });
      });
      device.emit('connection');
    });
  });
  await new Promise<void>((resolve) => http.listen(0, '127.0.0.1', resolve));
  try {
    const { port } = http.address() as AddressInfo;
    const link = `rareze://debug?rcip=127.0.0.1&rcport=${port}`;
    await open({ path: `?link=${encodeURIComponent(link)}` });
    await page.getByText('Yes', { exact: true }).click();
    expect(await answer).toBe('["harbor"]');
  } finally {
    // A browser keeps a spare connection, which closing would wait for.
    http.closeAllConnections();
    await host.close();
  }
});

test('shows itself in the size of a phone in a wide window, and fills the screen of a tablet', async () => {
  const viewport = { width: 1400, height: 1000 };
  await open({ settings: { viewport, hasTouch: true } });
  await page
    .getByText(/sign in/i)
    .first()
    .waitFor();
  expect(page.frames()).toHaveLength(1);

  // The window is the same and only touch is taken away, so that alone decides between the full
  // screen and the frame.
  await open({ settings: { viewport, hasTouch: false } });
  const frame = page.frameLocator('iframe');
  await frame
    .getByText(/sign in/i)
    .first()
    .waitFor();
  const sizes = await Promise.all(page.frames().map((one) => one.evaluate(() => [innerWidth, innerHeight])));
  expect(sizes).toEqual([
    [1400, 1000],
    [412, 915],
  ]);
});
