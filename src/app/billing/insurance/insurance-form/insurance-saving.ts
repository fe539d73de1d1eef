import { getStatus } from '@/api';
import { Formable } from '@/app/kit';
import { mixinFactory } from '@/framework';
import type { Insurance } from '@/store';
import { type InsuranceValues, replacesUnseenPolicy, toInsuranceData } from '../insurance-data';
import type { EligibilityRequest, EligibilityResult } from '../verification';
import { InsuranceSources } from './insurance-sources';

/** What the insurance form does for the screen around it, which has the buttons. Every failure is shown, and rejects. */
export const InsuranceSaving = mixinFactory(
  'InsuranceSaving',
  ({ Parent }) =>
    class InsuranceSaving extends Parent {
      toInsuranceData(values: InsuranceValues): Insurance {
        const {
          insuranceData,
          selectedTradingPartner: selected,
          tradingPartners,
          insuranceUser,
        } = this.state;
        const listed = tradingPartners?.find(({ id }) => String(id) === String(selected?.id));
        return toInsuranceData(insuranceData, values, listed ?? selected, insuranceUser);
      }

      /** The insurance that the fields describe. */
      async getInsuranceData(): Promise<Insurance> {
        return this.toInsuranceData(await this.getFormData<InsuranceValues>());
      }

      /** Records the consent and saves. Answers what was saved, and for whom. */
      async saveInsuranceData(): Promise<EligibilityRequest> {
        if (!this.state.insuranceData?.no_insurance) await this._requireModeFields();
        return this.save(this._saveInsuranceData);
      }

      async _saveInsuranceData(values: InsuranceValues): Promise<EligibilityRequest> {
        const { practiceID, masterUserID, insuranceUser, healthRecord, selectedTradingPartner } = this.state;
        const insuranceData = this.cleanupInsuranceData(this.toInsuranceData(values));
        if (!insuranceData.no_insurance) {
          if (!selectedTradingPartner) {
            const message = this.langTerm('value_required_for_insurance_company');
            this.showToastError(message);
            this.throwError('Validation', message);
          }
          const consent = this.getCurrentModeAgreement()!;
          await this.runNamedAction('createTermsAgreement', practiceID!, masterUserID!, consent);
        }
        const request = { user: insuranceUser!, practiceID: practiceID! };
        const before = this._insurancesBefore ?? [{}];
        this._insurancesBefore = [...before, insuranceData];
        const stored = await this.runNamedAction('updateInsuranceData', {
          insuranceData,
          before,
          practiceID: request.practiceID,
          userID: request.user.id,
          healthRecord: healthRecord!,
        });
        if (replacesUnseenPolicy(insuranceData, before, stored)) {
          // The next save replaces that policy, which the person has seen by then.
          this._insurancesBefore = [...before, stored];
          const company = stored.trading_partner_name;
          const message = this.langTerm('insurance_entered_meanwhile', { company });
          this.showToastError(message);
          this.throwError('Validation', message);
        }
        // Other fields may have been changed elsewhere. With "no insurance" the form keeps the policy, in
        // case the box is cleared.
        if (request.user.id === this.state.insuranceUser?.id)
          this.showInsurance(stored.no_insurance ? insuranceData : stored);
        return { ...request, insuranceData: stored };
      }

      /** Loads the practice's fields, without which a company would be saved without its policy. */
      async _requireModeFields(): Promise<void> {
        await this.loadModeFields().catch((error) => {
          const practiceHasNone = getStatus(error) === 404;
          if (!practiceHasNone) throw error;
        });
        // Fields join the form when they are drawn.
        await this.delay();
      }

      /**
       * Asks the insurer, where the practice verifies insurance. After a save it asks about what was saved:
       * the fields may be gone by then, or show another patient's insurance. Answers nothing after a failure.
       */
      async validateInsuranceData(saved?: EligibilityRequest): Promise<EligibilityResult | undefined> {
        const { validateInsurance, insuranceUser, practiceID } = this.state;
        const insuranceData = saved?.insuranceData ?? (await this.getInsuranceData());
        if (!validateInsurance) return { success: true };
        return this.runNamedAction('checkInsuranceEligibility', {
          user: insuranceUser!,
          practiceID: practiceID!,
          ...saved,
          insuranceData,
        });
      }
    },
  { mixins: [Formable, InsuranceSources] },
);
