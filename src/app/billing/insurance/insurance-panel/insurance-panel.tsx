import type { ComponentProps, ReactNode } from 'react';
import {
  AdvancedText,
  type ButtonDefinition,
  ButtonsHelper,
  ContainerView,
  Icon,
  PanelBase,
} from '@/app/kit';
import { HealthRecordFailure } from '@/app/people';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { Insurance, PHIRecord, User } from '@/store';
import { noe } from '@/utils';
import { InsuranceActions } from '../insurance-actions';
import { InsuranceForm } from '../insurance-form/insurance-form';
import { insurancePanelStyles } from './insurance-panel-styles';

/** The form gets them all. */
export interface InsurancePanelProps extends Omit<ComponentProps<typeof InsuranceForm>, 'ref' | 'key'> {
  /** A notice stands in the place of the form while the patient has no insurance. */
  showEmptyState?: boolean;
}

/**
 * The first three are derived from the store by `resolveState`; `hasLoadFailed` is the panel's own
 * and is set by `_load`.
 */
interface InsurancePanelState {
  user: User | undefined;
  healthRecord: PHIRecord | undefined;
  insuranceData: Insurance | null | undefined;
  hasLoadFailed?: boolean;
}

/** One patient's insurance inside a larger screen, with a button that saves and verifies it. */
export const InsurancePanel = componentFactory(
  'InsurancePanel',
  ({ Parent }) =>
    class InsurancePanel extends Parent<InsurancePanelProps, InsurancePanelState> {
      static override styleSheet = insurancePanelStyles;

      override resolveState(context: ResolveContext<InsurancePanelProps>): Values {
        const { state, selectors, props } = context;
        // A given user wins, which lets a guardian see a child's insurance; otherwise it is that
        // of the current user.
        const user = props.user ?? selectors.getCurrentUser(state);
        return this.own(super.resolveState(context), {
          healthRecord: selectors.getUserHealthRecord(state, user),
          insuranceData: selectors.getUserInsurance(state, user),
          user,
        });
      }

      /**
       * Compares ids because a store update may bring a new object for the same patient, which
       * must not start another load.
       */
      onStateUpdated_user(user: User | undefined, previous: User | undefined) {
        if (user?.id !== previous?.id) this._load();
      }

      _load(): void {
        const { healthRecord, user } = this.state;
        // Cleared before the load, so a retry or a change of patient takes the failure off the
        // screen at once.
        this.setState({ hasLoadFailed: false });
        if (!healthRecord) return;
        // The patient may have changed it a moment ago, during the call.
        this.runDataAction('loadInsuranceData', { healthRecord, user: user! }, { force: true }).catch(() => {
          // `user` is the patient for whom the load began. If the panel has moved on to another
          // one, a late failure must not hide that patient's form.
          if (user?.id === this.state.user?.id) this.setState({ hasLoadFailed: true });
        });
      }

      /**
       * The validation gets what the save returned, so the order matters. If either of them
       * throws, the success toast is skipped; a failed validation doesn't undo the save.
       */
      async onUpdate(): Promise<void> {
        const form = this.getReference<InsuranceForm>('insuranceForm');
        // Without a form, as under the notice or the failure, or with one still loading, a press
        // does nothing.
        if (!form?.isLoaded()) return;
        await form.validateInsuranceData(await form.saveInsuranceData());
        this.showToastSuccess(this.langTerm('successfully_updated_information'));
      }

      /**
       * The button's `disabled` and `eventID` are read while the list is built, so both of their
       * sources are passed as keys; otherwise a remembered list could keep a button disabled.
       */
      override _buttonsHelperMemoizeButtons(build: () => ButtonDefinition[]): ButtonDefinition[] {
        return super._buttonsHelperMemoizeButtons(
          () => build(),
          this.isWaiting('data'),
          this.props.reviewState,
        );
      }

      override getButtons(): ButtonDefinition[] {
        return [
          // The panel has nowhere to go back to, unless a host gives this button a handler.
          this.getBackButtonDefinition({ shouldShow: ({ onPress }) => onPress }),
          {
            name: 'update',
            eventID: this.props.reviewState ? 'reviewInsuranceInfo' : 'updateInsurance',
            testID: 'updateInsurance',
            caption: this.langTerm('update'),
            actionable: true,
            disabled: this.isWaiting('data'),
            onPress: this.onUpdate,
          },
        ];
      }

      /** An insurance that hasn't arrived must not read as "has none". */
      _renderEmptyState(): ReactNode {
        if (this.isWaiting('data')) return null;
        return (
          <ContainerView style={this.style('emptyState')}>
            <Icon icon="noinsurance-icon" style={this.style('emptyIcon')} />
            <AdvancedText style={this.style('emptyText')}>
              {this.langTerm(
                this.state.insuranceData?.no_insurance
                  ? 'patient_opted_no_insurance'
                  : 'patient_profile_incomplete',
              )}
            </AdvancedText>
          </ContainerView>
        );
      }

      override render(): ReactNode {
        const { user, insuranceData, hasLoadFailed } = this.state;
        if (!user) return null;
        // Tested before the notice, since data missing after a failed load would otherwise be
        // shown as having no insurance.
        if (hasLoadFailed) return super.render(<HealthRecordFailure onRetry={this._load} />);
        // Having opted out counts as having none here. Without `showEmptyState` both cases get the
        // form, where insurance can be entered.
        if (this.props.showEmptyState && (noe(insuranceData) || insuranceData?.no_insurance))
          return super.render(this._renderEmptyState());
        // `user` follows the passed props on purpose: it replaces an absent one with the current
        // user found in the state.
        return super.render(
          <>
            <InsuranceForm {...this.passProps()} user={user} ref={this.captureReference('insuranceForm')} />
            {this._renderButtons()}
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [InsuranceActions, ButtonsHelper] },
);
