/*
 * Checks which explanation the scheduling page gives when the provider has no open time. Each case
 * signs in a patient with an unscheduled visit, and fills the store with the provider, the visit
 * type and the session before the page shows, because the page asks for no times without them.
 */
import moment from 'moment';
import { expect, test } from 'vitest';
import { until } from '@/app/kit/for-tests';
import { Pages } from '@/app/pages';
import { PATIENT, PROVIDER, signIn, VISIT } from '@/app/visits/for-tests';
import type { ComponentClass } from '@/framework';

/**
 * The page is registered as ScheduleVisitPage. The key here also has the page type, visit-details,
 * in front.
 */
const ScheduleVisitPage = Pages['VisitDetailsScheduleVisitPage'] as ComponentClass;

/**
 * Counted from the present day, so the case holds whenever the test runs.
 */
const tomorrow = { appointmentid: 1, date: moment().add(1, 'day').format('MM/DD/YYYY'), starttime: '09:00' };

test.each([
  ['the service keeps', undefined, 'There are no open times in this month.'],
  [
    'an outside system keeps, which is open tomorrow',
    { offset: '+00:00', appointments: [tomorrow] },
    'This provider can only be booked for the same day.',
  ],
])(
  'a calendar that %s, and that has no time left, explains that',
  async (_, integration_schedulability, expected) => {
    const world = await signIn(PATIENT, 'phone', [{ ...VISIT, state: 'unscheduled', visit_type_id: 5 }]);
    world.routes['getProviderSchedule'] = () => [];
    await world.update({
      users: [{ ...PROVIDER, integration_schedulability }],
      visit_types: [{ id: 5, practice_id: 9, name: 'General visit' }],
      session: { visit: { visitID: VISIT.id } },
    });
    await world.show(<ScheduleVisitPage />);
    // The text depends on the answer to the schedule request, so it isn't there right after the
    // page shows.
    await until(() => world.page.textContent?.includes(expected));
    expect(world.page.textContent).toContain(expected);
    await world.close();
  },
);
