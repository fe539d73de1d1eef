// Typing as a person does: what only a real browser shows of the fields.
import type { Locator, Page } from 'playwright-core';
import { beforeAll, expect, test } from 'vitest';
import { findChromium } from '../tools/chromium.mjs';
import { runApplication } from './fixture';
import { Person } from './person';

// Only the browser that people have fills in what it knows.
const application = await runApplication([], findChromium());
/**
 * One page serves all tests but the caption's, so what one of them types is still there for the
 * next.
 */
let page: Page;
let form: Locator;

beforeAll(async () => {
  ({ page } = await Person.open(application, 'patient', { path: '?gallery' }));
  form = page.getByTestId('gallery-Form');
});

/** The text with the caret in it. */
const read = (field: Locator) =>
  field.evaluate((input: HTMLInputElement) => {
    // Text and telephone fields have a caret position; for some other types, such as email,
    // browsers give null.
    const caret = input.selectionStart!;
    return `${input.value.slice(0, caret)}|${input.value.slice(caret)}`;
  });

test('the caret stays where somebody corrects a telephone number', async () => {
  const phone = form.getByLabel('Mobile phone');
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
    return read(phone);
  };
  await phone.tap();
  await page.keyboard.type('5551234');
  // The field shows "555-123-4". Four steps to the left pass the 4, the hyphen, the 3 and the 2.
  expect(await press('ArrowLeft', 'ArrowLeft', 'ArrowLeft', 'ArrowLeft')).toBe('555-1|23-4');
  // The digits are regrouped as 555-198-234, and the caret stays behind the 8, before the hyphen.
  expect(await press('9', '8')).toBe('555-198|-234');
  // Takes away 8, 9 and 1, and leaves 555-234 with the caret between the groups.
  expect(await press('Backspace', 'Backspace', 'Backspace')).toBe('555-|234');
  await press('Control+A');
  // A paste event made by a script inserts nothing by itself, so the value that follows comes from
  // the field's own handling: the country code, brackets and spaces go, and ten digits remain.
  await phone.evaluate((input) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text', '+1 (555) 123-4567');
    input.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  });
  expect(await read(phone)).toBe('555-123-4567|');
  // Another country's number is longer than the field usually takes.
  await press('Control+A');
  // Without its spaces it has 13 characters, one more than "555-123-4567".
  await page.keyboard.type('+52 55 1234 5678');
  expect(await read(phone)).toBe('+525512345678|');
});

test('a caption glides up from its place, and comes back to it', async () => {
  // The test turns the clock, so that a busy machine skips no frame.
  const person = await Person.open(application, 'patient', {
    path: '?gallery',
    // Installed before the page loads, and on a page of its own, so that time goes on as usual for
    // the other tests.
    prepare: ({ clock }) => clock.install(),
  });
  const { clock } = person.page;
  const own = person.page.getByTestId('gallery-Form');
  const caption = own.getByText('Last name', { exact: true });
  await caption.scrollIntoViewIfNeeded();
  // Measured after the scrolling, which would otherwise shift the box and spoil the comparison at
  // the end.
  const atRest = await caption.boundingBox();
  // The clock can only be moved forward, so it stops at a moment that is surely still ahead.
  await clock.pauseAt(Date.now() + 60_000);
  await own.getByLabel('Last name').focus();
  const places = [];
  // 25 steps of 20 ms cover half a second. The first place is taken before any time has passed.
  for (let frame = 0; frame < 25; frame++) {
    places.push((await caption.boundingBox())!);
    await clock.runFor(20);
  }
  expect(new Set(places.map(({ x }) => Math.round(x))).size).toBe(1);
  // A caption that jumped would have two heights; more than four show that it moves gradually.
  expect(new Set(places.map(({ y }) => y)).size).toBeGreaterThan(4);
  await clock.resume();
  await own.getByLabel('Last name').blur();
  await expect.poll(() => caption.boundingBox()).toEqual(atRest);
  await person.leave();
});

test('a password that shows is typed on where it was', async () => {
  const password = form.getByLabel('Create password');
  await password.tap();
  await page.keyboard.type('Abc');
  await form.getByText('Show').first().tap();
  await expect.poll(() => read(password)).toBe('Abc|');
  // Typed without another tap: the field must have the focus again, with the caret at the end.
  await page.keyboard.type('d');
  expect(await read(password)).toBe('Abcd|');
});

test('the browser fills in what it knows, and finds everything by its name', async () => {
  const session = await page.context().newCDPSession(page);
  await session.send('DOM.enable');
  await session.send('Autofill.enable');
  await form.getByLabel('First name').tap();
  // The order is fixed: querySelector needs the root's id from getDocument, and the trigger needs
  // the backend id that describeNode gives.
  const { root } = await session.send('DOM.getDocument');
  const { nodeId } = await session.send('DOM.querySelector', {
    nodeId: root.nodeId,
    selector: 'form [name=given-name]',
  });
  const { node } = await session.send('DOM.describeNode', { nodeId });
  const known = {
    NAME_FIRST: 'Amelia',
    NAME_LAST: 'Hart',
    EMAIL_ADDRESS: 'amelia@example.test',
    PHONE_HOME_WHOLE_NUMBER: '+15559876543',
    ADDRESS_HOME_COUNTRY: 'US',
  };
  // The first test left a foreign number here.
  await form.getByLabel('Mobile phone').fill('');
  const fields = Object.entries(known).map(([name, value]) => ({ name, value }));
  await session.send('Autofill.trigger', { fieldId: node.backendNodeId, address: { fields } });
  // Once the number has arrived as "555-987-6543", without its +1, the other fields are read
  // without waiting.
  await expect.poll(() => form.getByLabel('Mobile phone').inputValue()).toBe('555-987-6543');
  expect(await form.getByLabel('Last name').inputValue()).toBe('Hart');
  expect(await form.getByLabel('Email Address').inputValue()).toBe('amelia@example.test');
});

test('in a list on a phone arrows lead on, and Tab leads out', async () => {
  const state = page.getByTestId('location');
  const options = page.getByRole('option');
  await state.tap();
  await options.first().waitFor();
  const captions = await options.allTextContents();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('ArrowDown');
  const chosen = page.locator('[role=option]:focus');
  // The expected caption is looked up behind "Oregon" in the list as shown, so the test doesn't
  // depend on the name of the next state.
  expect(await chosen.textContent()).toBe(captions[captions.indexOf('Oregon') + 1]);
  await page.keyboard.press('Tab');
  await options.first().waitFor({ state: 'detached' });
});
