// Choosing in the fields of the gallery: by finger on a phone, and by mouse and keyboard in the desktop view.
import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { runApplication } from './fixture';
import { Person } from './person';

/**
 * Started once, while the file loads, and shared by both groups.
 */
const application = await runApplication();
/**
 * Each group puts its own page here before its tests, and the helpers below read it when they are
 * called. They can therefore be used only inside tests, and the two groups can't run side by side.
 */
let page: Page;

const section = (title: string) => page.getByTestId(`gallery-${title}`);
/**
 * Names match by a part of them unless they are exact, so a short one such as 'Day' could find a
 * longer name too.
 */
const input = (within: Locator, name: string) => within.getByRole('textbox', { name, exact: true });
/**
 * Nothing is compared until a matcher is added and awaited. The value is then read again and again
 * until it fits, for fields that are filled a little later.
 */
const textOf = (field: Locator) => expect.poll(() => field.inputValue());

async function press(...keys: string[]) {
  for (const key of keys) await page.keyboard.press(key);
}

/** The data of the section's form. */
async function check(within: Locator) {
  // The filter makes the reading wait until data has been written. An earlier result would fit it
  // as well, so a section is checked only once on a page.
  await within.getByTestId('check').click();
  return JSON.parse(await within.getByTestId('checked').filter({ hasText: '{' }).innerText());
}

describe('on a phone', () => {
  beforeAll(async () => {
    ({ page } = await Person.open(application, 'patient', { path: '?gallery' }));
  });
  afterAll(() => page.close());

  test('selects open under their field, and a press on the button below an open one counts', async () => {
    const form = section('Selects and searches');
    await form.getByTestId('symptom').tap();
    await form.getByRole('option', { name: 'Fever' }).tap();
    await form.getByTestId('symptoms').tap();
    await form.getByRole('checkbox', { name: 'Nausea' }).tap();
    await form.getByRole('checkbox', { name: 'Cough' }).tap();
    // The list of symptoms is still open here. `check` presses the button below it, and the answer
    // proves that this press wasn't spent on closing the list.
    expect(await check(form)).toMatchObject({ symptom: 'fever', further_symptoms: ['nausea', 'cough'] });
    // No checkbox is left, so the same press has closed the list too.
    expect(await form.getByRole('checkbox').count()).toBe(0);
  });

  test('a suggestion shows above the keyboard, and a slow press chooses it', async () => {
    const form = section('Address');
    // What a keyboard leaves of the screen, with the field at its very edge.
    await page.setViewportSize({ width: 412, height: 500 });
    await form.getByTestId('addressLine1').evaluate((line) => line.scrollIntoView({ block: 'end' }));
    await form.getByTestId('addressLine1').pressSequentially('12 Main St');
    const suggestion = form.getByRole('option', { name: /Boston/ });
    // With 500 pixels of height, a top edge above 450 leaves at least 50 of them for the
    // suggestion. It is polled because the list may still be moving.
    await expect.poll(async () => (await suggestion.boundingBox())!.y).toBeLessThan(450);
    // A tenth of a second lies between press and release. A list that closed as soon as the field
    // lost its focus would be gone before the release, and nothing would be chosen.
    await suggestion.click({ delay: 100 });
    // The tests of this group share the page, so the next one needs the full height again.
    await page.setViewportSize({ width: 412, height: 915 });
    await textOf(form.getByTestId('city')).toBe('Boston');
    expect((await check(form)).address).toMatchObject({ line1: '12 Main St', state: 'MA', verified: true });
  });

  test('a date is typed, and a day and a time are picked, by keys too', async () => {
    const form = section('Dates and times');
    const born = input(form, 'Date of birth');
    await born.tap();
    // Backspace takes the 2 away and leaves '1'. The seven digits typed next make 12251980, which
    // the field shows as 12/25/1980, with slashes that nobody typed.
    await press('1', '2', 'Backspace');
    expect(await born.inputValue()).toBe('1');
    await page.keyboard.type('2251980');
    expect(await born.inputValue()).toBe('12/25/1980');

    await form.getByTestId('day').tap();
    await form.getByTestId('calendarNextMonth').tap();
    await form.getByTestId('calendarDay15').tap();
    // The month depends on the day of the run, so only the 15 is certain.
    await textOf(input(form, 'Day')).toMatch(/^\d\d\/15\/\d{4}$/);

    await press('Tab');
    // The test ID of a slot names the time zone, and a month that depends on today may lie in
    // winter or in summer time: either will do. The keys must wait until the slots are there.
    await form.getByTestId('timeSlot9:00 AM CST').or(form.getByTestId('timeSlot9:00 AM CDT')).waitFor();
    await press('ArrowDown', 'ArrowDown', 'Enter');
    await textOf(input(form, 'Time')).toBe('10:00 AM');
  });

  test('two fingers enlarge a picture', async () => {
    await section('Picture that enlarges').getByRole('button').tap();
    const picture = page.getByTestId('photoView').locator('> *');
    // A trial tap checks that the button could be tapped, without doing it. The fingers thus touch
    // a picture that has opened and come to rest.
    await page.getByTestId('zoomableImageModalClose').tap({ trial: true });
    // Playwright's own touchscreen only taps, so the two fingers are sent through the browser's
    // debugging protocol.
    const session = await page.context().newCDPSession(page);
    // The fingers lie to the left and right of x = 206, half the screen's width of 412. From 40 to
    // 120 they go from 166 and 246 to 86 and 326: 80 pixels apart become 240, three times as much.
    const fingers = (apart: number) => [-apart, apart].map((x, id) => ({ id, x: 206 + x, y: 400 }));
    await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: fingers(40) });
    await session.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: fingers(120) });
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    await expect.poll(async () => (await picture.boundingBox())!.width).toBeGreaterThan(1000);
    await page.getByTestId('zoomableImageModalClose').tap();
    await picture.waitFor({ state: 'detached' });
  });
});

