// Writing formatted texts: the editor runs in a page of its own, which only a real browser shows.
import type { Page } from 'playwright-core';
import { beforeAll, expect, test } from 'vitest';
import { runApplication } from './fixture';
import { Person } from './person';

const application = await runApplication();
let page: Page;

beforeAll(async () => {
  ({ page } = await Person.open(application, 'patient', { path: '?gallery' }));
});

test('a biography can be written once the editor has loaded, and is read as it was left', async () => {
  const section = page.getByTestId('gallery-Formatted texts');
  const text = page.getByTestId('htmlEditor').frameLocator('iframe').getByRole('textbox');
  const keep = async () => {
    await section.getByText('Keep it').click();
    return section.getByTestId('kept').innerText();
  };
  // The connection is down for the first attempt.
  await application.control('faults', { path: '/assets/tinymce', status: 503, times: 1 });
  await section.getByText('Write a biography').click();
  await section.getByText('does not answer').waitFor();
  expect(await keep()).toBe('Not ready yet');

  await text.getByText('families').click();
  await page.keyboard.press('Control+End');
  await page.keyboard.type(' Bye.');
  expect(await keep()).toMatch(/^<h1>Dr. Amelia Hart<\/h1>.*anything else\. Bye\.<\/p>$/s);

  // What it began with can't be undone.
  for (let press = 0; press < 5; press++) await text.press('Control+z');
  expect(await keep()).toMatch(/anything else\.<\/p>$/);

  const [opened] = await Promise.all([
    page.waitForEvent('popup'),
    text.getByText('sleep').click({ modifiers: ['Control'] }),
  ]);
  await opened.close();
  expect(await keep()).toContain('href="https://example.test/sleep"');
});
