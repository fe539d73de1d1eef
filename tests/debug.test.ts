// The developers' tools: the gallery with its entries and filters, and the debug page.
import type { Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { runFreshApplication } from './fixture';
import { Person, VIEWS, type View } from './person';
import { enter } from './shortcuts';

/**
 * Both names live in the browser's window and not in the test process, so they can be used only
 * within functions that run in the page, such as those given to evaluate.
 */
declare global {
  var demo: { updateSelectedComponent(name: string): void };
  var Rareze: Record<string, Record<string, unknown>>;
}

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

/**
 * Its afterEach closes the browsers and resets the data, so every test has to call open for itself
 * and can't build on the one before.
 */
const application = await runFreshApplication();
let person: Person;
let scripts: string[];

/** After a sign-in the application starts anew, with that query. */
async function open(query: string, { view: device = 'phone', as }: { view?: View; as?: string } = {}) {
  // A new list for each start; the listener below adds to it from then on, also across later page
  // loads in the same tab.
  scripts = [];
  const prepare = async (tab: Page) =>
    tab.on('request', (request) => request.resourceType() === 'script' && scripts.push(request.url()));
  const path = `?view=${device}&${query}`;
  // The sign-in comes first and goto second, because the query has to be met by an application
  // that starts with the session already there.
  if (as) {
    person = await enter(application, as, { device, prepare, navigate: false });
    await person.page.goto(application.address(path, as));
  } else person = await Person.open(application, 'patient', { device, prepare, path });
}

/**
 * The entries of a select box have one role or the other, so the tests accept both.
 */
const options = () => person.page.getByRole('menuitem').or(person.page.getByRole('option'));

/**
 * The match is exact because names contain one another: "Pager" alone would also find "PagerBar"
 * and "ManagedWaitingRoomPager".
 */
async function choose(select: string, option: string) {
  await person.press(select);
  await person.press(options().getByText(option, { exact: true }));
}

/** Whether a component of that name takes up room, below the select box or in a modal. */
const isDrawn = (name: string) =>
  person.page.locator('[data-testid=demo] *, [role=dialog] *').evaluateAll((elements, wanted) => {
    // The few parts of React's internal tree that are read here; "return" is the parent.
    interface Fiber {
      return?: Fiber;
      type?: { componentName?: string };
    }
    // Climbs from an element's own fiber through its parents. A match on the way gives true, and
    // running out of parents gives false. For plain elements the type is a string, which has no
    // componentName and so doesn't match.
    const isWithin = (fiber?: Fiber): boolean =>
      fiber != null && (fiber.type?.componentName === wanted || isWithin(fiber.return));
    return elements.some((element) => {
      // React hangs the fiber on the element under a key with a random ending, hence the search by
      // prefix. An element without such a key gives undefined, and isWithin answers false.
      const [, fiber] = Object.entries(element).find(([key]) => key.startsWith('__reactFiber')) ?? [];
      // A component that is mounted but has only elements of zero height doesn't count as drawn.
      return element.getBoundingClientRect().height > 0 && isWithin(fiber);
    });
  }, name);

// Each view runs twice, without a user and as the provider.
describe.each(VIEWS)('the gallery in the %s view', (view) => {
  test.each([undefined, 'provider'])(
    'shows all pages and entries without a fault, signed in as %s',
    async (as) => {
      await open('gallery', { view, as });
      await person.finds('gallery');
      for (const name of ['ColorDemoPage', 'FieldDemoPage', 'IconDemoPage', 'MiscDemoPage']) {
        await person.press(`to${name}`);
        await person.reaches(name);
      }
      await person.press('component');
      // The number ties ENTRIES to the gallery: an entry added on one side alone fails here before
      // the loop starts.
      await expect.poll(() => options().count()).toBe(ENTRIES.length);
      await options().getByText('AudioMeter').click();
      for (const [entry, component] of ENTRIES) {
        // Modals are closed first, because isDrawn also looks into dialogs and one left over from
        // the entry before would stay open over this one.
        await person.page.evaluate((name) => {
          app.popAllModals();
          demo.updateSelectedComponent(name);
        }, entry);
        // This panel stays empty without a signed-in user.
        if (!as && entry === 'InsurancePanel') await person.sees('One Column');
        else await expect.poll(() => isDrawn(component), { message: entry }).toBe(true);
        expect(await person.page.evaluate(() => app.getToasts().length), entry).toBe(0);
      }
      expect(person.reports).toEqual([]);
      const read = () => [app.state.masterUser?.email, app.state.currentPractice?.handle];
      // Without a sign-in "as" is undefined, and so is the email of the missing user. Going
      // through all entries must change neither user nor practice.
      expect(await person.page.evaluate(read)).toEqual([as && `${as}@example.test`, 'harbor']);
    },
  );
});

test('a link and the text field filter the fields, and the form is keyed by what is left', async () => {
  await open('gallery&page=FieldDemoPage&filter=phone');
  // When getFormData rejects, the answer is an empty list, so that a poll goes on instead of
  // ending with an error. Reflect.get is used because the declaration of demo doesn't have this
  // method.
  const keys = () =>
    person.page.evaluate(async () =>
      Object.keys(await Reflect.get(demo, 'getFormData')(false).catch(() => ({}))),
    );
  await person.sees('This is a PhoneField');
  expect(await keys()).toEqual(['PhoneField-default']);
  // Two conditions with a comma between them; together they leave a single field,
  // TextField-default.
  await person.field('Filter Fields').fill('text, field:text3');
  await expect.poll(keys).toEqual(['TextField-default']);
  expect(await person.field('A text field with value').inputValue()).toBe('Good value');
});

test('entries share their choices, and debug mode brings them back', async () => {
  // The inner address has its own "?" and "&". Unless encoded, "page=MiscDemoPage" would become a
  // parameter of the outer address.
  await open(`link=${encodeURIComponent('rareze://navigate?flow=demo&page=MiscDemoPage')}`);
  await choose('component', 'FieldFormatters');
  // Typed key by key, so that the formatter runs at each. The month has one digit and no slash
  // follows the day: "1/251980" becomes "01/25/1980".
  await person.field('Test Field').pressSequentially('1/251980');
  expect(await person.field('Test Field').inputValue()).toBe('01/25/1980');
  await choose('component', 'ButtonBar');
  // Pressed in ButtonBar and looked for in Pager, whose button then offers "Show Icons": the
  // choice belongs to both entries.
  await person.pressButton('Hide Icons');
  await choose('component', 'Pager');
  await person.sees('Show Icons');
  // The button names the direction that comes next. Five presses go once around and end at "east"
  // again, so the next offer is "south", which the last line looks for after the return.
  for (const side of ['east', 'south', 'west', 'north', 'east'])
    await person.pressButton(`Change Direction to "${side}"`);

  await person.page.evaluate(() => app.store.dispatch(app.store.actions.updateUIDebugEnabled(true)));
  await person.page.evaluate(() => app.navigationService.navigateNext());
  await person.seesNoMore('demo');
  await person.press('toMiscDemoPage');
  await person.sees('Change Direction to "south"');
});

describe('the debug page', () => {
  const DEBUG_LINK = `link=${encodeURIComponent('rareze://debug')}`;

  test('sends a fault report without secrets, and changes the practice for this and the next start', async () => {
    await open('', { as: 'provider', view: 'desktop' });
    await person.reaches('WaitingRoomPage');
    // Opened from within the running application, because a new page load would start it anew
    // instead of going on from the provider's page.
    await person.page.evaluate(() => app.handleIntentURI('rareze://debug'));
    const token = await person.page.evaluate(() => app.API.rarezeAPI.getAuthToken());
    await person.pressButton('Send Airbrake Alert (Rareze Core Frontend)');
    await person.pressButton('Yes');
    // The report leaves some time after the press, hence the poll.
    await expect.poll(() => person.reports.length).toBe(1);
    expect(JSON.parse(person.reports[0]!).errors[0].message).toBe(
      'Test Error to validate Airbrake Integration',
    );
    // "provider@" is the beginning of the email address used for the sign-in, so that the report
    // can't hold the address under any domain.
    for (const secret of [token!, 'provider@', await person.field('Remote Console Secret').inputValue()])
      expect(person.reports[0]).not.toContain(secret);
    // This button is absent now and appears once another practice is applied.
    expect(await person.page.getByText('To Login Page').count()).toBe(0);

    await person.field('Set Practice Handle').fill('lakeside');
    await person.pressButton('Apply');
    await person.sees('To Login Page');
    // The new start below reads the practice from the tab's storage. Without this wait the page
    // could be left before the handle is written there.
    await person.page.waitForFunction(() =>
      sessionStorage.getItem('_rarezePracticeOverride')?.includes('lakeside'),
    );
    expect(await person.page.evaluate(() => app.state.currentPractice?.handle)).toBe('lakeside');
    await person.page.goto(application.address('?view=desktop', 'provider'));
    await person.reaches('LoginPage');
    expect(await person.page.evaluate(() => app.state.currentPractice?.handle)).toBe('lakeside');
    // Covers both starts: neither the debug page nor a normal start may load the scripts of the
    // gallery or the namespaces.
    expect(scripts.filter((script) => /gallery|namespaces/.test(script))).toEqual([]);
  });

  test("another environment gets neither the last one's session nor its practice", async () => {
    await open('', { as: 'patient' });
    await person.reaches('UpcomingVisitPage');
    await person.page.evaluate(() => app.handleIntentURI('rareze://debug'));
    const token = await person.page.evaluate(() => app.API.rarezeAPI.getAuthToken());
    // Requests to other hosts are stopped in the browser, so the test never reaches a real
    // service. They still count as requests, which waitForRequest below relies on.
    await person.page.route(
      ({ hostname }) => !hostname.endsWith('localhost'),
      (route) => route.abort(),
    );
    await choose('environment', 'Acceptance');
    await person.field('Set Practice Handle').fill('lakeside');
    // The wait begins before the press, or a quick request would be missed.
    const [request] = await Promise.all([
      person.page.waitForRequest(/search\/lakeside/),
      person.pressButton('Apply'),
    ]);
    expect(request.url()).not.toContain('localhost');
    // The token was read before the change of environment; neither it nor a practice header may go
    // to the other host. The comparison ignores case.
    expect(JSON.stringify(request.headers())).not.toMatch(new RegExp(`practice-id|${token}`, 'i'));

    // That environment doesn't answer, and the debug link is the way back.
    await person.pressButton('Switch App To acceptance');
    await person.sees('The service does not answer');
    await person.page.goto(application.address(`?${DEBUG_LINK}`));
    await person.sees('Switch App To acceptance');
  });

  test('shows the last error, connects a console, and has the parts under one name', async () => {
    await open('debug');
    await person.reaches('LoginPage');
    // reportError raises the window's error event, as an uncaught error does. The message must
    // outlast the page load that follows.
    await person.page.evaluate(() => reportError(new Error('The lamp went out')));
    await person.page.goto(application.address(`?debug&${DEBUG_LINK}`));
    await expect.poll(() => person.field('Last App Error').inputValue()).toBe('The lamp went out');
    // The letter is dropped from the port: "90x1" leads to a request to port 901.
    await person.field('Remote Console IP').fill('127.0.0.1:90x1');
    await Promise.all([person.page.waitForRequest(/127\.0\.0\.1:901\//), person.pressButton('Apply')]);

    // The global appears only after its scripts have loaded, later than the page itself.
    await person.page.waitForFunction(() => globalThis.Rareze);
    const names = await person.page.evaluate(() =>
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
