/*
 * Checks the side menu against a small route table in which pages declare their own menu items.
 * `signIn` prepares the store and the navigation service for a given user and flow and then shows
 * the menu, so each test calls it before looking for anything. The tests cover which items appear
 * and in what order, where an item leads, the question before signing out, and when the practice
 * is named or can be switched.
 */
import { act } from 'react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { pass, press, showInApplication } from '@/app/kit/for-tests';
import type { RouteDeclaration, SideMenuArguments } from '@/navigation';
import type { User } from '@/store';
import { standIn } from '@/utils/for-tests';
import { SideMenuContent } from './side-menu-content';

let shown: Awaited<ReturnType<typeof showInApplication>>;
const navigateTo = vi.fn();
const onClose = vi.fn();
const logout = vi.fn();

/**
 * Keyed by page name, so that several routes can be spread into one flow's table.
 */
const route = (flow: string, page: string, declaration: RouteDeclaration) => ({
  [page]: { flow, page, ...declaration },
});
/**
 * Covers the forms a declaration takes here: a plain object, a function of the menu's arguments,
 * and `false` for a page without an item. The title comes from the route or, as for the practice
 * details, from the item itself.
 */
const ROUTES = {
  account: {
    ...route('account', 'SettingsPage', {
      title: { term: 'settings' },
      // Gives `false` during enrollment, which leaves the item out; otherwise the order depends on
      // the role, 80 for a patient and 70 for others.
      sideMenuItem: ({ isPatient, isFlow }: SideMenuArguments) =>
        !isFlow(/enrollment/) && { order: isPatient ? 80 : 70, icon: 'fal-fa-cog' },
    }),
    ...route('account', 'PharmacySearchPage', {
      title: 'Pharmacy',
      sideMenuItem: { order: 60, icon: 'fal-fa-house-medical' },
    }),
    ...route('account', 'PracticeInfoPage', {
      sideMenuItem: { order: 60, icon: 'fal-fa-building', title: { term: 'practice_details' } },
    }),
    ...route('account', 'HiddenPage', { title: 'Hidden', sideMenuItem: false }),
  },
  debug: route('debug', 'DebugPage', {
    title: 'Debug',
    sideMenuItem: ({ resolve }: SideMenuArguments) =>
      Boolean(resolve('ui.debugEnabled')) && { order: 999, icon: 'fal-fa-heartbeat' },
  }),
};

async function signIn(user: Partial<User>, { flow = 'patientHome', debug = false } = {}) {
  const { actions, dispatch, multiDispatchUpdate } = shown.store;
  await act(async () => {
    // The flow is given to the store here and to the navigation service below, so that both agree
    // whichever one the menu asks.
    dispatch(actions.updateUICurrentRoute({ flow }));
    dispatch(actions.updateUIDebugEnabled(debug));
    await multiDispatchUpdate({
      data: {
        practices: [{ id: 7, name: 'Harbor' }],
        users: [
          { id: 1, email: 'a@example.test', full_name: 'Ada King', primary_practice_id: 7, ...user } as User,
        ],
        session: { masterUserID: 1, currentUserID: 1, currentPracticeID: 7 },
      },
    });
  });
  shown.app.getNavigationService = () =>
    standIn({ navigateTo, getRoutes: () => ROUTES, getCurrentFlow: () => flow });
  // Shown last, so the first drawing already finds the user, the flow and the routes.
  await shown.show(<SideMenuContent onClose={onClose} />);
}
const getItems = () =>
  [...shown.page.querySelectorAll('[role=menuitem]')].map(({ textContent }) =>
    textContent!.replace(/[\uE000-\uF8FF]/g, ''),
  );
const has = (id: string) => Boolean(shown.page.querySelector(`[data-testid=${id}]`));

beforeEach(async () => {
  for (const spy of [navigateTo, onClose, logout]) spy.mockReset();
  shown = await showInApplication();
  Object.assign(shown.app, { logout });
});
afterEach(async () => {
  // Takes back the `mainApp` global that some tests set, so it doesn't reach the tests after them.
  vi.unstubAllGlobals();
  await shown.close();
});

it('lists what the pages declare, in their order, with the way out last', async () => {
  await signIn({ role: 'patient' }, { debug: true });
  // Orders 60, 60, 80 and 999 come out in that sequence, and Logout follows even the highest. In
  // the second round Settings is gone because of the enrollment flow, and Debug because the flag
  // is off.
  expect(getItems()).toEqual(['Pharmacy', 'Practice Details', 'Settings', 'Debug', 'Logout']);
  await signIn({ role: 'patient' }, { flow: 'enrollment' });
  expect(getItems()).toEqual(['Pharmacy', 'Practice Details', 'Logout']);
});

describe('an item', () => {
  it('closes the menu and leads to its page', async () => {
    await signIn({ role: 'patient' });
    await press('Settings');
    expect(onClose).toHaveBeenCalled();
    expect(navigateTo).toHaveBeenCalledWith({ flow: 'account', page: 'SettingsPage' });
  });

  // Having no `pages` setting gives the same result as listing the page. Only a list without the
  // page, here an empty one, keeps the navigation inside this application.
  it.each([
    ['the web UI', undefined, 1],
    ['the web UI', ['PharmacySearchPage'], 1],
    ['its own page', [], 0],
  ])('leads to %s when the configuration lists %o', async (_, pages, handOvers) => {
    const switchToNuv = vi.fn();
    vi.stubGlobal('mainApp', { switchToNuv });
    shown.app.getConfigManager = () => ({ getConfig: () => (pages ? { webUI: { pages } } : {}) });
    await signIn({ role: 'patient' });
    await press('Pharmacy');
    expect(switchToNuv).toHaveBeenCalledTimes(handOvers);
    if (handOvers) expect(switchToNuv.mock.calls[0]![0]).toBe('patient/my_account/pharmacy');
    // Exactly one of the two ways is taken: one hand-over means no navigation, and none means one.
    expect(navigateTo).toHaveBeenCalledTimes(1 - handOvers);
  });

  it('signs out only after a question', async () => {
    await signIn({ role: 'patient' });
    await press('Logout');
    expect(logout).not.toHaveBeenCalled();
    // What comes up under a double press doesn't take its second half.
    await pass(450);
    await press(document.querySelector('[data-testid=confirmModalConfirm]')!);
    expect(logout).toHaveBeenCalledTimes(1);
  });
});

// The columns are: named, switch offered, user, and flow where it isn't `patientHome`. A patient
// needs a second practice to be offered a switch, and enrollment withholds it even then. The
// advocate with two practices sees neither entry.
it.each<[boolean, boolean, Partial<User>, string?]>([
  [true, false, { role: 'patient', practice_ids: [7] }],
  [true, true, { role: 'patient', practice_ids: [7, 8] }],
  [true, false, { role: 'patient', practice_ids: [7, 8] }, 'enrollment'],
  [false, false, { role: 'advocate', practice_ids: [7, 8] }],
])('names the practice: %s, offers another: %s, for %o', async (isNamed, isOffered, user, flow) => {
  await signIn(user, { flow });
  expect([has('sideMenuPractice'), has('switchPractice')]).toEqual([isNamed, isOffered]);
});
