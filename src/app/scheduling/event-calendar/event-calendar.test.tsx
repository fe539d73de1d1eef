import moment from 'moment';
import { expect, test } from 'vitest';
import { until } from '@/app/kit/for-tests';
import { PROVIDER, signIn, VISIT } from '@/app/visits/for-tests';
import { EventCalendar } from './event-calendar';

test('a provider’s calendar has every appointment that the service lists, also one in another practice', async () => {
  const scheduled = { ...VISIT, state: 'scheduled', scheduled_at: moment().startOf('day').format() };
  const world = await signIn(PROVIDER, 'desktop', []);
  world.routes['getScheduledVisits'] = () => ({
    visits: [scheduled, { ...scheduled, id: 11, practice_id: 8 }],
  });
  await world.show(<EventCalendar />);
  const find = (id: number) => document.querySelector(`[data-testid=event${id}]`);
  await until(() => find(10));
  expect(find(11)).not.toBeNull();
  await world.close();
});
