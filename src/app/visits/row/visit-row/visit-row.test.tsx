/*
 * Checks the visit's row and its copy-link button by pressing captions as a user would, in a
 * signed-in test world whose routes answer for the service. The cases compare callbacks, service
 * calls, messages or stored records with what is expected. The world variable is shared: each test
 * fills it by signing in, and afterEach closes it, so no test may rely on records left by another.
 */
import { act, createRef } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { findByText, pass, press, type } from '@/app/kit/for-tests';
import { clipboard } from '@/platform';
import { createResolvable } from '@/utils';
import { countRowDrawings, PATIENT, PROVIDER, refuse, signIn, VISIT, type World } from '../../for-tests';
import { CopyVisitLinkButton } from '../copy-visit-link-button/copy-visit-link-button';
import { VisitRow } from './visit-row';

/**
 * An address of this shape counts as no address at all: starting a visit sends no notice to it,
 * and an invitation asks for another one.
 */
const UNREACHABLE = { email: 'noemail-1735407000@x.test' };

let world: World;
afterEach(async () => {
  // Real timers return first, so that closing the world does not depend on a faked clock.
  vi.useRealTimers();
  vi.restoreAllMocks();
  await world.close();
});

it('does nothing for a press that comes while an action runs', async () => {
  world = await signIn(PROVIDER);
  // Stays pending until it is resolved below, which keeps the first action running during the
  // other presses.
  const starting = createResolvable<void>();
  const host = { onStart: vi.fn(() => starting), onDecline: vi.fn(), onSelect: vi.fn() };
  await world.show(<VisitRow visit={VISIT} {...host} />);
  // The first press starts the action. The second Join, the Cancel and the press on the row itself
  // all arrive while it runs, hence the counts 1, 0, 0.
  for (const text of ['Join Visit', 'Join Visit', 'Cancel', 'Elena Marsh']) await press(text);
  expect(Object.values(host).map(({ mock }) => mock.calls.length)).toEqual([1, 0, 0]);
  // Settling the promise must free the row again; the next press proves it by selecting.
  starting.resolve();
  await pass();
  await press('Elena Marsh');
  expect(host.onSelect).toHaveBeenCalledOnce();
});

it('lets no provider start a visit whose patient has yet to come', async () => {
  world = await signIn(PROVIDER);
  const host = { onStart: vi.fn(), onSelect: vi.fn() };
  await world.show(<VisitRow visit={{ ...VISIT, state: 'impending' }} {...host} />);
  await press('Join Visit');
  // onSelect is checked as well, because a press on the disabled control must not fall through to
  // the row beneath it.
  expect([host.onStart.mock.calls, host.onSelect.mock.calls]).toEqual([[], []]);
  expect(document.querySelector('[aria-label="Join Visit"]')?.ariaDisabled).toBe('true');
});

it('counts the waiting time without drawing the row, and turns red after five minutes', async () => {
  world = await signIn(PROVIDER);
  // Timeouts and promises stay real, so drawing can proceed while the test moves the date and the
  // intervals by hand.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  // 299 seconds are 4 minutes and 59 seconds, shown as 4 min. Two seconds later it is 301, which
  // shows 5 min. and passes the limit for the colour.
  const visit = { ...VISIT, submitted_at: new Date(Date.now() - 299_000).toISOString() };
  const { Row, drawn } = countRowDrawings();
  await world.show(<Row visit={visit} showWaitingTime />);
  const green = getComputedStyle(findByText('4 min.')).color;
  await act(async () => vi.advanceTimersByTime(2000));
  expect(getComputedStyle(findByText('5 min.')).color).not.toBe(green);
  // A single entry means that the row was drawn once; the tick changed the time without it.
  expect(drawn).toEqual([10]);
  await world.show(null);
  // A timer left over here would go on running after its row is gone.
  expect(vi.getTimerCount()).toBe(0);
});

it('copies the link of the visit that it has now, and asks for each link once', async () => {
  world = await signIn(PROVIDER);
  const copy = vi.spyOn(clipboard, 'setText').mockResolvedValue();
  world.routes['getVisitShareableLink'] = ({ visitID }: { visitID: number }) => ({
    data: { visit_link: `link-${visitID}` },
  });
  // The visit changes under a button that stays in place. The repeated 10 must be copied again
  // without a second request, so three copies need two calls.
  for (const id of [10, 10, 11]) {
    await world.show(<CopyVisitLinkButton visit={{ ...VISIT, id }} />);
    await press('Copy visit link');
    await pass(80);
  }
  expect(copy.mock.calls.flat()).toEqual(['link-10', 'link-10', 'link-11']);
  expect(world.calls('getVisitShareableLink')).toHaveLength(2);
});

