// Long lists: whom the service names is there, in its order, wherever the list stands and while people come and go.
import type { Locator } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import type { Visit } from '../service/records';
import { transition } from '../service/visits/states';
import { runFreshApplication } from './fixture';
import { beginRequest, choosePatient, chooseVisitType } from './journeys/shared-steps';
import { VIEWS, type View } from './person';
import { enter, listens, type SignedIn } from './shortcuts';

const application = await runFreshApplication();

/** Who waits for the first provider, in the service's order. */
function waiting(): Visit[] {
  // Times are compared as text, which gives the order in time as long as they share one format.
  // Visits with an equal time keep the order of the records, since the sort is stable.
  const { id } = application.user('provider');
  return application.world.visits
    .where(({ state, preferred_physician_id }) => state === 'submitted' && preferred_physician_id === id)
    .sort((one, other) => one.submitted_at!.localeCompare(other.submitted_at!));
}
const nameOf = ({ patient_id }: Visit) => application.world.users.get(patient_id)!.full_name;
const names = () => waiting().map(nameOf);

/**
 * Takes undefined, so that callers may pass places in the list that do not exist. Each visit is
 * cancelled in the name of its own patient.
 */
function leave(...visits: (Visit | undefined)[]): void {
  const { world } = application;
  for (const visit of visits)
    if (visit) transition(world, world.users.get(visit.patient_id)!, visit, 'cancel');
}

/** Adds a waiting patient with that name, who submitted their visit at that time. */
function join(full_name: string, submitted_at?: string | null): void {
  const { world } = application;
  // George's id is taken out, so that the copy does not carry it into the records beside him.
  const { id: _, ...person } = application.user('George Tanaka');
  const patient = world.users.add({
    ...person,
    full_name,
    email: `${full_name.replace(' ', '')}@example.test`,
  });
  // The patient must be among the users by now, for the visit is arranged by name. It starts
  // unsubmitted and goes through `transition`, so that the service makes the change itself instead
  // of finding a finished record.
  const visit = application.arrangeVisit(full_name, {
    state: 'unsubmitted',
    submitted_at: submitted_at ?? null,
  });
  transition(world, patient, visit, 'submit');
}

/** In pixels. */
const HIGHEST_ROW = 220;

/** The names that the list has drawn, from the top to the bottom; none while it still draws what is in sight. */
const readDrawn = ({ page }: SignedIn) =>
  page.evaluate((ROW) => {
    // Without a list both edges are 0 and there are no rows; `undefined < 220` is false, so the
    // answer is empty and not an error.
    const list = document.querySelector('.rarezeAppList');
    const { top = 0, bottom = 0 } = list?.getBoundingClientRect() ?? {};
    // Only texts that are a name from end to end count, so other texts in the rows are passed
    // over.
    const rows = [...(list?.querySelectorAll('[dir=auto]') ?? [])].filter(({ textContent }) =>
      /^(Patient|Late) \d+$|^(George Tanaka|Sofia Reyes)$/.test(textContent),
    );
    const places = rows.map((row) => row.getBoundingClientRect().top);
    const { scrollTop = 0, clientHeight = 0, scrollHeight = 0 } = list ?? {};
    // Near its end, or when it is short, a list need not reach the lower edge with a name. Three
    // rows in a box of 600 pixels that cannot scroll give 0 + 600 > 600 - 220, which counts as the
    // end.
    const isAtEnd = scrollTop + clientHeight > scrollHeight - ROW;
    // With edges at 100 and 700, the first name must lie above 320, and the last below 480 unless
    // the end is reached. Anything less means that rows are still to be drawn.
    const isFilled = places[0]! < top + ROW && (isAtEnd || places.at(-1)! > bottom - ROW);
    return isFilled ? rows.map(({ textContent }) => textContent) : [];
  }, HIGHEST_ROW);

/** To a part of its height, in one jump. Answers whether the list could go on from there. */
const jump = ({ page }: SignedIn, part: number | 'on') =>
  page.evaluate((to) => {
    const list = document.querySelector('.rarezeAppList');
    if (!list) return false;
    const before = list.scrollTop;
    // A step of 0.8 lets two views overlap: at a height of 600 it moves by 480 and shows 120
    // pixels again, so no row is skipped. The browser limits what is too far, so a part of 1 lands
    // at the end.
    list.scrollTop = to === 'on' ? before + list.clientHeight * 0.8 : to * list.scrollHeight;
    // Read back after the browser has limited it. At the end nothing has moved, and the answer is
    // false.
    return list.scrollTop > before;
  }, part);

