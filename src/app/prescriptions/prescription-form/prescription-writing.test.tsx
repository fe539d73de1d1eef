import { afterEach, expect, it } from 'vitest';
import { showWithService } from '@/app/people/for-tests';
import { componentFactory } from '@/framework';
import type { Prescription } from '@/store';
import { PrescriptionWriting } from './prescription-writing';

const Writer = componentFactory('Writer', ({ Parent }) => class Writer extends Parent {}, {
  mixins: [PrescriptionWriting],
});

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

it('enters no second order after one that was found behind a lost answer, and then refused its values', async () => {
  const orders: Prescription[] = [];
  const refusals = [new Error('Busy')];
  shown = await showWithService({
    rarezeAPI: {
      createPrescription: async ({ prescription }: { prescription: { medicationName: string } }) => {
        const entered = { drug_name: prescription.medicationName, quantity: 20, instructions: 'Use' };
        orders.push({ id: orders.length + 1, visit_id: 10, ...entered });
        throw new Error('The connection was cut');
      },
      savePrescription: async () => {
        const refusal = refusals.pop();
        if (refusal) throw refusal;
      },
      getPrescriptionsByVisitID: async () => ({
        visit: { prescription: { savedPrescription: [...orders], submittedPrescription: [] } },
      }),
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
  await enter();
  expect(orders).toHaveLength(1);
});
