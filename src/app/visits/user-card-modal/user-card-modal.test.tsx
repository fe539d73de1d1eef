/*
 * Shows the modal in a test application and checks whose card it holds for different viewers and
 * props, and that it closes only once. `open` fills the store, pushes the modal and returns the
 * names found in the dialog, so each case compares a list of names.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { findByText, pass, showInApplication } from '@/app/kit/for-tests';
import type { User } from '@/store';
import { UserCardModal, type UserCardModalProps } from './user-card-modal';

const person = (id: number, role: string, full_name: string): User => ({
  id,
  email: `${id}@example.test`,
  role,
  full_name,
});
const PROVIDER = person(1, 'physician', 'Dr. Hart');
const PATIENT = person(2, 'patient', 'Sam Wong');
const OTHER = person(3, 'patient', 'Noah Wong');

/**
 * Set by `open` and closed after each test, so every test here has to call `open`.
 */
let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

/**
 * Without a `viewer` nobody is signed in. With `hasVisit` false there is neither a provider nor a
 * patient to fall back on.
 */
async function open(props: UserCardModalProps, viewer?: User, hasVisit = true) {
  shown = await showInApplication();
  const { app, store } = shown;
  const { actions, dispatch } = store;
  await act(async () => {
    dispatch(actions.updateUsers([PROVIDER, PATIENT]));
    dispatch(actions.updateSessionCurrentUserID(viewer?.id ?? null));
    if (hasVisit) {
      // Person 1 becomes the provider of visit 9 and person 2 its patient.
      dispatch(actions.updateVisits({ id: 9, preferred_physician_id: 1 }));
      dispatch(actions.updateSessionVisit({ visitID: 9, patientID: 2 }));
    }
    app.pushModal(<UserCardModal message="The visit starts" {...props} />);
  });
  await pass();
  const texts = document.querySelector('[role=dialog]')!.textContent!;
  // The names come in this fixed order, wherever they stand in the dialog. The message contains
  // none of them, and a second card would show up as an extra name.
  return [PROVIDER, PATIENT, OTHER].map(({ full_name }) => full_name!).filter((name) => texts.includes(name));
}

it.each<[string, UserCardModalProps, User | undefined, string[]]>([
  ['the patient to the provider', {}, PROVIDER, ['Sam Wong']],
  ['the provider to the patient', {}, PATIENT, ['Dr. Hart']],
  ['the provider to an attendee', { attendee: true }, PROVIDER, ['Dr. Hart']],
  ['the provider when asked for', { patientUserCard: true }, PROVIDER, ['Dr. Hart']],
  ['the provider to nobody in particular', {}, undefined, ['Dr. Hart']],
  ['whoever is given', { user: OTHER }, PROVIDER, ['Noah Wong']],
])('shows %s', async (_, props, viewer, expected) => {
  expect(await open(props, viewer)).toEqual(expected);
});

it('has a message without a card, and closes once', async () => {
  const onClose = vi.fn(async (_: object) => {});
  expect(await open({ onClose }, PROVIDER, false)).toEqual([]);
  findByText('The visit starts');
  const button = findByText('Got it');
  // Two clicks in a row, with no pause between them for the modal to go away.
  await act(async () => {
    button.click();
    button.click();
  });
  await pass();
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(onClose).toHaveBeenCalledWith(expect.objectContaining({ result: 1 }));
});