describe('in the desktop view', () => {
  beforeAll(async () => {
    ({ page } = await Person.open(application, 'patient', { path: '?gallery', device: 'desktop' }));
  });

  /** A menu takes keys once it shows, and the next one can be found once it has faded. */
  async function inMenu(item: string | RegExp, ...keys: string[]) {
    // `item` only tells which menu is meant; what gets chosen is up to the keys. The last of them
    // has to close the menu, or the wait for its end runs out of time.
    const shown = page.getByRole('menu').getByText(item, { exact: true }).first();
    await shown.waitFor();
    await press(...keys);
    await shown.waitFor({ state: 'detached' });
  }

  test('the keyboard alone leads through selects and a search', async () => {
    const form = section('Selects and searches');
    await form.getByTestId('symptom').click();
    // The letter jumps to Headache, though the menu is recognized by Cough.
    await inMenu('Cough', 'h', 'Enter');
    await press('Tab');
    // Space ticks an entry and keeps the menu open, so two can be ticked. Tab closes it and goes
    // on to the next field, whose menu opens by itself: none of the following ones is clicked.
    await inMenu('Cough', 'ArrowDown', 'Space', 'ArrowDown', 'Space', 'Tab');
    await inMenu('Male', 'ArrowUp', 'Tab');
    // Tab alone goes on without a choice.
    await inMenu('English', 'Tab');
    await inMenu('Alabama', 'w', 'Tab');
    await page.keyboard.type('mexi');
    await inMenu('Mexico', 'ArrowDown', 'Enter');
    expect(await check(form)).toMatchObject({
      symptom: 'headache',
      further_symptoms: ['cough', 'fever'],
      gender: 'male',
      state: 'WA',
      travelled_to: { country: 'MX' },
    });
  });

  test('a slow press of the mouse chooses a suggestion, and so does Tab', async () => {
    const form = section('Address');
    await form.getByTestId('addressLine1').pressSequentially('12 Main St');
    await page.getByRole('menuitem', { name: /Miami/ }).click({ delay: 100 });
    await textOf(input(form, 'State')).toBe('Florida');
    // The old suggestions must be gone before the next address is typed, or they could be taken
    // for the new ones.
    await page.getByRole('menuitem', { name: /Miami/ }).waitFor({ state: 'detached' });
    await form.getByTestId('addressLine1').fill('9 Oak Ave');
    // The arrows go down to the second suggestion, and Tab chooses it as it leaves the field.
    await inMenu(/9 Oak Ave, Boston/, 'ArrowDown', 'ArrowDown', 'Tab');
    await textOf(input(form, 'State')).toBe('Massachusetts');
  });

  test('a day is picked with the arrows, and a range with the mouse', async () => {
    const form = section('Dates and times');
    await form.getByTestId('day').click();
    // The heading of a weekday shows that the calendar is open. The value is kept, to be compared
    // with what the button for today gives below.
    await inMenu('SUN', 'ArrowDown', 'Enter');
    const today = await input(form, 'Day').inputValue();
    expect(today).toMatch(/^\d\d\/\d\d\/\d{4}$/);
    await form.getByTestId('pastVisits').click();
    await page.getByTestId('today').click();
    // A range that begins and ends on the same day is shown as that one day.
    await textOf(input(form, 'Past visits')).toBe(today);
  });

  test('radio buttons take keys, and the knob of a slider follows the mouse to the end', async () => {
    const form = section('Answers');
    await form.getByRole('radio', { name: 'I feel better' }).click();
    // Moves on from the radio button just clicked and picks another, so the 'wait' expected below
    // can only come from the keys.
    await press('Tab', 'Space');
    const slider = form.getByRole('slider', { name: 'Pain' });
    await slider.hover();
    await page.mouse.down();
    // The mouse leaves the slider's own line on its way, and the knob must follow all the same.
    // One step back from the end then gives 9; a knob that had stopped short would give less.
    await page.mouse.move(1279, 10);
    await page.mouse.up();
    await press('ArrowLeft');
    expect(await check(form)).toMatchObject({ reason: 'wait', pain: 9 });
  });
});
