// @vitest-environment jsdom
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { addPendingUnloadTask, platformForTests, removePendingUnloadTask } from '@/platform';
import { createResolvable } from '@/utils';
import { type Core, mountCore } from '../for-tests';

let core: Core;

const PRACTICES = [
  { id: 7, handle: 'north', name: 'North' },
  { id: 8, handle: 'south', name: 'South' },
  { id: 9, handle: 'west', name: 'West' },
];
/**
 * Both belong to 7 and 8 but not to 9, which makes the third practice the one where they are new.
 */
const PARENT = { id: 2, email: 'a@x.test', role: 'patient', practice_ids: [7, 8], primary_practice_id: 7 };
const CHILD = { id: 3, email: 'c@x.test', role: 'patient', practice_ids: [7, 8], primary_practice_id: 7 };

/** The practice that the service has noted for the person. */
let noted: number;

beforeAll(async () => {
  platformForTests.use();
  core = await mountCore();
});
afterAll(() => core.unmount());

beforeEach(async () => {
  core.restore();
  noted = 7;
  const { store } = core.app;
  const user = () => ({ ...PARENT, primary_practice_id: noted });
  Object.assign(core.answers, {
    getPractice: ({ practiceID, practiceHandle }: { practiceID?: number; practiceHandle?: string }) => {
      const practice = PRACTICES.find(({ id, handle }) => id === practiceID || handle === practiceHandle);
      if (!practice) throw new Error('Not found');
      return { practice, data: { practices: [practice] } };
    },
    updateUser: ({ userData }: { userData: { last_practice_id: number } }) => {
      noted = userData.last_practice_id;
    },
    getUser: () => ({ current_user: user(), data: { users: [user(), CHILD] } }),
    getPracticesBulk: () => ({ data: { practices: PRACTICES.slice(0, 2) } }),
  });
  await store.dispatch(store.actions.resetData());
});

const where = () => ({
  session: core.app.store.selectors.getCurrentPracticeID(core.app.store.getState()),
  header: core.app.API.rarezeAPI.getDefaultHeader('Practice-Id'),
});

async function signIn() {
  // Takes the answer as it stands now: a test that wants another account must replace `getUser`
  // before it calls this.
  core.answers['createSession'] = core.answers['getUser']!;
  await core.app.login({ email: 'a@x.test', password: 'secret' }, { navigate: false });
}

test('from the switch on, everything is for the new practice, for a child too', async () => {
  await signIn();
  const gate = createResolvable();
  const { updateUser } = core.answers;
  // The gate stops the switch while the service is being told, when the practice has been loaded
  // and is being set. That `where` gives 8 before the gate opens shows that neither store nor
  // header waits for the service's note.
  core.answers['updateUser'] = async (props: never) => {
    await gate;
    return updateUser!(props);
  };
  const switching = core.app.changePractice(PRACTICES[1]);
  await expect.poll(where).toEqual({ session: 8, header: '8' });
  // A change of the store while the service is being told must not bring the old one back.
  await core.write({ users: [{ id: 2, first_name: 'Rosa' }] });
  expect(where()).toEqual({ session: 8, header: '8' });
  gate.resolve();
  await switching;
  await core.write({ session: { currentUserID: 3 } });
  expect(where()).toEqual({ session: 8, header: '8' });
});

test('a child stays chosen in a practice that is theirs, and makes way for the parent in another', async () => {
  const child = { ...CHILD, is_dependent: true, practice_ids: [7] };
  core.answers['getUser'] = () => ({ current_user: PARENT, data: { users: [PARENT, child] } });
  await signIn();
  const getPerson = () => core.app.store.getState().data.session.currentUserID;
  await core.write({ session: { currentUserID: child.id } });
  // The child has only practice 7, so going to 8 puts the parent back as the current person.
  await core.app.changePractice(PRACTICES[1]);
  expect([getPerson(), where().session]).toEqual([PARENT.id, 8]);
  // Their own practice shows, but the parent's is still the other one.
  await core.write({ session: { currentUserID: child.id } });
  expect(where().session).toBe(7);
  // The selector already gives 7 for the child while the session still holds 8. `_isChosenShown`
  // is false then, so this call isn't taken for done and does switch; without that the parent
  // would still be in 8 at the end.
  await core.app.changePractice(PRACTICES[0]);
  expect(getPerson()).toBe(child.id);
  await core.write({ session: { currentUserID: PARENT.id } });
  expect(where()).toEqual({ session: 7, header: '7' });
});

