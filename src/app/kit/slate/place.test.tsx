/*
 * Checks what late work can still do once parts of the screen are gone, and how a session takes in
 * new values. A bare `Worker` inside a `Slate` plays the part that began the work; `finish` makes
 * its calls after the tree has changed, and the store shows what was kept.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { componentFactory, type Handler } from '@/framework';
import { showInApplication } from '../for-tests';
import { Slate } from './slate';

let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

const Worker = componentFactory(
  'Worker',
  ({ Parent }) => class Worker extends Parent<{ onDone?: Handler }> {},
);
type Worker = InstanceType<typeof Worker>;

/** What a late answer sets off: it moves the person on, changes whom they work with, and calls back. */
async function finish(worker: Worker) {
  // The elements are evaluated from left to right, so the move is settled before the session is
  // entered, and the callback comes last. 'nobody' is the answer when no callback is reached.
  const answers = [
    await worker.navigateTo({ flow: 'visitHistory' }),
    await worker.enterSession({ currentlySelectedPatientID: 5 }),
    worker.callProvidedCallback('onDone', [], 'nobody'),
  ];
  return answers;
}

// Without the worker only its callback is lost, since the page still carries the rest. Without the
// page the move gives undefined, the session refuses with false and the patient stays null.
it.each([
  { gone: 'nothing', answers: ['moved', true, 'told'], patient: 5 },
  { gone: 'the part of the page', answers: ['moved', true, 'nobody'], patient: 5 },
  { gone: 'the page', answers: [undefined, false, 'nobody'], patient: null },
])('with $gone gone, work that ends late answers $answers', async ({ gone, answers, patient }) => {
  let worker!: Worker;
  const part = (
    <Worker
      key="part"
      ref={(component) => {
        if (component) worker = component;
      }}
      onDone={() => 'told'}
    />
  );
  shown = await showInApplication(<Slate>{part}</Slate>);
  Object.assign(worker, { getNavigationService: () => ({ navigateTo: vi.fn(async () => 'moved') }) });
  // Fetched while the worker is still shown, so the last check doesn't depend on a component that
  // is gone.
  const store = worker.getStore()!;
  // An empty `Slate` takes away the worker alone; null takes away the page with it.
  if (gone !== 'nothing') await shown.show(gone === 'the page' ? null : <Slate />);
  expect(await finish(worker)).toEqual(answers);
  expect(store.getState().data.session.currentlySelectedPatientID).toBe(patient);
});

it('null empties a part of what the person works with', async () => {
  let page!: Slate;
  shown = await showInApplication(
    <Slate
      ref={(component) => {
        if (component) page = component;
      }}
    />,
  );
  const session = () => page.getStore()!.getState().data.session;
  // The visit as it is before anything is entered. Null has to lead back to it, while the visit's
  // ID beside it stays 7.
  const untouched = session().visit;
  await page.enterSession({
    currentlySelectedVisitID: 7,
    visit: { visitID: 7, requires_cosign: true, prescription: { listState: 'sending' } },
  });
  expect(session().visit).toMatchObject({ visitID: 7, prescription: { listState: 'sending' } });
  await page.enterSession({ visit: null });
  expect(session()).toMatchObject({ currentlySelectedVisitID: 7, visit: untouched });
});
