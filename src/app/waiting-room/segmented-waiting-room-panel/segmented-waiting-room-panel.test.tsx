/*
 * Checks that the list of one segment follows changes that reach the store by other ways than its
 * own loading: a new appointment time, and a visit given to someone else during a request. The
 * route answers from the shared `visits`, so a test changes what the service knows by assigning
 * that variable.
 */
import { createRef } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pass } from '@/app/kit/for-tests';
import { PROVIDER, signIn, VISIT, type World } from '@/app/visits/for-tests';
import { dateAnswer, nextMoment, type Visit } from '@/store';
import { createResolvable } from '@/utils';
import { SegmentedWaitingRoomPanel } from './segmented-waiting-room-panel';

const at = (id: number, scheduled_at: string): Visit => ({
  ...VISIT,
  id,
  state: 'impending',
  current_segment_id: 31,
  scheduled_at,
});

let world: World;
/** Whom the service lists. */
let visits: Visit[];
const list = createRef<InstanceType<typeof SegmentedWaitingRoomPanel>>();
/**
 * Reads `visits` when it is called, so that a later request sees what a test has assigned
 * meanwhile.
 */
const answer = () => ({ data: { visits }, meta: { total: visits.length, total_in_set: visits.length } });
const show = () => world.show(<SegmentedWaitingRoomPanel ref={list} currentSegmentID={31} />);
/**
 * Tries again until the ids match in exactly this order, as loading and redrawing take several
 * turns.
 */
const lists = (ids: number[]) =>
  vi.waitFor(async () => {
    await pass();
    expect(list.current?.getDataSourceFilteredItems().map((item) => (item as Visit).id)).toEqual(ids);
  });

beforeEach(async () => {
  visits = [at(11, '2031-05-06T09:00Z'), at(12, '2031-05-06T10:00Z')];
  world = await signIn(PROVIDER, 'phone', []);
  world.routes['searchVisits'] = answer;
});
afterEach(() => world.close());

test('an appointment that is moved changes its place among the upcoming ones', async () => {
  await show();
  await lists([11, 12]);
  const moved = at(11, '2031-05-06T11:00Z');
  visits = [visits[1]!, moved];
  await world.update({ visits: [moved] });
  await lists([12, 11]);
});

test('a visit that is given to a colleague while the list is on its way leaves it', async () => {
  const line = createResolvable<void>();
  world.routes['searchVisits'] = async () => {
    // Taken before the wait, so that the answer carries the moment of the question and not that of
    // its late arrival.
    const asked = nextMoment();
    // Built before the wait as well; assigning `visits` later doesn't change this answer.
    const listed = answer();
    await line;
    dateAnswer(listed, asked);
    return listed;
  };
  await show();
  visits = visits.slice(1);
  const { dispatch, actions } = world.store;
  await dispatch(actions.updateVisits([{ id: 11, preferred_physician_id: 5, vtime: 1 }], 'ifKnown'));
  line.resolve();
  await lists([12]);
});
