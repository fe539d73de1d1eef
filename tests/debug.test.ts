// The developers' tools: the gallery with its entries and filters, and the debug page.
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, describe, expect, test } from 'vitest';
import { PASSWORD, TestApplication } from './application';

type View = 'phone' | 'desktop';

declare global {
  var demo: { updateSelectedComponent(name: string): void };
  var Rareze: Record<string, Record<string, unknown>>;
}

const SOON = { timeout: 20_000 };

/** For each entry, the component that it is about. */
const ENTRIES = Object.entries({
  ...Object.fromEntries(
    `AlertRow AudioMeter AvailabilityCalendar AvailabilitySwitch Button ButtonBar CalculatorFragment CollapsableView
     EventCalendar HTMLEditor HelpFragment InsuranceForm InsurancePanel ManagedWaitingRoomPager
     ManagedWaitingRoomPanel MonthlyCalendar Pager PagerBar PersonalInfoForm ProgressBar
     Scheduler ScrollableDateSelector TextChat SegmentedWaitingRoomPanel UserAvatar UserCard ViewFilter`
      .split(/\s+/)
      .map((name) => [name, name]),
  ),
  FieldFormatters: 'CustomTextField',
  Modal: 'DeleteViewModal',
  Rows: 'SpecialtyRow',
  VerbiageDemo: 'VerbiageView',
  VisitRow: 'DemoVisitRow',
});

let application: TestApplication;
let page: Page;
/** The bodies of the fault reports that the page has sent. */
let reports: string[];
let scripts: string[];

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application?.stop());
afterEach(async () => {
  await application.closeAll();
  await application.control('reset');
});

async function open(query: string, { view = 'phone', as }: { view?: View; as?: string } = {}) {
  const viewport = view === 'desktop' ? { width: 1280, height: 800 } : undefined;
  page = await application.open({ path: 'manifest.webmanifest', viewport });
  reports = [];
  scripts = [];
  page.on('request', (request) => {
    if (request.url().includes('/notices')) reports.push(request.postData() ?? '');
    if (request.resourceType() === 'script') scripts.push(request.url());
  });
  if (as) {
    await page.goto(application.address(`?view=${view}`));
    await page.getByTestId('email').waitFor();
    const credentials = { email: `${as}@example.test`, password: PASSWORD };
    await page.evaluate((account) => app.login(account, { navigate: false }), credentials);
  }
  await page.goto(application.address(`?view=${view}&${query}`));
}

const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
const input = (name: string) => page.getByRole('textbox', { name, exact: true });
const arriveAt = (name: string) =>
  page.waitForFunction((wanted) => globalThis.app?.store.getState().ui.currentRoute?.page === wanted, name);

const options = () => page.getByRole('menuitem').or(page.getByRole('option'));

async function choose(select: string, option: string) {
  await page.getByTestId(select).click();
  await options().getByText(option, { exact: true }).click();
}

/** Whether a component of that name takes up room, below the select box or in a modal. */
const isDrawn = (name: string) =>
  page.locator('[data-testid=demo] *, [role=dialog] *').evaluateAll((elements, wanted) => {
    interface Fiber {
      return?: Fiber;
      type?: { componentName?: string };
    }
    const isWithin = (fiber?: Fiber): boolean =>
      fiber != null && (fiber.type?.componentName === wanted || isWithin(fiber.return));
    return elements.some((element) => {
      const [, fiber] = Object.entries(element).find(([key]) => key.startsWith('__reactFiber')) ?? [];
      return element.getBoundingClientRect().height > 0 && isWithin(fiber);
    });
  }, name);

describe.each(['phone', 'desktop'] as const)('the gallery in the %s view', (view) => {
  test.each([undefined, 'provider'])(
    'shows all pages and entries without a fault, signed in as %s',
    async (as) => {
      await open('gallery', { view, as });
      await page.getByTestId('gallery').waitFor();
      for (const name of ['ColorDemoPage', 'FieldDemoPage', 'IconDemoPage', 'MiscDemoPage']) {
        await page.getByTestId(`to${name}`).last().click();
        await arriveAt(name);
      }
      await page.getByTestId('component').click();
      await expect.poll(() => options().count(), SOON).toBe(ENTRIES.length);
      await options().getByText('AudioMeter').click();
      for (const [entry, component] of ENTRIES) {
        await page.evaluate((name) => {
          app.popAllModals();
          demo.updateSelectedComponent(name);
        }, entry);
        // The panel is about somebody's insurance.
        if (!as && entry === 'InsurancePanel') await page.getByText('One Column').waitFor();
        else await expect.poll(() => isDrawn(component), { ...SOON, message: entry }).toBe(true);
        expect(await page.evaluate(() => app.getToasts().length), entry).toBe(0);
      }
      expect(reports).toEqual([]);
      const read = () => [app.state.masterUser?.email, app.state.currentPractice?.handle];
      expect(await page.evaluate(read)).toEqual([as && `${as}@example.test`, 'harbor']);
    },
  );
});

