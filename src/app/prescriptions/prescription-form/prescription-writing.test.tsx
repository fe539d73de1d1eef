/*
 * Checks that pressing save again after lost answers changes the order already entered instead of
 * creating another. A fake service keeps the orders it receives, and the mixin's create action is
 * called twice against it, once for each list in which the order may turn up.
 */
import { afterEach, expect, it } from 'vitest';
import { showWithService } from '@/app/people/for-tests';
import { componentFactory } from '@/framework';
import type { Prescription } from '@/store';
import { PrescriptionWriting } from './prescription-writing';

/**
 * The mixin needs a component to live in; an empty one lets the action be called without the form.
 */
const Writer = componentFactory('Writer', ({ Parent }) => class Writer extends Parent {}, {
  mixins: [PrescriptionWriting],
});

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

it.each([
  ['waits to be sent', 'savedPrescription'],
  ['was sent by a colleague', 'submittedPrescription'],
])(
  'enters no second order after one whose answers were lost, which %s by the next press',
  async (_, list) => {
    const orders: Prescription[] = [];
    let isAgain = false;
    shown = await showWithService({
      rarezeAPI: {
        createPrescription: async ({ prescription }: { prescription: { medicationName: string } }) => {
          const entered = { drug_name: prescription.medicationName, quantity: 20, instructions: 'Use' };
          // The order is stored before the throw, which is what a lost answer looks like to the
          // caller.
          orders.push({ id: orders.length + 1, visit_id: 10, ...entered });
          throw new Error('The connection was cut');
        },
        savePrescription: async () => {
          // Fails in the first round, so the change to an order found again is lost too and the
          // first press rejects.
          if (!isAgain) throw new Error('The connection was cut');
        },
        getPrescriptionsByVisitID: async () => {
          const none = { savedPrescription: [], submittedPrescription: [] };
          return {
            visit: { prescription: { ...none, [isAgain ? list : 'savedPrescription']: [...orders] } },
          };
        },
        getVisit: async () => ({}),
      },
    });
    let writer!: InstanceType<typeof Writer>;
    await shown.show(
      <Writer
        ref={(one) => {
          if (one) writer = one;
        }}
      />,
    );
    const order = { medicationName: 'Amoxicillin', dispense: '20', directionsToPatient: 'Use' };
    const enter = () =>
      writer.createPrescriptionAction({ visitID: 10, patientID: 5, practiceID: 3 }, order as never);
    await expect(enter()).rejects.toThrow();
    isAgain = true;
    await enter();
    // A second createPrescription call would have made this 2.
    expect(orders).toHaveLength(1);
  },
);