/** Goes through the whole list as a person would, who waits a moment for what comes into sight, and at its end. */
async function readWhole(provider: SignedIn): Promise<string[]> {
  await jump(provider, 0);
  // A set keeps the order of first sight and drops what overlapping views repeat. Two people of
  // the same name would therefore count as one.
  const read = new Set<string>();
  // Ends after ten rounds in a row without progress, about half a second. One step forward sets
  // the count back to 0, so a page that loads late still gets its time.
  for (let pauses = 0; pauses < 10; ) {
    await provider.page.waitForTimeout(50);
    const drawn = await readDrawn(provider);
    for (const name of drawn) read.add(name);
    // While nothing is drawn there is no jump, or the rows of that place would be missed.
    pauses = drawn.length > 0 && (await jump(provider, 'on')) ? 0 : pauses + 1;
  }
  return [...read];
}

async function openWaitingRoom(count: number, view: View): Promise<SignedIn> {
  // An empty room is made by letting everybody leave; the crowd is not asked for fewer than two.
  if (count === 0) leave(...waiting());
  else await application.control('crowd', { count: Math.max(2, count) });
  const provider = await enter(application, 'provider', { device: view });
  await listens(provider);
  // The list is read anew at each try, but `names()` is taken once, so the service must stand
  // still meanwhile. With nobody waiting this also passes before anything is drawn, which is why
  // the test below looks for the text too.
  await expect.poll(() => readWhole(provider)).toEqual(names());
  return provider;
}

/** Chromium's compositor may stop for good while it draws a long list that is scrolled so fast: the page stands still. */
const ONCE_MORE = { timeout: 180_000, retry: 1 };

describe.each(VIEWS)('%s', (view) => {
  test.each([0, 19, 20, 21, 46, 70, 500])('%i wait, and some come and leave', ONCE_MORE, async (count) => {
    const provider = await openWaitingRoom(count, view);
    if (count === 0) await provider.reads('There are no patients waiting at the moment.');
    let number = 0;
    // The blanks around both texts keep "Patient 1" from being found in "Patient 10". They also
    // keep an unfinished view from passing: it gives two blanks, which are found only if nobody
    // waits.
    for (const part of [0, 0.5, 1]) {
      await jump(provider, part);
      const visits = waiting();
      const middle = visits[Math.floor(visits.length / 2)];
      // Of 19 people the places 0, 9 and 18 leave and two join, so 18 remain and place 18 is
      // undefined in the next rounds. With a count of 0, the first round removes nobody.
      leave(visits[0], middle, visits[count - 1]);
      join(`Late ${++number}`);
      // With the time of the one who left the middle, the newcomer belongs there and not at the
      // end.
      join(`Late ${++number}`, middle?.submitted_at);
      // Wherever the list stands, it shows a part of the right order.
      await expect
        .poll(async () => ` ${names().join(' ')} `.includes(` ${(await readDrawn(provider)).join(' ')} `))
        .toBe(true);
    }
    await expect.poll(() => readWhole(provider)).toEqual(names());
  });

  test('a page that fails is asked for by "Try again", and as the end comes into sight again', async () => {
    await application.control('crowd', { count: 70 });
    const provider = await enter(application, 'provider', { device: view });
    // The first page must be there before the fault begins, so that it is a later page that fails.
    await provider.reads('Patient 5');
    await application.control('faults', { path: '/visits/search', status: 503 });
    await expect
      .poll(async () => {
        // Jumps at each try, because the end has to come into sight for the next page to be asked
        // for.
        await jump(provider, 1);
        return provider.control('reloadItems').isVisible();
      })
      .toBe(true);
    // The fault is still on, so this press asks in vain. After it is cleared, scrolling alone must
    // bring the rest, without a second press.
    const before = await application.countRequests('/visits/search');
    await provider.press('reloadItems');
    await expect.poll(() => application.countRequests('/visits/search')).toBeGreaterThan(before);
    await application.clearFaults();
    await expect.poll(() => readWhole(provider)).toEqual(names());
    await provider.seesNoMore('reloadItems');
  });

  test('a start that failed is made good by "Try again", with its counts', async () => {
    // Set before signing in, so that the very first search fails.
    await application.control('faults', { path: '/visits/search', status: 503 });
    const provider = await enter(application, 'provider', { device: view });
    await provider.finds('reloadItems');
    await application.clearFaults();
    await provider.press('reloadItems');
    await expect.poll(() => readDrawn(provider)).toEqual(names());
    await provider.reads('Waiting room (2)');
    await provider.seesNoMore('toast');
  });

  test('under a filter on their status, patients come and go with it', async () => {
    const provider = await openWaitingRoom(2, view);
    const [george, sofia] = waiting();
    await provider.press('filtersButton');
    await provider.press(provider.page.getByRole('checkbox', { name: 'Ready' }));
    await expect.poll(() => readDrawn(provider)).toEqual(['George Tanaka']);
    // Goes through the page's own call to the service, with the values handed over as arguments,
    // since the function runs in the browser.
    const change = (visit: Visit | undefined, patient_status: string) =>
      provider.page.evaluate(
        ([visitID, status]) => app.rarezeAPI('updateVisit', { visitID, patch: { patient_status: status } }),
        [visit!.id, patient_status] as const,
      );
    await change(sofia, 'ready');
    await expect.poll(() => readDrawn(provider)).toEqual(['George Tanaka', 'Sofia Reyes']);
    await change(george, 'arrived');
    await expect.poll(() => readDrawn(provider)).toEqual(['Sofia Reyes']);
  });

  test('most leave, and the others are still there', async () => {
    const provider = await openWaitingRoom(32, view);
    // Reading the whole list left it at its end. From the top, the seven who remain must show
    // without any scrolling.
    await jump(provider, 0);
    leave(...waiting().slice(0, 25));
    await expect.poll(() => readDrawn(provider)).toEqual(names());
    expect(names()).toHaveLength(7);
  });
});