test('a link and the text field filter the fields, and the form is keyed by what is left', async () => {
  await open('gallery&page=FieldDemoPage&filter=phone');
  const keys = () =>
    page.evaluate(async () => Object.keys(await Reflect.get(demo, 'getFormData')(false).catch(() => ({}))));
  await page.getByText('This is a PhoneField').waitFor();
  expect(await keys()).toEqual(['PhoneField-default']);
  await input('Filter Fields').fill('text, field:text3');
  await expect.poll(keys, SOON).toEqual(['TextField-default']);
  expect(await input('A text field with value').inputValue()).toBe('Good value');
});

test('entries share their choices, and debug mode brings them back', async () => {
  await open(`link=${encodeURIComponent('rareze://navigate?flow=demo&page=MiscDemoPage')}`);
  await choose('component', 'FieldFormatters');
  await input('Test Field').pressSequentially('1/251980');
  expect(await input('Test Field').inputValue()).toBe('01/25/1980');
  await choose('component', 'ButtonBar');
  await press('Hide Icons');
  await choose('component', 'Pager');
  await page.getByText('Show Icons').waitFor();
  for (const side of ['east', 'south', 'west', 'north', 'east']) await press(`Change Direction to "${side}"`);

  await page.evaluate(() => app.store.dispatch(app.store.actions.updateUIDebugEnabled(true)));
  await page.evaluate(() => app.navigationService.navigateNext());
  await page.getByTestId('demo').waitFor({ state: 'detached' });
  await page.getByTestId('toMiscDemoPage').click();
  await page.getByText('Change Direction to "south"').waitFor();
});

describe('the debug page', () => {
  const DEBUG_LINK = `link=${encodeURIComponent('rareze://debug')}`;

  test('sends a fault report without secrets, and changes the practice for this and the next start', async () => {
    await open('', { as: 'provider', view: 'desktop' });
    await arriveAt('WaitingRoomPage');
    await page.evaluate(() => app.handleIntentURI('rareze://debug'));
    const token = await page.evaluate(() => app.API.rarezeAPI.getAuthToken());
    await press('Send Airbrake Alert (Rareze Core Frontend)');
    await press('Yes');
    await expect.poll(() => reports.length, SOON).toBe(1);
    expect(JSON.parse(reports[0]!).errors[0].message).toBe('Test Error to validate Airbrake Integration');
    for (const secret of [token!, 'provider@', await input('Remote Console Secret').inputValue()])
      expect(reports[0]).not.toContain(secret);
    expect(await page.getByText('To Login Page').count()).toBe(0);

    await input('Set Practice Handle').fill('lakeside');
    await press('Apply');
    await page.getByText('To Login Page').waitFor();
    await page.waitForFunction(() => sessionStorage.getItem('_rarezePracticeOverride')?.includes('lakeside'));
    expect(await page.evaluate(() => app.state.currentPractice?.handle)).toBe('lakeside');
    await page.goto(application.address('?view=desktop'));
    await arriveAt('LoginPage');
    expect(await page.evaluate(() => app.state.currentPractice?.handle)).toBe('lakeside');
    expect(scripts.filter((script) => /gallery|namespaces/.test(script))).toEqual([]);
  });

  test("another environment gets neither the last one's session nor its practice", async () => {
    await open('', { as: 'patient' });
    await arriveAt('UpcomingVisitPage');
    await page.evaluate(() => app.handleIntentURI('rareze://debug'));
    const token = await page.evaluate(() => app.API.rarezeAPI.getAuthToken());
    await page.route(
      ({ hostname }) => !hostname.endsWith('localhost'),
      (route) => route.abort(),
    );
    await choose('environment', 'Acceptance');
    await input('Set Practice Handle').fill('lakeside');
    const [request] = await Promise.all([page.waitForRequest(/search\/lakeside/), press('Apply')]);
    expect(request.url()).not.toContain('localhost');
    expect(JSON.stringify(request.headers())).not.toMatch(new RegExp(`practice-id|${token}`, 'i'));

    // That environment doesn't answer, and the debug link is the way back.
    await press('Switch App To acceptance');
    await page.getByText('The service does not answer').waitFor();
    await page.goto(application.address(`?${DEBUG_LINK}`));
    await page.getByText('Switch App To acceptance').waitFor();
  });

  test('shows the last error, asks before a console connects, and has the parts under one name', async () => {
    await open('debug');
    await arriveAt('LoginPage');
    await page.evaluate(() => reportError(new Error('The lamp went out')));
    await page.goto(application.address(`?debug&${DEBUG_LINK}`));
    await expect.poll(() => input('Last App Error').inputValue(), SOON).toBe('The lamp went out');
    await input('Remote Console IP').fill('127.0.0.1:90x1');
    await press('Apply');
    await page.getByText('Connect this device to the console at 127.0.0.1:901?').waitFor();

    await page.waitForFunction(() => globalThis.Rareze);
    const names = await page.evaluate(() =>
      ['Components', 'Modals', 'Mixins'].flatMap((group) =>
        Object.keys(Rareze[group]!).map((name) => `${group}.${name}`),
      ),
    );
    const wanted = [
      'Components.Fields',
      'Components.VisitRow',
      'Modals.VideoSettingsModal',
      'Mixins.UserActions',
    ];
    expect(names).toEqual(expect.arrayContaining(wanted));
  });
});
