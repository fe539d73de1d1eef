/*
 * Mounts the account buttons in a test application and checks which menu entries they offer and
 * what a press or a key leads to. Each test calls start first: it fills the store, puts a
 * recording mock in place of navigation and mounts the element. The small finders then read the
 * document by test ID, and the tests compare what they find with the navigation calls.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { pass, press, pressKey, showInApplication } from '@/app/kit/for-tests';
import type { User } from '@/store';
import { standIn } from '@/utils/for-tests';
import { PatientAccountTitleButton } from '../patient-account-title-button/patient-account-title-button';
import { UserProfileButton } from './user-profile-button';

let shown: Awaited<ReturnType<typeof showInApplication>>;
/**
 * Shared by the tests, so start resets it; otherwise the calls of one test would count in the
 * next.
 */
const navigateTo = vi.fn();
afterEach(() => shown.close());

/**
 * Users get ids from 1 in the order given, so the first is both the master and the current user.
 * Their own fields are spread last and win over these defaults. The store is filled before the
 * element is mounted.
 */
async function start(element: React.ReactElement, users: Partial<User>[], flow = 'account') {
  navigateTo.mockReset();
  shown = await showInApplication(undefined, { view: 'desktop' });
  shown.app.getNavigationService = () => standIn({ navigateTo, getCurrentFlow: () => flow });
  await act(async () => {
    await shown.store.multiDispatchUpdate({
      data: {
        users: users.map((user, index) => ({ id: index + 1, email: `${index}@example.test`, ...user })),
        session: { masterUserID: 1, currentUserID: 1 },
      },
    });
  });
  await shown.show(element);
}
/**
 * Reads the entries in document order, so the comparisons check their order as well as their
 * presence.
 */
const getItems = () =>
  [...document.querySelectorAll('[data-testid*="MenuItem"]')].map((item) => item.getAttribute('data-testid'));
const find = (id: string) => document.querySelector(`[data-testid=${id}]`)!;

const ACCOUNT = 'myAccountMenuItem';
const VISITS = ['upcomingVisitsMenuItem', 'visitHistoryMenuItem'];
const TEST = 'equipmentTestMenuItem';
const LAST = ['helpMenuItem', 'logoutMenuItem'];

// Each row holds a user, a flow and the entries expected. Enrollment leaves a patient only help
// and logout, while notSupported also keeps the equipment test, whose own pattern does not name
// that flow.
it.each<[Partial<User>, string, string[]]>([
  [{ role: 'physician' }, 'providerHome', [ACCOUNT, TEST, ...LAST]],
  [{ role: 'scheduler' }, 'providerHome', [ACCOUNT, ...LAST]],
  [{ role: 'patient' }, 'patientHome', [ACCOUNT, ...VISITS, TEST, ...LAST, 'requestVisitMenuItem']],
  [{ role: 'patient' }, 'enrollment', LAST],
  [{ role: 'patient' }, 'notSupported', [TEST, ...LAST]],
  [
    { role: 'physician', has_admin_role: true, can_analyze: true } as Partial<User>,
    'providerHome',
    [ACCOUNT, 'adminMenuItem', 'metrovanMenuItem', TEST, ...LAST],
  ],
])('offers %o in %s what belongs there', async (user, flow, items) => {
  await start(<UserProfileButton />, [user], flow);
  await press(find('userProfileButton'));
  expect(getItems()).toEqual(items);
});

it('begins a request by key, or by its button alone', async () => {
  await start(<UserProfileButton />, [{ role: 'patient' }]);
  await press(find('userProfileButton'));
  const item = find('requestVisitMenuItem');
  expect(item.closest('[aria-disabled=true]')).toBe(null);
  // This press lands on the entry, not on the button inside it, so nothing may start and the menu
  // stays open for the keys below.
  await press(item);
  expect(navigateTo).not.toHaveBeenCalled();
  // Seven entries show for this patient, so seven steps end at the last one, the request, which
  // its order of 190 puts there.
  for (const _ of getItems()) await pressKey('ArrowDown');
  await pressKey('Enter');
  await pass();
  expect(navigateTo.mock.calls).toEqual([[{ flow: 'requestVisit', reset: true }]]);
  expect(getItems()).toEqual([]);
});

it('chooses another member of the family, whose data all screens then show', async () => {
  // The creator's id of 1 ties each child to the first user, who is signed in.
  const child = (full_name: string) => ({
    role: 'patient',
    is_dependent: true,
    creator_user_id: 1,
    full_name,
  });
  await start(<PatientAccountTitleButton />, [
    { role: 'patient', is_dependent: false, full_name: 'Ada King' },
    child('Noah'),
    child('Lily'),
  ]);
  const open = () => press(find('patientAccountTitleButton'));
  const getTexts = () =>
    [...document.querySelectorAll('[data-testid^=patientMenuItem]')].map(({ textContent }) => textContent);
  expect(find('patientAccountTitleButton').textContent).toContain("Ada King's Account");
  await open();
  expect(getTexts()).toEqual(['NoahDependent', 'LilyDependent']);
  // Lily is the third user, with id 3, so the 2 in this test ID is not her user id.
  await press(find('patientMenuItem2'));
  await pass(400);
  expect(find('patientAccountTitleButton').textContent).toContain("Lily's Account");
  await open();
  // The list leaves out whoever is current: Lily is gone from it, and Ada is back as Self.
  expect(getTexts()).toEqual(['Ada KingSelf', 'NoahDependent']);
  await press(find('addDependent'));
  expect(navigateTo).toHaveBeenCalledWith({ flow: 'addDependentMyAccount' });
});