// The columns are the case's name, routes that replace the world's, the expected number of
// notices, the pattern of the message and changes to the patient. A refused start still counts as
// success if the visit fetched afterwards is impending; canceled or unscheduled means that it did
// not start.
it.each([
  ['nothing fails', {}, 1, /^success: .*was notified/],
  ['it is refused', { startVisit: refuse }, 0, /^error: The visit was not started/],
  [
    'only the answer is lost',
    { startVisit: refuse, getVisit: () => ({ visit: { ...VISIT, state: 'impending' } }) },
    1,
    /^success: .*was notified/,
  ],
  [
    'its patient has canceled it',
    { startVisit: refuse, getVisit: () => ({ visit: { ...VISIT, state: 'canceled' } }) },
    0,
    /^error: The visit was not started/,
  ],
  [
    'it is being booked anew',
    { startVisit: refuse, getVisit: () => ({ visit: { ...VISIT, state: 'unscheduled' } }) },
    0,
    /^error: The visit was not started/,
  ],
  ['the notice fails', { notifyAttendee: refuse }, 1, /^error: Successfully started.*not notified/],
  ['nothing can reach its patient', {}, 0, /^success: Successfully started the visit\.$/, UNREACHABLE],
  [
    'nothing can reach its patient’s parent',
    {},
    0,
    /^success: Successfully started the visit\.$/,
    { is_dependent: true, creator: { id: 3, ...UNREACHABLE } },
  ],
  ['its patient is known by name alone', {}, 1, /^success: .*was notified/, { email: '' }],
])('starting a scheduled visit when %s', async (_, routes, notices, toast, patient?: object) => {
  world = await signIn(PROVIDER);
  // Rows without a fifth column leave patient undefined, and spreading undefined adds nothing.
  await world.update({ users: [{ ...PATIENT, ...patient }] });
  Object.assign(world.routes, routes);
  await world.show(<VisitRow visit={{ ...VISIT, state: 'scheduled' }} />);
  await press('More');
  await press('Start Visit');
  await press(await vi.waitFor(() => findByText('Confirm')));
  // The array has one element, so a second message would fail the test too.
  await vi.waitFor(() => expect(world.said()).toEqual([expect.stringMatching(toast)]));
  // Counts the calls, not their success: the case whose notice is refused also expects 1.
  expect(world.calls('notifyAttendee')).toHaveLength(notices);
});

it.each([
  ['phone', '2075550199'],
  ['emailField', 'eve@x.test'],
])('a new invitation goes to the %s that is entered where none is on file', async (id, target) => {
  world = await signIn(PROVIDER);
  await world.update({ users: [{ ...PATIENT, ...UNREACHABLE }] });
  await world.show(<VisitRow visit={VISIT} />);
  await press('More');
  await press('Resend visit invitation');
  // The phone field is there from the start, while the email field appears after a press on
  // Invite.
  if (id === 'emailField') await press('Invite');
  const field = await vi.waitFor(() => document.querySelector<HTMLInputElement>(`[data-testid=${id}]`)!);
  // With nothing on file the field has to be open for typing.
  expect([field.disabled, field.readOnly]).toEqual([false, false]);
  await type(field, target);
  await press('Send invite');
  await vi.waitFor(() => expect(world.calls('inviteVisitAttendee')).toMatchObject([{ target }]));
});

it.each([
  ['Call', '2075550199'],
  ['Invite', 'rosa@x.test'],
  // The number that was entered with the child is the only one.
  ['Call', '2075550188', null],
])(
  'a new invitation for a child’s visit goes to the parent, by “%s” to %s',
  async (tab, target, phone_cell: string | null = '2075550199') => {
    world = await signIn(PROVIDER);
    // A default parameter replaces undefined but not null. The first two rows therefore get the
    // parent's number ending in 0199, while the last has a parent without one and falls back to
    // the child's, ending in 0188.
    const creator = { id: 3, email: 'rosa@x.test', phone_cell };
    const child = { ...PATIENT, email: 'rosa+leo@x.test', phone_cell: '2075550188', is_dependent: true };
    await world.update({ users: [{ ...child, creator }] });
    await world.show(<VisitRow visit={VISIT} />);
    await press('More');
    await press('Resend visit invitation');
    if (tab === 'Invite') await press(tab);
    await press('Send invite');
    await vi.waitFor(() => expect(world.calls('inviteVisitAttendee')).toMatchObject([{ target }]));
  },
);

it('leaves a visit that was given on with whom it has gone to, however late its notice is closed', async () => {
  world = await signIn(PROVIDER);
  const colleague = { ...PROVIDER, id: 5 };
  const row = createRef<InstanceType<typeof VisitRow>>();
  await world.show(<VisitRow ref={row} visit={VISIT} />);
  // Calls the handler directly with provider 5, as the choice in the modal is not what is tested
  // here.
  await act(() => row.current!.onAssignReassignProviderModal({ selectedProvider: colleague }));
  // Moves the visit on to provider 6 while the notice is still open. Closing it must not write 5
  // over that.
  await world.update({ visits: [{ id: VISIT.id, preferred_physician_id: 6 }] });
  await press('Okay');
  expect(world.getVisit()?.preferred_physician_id).toBe(6);
});
