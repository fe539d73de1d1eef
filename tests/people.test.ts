// Picking a person by touch, mouse and keyboard, in the gallery.
import { expect, test } from 'vitest';
import { runFreshApplication } from './fixture';
import { Person, VIEWS, type View } from './person';

const application = await runFreshApplication();

/**
 * Only the page is taken from the Person, and the tests drive it directly. Both helpers give
 * locators that look at the page anew at each use, so a row can be named before its list is open.
 */
async function openPickers(device: View) {
  const { page } = await Person.open(application, 'patient', { path: '?gallery', device });
  return {
    page,
    field: (name: string) => page.getByTestId('gallery-Pickers').getByRole('textbox', { name, exact: true }),
    row: (name: string) => page.getByRole('menuitem').filter({ hasText: name }),
  };
}

test.each(VIEWS)('a held press and the keyboard both choose, in the %s view', async (view) => {
  const { page, field, row } = await openPickers(view);
  await field('Provider').click();
  // The button stays down for 300 ms. A list that closed as soon as the field lost the focus would
  // be gone before the release.
  await row('Ben Abbott').click({ delay: 300 });
  await expect.poll(() => field('Provider').inputValue()).toBe('Ben Abbott');

  await field('Patient').fill('eze');
  await row('Ada Eze').waitFor();
  // Keys sent before the rows have come would find nothing to move to, hence the wait above. The
  // second ArrowDown leads to the second match, Ben Eze, after Ada Eze.
  for (const key of ['ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  await expect.poll(() => field('Patient').inputValue()).toBe('Ben Eze');
});

test('on a phone a list comes into sight, pages, and takes a tap', async () => {
  const { page, field, row } = await openPickers('phone');
  // With the field at the lower edge of the window, a list below it starts out of sight and has to
  // be brought in.
  await field('Provider').evaluate((input) => input.scrollIntoView({ block: 'end' }));
  await field('Provider').tap();
  const menu = page.getByTestId('gallery-Pickers').getByRole('menu');
  await row('Ada Abbott').waitFor();
  await expect
    .poll(() => menu.evaluate((list) => list.getBoundingClientRect().bottom - innerHeight))
    .toBeLessThan(1);
  await expect
    .poll(async () => {
      // A turn at the list's end moves the page instead, and the list away from under the mouse.
      await menu.hover();
      // Each attempt scrolls further, so the polling itself drives the list on until the page with
      // this row is loaded.
      await page.mouse.wheel(0, 600);
      return row('Hugo Eze').count();
    })
    .toBe(1);
  await row('Hugo Eze').tap();
  await expect.poll(() => field('Provider').inputValue()).toBe('Hugo Eze');
});

test('the form for a new patient stays in the list while its own fields are used', async () => {
  const { page, field } = await openPickers('desktop');
  await field('Patient').click();
  await page.getByTestId('createPatient').click({ delay: 300 });
  const firstName = page.getByRole('menu').getByTestId('firstName');
  await firstName.fill('Ada');
  await page.getByRole('menu').getByRole('combobox').click();
  await page.getByTestId('spanishOption').click();
  // The same test id that opened the form now sends it. The last name is still empty, so the form
  // has to complain and keep the first name.
  await page.getByTestId('createPatient').click();
  await page.getByText('Last Name required').waitFor();
  expect(await firstName.inputValue()).toBe('Ada');
});
