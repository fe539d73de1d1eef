// Moving between pages as a person does: by the menu, the buttons, a link and the device's back button.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Application } from '../src/shell';
import { TestApplication } from './application';

declare global {
  var app: Application;
}

let application: TestApplication;
let page: Page;

beforeAll(async () => {
  application = await TestApplication.start();
  page = await application.open();
  await page.waitForFunction(() => globalThis.app?.isAppReady() && globalThis.app.getState('currentRoute'));
  await page.evaluate(async () => {
    const { app } = globalThis;
    await app.login({ email: 'patient@example.test', password: 'Telehealth-1' }, { navigate: false });
    await app.navigateTo({ flow: 'account', page: 'PersonalInfoPage', reset: true });
  });
});
afterAll(() => application?.stop());

/** The pages that stand on the screen or move across it. */
const shown = () =>
  page
    .locator('[data-testid^="sceneContainer/"]')
    .evaluateAll((scenes) =>
      scenes.map((scene) => [
        scene.getAttribute('data-testid')!.split('/').at(-1),
        Math.round(scene.getBoundingClientRect().left),
      ]),
    );

test('every way back leads to the page before', async () => {
  const comes = (name: string) => expect.poll(shown).toEqual([[name, 0]]);
  await comes('PersonalInfoPage');
  await page.getByTestId(/opensidemenu/i).click();
  await page.getByText('Settings', { exact: true }).click();
  await comes('SettingsPage');
  await page.evaluate(() => globalThis.app.handleIntentURI('rareze://navigate?flow=account&page=HelpPage'));
  await comes('HelpPage');
  await page.getByTestId('mobileNavBack').click();
  await comes('SettingsPage');
  await page.goBack();
  await comes('PersonalInfoPage');
  expect(await page.getByTestId('mobileNavBack').count()).toBe(0);
});

test('a page that is left halfway turns round, and both navigations end', async () => {
  const answers = await page.evaluate(async () => {
    const { navigationService } = globalThis.app;
    const there = navigationService.navigateTo('account/HelpPage');
    await new Promise((resolve) => setTimeout(resolve, 150));
    return Promise.all([there, navigationService.navigateBack()]).then((routes) =>
      routes.map((route) => route?.page ?? null),
    );
  });
  expect(answers).toEqual([null, 'PersonalInfoPage']);
  await expect.poll(shown).toEqual([['PersonalInfoPage', 0]]);
});
