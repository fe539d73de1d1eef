import moment from 'moment';
import { expect, test } from 'vitest';
import { PROVIDER, signIn, VISIT } from '@/app/visits/for-tests';
import { EventCalendar } from './event-calendar';

test('a provider of two practices finds in each one’s calendar the appointments there', async () => {
  const scheduled = { ...VISIT, state: 'scheduled', scheduled_at: moment().startOf('day').format() };
  const world = await signIn(PROVIDER, 'desktop', [scheduled, { ...scheduled, id: 11, practice_id: 8 }]);
  await world.show(<EventCalendar />);
  const events = [...document.querySelectorAll('[data-testid^=event]')].map((event) =>
    event.getAttribute('data-testid'),
  );
  expect(events).toContain('event10');
  expect(events).not.toContain('event11');
  await world.close();
});