test('a search whose clearing fails leaves nobody of the former one, and is tried again', async () => {
  application.answerHealthQuestions('Elena Marsh');
  const patient = await enter(application, 'patient');
  await beginRequest(patient);
  await choosePatient(patient, 'Elena Marsh');
  await chooseVisitType(patient, 'General visit');
  const rows = patient.all(/^rowClick\d+$/);
  await patient.finds(/^seeNow/);
  // Counted before the search, as the measure for the full list at the end.
  const all = await rows.count();
  await patient.type('providerSearch', 'osei');
  await expect.poll(() => rows.count()).toBe(1);
  await application.control('faults', { path: 'visit_type_memberships', status: 503 });
  await patient.type('providerSearch', '');
  // `count()` does not wait, so the failure must be visible before the rows are counted.
  await patient.finds('reloadItems');
  expect(await rows.count()).toBe(0);
  await application.clearFaults();
  await patient.press('reloadItems');
  await expect.poll(() => rows.count()).toBe(all);
});

/** Nothing of the text, or of what the field holds, is cut off. */
const isWhole = (shown: Locator) =>
  shown.evaluate((element) => {
    // The text's own element may be inline and have no size to compare, so the nearest block or
    // field is measured. Content that does not fit makes the scroll size larger than the client
    // size.
    const box = element.closest('div, input, textarea')!;
    return box.scrollWidth <= box.clientWidth && box.scrollHeight <= box.clientHeight;
  });

test('what differs only in its last words can be told apart, also where there is little room', async () => {
  const { addresses, practices } = application.world;
  const name = 'María del Carmen Villanueva Gutiérrez';
  const question = 'How often were you bothered by feeling down or hopeless?';
  // This is the record itself and not a copy, so the new label is what the service hands out.
  const [asked] = practices.get(12)!['chart_questions'] as { label: string }[];
  asked!.label = question;
  const george = application.user('George Tanaka');
  Object.assign(george, { full_name: name, full_name_with_prefix: name });
  // A new address is added instead of changing the first one, which others may share. The id is
  // emptied so that the copy does not keep the old one.
  george.address_id = addresses.add({
    ...addresses.all()[0]!,
    id: undefined,
    line1: '1450 Washington Avenue',
    line2: 'Building C, Apartment 12',
  }).id;

  const provider = await enter(application, 'provider', { device: 'desktop' });
  await provider.press(provider.text(name));
  await provider.press('patientProfileSideBarTab');
  await provider.press('personalInfo');
  const address = provider.field('Street Address');
  // Measured only once the field holds the last words; an empty field would fit in any case.
  await expect.poll(() => address.inputValue()).toMatch(/ 12$/);
  expect(await isWhole(address)).toBe(true);

  await provider.press('chartSideBarTab');
  await provider.sees(question);
  expect(await isWhole(provider.page.getByText(question))).toBe(true);

  await provider.press('appointmentsTab');
  await provider.paste('scheduleAppointmentPatient', 'Villa');
  const found = provider.control('selectPatientOption0').getByText(name);
  await found.waitFor();
  expect(await isWhole(found)).toBe(true);
});
