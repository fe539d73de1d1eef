/*
 * Mounts the waiting room panel in a simulated signed-in world and checks the captions of its
 * tabs. Each test sets what the `searchVisits` route answers, puts segments into the store, shows
 * the panel and then changes the store, as the panel is expected to count again by itself. The
 * captions are read from the text of the page, so the tests cover the way from the answer through
 * the state to what is drawn.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { pass } from '@/app/kit/for-tests';
import { PROVIDER, signIn, VISIT, type World } from '@/app/visits/for-tests';
import type { Visit } from '@/store';
import { ManagedWaitingRoomPanel } from './managed-waiting-room-panel';

const PLACE = { owner_type: 'Practice', owner_id: 9 };
const wait = (id: number, patient_status: string): Visit => ({
  ...VISIT,
  id,
  patient_status,
  current_segment_id: 32,
});

const SEGMENTS = [
  { ...PLACE, id: 31, name: 'Upcoming', collector: 'impending', order: 1 },
  { ...PLACE, id: 32, name: 'Waiting', collector: 'waiting', order: 2 },
];

let world: World;
afterEach(() => world.close());

/**
 * Looks again until the caption is there, because a count needs a request and a new render first;
 * `pass` gives that work a turn before each look.
 */
const reads = (caption: string) =>
  vi.waitFor(async () => {
    await pass();
    expect(document.body.textContent).toContain(caption);
  });

test('under a personal view, a tab that isn’t open counts who comes, gets ready and leaves', async () => {
  let waiting: Visit[] = [];
  world = await signIn(PROVIDER, 'phone', []);
  // A request with `all_segments` gets the visits and the count of them all, while any other gets
  // no visits and counts just those that are ready. One ready and one arrived visit thus give 2
  // and 1, which the caption shows as (1/2).
  world.routes['searchVisits'] = ({ filters }: { filters: { all_segments?: boolean } }) => {
    const isCount = filters.all_segments;
    const passing = waiting.filter(({ patient_status }) => isCount || patient_status === 'ready');
    return {
      data: { visits: isCount ? waiting : [] },
      meta: { segment_visit_counts: { 31: 0, 32: passing.length } },
    };
  };
  await world.update({
    visit_segments: SEGMENTS,
    personal_filter_views: [
      { id: 1, area: 'waiting_room', practice_id: 9, data: { patient_statuses: ['ready'] } },
    ],
    session: { selectedFilterViewID: 1 },
  });
  await world.show(<ManagedWaitingRoomPanel />);
  const [ready, arrived] = [wait(11, 'ready'), wait(12, 'arrived')];
  // `now` is what the service would count and `change` is what reaches the store. In the last row
  // just the arrived visit remains: the view passes 0 of 1.
  for (const [now, change, caption] of [
    [[ready, arrived], [ready, arrived], 'Waiting (1/2)'],
    [[ready, wait(12, 'ready')], [wait(12, 'ready')], 'Waiting (2)'],
    [[arrived], [arrived, { ...ready, state: 'canceled' }], 'Waiting (0/1)'],
  ] as const) {
    waiting = [...now];
    await world.update({ visits: [...change] });
    await reads(caption);
  }
});

test('after a switch of practice that failed, the patients of the former one are counted again', async () => {
  world = await signIn(PROVIDER, 'phone', []);
  const getPracticeID = () => world.store.selectors.getCurrentPracticeID(world.store.getState());
  world.routes['searchVisits'] = () => ({
    data: { visits: [] },
    meta: { segment_visit_counts: { 32: getPracticeID() === PLACE.owner_id ? 3 : 0 } },
  });
  await world.update({ visit_segments: SEGMENTS, practices: [{ id: 8, handle: 'south' }] });
  await world.show(<ManagedWaitingRoomPanel />);
  await reads('Waiting (3)');
  await world.update({ session: { currentPracticeID: 8 }, visits: [{ ...VISIT, practice_id: 8 }] });
  // Gives pending work a turn while practice 8 is current, when the route would answer 0 for
  // segment 32.
  await pass();
  await world.update({ session: { currentPracticeID: PLACE.owner_id } });
  await reads('Waiting (3)');
});
