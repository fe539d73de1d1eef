import { writeOnce } from '@/api';
import { type DocumentOptions, mixinFactory, type ResolveContext, type Values } from '@/framework';
import {
  type ID,
  isProviderUser,
  type PHIRecord,
  type Pharmacy,
  type Prescription,
  type PrescriptionListState,
  type User,
  type Visit,
} from '@/store';
import { getPharmacyServiceID } from './pharmacy/pharmacy-record';
import { getVitals, isPediatric, ofVisit } from './prescription-record';

/** Whose prescriptions a request is about. */
export interface PrescriptionOwner {
  visitID: ID;
  patientID: ID;
  practiceID: ID;
}

interface PrescriptionActionsState {
  visit: Visit | undefined;
  patient: User | undefined;
  /** Where the visit's next order goes. */
  pharmacy: Pharmacy | undefined;
  healthRecord: PHIRecord | undefined;
  savedPrescriptions: readonly Prescription[];
  submittedPrescriptions: readonly Prescription[];
  listState: PrescriptionListState;
  /** Other staff read prescriptions; the service takes none from them. */
  canPrescribe: boolean;
}

const sendingOf = ({ visitID }: PrescriptionOwner) => `prescriptions of ${visitID}`;

/** Loading and sending the prescriptions of the visit that the session holds. */
export const PrescriptionActions = mixinFactory(
  'PrescriptionActions',
  ({ Parent }) =>
    class PrescriptionActions extends Parent<{}, PrescriptionActionsState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const visit = selectors.getCurrentVisit(state);
        const [saved, submitted] = [
          selectors.getSavedPrescription(state),
          selectors.getSubmittedPrescription(state),
        ];
        return this.own(super.resolveState(context), {
          visit,
          patient: selectors.getCurrentVisitPatient(state),
          pharmacy: selectors.getCurrentVisitPharmacy(state),
          healthRecord: selectors.getCurrentVisitHealthRecord(state),
          savedPrescriptions: this.memoizeWithCacheID('savedPrescriptions', ofVisit, saved, visit?.id),
          submittedPrescriptions: this.memoizeWithCacheID(
            'submittedPrescriptions',
            ofVisit,
            submitted,
            visit?.id,
          ),
          listState: selectors.getPrescription(state).listState,
          canPrescribe: isProviderUser(selectors.getCurrentUser(state)),
        });
      }

      getPrescriptionOwner(): PrescriptionOwner | undefined {
        const { id: visitID, patient_id: patientID, practice_id: practiceID } = this.state.visit ?? {};
        return visitID && patientID && practiceID ? { visitID, patientID, practiceID } : undefined;
      }

      /** False once the provider has turned to another visit, whose lists a late answer must not fill. */
      isSessionOf({ visitID }: PrescriptionOwner): boolean {
        return this.getStore(({ state, selectors }) => selectors.getCurrentVisit(state)?.id) === visitID;
      }

      async setListState(owner: PrescriptionOwner, listState: PrescriptionListState): Promise<void> {
        if (this.isSessionOf(owner))
          await this.getApp()?.enterSession({ visit: { prescription: { listState } } });
      }

      /** Opens the form for this prescription, or for a new one. */
      selectPrescription(prescription?: Prescription): void {
        const selectedPrescriptionID = prescription?.id ?? null;
        void this.enterSession({ visit: { prescription: { selectedPrescriptionID } } });
      }

      /** Reloads the lists. A failure is shown, and marks them as out of date. */
      async getPrescriptionsByVisitID(owner = this.getPrescriptionOwner()): Promise<void> {
        if (owner)
          await this.runDataAction('getPrescriptionsByVisitID', owner).catch(() =>
            this.setListState(owner, 'outdated'),
          );
      }

      async getPrescriptionsByVisitIDAction(owner: PrescriptionOwner): Promise<void> {
        const { visitID } = owner;
        const [answer, visitAnswer] = await Promise.all([
          this.rarezeAPI('getPrescriptionsByVisitID', owner),
          // The patient may have chosen another pharmacy since the visit was opened.
          this.rarezeAPI('getVisit', { visitID, onlyVisit: true, visit: this.state.visit }),
        ]);
        await this.getStore()?.multiDispatchUpdate({ data: visitAnswer?.data });
        if (!answer || !this.isSessionOf(owner)) return;
        // Turning to another visit has reset the session's `listState`, also while orders are being sent.
        const isSending = this.getStore(({ state, selectors }) =>
          selectors.isUnderWay(state, sendingOf(owner)),
        );
        const listState: PrescriptionListState = isSending ? 'sending' : 'current';
        const prescription = { ...answer.visit.prescription, listState };
        void this.getStore()?.multiDispatchUpdate({ data: { pharmacies: answer.pharmacies } });
        // The application's `enterSession` also works when the page that asked has closed.
        await this.getApp()?.enterSession({ visit: { prescription } });
      }

      /** Reloads the orders. Answers false when they, or the pharmacy, differ from what the provider has reviewed. */
      isAsReviewed(): Promise<boolean> {
        const toText = ({ savedPrescriptions, pharmacy } = this.state) =>
          JSON.stringify([savedPrescriptions, getPharmacyServiceID(pharmacy)]);
        const review = async () => {
          const reviewed = toText();
          await this.getPrescriptionsByVisitID();
          if (this.state.listState !== 'current') return false;
          if (this.state.savedPrescriptions.length === 0)
            throw new Error(this.langTerm('prescriptions_gone_in_review'));
          if (toText() !== reviewed) throw new Error(this.langTerm('prescriptions_changed_in_review'));
          return true;
        };
        return this.attempt('review', review).catch(() => false);
      }

      canSendPrescriptions(): boolean {
        const { savedPrescriptions, listState } = this.state;
        return (
          savedPrescriptions.length > 0 && listState === 'current' && !this.isWaiting('data', 'transition')
        );
      }

      /** A child's prescriptions need the visit's height and weight; says so when they are missing. */
      async checkPediatricVitals(): Promise<boolean> {
        if (!isPediatric(this.state.patient)) return true;
        // A colleague may have weighed the child a minute ago.
        if (getVitals(await this.readHealthDocument({ force: true }))) return true;
        this.showToastError(this.langTerm('eprescribe_pediatric_error'));
        return false;
      }

      /** The visit's health document. When it can't be read, that is shown, and the copy from before counts. */
      async readHealthDocument(options?: DocumentOptions) {
        const { healthRecord } = this.state;
        const document = await this.attempt('readHealthDocument', () =>
          this.getHealthDocument(healthRecord, options),
        ).catch(() => undefined);
        return document ?? healthRecord?.document;
      }

      /** Sends the saved prescriptions. The store's `listState` tells of it, since sending can outlast this screen. */
      async sendPrescription(): Promise<void> {
        const owner = this.getPrescriptionOwner();
        const listState = this.getStore(({ state, selectors }) => selectors.getPrescription(state).listState);
        const prescriptionIDs = this.state.savedPrescriptions.map(({ id }) => id);
        if (!owner || listState !== 'current' || prescriptionIDs.length === 0) return;
        try {
          await this.setListState(owner, 'sending');
          await this.runTransitionAction('sendPrescription', owner, prescriptionIDs);
        } catch {
          // The failure has been shown. If only the answer was lost, the reload shows the orders as submitted.
          if (!this.isSessionOf(owner))
            this.showFailure(
              'sendPrescription',
              this.langTerm('prescriptions_maybe_not_sent'),
              this.getPatientInHand(owner.visitID),
            );
        }
        await this.getPrescriptionsByVisitID(owner);
      }

      async sendPrescriptionAction(
        owner: PrescriptionOwner,
        prescriptionIDs: readonly number[],
      ): Promise<void> {
        await writeOnce(this.getStore(), {
          subject: sendingOf(owner),
          send: () => this.rarezeAPI('sendPrescription', { ...owner, prescriptionIDs }),
          find: async () => {
            const found = await this.rarezeAPI('getPrescriptionsByVisitID', owner);
            const orders = found?.visit.prescription.submittedPrescription;
            // An order that is in neither list was deleted, not sent.
            return prescriptionIDs.every((id) => orders?.some((order) => order.id === id));
          },
        });
      }
    },
);
