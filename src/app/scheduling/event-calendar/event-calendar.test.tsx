/*
 * Checks which visits the calendar asks for and which it shows, with the service's answers
 * replaced or its requests recorded.
 */
import moment from 'moment';
import { expect, test, vi } from 'vitest';
import { press, until } from '@/app/kit/for-tests';
import { PROVIDER, signIn, VISIT } from '@/app/visits/for-tests';
import { EventCalendar } from './event-calendar';

test('a provider’s calendar has every appointment that the service lists, also one in another practice', async () => {
  // Today's date puts the visit into the span that the calendar shows first.
  const scheduled = { ...VISIT, state: 'scheduled', scheduled_at: moment().startOf('day').format() };
  const world = await signIn(PROVIDER, 'desktop', []);
  world.routes['getScheduledVisits'] = () => ({
    visits: [scheduled, { ...scheduled, id: 11, practice_id: 8 }],
  });
  await world.show(<EventCalendar />);
  // Visits are found by the test id that renderEvent gives them.
  const find = (id: number) => document.querySelector(`[data-testid=event${id}]`);
  await until(() => find(10));
  expect(find(11)).not.toBeNull();
  await world.close();
});

test('the month view asks for all days that it shows, also for those of the next month', async () => {
  // Just the date is faked, so timers and polling go on as usual.
  vi.useFakeTimers({ toFake: ['Date'], now: moment('2031-05-28T12:00').valueOf() });
  const world = await signIn(PROVIDER, 'desktop', []);
  await world.show(<EventCalendar />);
  await press(document.querySelector('[data-testid=calendarModeMonth]')!);
  // May 1, 2031 is a Thursday, so the first row starts on Sunday, April 27.
  await expect
    .poll(() => world.calls('getScheduledVisits').at(-1))
    .toMatchObject({ filters: { beginning: '04/27/2031', through: '05/31/2031' } });
  await press(document.querySelector('[data-testid=eventCalendarNext]')!);
  // June 30 is a Monday, and its row runs to Saturday, July 5.
  await expect
    .poll(() => world.calls('getScheduledVisits').at(-1))
    .toMatchObject({ filters: { beginning: '06/01/2031', through: '07/05/2031' } });
  await world.close();
  vi.useRealTimers();
});
