import { type DocumentOptions, mixinFactory, type VaultRecord } from '@/framework';
import {
  type ID,
  type Insurance,
  loadInsuranceData,
  type Practice,
  sortItemsByKey,
  type User,
  type Visit,
} from '@/store';
import { checkRequiredArguments, getOrMake } from '@/utils';
import {
  getInsuranceChanges,
  type InsuranceMode,
  replacesUnseenPolicy,
  type TradingPartner,
} from './insurance-data';
import {
  canBeLookedUp,
  type EligibilityRequest,
  type EligibilityResult,
  lookUpEligibility,
  recordVerification,
} from './verification';
import { loadVisitPrice, storeVisitPricing } from './visit-price';

interface InsuranceActionsProps {
  reviewState?: boolean;
  viewOnly?: boolean;
  disabled?: boolean;
}

/** The state of a host that asks for consent. */
interface ConsentState {
  insuranceMode?: InsuranceMode;
  manualInsuranceAgreement?: string;
  supportedInsuranceAgreement?: string;
  practice?: Practice;
}

interface InsuranceUpdate {
  practiceID: ID;
  userID: number;
  healthRecord: VaultRecord;
  insuranceData: Insurance;
  /** The insurance that the form began with, and those that it has sent since without an answer. */
  before?: readonly Insurance[];
}

/** Loads, saves and verifies a patient's insurance, and asks what a visit costs with it. */
export const InsuranceActions = mixinFactory(
  'InsuranceActions',
  ({ Parent }) =>
    class InsuranceActions extends Parent<InsuranceActionsProps, ConsentState> {
      /** The lookups under way, by the practice that they ask for; undefined is the list of all payers. */
      declare _loadingTradingPartners?: Map<ID | undefined, Promise<TradingPartner[]>>;

      isViewOnly(): boolean {
        const { reviewState, viewOnly, disabled } = this.props;
        return Boolean(reviewState || viewOnly || disabled);
      }

      loadInsuranceDataAction(
        patient: { healthRecord: VaultRecord; user: User | ID },
        options?: DocumentOptions,
      ): Promise<Insurance> {
        return loadInsuranceData.call(this, patient, options);
      }

      /** The text that a patient agrees to before insurance of the present mode is saved. */
      getCurrentModeAgreement(): string | undefined {
        const { state } = this;
        if (!state.insuranceMode) return undefined;
        return (
          state[`${state.insuranceMode}InsuranceAgreement`] ||
          this.langTerm('i_agree_and_authorize_practice_name_to_utilize', {
            practiceName: state.practice?.name,
          })
        );
      }

      /** Every save passes through here, so a host can take out what must not be stored. */
      cleanupInsuranceData(insuranceData: Insurance): Insurance {
        return insuranceData;
      }

      async createTermsAgreementAction(practiceID: ID, userID: ID, terms: string): Promise<void> {
        const agreements = [{ practiceID, terms, name: 'insurance_consent' }];
        await this.rarezeAPI('createUserTermsAgreements', { userID, agreements });
      }

      /**
       * Saves the insurance, and answers it as it is stored then. A policy that another person has entered
       * meanwhile is replaced only after it has been shown.
       */
      async updateInsuranceDataAction(
        update: InsuranceUpdate,
        options?: DocumentOptions,
      ): Promise<Insurance> {
        checkRequiredArguments(
          'updateInsuranceData',
          ['practiceID', 'userID', 'healthRecord', 'insuranceData'],
          { ...update },
        );
        const { practiceID, userID, healthRecord, insuranceData, before = [{}] } = update;
        const saving = { awaitingState: 'save', ...options };
        const failure = this.langTerm('error_while_trying_to_save_insurance_information');
        const store = this.getStore();
        // Taken before the save: another visit may be open afterwards.
        const visit = store?.selectors.getCurrentVisit(store.getState());
        await this.getHealthDocument(healthRecord, saving);
        const saved = await this.updateHealthDocument(
          healthRecord,
          ({ insurance }) =>
            replacesUnseenPolicy(insuranceData, before, insurance ?? {})
              ? {}
              : { insurance: getInsuranceChanges(insuranceData, before, insurance ?? {}) },
          saving,
        ).catch((originalError) => this.throwError('API', failure, { originalError }));
        if (!saved) this.throwError('API', failure);
        const stored = saved.insurance ?? {};
        if (replacesUnseenPolicy(insuranceData, before, stored)) return stored;

        // Price and verification were those of the insurance before.
        if (visit) await storeVisitPricing(store, visit, {});
        await recordVerification(store, userID, null);
        await this.rarezeAPI('verificationClear', { practiceID, userID });
        return stored;
      }

      /** Answers nothing when the request failed, which has been shown then. */
      async checkInsuranceEligibilityAction(
        request: EligibilityRequest,
      ): Promise<EligibilityResult | undefined> {
        checkRequiredArguments('checkInsuranceEligibility', ['insuranceData', 'user', 'practiceID'], {
          ...request,
        });
        if (canBeLookedUp(request.insuranceData)) return lookUpEligibility(this, this.getStore(), request);
        await recordVerification(this.getStore(), request.user.id, false);
        return { success: true };
      }

      /** The practice's own payers; with a filter, all payers whose label contains it. */
      async loadTradingPartnersAction(practiceID: ID | undefined, filter = ''): Promise<TradingPartner[]> {
        const asked = filter ? undefined : practiceID;
        this._loadingTradingPartners ??= new Map();
        const loading = this._loadingTradingPartners;
        const partners = await getOrMake(loading, asked, () =>
          this._fetchTradingPartners(asked).finally(() => loading.delete(asked)),
        );
        const wanted = filter.toLowerCase();
        return sortItemsByKey(
          'label',
          partners.filter(({ label }) => label?.toLowerCase().includes(wanted)),
        );
      }

      async _fetchTradingPartners(practiceID: ID | undefined): Promise<TradingPartner[]> {
        try {
          return (await this.rarezeAPI('getTradingPartners', { practiceID })) ?? [];
        } catch {
          return [];
        }
      }

      getVisitPriceAction(
        visit: Visit,
        visitTypeID?: ID | null,
        patientID?: ID | null,
        providerID?: ID | null,
      ) {
        return loadVisitPrice(this, this.getStore(), { visit, visitTypeID, patientID, providerID });
      }
    },
);
