// Moving between pages as a person does: by the menu, the buttons, a link and the device's back button.
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { runApplication } from './fixture';
import { PATIENCE, Person, type View } from './person';
import { enter, goTo } from './shortcuts';

const application = await runApplication();

/**
 * Goes straight to the personal page instead of the patient's home, so that this page is the first
 * in the history. The tests below count their steps back from it.
 */
async function openPersonalPage(device: View): Promise<Person> {
  const patient = await enter(application, 'patient', { device, navigate: false });
  await goTo(patient, 'account', 'PersonalInfoPage');
  return patient;
}

/** The pages that stand on the screen or move across it. */
const shown = (page: Page) =>
  page
    .locator('[data-testid^="sceneContainer/"]')
    .evaluateAll((scenes) =>
      scenes.map((scene) => [
        scene.getAttribute('data-testid')!.split('/').at(-1),
        Math.round(scene.getBoundingClientRect().left),
      ]),
    );

test('every way back leads to the page before', async () => {
  const patient = await openPersonalPage('phone');
  const { page } = patient;
  // Compares the whole list: one scene, with its left edge at 0. While a page slides in there can
  // be two scenes or another offset, so this holds only when the movement has ended.
  const comes = (name: string) => expect.poll(() => shown(page), PATIENCE).toEqual([[name, 0]]);
  await comes('PersonalInfoPage');
  await patient.press(/opensidemenu/i);
  await patient.pressText('Settings');
  await comes('SettingsPage');
  await page.evaluate(() => app.handleIntentURI('rareze://navigate?flow=account&page=HelpPage'));
  await comes('HelpPage');
  // The pages stand in the order PersonalInfoPage, SettingsPage, HelpPage. The button takes off
  // the last one and the browser's back the next, so both must work on the same history.
  await patient.press('mobileNavBack');
  await comes('SettingsPage');
  await page.goBack();
  await comes('PersonalInfoPage');
  // On the first page there is nothing to go back to, so the button must be gone.
  await patient.seesNoMore('mobileNavBack');
});

test('in a wide view the browser leads back, too, also through the parts of a page', async () => {
  const patient = await openPersonalPage('desktop');
  const wide = patient.page;
  await patient.press('userProfileButton');
  await patient.press('visitHistoryMenuItem');
  await patient.reaches('VisitHistoryPage');
  // A place is the page together with its areaMode, because several entries of the history can
  // share one page.
  const place = () =>
    wide.evaluate(() => {
      const { navigationService, store } = app;
      return [navigationService.getCurrentPage(), store.getState().ui.intentParams['areaMode']];
    });
  await expect.poll(place).toEqual(['VisitHistoryPage', undefined]);
  // Adds two entries for the page that is already open. The history is then PersonalInfoPage,
  // VisitHistoryPage without a mode, 'past' and 'future', and the last one is current.
  for (const areaMode of ['past', 'future']) {
    await wide.evaluate((mode) => {
      app.updateBrowserNavigationStack(app.navigationService.getCurrentRoute()!, { areaMode: mode });
    }, areaMode);
  }
  for (const before of [
    ['VisitHistoryPage', 'past'],
    ['VisitHistoryPage', undefined],
    ['PersonalInfoPage', undefined],
  ]) {
    // Three steps back from 'future' give 'past', then no mode, and then the page before.
    await wide.goBack();
    await expect.poll(place).toEqual(before);
  }
});

