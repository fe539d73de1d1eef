import { createRef } from 'react';
import { expect, it, vi } from 'vitest';
import { showWithService } from '@/app/people/for-tests';
import { componentFactory } from '@/framework';
import { PrescriptionActions } from './prescription-actions';

const Sender = componentFactory(
  'Sender',
  ({ Parent }) =>
    class Sender extends Parent {
      override render() {
        return null;
      }
    },
  { mixins: [PrescriptionActions] },
);

it.each([
  ['among the submitted: sent', [1, 2], true],
  ['not all submitted: unsent', [1], false],
  ['deleted meanwhile: unsent', [], false],
])('orders whose sending was not answered, and that are %s', async (_, submitted, isSent) => {
  const submittedPrescription = submitted.map((id) => ({ id }));
  const shown = await showWithService({
    rarezeAPI: {
      sendPrescription: () => Promise.reject(new Error('The connection was cut')),
      getPrescriptionsByVisitID: async () => ({ visit: { prescription: { submittedPrescription } } }),
    },
  });
  const sender = createRef<InstanceType<typeof Sender>>();
  await shown.show(<Sender ref={sender} />);
  const owner = { visitID: 1, patientID: 2, practiceID: 3 };
  const sending = sender.current!.sendPrescriptionAction(owner, [1, 2]);
  const outcome = sending.then(
    () => true,
    () => false,
  );
  expect(await outcome).toBe(isSent);
  shown.close();
});

it.each([
  [
    'the provider, who is with the next patient',
    9,
    [/^Noah Marsh: Amoxicillin.* Unknown prescriber$/, /^Noah Marsh: Ibuprofen.* Unknown prescriber$/],
  ],
  ['nobody who has signed in since', 8, []],
])('of orders that fail after they were taken, this hears %s', async (_, signedIn, told) => {
  const orders = [
    { id: 1, visit_id: 1, drug_name: 'Amoxicillin (oral)', strength: '500 mg' },
    { id: 2, visit_id: 1, drug_name: 'Ibuprofen (oral)', strength: '400 mg' },
  ];
  const answers = [{ is_sending: true }, { error_message: 'Unknown prescriber' }];
  const shown = await showWithService({
    rarezeAPI: {
      getPrescriptionsByVisitID: async () => {
        const answer = answers.shift();
        const submittedPrescription = orders.map((order) => ({ ...order, ...answer }));
        return { visit: { prescription: { submittedPrescription } } };
      },
    },
  });
  await shown.write({
    users: [{ id: 2, full_name: 'Noah Marsh' }, { id: 3 }],
    visits: [
      { id: 1, patient_id: 2 },
      { id: 5, patient_id: 3 },
    ],
    session: { masterUserID: 9, currentUserID: 9, currentlySelectedVisitID: 5, visit: { visitID: 5 } },
  });
  const sender = createRef<InstanceType<typeof Sender>>();
  await shown.show(<Sender ref={sender} />);
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const owner = { visitID: 1, patientID: 2, practiceID: 3 };
  const sending = orders.map((order) => ({ ...order, is_sending: true }));
  const following = sender.current!.followOrders(owner, [1, 2], sending);
  void shown.store.multiDispatchUpdate({ data: { session: { masterUserID: signedIn } } });
  await vi.runAllTimersAsync();
  await following;
  vi.useRealTimers();
  expect(shown.toasts).toEqual(
    told.map((message) => expect.objectContaining({ message: expect.stringMatching(message) })),
  );
  // A message takes the place of another one with its id.
  expect(new Set(shown.toasts.map(({ id }) => id)).size).toBe(told.length);
  shown.close();
});
