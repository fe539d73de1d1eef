/*
 * Checks how `sendPrescriptionAction` settles when the sending request itself fails. The service
 * is a stub that rejects each sending and lists the submitted orders of the case at hand.
 */
import { createRef } from 'react';
import { expect, it } from 'vitest';
import { showWithService } from '@/app/people/for-tests';
import { componentFactory } from '@/framework';
import { PrescriptionActions } from './prescription-actions';

/**
 * Draws nothing; it gives the mixin a component to live in, so the action can be called through a
 * reference.
 */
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
  // Orders 1 and 2 are sent in each case. With just 1 submitted, order 2 isn't found, so the
  // action must reject.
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
  // Turns a rejection into a plain value, so one `expect` serves both outcomes.
  const outcome = sending.then(
    () => true,
    () => false,
  );
  expect(await outcome).toBe(isSent);
  shown.close();
});
