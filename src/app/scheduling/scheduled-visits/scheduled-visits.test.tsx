/*
 * Checks which actions a visit offers, given facts about it and its provider, and that the last of
 * them calls its callback once with that visit.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { pass, press, showInApplication } from '@/app/kit/for-tests';
import { ScheduledVisits } from './scheduled-visits';

// A provider without the cancelable flag still offers Cancel; it takes an explicit false to remove
// it.
test.each([
  [{}, {}, ['Cancel'], 'onCancel'],
  [
    {},
    { scheduled_visits_cancelable_for_patients: false, is_scheduling_available: true },
    ['Reschedule'],
    'onReschedule',
  ],
  [{ needs_patient_confirmation: true }, {}, ['Cancel', 'Confirm'], 'onReschedule'],
  [{ state: 'impending' }, {}, ['Join'], 'onJoin'],
] as const)('a visit %o of a provider %o offers %o', async (facts, provider, offered, callback) => {
  const visit = { id: 1, state: 'scheduled' as const, preferred_physician_id: 2, ...facts };
  const handlers = { onCancel: vi.fn(), onReschedule: vi.fn(), onJoin: vi.fn() };
  const { app, page, close } = await showInApplication(<ScheduledVisits visits={[visit]} {...handlers} />);
  const users = [
    { id: 2, role: 'physician', full_name: 'Amara Osei', email: 'osei@example.test', ...provider },
  ];
  // The provider comes after the first render, so the row has to follow from the change in the
  // store.
  await act(async () => void (await app.getStore()?.multiDispatchUpdate({ data: { users } })));
  await pass();

  // Matches come in page order, so this also holds Cancel before Confirm.
  expect(page.textContent?.match(/Cancel|Confirm|Reschedule|Join/g)).toEqual(offered);
  await press(offered.at(-1)!);
  expect(handlers[callback]).toHaveBeenCalledExactlyOnceWith(visit);
  await close();
});