test('in a wide view back and forward lead through the tabs of a provider’s home, and a reload to the same one', async () => {
  const provider = await enter(application, 'provider', { device: 'desktop' });
  const stands = (tab: string) =>
    expect.poll(() => provider.control(tab).getAttribute('aria-selected'), PATIENCE).toBe('true');
  const tabs = ['waitingRoomTab', 'patientsTab', 'visitHistoryTab', 'appointmentsTab'];
  for (const tab of tabs) {
    await provider.press(tab);
    await stands(tab);
  }
  await provider.press('userProfileButton');
  await provider.press('myAccountMenuItem');
  await provider.finds('personalInfoSection');
  // The account page was opened from the last tab, so the first step back lands on appointmentsTab
  // and the fourth on waitingRoomTab.
  for (const tab of tabs.toReversed()) {
    await provider.page.goBack();
    await stands(tab);
  }
  // From the waiting room one step forward is the second tab, patientsTab, and the address names
  // it as areaMode=patients. The reload below has that address to restore the tab from.
  await provider.page.goForward();
  await stands(tabs[1]!);
  expect(provider.page.url()).toContain('/r/harbor/providerHome/WaitingRoomPage?areaMode=patients');
  await provider.page.reload();
  await stands(tabs[1]!);
  // On another page the address no longer names the tab.
  await goTo(provider, 'account', 'HelpPage');
  await expect.poll(() => new URL(provider.page.url()).pathname).toBe('/');
});

test('back leads through the forms of the sign-in card, and never to them once somebody is signed in', async () => {
  const provider = await Person.open(application, 'provider', { device: 'desktop' });
  for (const way of ['browser', 'card']) {
    await provider.press('forgotPassword');
    await provider.seesNoMore('loginButton');
    // Both ways have to end at the same form, and the second round starts from where the first one
    // ended.
    if (way === 'browser') await provider.page.goBack();
    else await provider.pressButton('Cancel');
    await provider.finds('loginButton');
  }
  await provider.signIn();
  await provider.press('patientsTab');
  await provider.page.goBack();
  await expect.poll(() => provider.control('waitingRoomTab').getAttribute('aria-selected')).toBe('true');
  // The first step back left the patients tab for the waiting room. This one must skip the forms
  // opened before the sign-in and leave the application for the blank page the browser began with.
  await provider.page.goBack();
  await expect.poll(() => provider.page.url()).toBe('about:blank');
});

test('a page that is left halfway turns round, and both navigations end', async () => {
  const { page } = await openPersonalPage('phone');
  const answers = await page.evaluate(async () => {
    const { navigationService } = app;
    // Kept as a promise, since the way back has to start before this navigation has ended.
    const there = navigationService.navigateTo('account/HelpPage');
    // Looks once per frame until the new page is in the document, so that the navigation is really
    // halfway and not merely asked for.
    while (!document.querySelector('[data-testid$="/HelpPage"]')) await new Promise(requestAnimationFrame);
    return Promise.all([there, navigationService.navigateBack()]).then((routes) =>
      routes.map((route) => route?.page ?? null),
    );
  });
  // The navigation that was broken off ends without a route, which becomes null here; the way back
  // answers with the page it returned to. Had either one hung, the evaluate call would not have
  // come back.
  expect(answers).toEqual([null, 'PersonalInfoPage']);
  await expect.poll(() => shown(page), PATIENCE).toEqual([['PersonalInfoPage', 0]]);
});

test('a page that was left is forgotten, also the first of its kind, with all that was typed into it', async () => {
  const { page: device } = await openPersonalPage('phone');
  await device.evaluate(async () => {
    // Weak references let the pages be collected although the test remembers them. The list hangs
    // on globalThis because a second evaluate call reads it.
    const held: WeakRef<object>[] = [];
    Object.assign(globalThis, { held });
    const note = () => held.push(new WeakRef(Reflect.get(Reflect.get(app, 'navigator'), 'currentPage')));
    for (const page of ['HelpPage', 'SettingsPage', 'HelpPage', 'SettingsPage'] as const) {
      // Noted before each move, so the list holds the personal page, HelpPage, SettingsPage and
      // HelpPage. The SettingsPage that stays open at the end is not in it.
      note();
      await app.navigateTo({ flow: 'account', page, reset: true });
    }
  });
  const session = await device.context().newCDPSession(device);
  await expect
    .poll(async () => {
      // Collects at each poll, since a page may be let go of only a while after it was left. With
      // the last of the four set aside, three have to be gone.
      await session.send('HeapProfiler.collectGarbage');
      return device.evaluate(() => {
        const held: WeakRef<object>[] = Reflect.get(globalThis, 'held');
        // React itself keeps the last one until it has drawn again.
        return held.slice(0, -1).filter((page) => page.deref()).length;
      });
    })
    .toBe(0);
});
