import { APIError, type ChangedPrescription, type PrescriptionInput, writeOnce } from '@/api';
import { mixinFactory } from '@/framework';
import type { Prescription } from '@/store';
import { messageOf } from '@/utils';
import { PrescriptionActions, type PrescriptionOwner } from '../prescription-actions';
import { isOrderOf, summarize, toEditedPrescription } from './prescription-entry';

interface WritingProps {
  /** False for a supply. */
  medicationMode?: boolean;
}

/**
 * Enters, changes and deletes an order at the e-prescribing service, and keeps its summary in the health document.
 * Whatever comes of it, the visit's lists then show what the service holds.
 */
export const PrescriptionWriting = mixinFactory(
  'PrescriptionWriting',
  ({ Parent }) =>
    class PrescriptionWriting extends Parent<WritingProps> {
      /** The new orders that this form has sent, and the visit's orders from before the first of them. */
      declare _sent?: { orders: PrescriptionInput[]; before: readonly Prescription[] };
      /** The changes that this form has sent. A change without an answer may have arrived. */
      readonly _changes: PrescriptionInput[] = [];

      getKind() {
        return this.props.medicationMode ? 'medication' : 'supply';
      }

      async createPrescriptionAction(
        owner: PrescriptionOwner,
        prescription: PrescriptionInput,
      ): Promise<void> {
        const { savedPrescriptions, submittedPrescriptions } = this.state;
        this._sent ??= { orders: [], before: [...savedPrescriptions, ...submittedPrescriptions] };
        this._sent.orders.push(prescription);
        await this.write(owner, 'create', async () => {
          // The service may have entered the order at a former try, whose answer was lost.
          const found = this._sent!.orders.length > 1 && (await this.findEntered(owner));
          const made =
            found ||
            (await writeOnce(this.getStore(), {
              subject: `new prescription of ${owner.visitID}`,
              send: () => this.rarezeAPI('createPrescription', { ...owner, prescription }),
              find: () => this.findEntered(owner),
            }));
          // The order from a former try may have other values.
          if (made && 'id' in made) return this.change(owner, toEditedPrescription(made, prescription, true));
          const id = Number(made?.entered_dosespot_prescription_ids?.at(-1));
          await this.updatePrescriptionData(owner, id, prescription);
        });
      }

      /** Finds an order of this form that the service has entered without its answer arriving here. */
      async findEntered(owner: PrescriptionOwner): Promise<Prescription | undefined> {
        const { orders, before } = this._sent!;
        return (await this.readOrders(owner))?.find(
          (entered) =>
            orders.some((order) => isOrderOf(entered, order)) && !before.some(({ id }) => id === entered.id),
        );
      }

      /** Saved and submitted orders: a colleague may have sent the one that is being written here. */
      async readOrders(owner: PrescriptionOwner): Promise<Prescription[] | undefined> {
        const lists = (await this.rarezeAPI('getPrescriptionsByVisitID', owner))?.visit.prescription;
        return lists && [...lists.savedPrescription, ...lists.submittedPrescription];
      }

      async savePrescriptionAction(
        owner: PrescriptionOwner,
        opened: Prescription,
        prescription: ChangedPrescription,
      ): Promise<void> {
        await this.refuseOvertaken(owner, opened);
        await this.write(owner, 'save', async () => {
          this._changes.push(prescription);
          await this.change(owner, prescription);
        });
      }

      /** Refuses to write over a colleague's change, or when a colleague has sent the order meanwhile. */
      async refuseOvertaken(owner: PrescriptionOwner, opened: Prescription): Promise<void> {
        const orders = await this.readOrders(owner).catch(() => undefined);
        const order = orders?.find(({ id }) => id === opened.id);
        if (!order || JSON.stringify(order) === JSON.stringify(opened)) return;
        if (this._changes.some((change) => isOrderOf(order, change))) return;
        await this.getPrescriptionsByVisitID(owner);
        throw new Error(this.langTerm('prescription_changed_elsewhere'));
      }

      async change(owner: PrescriptionOwner, prescription: ChangedPrescription): Promise<void> {
        await this.rarezeAPI('savePrescription', { ...owner, prescription });
        await this.updatePrescriptionData(owner, prescription.id, prescription);
      }

      async deletePrescriptionAction(owner: PrescriptionOwner, opened: Prescription): Promise<void> {
        const { id: prescriptionID } = opened;
        await this.refuseOvertaken(owner, opened);
        await this.write(owner, 'delete', async () => {
          await writeOnce(this.getStore(), {
            subject: `prescription ${prescriptionID}`,
            send: () => this.rarezeAPI('deletePrescription', { ...owner, prescriptionID }),
            find: async () => (await this.readOrders(owner))?.every(({ id }) => id !== prescriptionID),
            isShared: true,
          });
          // A summary that stays does no harm: no prescription has its id.
          await this.updateHealthDocument(
            this.getHealthRecordOf(owner),
            { prescriptions: { id: prescriptionID } },
            { delete: true },
          ).catch(() => {});
        });
      }

      /** A failure tells its reason only for a new order, where the provider can do something about it. */
      async write(
        owner: PrescriptionOwner,
        verb: 'create' | 'save' | 'delete',
        work: () => Promise<void>,
      ): Promise<void> {
        const kind = this.getKind();
        try {
          await work();
        } catch (error) {
          if (verb === 'delete') throw new Error(this.langTerm(`${kind}_delete_error`));
          if (verb === 'create' && error instanceof APIError && error.error_codes?.length) throw error;
          if (verb === 'create' && kind === 'medication' && messageOf(error) === 'Patient Address Missing')
            throw new Error(this.langTerm('patient_address_missing'));
          throw new Error(this.langTerm(`${kind}_save_error`));
        } finally {
          await this.getPrescriptionsByVisitID(owner);
        }
      }

      /** The health record of the prescription's visit, since the session may have moved to another one. */
      getHealthRecordOf({ visitID }: PrescriptionOwner) {
        return this.getStore(({ state, selectors }) => selectors.getVisitHealthRecord(state, visitID));
      }

      async updatePrescriptionData(
        owner: PrescriptionOwner,
        id: number,
        prescription: PrescriptionInput,
      ): Promise<void> {
        if (!id) return;
        await this.updateHealthDocument(this.getHealthRecordOf(owner), {
          prescriptions: summarize(id, prescription),
        }).catch(() => this.showToastWarning(this.langTerm('prescription_summary_not_saved')));
      }
    },
  { mixins: [PrescriptionActions] },
);
