/*
 * Renders the dialog with two patients of the same name and presses through a check-in that stays
 * unfinished. A late press on the second row must neither start another call nor move the
 * selection.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { press } from '@/app/kit/for-tests';
import { showWithService } from '@/app/people/for-tests';
import type { User } from '@/store';
import { DuplicatePatientModal } from './duplicate-patient-modal';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

it('while one of two namesakes is being checked in, the other cannot be chosen', async () => {
  shown = await showWithService({});
  // The emails differ because the shared name could not tell the rows apart when pressing by text.
  const namesakes = [1, 2].map((id): User => ({ id, full_name: 'Maria Hill', email: `${id}@x.test` }));
  // This promise never settles, which holds the check-in open while the second row is pressed.
  const checkIn = vi.fn(() => new Promise<void>(() => undefined));
  await shown.show(
    <DuplicatePatientModal duplicatePatients={namesakes} onDuplicatePatientSelect={checkIn} />,
  );
  for (const text of ['1@x.test', 'Check-In', '2@x.test']) await press(text);
  expect(checkIn.mock.calls).toMatchObject([[{ patient: { id: 1 } }]]);
  const rows = [...document.querySelectorAll('[role=radio]')];
  expect(rows.map((row) => row.getAttribute('aria-checked'))).toEqual(['true', 'false']);
});
