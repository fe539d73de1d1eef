// Moving between pages as a person does: by the menu, the buttons, a link and the device's back button.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Application } from '@/shell';
import { type OpenOptions, TestApplication } from './application';

declare global {
  var app: Application;
}

let application: TestApplication;
let page: Page;

beforeAll(async () => {
  application = await TestApplication.start();
  page = await enter();
});
afterAll(() => application?.stop());

/** Opens the application with a patient on their personal page. */
async function enter(options?: OpenOptions): Promise<Page> {
  const page = await application.open(options);
  await page.waitForFunction(() => globalThis.app?.isAppReady() && globalThis.app.getState('currentRoute'));
  await page.evaluate(async () => {
    const { app } = globalThis;
    await app.login({ email: 'patient@example.test', password: 'Telehealth-1' }, { navigate: false });
    await app.navigateTo({ flow: 'account', page: 'PersonalInfoPage', reset: true });
  });
  return page;
}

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

test('in a wide view the browser leads back, too, also through the parts of a page', async () => {
  const wide = await enter({ path: '?view=desktop', viewport: { width: 1280, height: 800 } });
  await wide.getByTestId('userProfileButton').click();
  await wide.getByTestId('visitHistoryMenuItem').click();
  const place = () =>
    wide.evaluate(() => {
      const { navigationService, store } = globalThis.app;
      return [navigationService.getCurrentPage(), store.getState().ui.intentParams['areaMode']];
    });
  await expect.poll(place).toEqual(['VisitHistoryPage', undefined]);
  for (const areaMode of ['past', 'future']) {
    await wide.evaluate((mode) => {
      const { app } = globalThis;
      app.updateBrowserNavigationStack(app.navigationService.getCurrentRoute()!, { areaMode: mode });
    }, areaMode);
  }
  for (const before of [
    ['VisitHistoryPage', 'past'],
    ['VisitHistoryPage', undefined],
    ['PersonalInfoPage', undefined],
  ]) {
    await wide.goBack();
    await expect.poll(place).toEqual(before);
  }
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
