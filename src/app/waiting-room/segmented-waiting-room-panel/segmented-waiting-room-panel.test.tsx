import { createRef } from 'react';
import { expect, test, vi } from 'vitest';
import { pass } from '@/app/kit/for-tests';
import { PROVIDER, signIn, VISIT } from '@/app/visits/for-tests';
import type { Visit } from '@/store';
import { SegmentedWaitingRoomPanel } from './segmented-waiting-room-panel';

test('an appointment that is moved changes its place among the upcoming ones', async () => {
  const at = (id: number, scheduled_at: string) => ({
    ...VISIT,
    id,
    state: 'impending',
    current_segment_id: 31,
    scheduled_at,
  });
  let visits = [at(11, '2031-05-06T09:00Z'), at(12, '2031-05-06T10:00Z')];
  const world = await signIn(PROVIDER, 'phone', []);
  world.routes['searchVisits'] = () => ({ data: { visits }, meta: { total: 2, total_in_set: 2 } });
  const list = createRef<InstanceType<typeof SegmentedWaitingRoomPanel>>();
  const lists = (ids: number[]) =>
    vi.waitFor(async () => {
      await pass();
      expect(list.current?.getDataSourceFilteredItems().map((item) => (item as Visit).id)).toEqual(ids);
    });
  await world.show(<SegmentedWaitingRoomPanel ref={list} currentSegmentID={31} />);
  await lists([11, 12]);

  const moved = at(11, '2031-05-06T11:00Z');
  visits = [visits[1]!, moved];
  await world.update({ visits: [moved] });
  await lists([12, 11]);
  await world.close();
});
