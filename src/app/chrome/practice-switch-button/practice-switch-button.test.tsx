/*
 * Mounts the practice switch button in a test application and checks it through the page, the
 * store and four spies. `signIn` fills the store, which decides whether there is a menu at all;
 * `answer` shapes what the practice service returns. Some tests go through the toggle, others call
 * the component's methods through `button`, which the ref sets when the component mounts. The
 * spies are shared, so they are reset before each test.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { LoadRequest } from '@/app/kit';
import { pass, press, showInApplication } from '@/app/kit/for-tests';
import type { Practice, User } from '@/store';
import { standIn } from '@/utils/for-tests';
import { PracticeSwitchButton } from './practice-switch-button';

let shown: Awaited<ReturnType<typeof showInApplication>>;
let button: PracticeSwitchButton;
const getPracticesBulk = vi.fn();
const changePractice = vi.fn();
const pushToast = vi.fn();
const navigateTo = vi.fn();

/**
 * Ids count up from 100, so `answer('Ashford', 'Birch Bay')` gives practices 100 and 101, the ones
 * the tests put in `practice_ids`. `total` stays 3 however many names are given; `total_in_set`
 * follows the names.
 */
const answer = (...names: string[]) => ({
  data: { practices: names.map((name, index) => ({ id: 100 + index, name })) },
  meta: { total: 3, total_in_set: names.length },
});
const getToggle = () => shown.page.querySelector('[data-testid=practiceSwitchButton]');

/**
 * Practice 7 is always the current one here, so a `practice_ids` of `[7]` leaves nothing to switch
 * to. Wrapped in `act` so that the component has drawn the new state before the test looks at it.
 */
async function signIn(user: Partial<User>, practice: Partial<Practice> = {}) {
  await act(async () => {
    await shown.store.multiDispatchUpdate({
      data: {
        practices: [{ id: 7, name: 'Harbor', ...practice }],
        users: [{ id: 1, email: 'a@example.test', role: 'physician', ...user } as User],
        session: { masterUserID: 1, currentUserID: 1, currentPracticeID: 7 },
      },
    });
  });
}

beforeEach(async () => {
  // `mockReset` also drops the answers set by the test before, which is why the usual answer is
  // given again after it.
  for (const spy of [getPracticesBulk, changePractice, pushToast, navigateTo]) spy.mockReset();
  getPracticesBulk.mockResolvedValue(answer('Ashford', 'Birch Bay'));
  shown = await showInApplication(
    <PracticeSwitchButton
      ref={(component: PracticeSwitchButton | null) => {
        if (component) button = component;
      }}
    />,
    { view: 'desktop' },
  );
  // Put in place once the application exists and before the test signs anybody in, so the
  // component must look its services up when it needs them.
  Object.assign(shown.app, { changePractice, pushToast });
  shown.app.getAPI = () => standIn({ rarezeAPI: { getPracticesBulk } });
  shown.app.getNavigationService = () => standIn({ navigateTo, getCurrentFlow: () => 'providerHome' });
});
afterEach(async () => {
  await shown.close();
});

it('is a plain name for those who have no other practice, cut when it is long', async () => {
  // Forty characters still fit. Forty-one are cut to 37 plus three dots, which makes forty again.
  await signIn({ practice_ids: [7] }, { name: 'x'.repeat(40) });
  expect(getToggle()).toBeNull();
  expect(shown.page.textContent).toBe('x'.repeat(40));
  await signIn({ practice_ids: [7] }, { name: 'x'.repeat(41) });
  expect(shown.page.textContent).toBe(`${'x'.repeat(37)}...`);
});

it('asks the service for the other practices, and for what is searched once the typing rests', async () => {
  await signIn({ practice_ids: [7, 100, 101] });
  await press(getToggle()!);
  await pass(50);
  expect(getPracticesBulk).toHaveBeenCalledWith(
    expect.objectContaining({ practiceIDs: [100, 101], lite: true, offset: 0, limit: 20, name_search: '' }),
  );
  expect(document.body.textContent).toContain('Birch Bay');
  getPracticesBulk.mockResolvedValue(answer());
  // The first two texts are too short to start a search. 'bir ' has three letters once trimmed and
  // starts the delay, and 'birc' replaces it, so four changes lead to one request.
  for (const text of ['b', 'bi', 'bir ', 'birc']) button.onSearchTextChange(text);
  expect(getPracticesBulk).toHaveBeenCalledTimes(1);
  // Longer than the delay of 1000 ms, so the second request has gone out by now.
  await pass(1200);
  expect(getPracticesBulk).toHaveBeenCalledTimes(2);
  expect(getPracticesBulk).toHaveBeenLastCalledWith(expect.objectContaining({ name_search: 'birc' }));
  expect(document.body.textContent).toContain('No practices found.');
});

it('lists the first page of a search, and then the next ones', async () => {
  await signIn({ practice_ids: [7, 100, 101] });
  const load = (loadType: LoadRequest['loadType']) =>
    button.loadPractices({ loadType, onlyIDs: false, offset: 0, limit: 20 } as LoadRequest);
  const names = () => button.getMenuItems().map(({ caption }) => caption);
  await act(async () => void (await load('initial')));
  // Holds for one request. The 'load' after it gets the usual two practices again, which shows
  // that a refresh replaces the list and a further page is added to it.
  getPracticesBulk.mockResolvedValueOnce(answer('Newer'));
  await act(async () => void (await load('refresh')));
  expect(names()).toEqual(['Newer']);
  await act(async () => void (await load('load')));
  expect(names()).toEqual(['Newer', 'Ashford', 'Birch Bay']);
});

it.each([
  ['physician', { flow: 'providerHome', page: 'WaitingRoomPage', urlParams: { areaMode: 'waiting-room' } }],
  ['patient', { flow: 'patientHome' }],
])('lands whoever is a %s in the new practice at home there, with nobody selected', async (role, home) => {
  // Signs in with the opposite role first. The tested role arrives only while the practice is
  // being changed, so a landing page chosen from the earlier user would fail the test.
  await signIn({ role: role === 'patient' ? 'physician' : 'patient', practice_ids: [7, 100] });
  const { dispatch, actions, getState } = shown.store;
  // Gives the switch a selected patient to clear; without it the `null` checked below would prove
  // little.
  dispatch(actions.updateSessionCurrentlySelectedPatientID(55));
  changePractice.mockImplementation(async (_, __, done) => {
    await signIn({ role });
    done();
  });
  await act(() => button.switchPractice({ id: 100, name: 'Ashford' }));
  expect(getState().data.session.currentlySelectedPatientID).toBeNull();
  expect(navigateTo).toHaveBeenCalledWith({ ...home, reset: true, unasked: true });
  expect(pushToast).toHaveBeenCalledWith(expect.objectContaining({ type: 'success' }));
});

it('stays where it is when the practice could not be changed', async () => {
  await signIn({ practice_ids: [7, 100] });
  // The error comes through the callback and not as a rejection, since that is the path on which
  // `switchPractice` looks for it.
  changePractice.mockImplementation(async (_, __, done) => done(new Error('No answer')));
  await act(() => button.switchPractice({ id: 100, name: 'Ashford' }));
  expect(navigateTo).not.toHaveBeenCalled();
  expect(pushToast).toHaveBeenCalledWith(expect.objectContaining({ type: 'error' }));
});
