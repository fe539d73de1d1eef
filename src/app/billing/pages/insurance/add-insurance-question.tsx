/*
 * Asks whether the patient wants to add insurance and leads to the insurance form or past it. Yes
 * follows the route's next page, while no first saves the refusal in the health document and then
 * goes to the flow's target in AFTER_INSURANCE. The same target serves when the route itself is
 * skipped, so both ways past the question end at the same place. The health record in the state is
 * what the refusal is later compared with.
 */
import type { ReactNode } from 'react';
import type { BasePage } from '@/app/chrome';
import { AdvancedText } from '@/app/kit';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory, type RouteDeclaration, type RouteTarget } from '@/navigation';
import type { PHIRecord, User } from '@/store';
import { AFTER_INSURANCE, INSURANCE_STEP } from './insurance-routes';
import { addInsuranceQuestionPageStyles } from './insurance-styles';

interface QuestionState {
  currentUser: User | undefined;
  isForDependent: boolean;
  /**
   * The record as the page knows it. declineInsuranceAction reads the earlier insurance from it,
   * to tell what was entered in the meantime.
   */
  healthRecord: PHIRecord | undefined;
}

/**
 * Builds the route for one flow, where onward is the page after the whole insurance step. The
 * shared step comes first in the spread, so its shouldMount stays while steps is turned off.
 */
const routeBefore = (onward: RouteTarget): RouteDeclaration => ({
  ...INSURANCE_STEP,
  pageType: 'question',
  area: 'insurance',
  firstInFlow: true,
  steps: false,
  // When the question is skipped, so is the insurance form.
  next: ({ navigationAborted }) =>
    navigationAborted ? onward : { page: 'InsurancePage', props: { mode: 'insuranceForm' } },
});

/** Asks a patient without insurance on file whether to add one before the request. */
pageFactory(
  addInsuranceQuestionPageStyles,
  'AddInsuranceQuestionPage',
  ({ Parent }) =>
    class AddInsuranceQuestionPage extends Parent<{}, QuestionState> {
      override resolveProps(...args: Parameters<BasePage['resolveProps']>): this['props'] {
        const noCaption = this.langTerm('i_do_not_want_to_add_insurance');
        return { ...super.resolveProps(...args), noCaption, toggle: false, insuranceButtonStyles: true };
      }

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        // The current user is a dependent when their ID differs from the master user's, for
        // example a child's 2 against a parent's 1.
        return this.own(super.resolveState(context), {
          currentUser: selectors.getCurrentUser(state),
          isForDependent: selectors.getCurrentUserID(state) !== selectors.getMasterUserID(state),
          healthRecord: selectors.getCurrentUserHealthRecord(state),
        });
      }

      override componentMounted() {
        super.componentMounted();
        const { flow, page } = this.props.routeInfo ?? {};
        const visitID = this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state));
        this.switchToNuv('patient/intake/insurance/add', { initialFlow: flow, visitID }, page);
      }

      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        const { currentUser, isForDependent } = this.state;
        // Stands in for a name that is missing or empty, so that the title never has a gap.
        const fullName = currentUser?.full_name || this.langTerm('your_dependent');
        const header = {
          pageIcon: 'fal-fa-shield-plus',
          pageTitle: this.langTerm(`${isForDependent ? 'other' : 'user'}_would_you_like_to_add_insurance`, {
            fullName,
          }),
          pageDescription: this.langTerm('we_will_use_information_to_save_money'),
        };
        return super.getPageHeaderProps(header, ...overrides);
      }

      renderInsuranceNote(): ReactNode {
        return (
          <AdvancedText style={this.style('note')}>
            {`* ${this.langTerm('insurance_may_be_added_on_the_my_account_page_at_any_time')}`}
          </AdvancedText>
        );
      }

      /**
       * Goes to InsurancePage in "insuranceForm" mode, as set by the route's next.
       */
      onYes(): Promise<unknown> {
        return this.navigateNext({ force: true });
      }

      /**
       * Navigation waits for the save. If that fails, the patient stays here and can answer again.
       */
      async onNo(): Promise<void> {
        try {
          await this.runDataAction('declineInsurance');
        } catch {
          // The failure is shown, and the question stays.
          return;
        }
        // The scheduleVisit flow falls under requestVisit here, which works because both have the
        // same target. Should the two ever differ, this choice must name scheduleVisit too.
        await this.navigateTo(
          AFTER_INSURANCE[this.isCurrentFlow('confirmVisit') ? 'confirmVisit' : 'requestVisit'],
        );
      }

      /**
       * Writes the refusal as an insurance with only no_insurance set, unless a policy turned up
       * since the page read the record.
       */
      async declineInsuranceAction(): Promise<void> {
        const { healthRecord } = this.state;
        // Taken before the update, since the callback compares it with the document it is given.
        const known = healthRecord?.document?.insurance;
        const saved = await this.updateHealthDocument(healthRecord, ({ insurance }) => {
          // A policy that the family has entered on another device meanwhile stays.
          const isNew = insurance?.trading_partner_name && !known?.trading_partner_name;
          // With no company known before and "Acme" found now, nothing is changed. If "Acme" was
          // known all along, the refusal replaces it.
          return isNew ? {} : { insurance: { no_insurance: true } };
        });
        // An update that reports no success must throw, or onNo would go on as if the refusal had
        // been saved.
        if (!saved) throw new Error(this.langTerm('error_while_trying_to_save_insurance_information'));
      }
    },
  () => ({
    requestVisit: routeBefore(AFTER_INSURANCE.requestVisit),
    scheduleVisit: routeBefore(AFTER_INSURANCE.scheduleVisit),
    confirmVisit: routeBefore(AFTER_INSURANCE.confirmVisit),
  }),
);
