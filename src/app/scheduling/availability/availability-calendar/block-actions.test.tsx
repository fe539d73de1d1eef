/*
 * Runs the calendar against faked routes to check two things: that a change is not written over
 * what a colleague has done meanwhile, and which blocks are shown when a practice has appointments
 * turned off. Each test signs a provider in, sets the routes before showing the calendar, waits
 * for the load and closes its world at the end.
 */
import moment from 'moment';
import { act, createRef } from 'react';
import { expect, test } from 'vitest';
import type { ScheduleBlock } from '@/api';
import { pass } from '@/app/kit/for-tests';
import { PROVIDER, refuse, signIn } from '@/app/visits/for-tests';
import { AvailabilityCalendar } from './availability-calendar';

/**
 * Repeats from a Tuesday, so 2031-05-13 in the cases below is its second occurrence.
 */
const SERIES: ScheduleBlock = {
  id: 3,
  date: '2031-05-06',
  begin_datetime: '2031-05-06T09:00:00+00:00',
  end_datetime: '2031-05-06T17:00:00+00:00',
  ...{ available: true, schedulable: true, repeat: true, exceptions: [] },
};

// The last column counts the writes. With nothing changed meanwhile, the update is sent once and
// refused. In the other cases the difference is noticed first and nothing is sent.
test.each([
  ['a refused change of what a time is for is told', {}, 'Logged-in user not authorized', 1],
  [
    'a day off that a colleague entered stays',
    { exceptions: ['2031-05-13'] },
    'Somebody has changed this time',
    0,
  ],
  [
    'a series that a colleague ended stays so',
    { extrapolated_end_at: '2031-05-20' },
    'Somebody has changed this time',
    0,
  ],
])('%s', async (_, meanwhile, told, writes) => {
  const world = await signIn(PROVIDER);
  let block = { ...SERIES, extrapolated_end_at: '2032-05-06T08:00:00Z' };
  // The route reads the variable at each call, so assigning `block` later changes what the next
  // load returns.
  world.routes['loadScheduledBlocks'] = () => ({ schedule_blocks: [block] });
  world.routes['updateScheduledBlock'] = () => refuse('forbidden');
  const calendar = createRef<InstanceType<typeof AvailabilityCalendar>>();
  await world.show(<AvailabilityCalendar ref={calendar} />);
  await pass();
  // Keeps the record as the calendar loaded it, while `block` moves on to the colleague's version.
  const shown = block;
  block = { ...block, ...meanwhile };
  await act(async () => calendar.current?.doUpdateBlock({ ...shown, available: false }));
  expect(world.said()).toEqual([expect.stringContaining(`error: ${told}`)]);
  expect(world.calls('updateScheduledBlock')).toHaveLength(writes);
  // Whatever the outcome, the calendar ends up with the record as the service has it, not with the
  // attempted change.
  expect(calendar.current?.state.scheduledBlocks).toEqual([block]);
  await world.close();
});

test.each([
  ['on-call hours that take appointments, too', { available: true, schedulable: true }, false],
  ['hours on call', { available: true, schedulable: false }, true],
])('a practice that has turned appointments off shows %s: %s', async (_, flags, isShown) => {
  const world = await signIn(PROVIDER);
  // The preference belongs to the practice, not to the user who is signed in.
  const preference = { owner_type: 'Practice', owner_id: 9, name: 'scheduling_enabled', value: false };
  await world.update({ preferences: [preference] });
  // Noon to one o'clock today, so that the block lies in the current week and well away from
  // midnight.
  const [begin_datetime, end_datetime] = [12, 13].map((hour) => moment().startOf('day').hour(hour).format());
  const block = {
    ...SERIES,
    repeat: false,
    date: moment().format('YYYY-MM-DD'),
    begin_datetime,
    end_datetime,
  };
  world.routes['loadScheduledBlocks'] = () => ({ schedule_blocks: [{ ...block, ...flags }] });
  await world.show(<AvailabilityCalendar />);
  await pass();
  // Index 0 is the first block that is drawn, so a missing element means that the single block was
  // held back.
  expect(Boolean(document.querySelector('[data-testid="availabilityCalendarTimeBlock-0"]'))).toBe(isShown);
  await world.close();
});