test('a switch that the service refuses leaves everything with the old practice', async () => {
  await signIn();
  core.answers['updateUser'] = () => {
    throw new Error('No answer');
  };
  // Setting practice 8 had begun before the refusal came; the catch branch writes 7 back to the
  // store, and the header follows from there, hence the poll.
  expect(await core.app.changePractice(PRACTICES[1])).toBe('failed');
  await expect.poll(where).toEqual({ session: 7, header: '7' });
});

test('whoever has left the visit for which the practice was to change stays where they are', async () => {
  await signIn();
  // `hasLeft` is asked once `getPractice` has answered and before anything is set, so even the
  // service's note stays at 7.
  expect(await core.app.changePractice(PRACTICES[1], { hasLeft: () => true })).toBe('unwanted');
  expect([where(), noted]).toEqual([{ session: 7, header: '7' }, 7]);
});

test('whoever enters a call while the practice is being changed stays there, and in the practice of their visit', async () => {
  await signIn();
  const isInCall = vi.spyOn(core.app, 'isInCall').mockReturnValue(false);
  const { updateUser } = core.answers;
  // The call begins while the service is told, when the new practice is already being set, so a
  // change has to be taken back here, unlike in the test above where none was made.
  core.answers['updateUser'] = (props: never) => {
    isInCall.mockReturnValue(true);
    return updateUser!(props);
  };
  expect(await core.app.changePractice(PRACTICES[1])).toBe('unwanted');
  await expect.poll(where).toEqual({ session: 7, header: '7' });
  isInCall.mockRestore();
});

test.each([
  ['still has no answer', () => new Promise(() => {}), 'done', 8],
  ['has failed', () => Promise.reject(new Error('The vault is closed')), 'failed', 7],
])('a switch while the last save %s', async (_, onBeforeUnload, outcome, practice) => {
  await signIn();
  const work = Object.assign(createResolvable(), { onBeforeUnload });
  addPendingUnloadTask(work);
  vi.useFakeTimers();
  const switching = core.app.changePractice(PRACTICES[1]);
  // A save that never settles must be given up within these 10 seconds, after which the switch
  // goes on; one that fails ends the switch and leaves 7.
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect([await switching, where().session]).toEqual([outcome, practice]);
  // The register of pending tasks outlives the test, so a later switch would meet this one too.
  removePendingUnloadTask(work);
});

test('of a switch that a sign-out overtakes nobody hears any more', async () => {
  await signIn();
  const gate = createResolvable();
  core.answers['updateUser'] = () => gate;
  const switching = core.app.changePractice(PRACTICES[1]);
  await expect.poll(where).toEqual({ session: 8, header: '8' });
  await core.app.logout({ navigate: false });
  gate.resolve();
  // Without options a switch shows a toast, so the empty list below shows that its outcome was
  // dropped: the user is no longer the one it began with.
  expect(await switching).toBe('unwanted');
  expect(core.app.getToasts()).toEqual([]);
});

test.each([
  ['south', 8, 8],
  // The practice isn't stored as the patient's before they agree to its terms.
  ['west, where they are new,', 9, 7],
])('a link into the practice %s leads there, also before the sign-in', async (name, practice, isNoted) => {
  const link = `rareze://navigate?flow=auth&practice=${name.split(',')[0]}`;
  await signIn();
  await core.app.handleIntentURI(link);
  await expect.poll(where).toEqual({ session: practice, header: String(practice) });
  expect(noted).toBe(isNoted);
  // Back to the start for the second half, where the same link is followed before the sign-in and
  // must still decide the practice after it.
  noted = 7;
  await core.app.logout({ navigate: false });
  await core.app.handleIntentURI(link);
  await signIn();
  await expect.poll(where).toEqual({ session: practice, header: String(practice) });
});

// No practice has the handle `none`, so its reading throws. `west` can be read, but a physician
// who does not belong to it is turned away before it is set; the page is opened in both cases.
test.each([
  ['can’t be read', 'patient', 'none'],
  ['employs others', 'physician', 'west'],
])('a link whose practice %s says so, and leads to its page', async (_, role, handle) => {
  await signIn();
  await core.write({ users: [{ id: 2, role }] });
  core.navigateTo.mockClear();
  await core.app.handleIntentURI(`rareze://navigate?flow=auth&practice=${handle}`);
  expect(core.app.getToasts().at(-1)?._originalItem.message).toBe(
    `Error attempting to set practice to: ${handle}`,
  );
  expect(core.navigateTo).toHaveBeenCalledWith(expect.objectContaining({ flow: 'auth' }));
  expect(where()).toEqual({ session: 7, header: '7' });
});
