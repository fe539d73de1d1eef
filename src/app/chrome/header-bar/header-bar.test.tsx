/*
 * Runs the header bar in a test application whose navigation service is replaced by two mocks.
 * `start` sets up the application and shows a first bar, and the tests then press its buttons or
 * show another bar in the same application. They cover going back, cancelling, the choice of
 * title, the name of the person whose data is shown, and the steps of a flow when answers come
 * late or fail.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { pass, press, showInApplication } from '@/app/kit/for-tests';
import type { RouteInfo } from '@/framework';
import type { FlowStep } from '@/navigation';
import { standIn } from '@/utils/for-tests';
import { HeaderBar, type HeaderBarProps } from './header-bar';

/**
 * Each test gets its own application from `start`, and the hook below closes it. A test that never
 * called `start` would fail there.
 */
let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

const navigateBack = vi.fn();
const getFlowSteps = vi.fn();

async function start(props: HeaderBarProps, view: 'phone' | 'desktop' = 'phone') {
  // The mocks are shared by all tests, so calls and behaviour left by the last one are cleared
  // first. Without further setup a flow has no steps.
  navigateBack.mockReset();
  getFlowSteps.mockReset().mockResolvedValue([]);
  shown = await showInApplication(undefined, { view });
  const navigation = { navigateBack, getFlowSteps, getCurrentFlow: () => 'account' };
  // Has to happen before the bar is shown, so that it meets the mocks from its first drawing on.
  shown.app.getNavigationService = () => standIn(navigation);
  await shown.show(<HeaderBar {...props} />);
}
const find = (id: string) => shown.page.querySelector(`[data-testid=${id}]`);
const getTitle = () => find('headerBarTitle')?.textContent;
const routeTo = (page: string, caption: string) =>
  ({ id: page, flow: 'enrollment', page, step: { caption } }) as RouteInfo;
const step = (caption: string): FlowStep => ({ key: caption, caption, number: 1, complete: false });

// Only `false`, given directly or by a promise, keeps the page. Other empty answers such as
// `undefined`, `null` and 0 still go back.
it.each<[number, unknown]>([
  [1, undefined],
  [1, null],
  [1, 0],
  [0, false],
  [0, Promise.resolve(false)],
])('goes back %i times when the page answers %o', async (times, answer) => {
  await start({ title: 'Settings', back: true, onBack: () => answer });
  await press(find('mobileNavBack')!);
  expect(navigateBack).toHaveBeenCalledTimes(times);
});

it('goes back one page for two hurried presses, and again once the page is there', async () => {
  await start({ title: 'Settings', back: true });
  let arrive = () => {};
  // Leaves the navigation pending until `arrive` is called, so the second press falls into the
  // time when the first is still under way.
  navigateBack.mockImplementation(() => new Promise<void>((resolve) => (arrive = resolve)));
  await press(find('mobileNavBack')!);
  await press(find('mobileNavBack')!);
  expect(navigateBack).toHaveBeenCalledTimes(1);
  // Ends the pending navigation. The next press must count again, which shows that the block is
  // lifted and not permanent.
  arrive();
  await pass();
  await press(find('mobileNavBack')!);
  expect(navigateBack).toHaveBeenCalledTimes(2);
});

it('cancels in place of going back', async () => {
  const onCancel = vi.fn();
  await start({ title: 'New visit', back: true, onCancel });
  // `back` is set as well, so this shows that the cancel button takes the place of the back button
  // and does not stand beside it.
  expect(find('mobileNavBack')).toBeNull();
  await press(find('mobileNavCancel')!);
  expect(onCancel).toHaveBeenCalledTimes(1);
  expect(navigateBack).not.toHaveBeenCalled();
});

// The caption of the route's step wins over the title only if the flow has a step with that
// caption. "About you" is in the flow and is shown, while "Somewhere else" is not and leaves
// "Profile". An empty title draws no title element at all.
it.each<[string | undefined, HeaderBarProps]>([
  ['Contact Support', { title: { term: 'contact_support' } }],
  ['About you', { title: 'Profile', routeInfo: routeTo('A', 'About you') }],
  ['Profile', { title: 'Profile', routeInfo: routeTo('A', 'Somewhere else') }],
  [undefined, { title: '', sideMenu: true }],
])('says %s', async (title, props) => {
  await start({});
  // Comes after `start`, which resets the mock to no steps. The new `key` below mounts a fresh
  // bar, so nothing is carried over from the first one.
  getFlowSteps.mockResolvedValue([step('About you')]);
  await shown.show(<HeaderBar key="other" {...props} />);
  expect(getTitle()).toBe(title);
});

// The name shows for a physician on pages about a patient, but not on the settings page, and not
// for an attendee.
it.each([
  ['physician', 'MedicationsPage', 'Elena Marsh'],
  ['physician', 'EditPrescriptionPage', 'Elena Marsh'],
  ['physician', 'SettingsPage', undefined],
  ['attendee', 'ChatPage', undefined],
])('tells a viewer (%s) on %s whose data it shows: %s', async (role, page, name) => {
  await start({});
  const users = [
    { id: 1, email: 'p@example.test', role },
    { id: 2, email: 'e@example.test', role: 'patient', full_name: 'Elena Marsh' },
  ];
  // User 1 is looking and user 2 is the one looked at, so a name taken from the wrong one would
  // not be Elena Marsh.
  const session = { currentUserID: 1, masterUserID: 1, selectedUserID: 2 };
  await act(() => shown.store.multiDispatchUpdate({ data: { users, session } }));
  await shown.show(<HeaderBar key="other" title="A" routeInfo={routeTo(page, 'A')} />);
  expect(find('pageSubject')?.textContent).toBe(name);
});

it('shows the steps of the newest route, whichever answer comes first', async () => {
  await start({ title: 'X' }, 'desktop');
  const answers: Record<string, (steps: FlowStep[]) => void> = {};
  // Keeps each answer open under its page's name, so the test decides the order in which they
  // arrive.
  getFlowSteps.mockImplementation(({ page }) => new Promise((resolve) => (answers[page] = resolve)));
  const show = (page: string) => shown.show(<HeaderBar routeInfo={routeTo(page, page)} />);
  await show('A');
  await show('B');
  answers.B!([step('Second flow')]);
  // The answer for the older route comes last. It must be dropped, or it would replace the steps
  // of the page now shown.
  answers.A!([step('First flow')]);
  await pass();
  expect(shown.page.textContent).toContain('Second flow');
  expect(shown.page.textContent).not.toContain('First flow');
  // When the steps of a route cannot be found, the bar keeps the last ones it had, here those of
  // page B.
  getFlowSteps.mockRejectedValue(new Error('Cyclic page flow detected for page: C'));
  await show('C');
  expect(shown.page.textContent).toContain('Second flow');
});
