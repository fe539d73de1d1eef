/*
 * Mounts the details of a visit for a signed-in user and checks the text on the page. Each test
 * puts its records into the store before the fragment is shown, and closes its world at the end.
 */
import { expect, it, vi } from 'vitest';
import { createResolvable } from '@/utils';
import { PATIENT, PROVIDER, refuse, signIn, VISIT } from '../for-tests';
import { VisitInfoFragment } from './visit-info-fragment';

it('reads what the patient said also when the provider and the visit type have gone', async () => {
  // These ids stand for records that are gone. "General visit" is kept for a visit without a type
  // id, so it must not appear for one whose type is merely not found.
  const past = { ...VISIT, preferred_physician_id: 404, visit_type_id: 405 };
  const world = await signIn(PATIENT, 'phone', [past]);
  const reason = { name: 'reason', label: 'What brings you in today?', response: 'Ear ache' };
  await world.update({ phi: [{ id: 'document', vaultID: 'vault', document: { reason } }] });
  await world.show(<VisitInfoFragment visit={past} />);
  expect(world.page.textContent).toContain('What brings you in today?Ear ache');
  expect(world.page.textContent).not.toContain('General visit');
  await world.close();
});

it('doesn’t say that a patient gave no answer while the answers are read, nor when they can’t be', async () => {
  // Holds the reading open until the test resolves it, so the page can be checked both during the
  // wait and after the failure.
  const reading = createResolvable<void>();
  const world = await signIn(PROVIDER);
  // The visit type gives the question without an answer: drawn too early, it would read as
  // unanswered.
  const questions = { reasons: [{ name: 'reason', label: 'What brings you in today?' }] };
  await world.update({
    visit_types: [{ id: 5, active_intake_form: questions }],
    visits: [{ id: VISIT.id, visit_type_id: 5 }],
    phi: [{ id: 'document', vaultID: 'vault' }],
    session: { visit: { visitID: VISIT.id } },
  });
  Object.assign(world.app.getAPI()!.vozezaAPI, {
    phiDocumentNeedsLoading: () => true,
    getPHIDocument: () => reading.then(() => refuse()),
  });
  await world.show(<VisitInfoFragment />);
  expect(world.page.textContent).not.toContain('What brings you in today?');
  reading.resolve();
  await vi.waitFor(() => expect(world.page.textContent).toContain('We could not load this part'));
  expect(world.page.textContent).not.toContain('No response given');
  const reason = { name: 'reason', response: 'Ear ache' };
  // The document arrives through the store and without a press on retry: that alone must replace
  // the failure notice.
  await world.update({ phi: [{ id: 'document', vaultID: 'vault', document: { reason } }] });
  expect(world.page.textContent).toContain('What brings you in today?Ear ache');
  await world.close();
});

it('names the parent who canceled a child’s visit', async () => {
  const canceled = { state: 'canceled', finished_at: '2030-03-07T15:45:00Z', canceled_by: 99 };
  const world = await signIn(PROVIDER, 'desktop', [{ ...VISIT, ...canceled }]);
  // The parent comes only inside the child's record, so the name has to be found there.
  const creator = { id: 99, full_name: 'Grace Marsh' };
  await world.update({ users: [{ id: PATIENT.id, is_dependent: true, creator_user_id: 99, creator }] });
  await world.show(<VisitInfoFragment visit={{ ...VISIT, ...canceled }} />);
  expect(world.page.textContent).toContain('Grace Marsh');
  await world.close();
});
