/*
 * Takes the patient through entering insurance, checking it and, if the insurer doesn't confirm
 * it, correcting it or going on without it. The mode in the state picks one of four screens, and
 * showMode is how a mounted page changes it. Button handlers run through _attempt, save or
 * validate through the form that is currently drawn, and then either navigate on or switch
 * screens. Back steps go through the page's own screens first and leave the page only when none
 * comes before. On mounting, the page also offers its place to the web UI, with a path that
 * matches the mode.
 */
import type { ReactNode } from 'react';
import type { BasePage } from '@/app/chrome';
import { AdvancedText, Button, ContainerView, IconButton, NavigationButtons, PageHeader } from '@/app/kit';
import { PersonalInfoForm, UserActions, type UserData } from '@/app/people';
import type { ResolveContext, StoreContext, Values } from '@/framework';
import type { TermKey } from '@/language';
import { pageFactory } from '@/navigation';
import type { ID, User } from '@/store';
import { InsuranceActions } from '../../insurance/insurance-actions';
import { InsuranceForm } from '../../insurance/insurance-form/insurance-form';
import { PhoneContact } from '../../insurance/phone-contact/phone-contact';
import { type EligibilityResult, recordVerification } from '../../insurance/verification';
import { INSURANCE_ROUTES } from './insurance-routes';
import { insurancePageStyles } from './insurance-styles';

/** The page's screens, each with the path of the web UI's page that stands for it. */
const WEB_UI_SEGMENTS = {
  insuranceForm: 'form',
  personalInfoForm: 'personal_information',
  confirm: 'confirm',
  verificationFailed: 'verification_failed',
} as const;

/**
 * Derived from the paths, so a new screen needs its path there first, and then a case in
 * _renderScreen.
 */
type Mode = keyof typeof WEB_UI_SEGMENTS;

export interface InsurancePageProps {
  /**
   * Wins over areaMode at the start, and is the only one of the two whose later changes switch the
   * screen.
   */
  mode?: Mode;
  areaMode?: Mode;
  /** Only shows the insurance. */
  review?: boolean;
}

interface InsurancePageState {
  mode: Mode;
  /** "edit" while the form was opened from the confirmation, and leads back there. */
  subMode: 'edit' | undefined;
}

/** The flows in which the page is about the session's visit. In others it may be an earlier patient's. */
const ABOUT_A_VISIT = /^(confirmVisit|editVisit|visit|visitHistory)$/;

/** Where a patient enters insurance, has it verified, and corrects or skips what the insurer doesn't confirm. */
pageFactory(
  insurancePageStyles,
  'InsurancePage',
  ({ Parent }) =>
    class InsurancePage extends Parent<InsurancePageProps, InsurancePageState> {
      /**
       * In a flow about a visit the visit's patient comes first, then the selected user. Other
       * flows, such as requestVisit, go straight to the current user, as does a visit without
       * either.
       */
      override getUser({ state, selectors }: Pick<StoreContext, 'state' | 'selectors'>): User | undefined {
        const patient = this.isCurrentFlow(ABOUT_A_VISIT)
          ? (selectors.getCurrentVisitPatient(state) ?? selectors.getSelectedUser(state))
          : undefined;
        return patient ?? selectors.getCurrentUser(state);
      }

      override resolveState(context: ResolveContext<InsurancePageProps>): Values {
        const { state, selectors, props } = context;
        // The mode is set only the first time. This method also runs on later updates, and setting
        // it again would throw the patient back to the first screen.
        return this.own(
          super.resolveState(context),
          {
            practice: selectors.getCurrentPractice(state),
          },
          context.initial && { mode: props.mode ?? props.areaMode ?? 'insuranceForm' },
        );
      }

      /**
       * Hands over to the web UI together with the flow, the visit and a toast that may be
       * waiting.
       */
      override componentMounted() {
        super.componentMounted();
        const app = this.getApp();
        const toast = app?.getState('NUVToast');
        // Cleared once it is taken, so that the same message isn't passed on a second time.
        if (toast) app?.setState({ NUVToast: null });
        const { flow, page } = this.props.routeInfo ?? {};
        const visitID = this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state));
        // The mode "confirm" gives "patient/intake/insurance/confirm". A mode without a path,
        // which a route could still pass at runtime, falls back to "form".
        const path = `patient/intake/insurance/${WEB_UI_SEGMENTS[this.state.mode] ?? 'form'}`;
        this.switchToNuv(path, { initialFlow: flow, visitID, ...(toast && { toast }) }, page);
      }

      /**
       * The first call is ignored because resolveState has already set the mode. An undefined mode
       * leaves the screen as it is.
       */
      onPropUpdated_mode(mode: Mode | undefined, _previous: unknown, initial: boolean) {
        if (mode && !initial) this.showMode(mode);
      }

      /**
       * Leaving out subMode clears it. An "edit" therefore lasts only until the next change of
       * screen.
       */
      showMode(mode: Mode, subMode?: 'edit'): void {
        this.setState({ mode, subMode });
        // The screen before may have been scrolled to its buttons.
        this.getHostNode()?.scrollIntoView?.({ block: 'start' });
      }

      // ---------------------------------------------------------------- going back

      _getModeBefore(): Mode | undefined {
        // The insurance form leads back to the confirmation only while subMode is "edit"; opened
        // as the first screen it has nothing before it. The same goes for "verificationFailed",
        // which is shown without a subMode.
        const { mode, subMode } = this.state;
        if (mode === 'confirm') return 'insuranceForm';
        return mode === 'personalInfoForm' || subMode === 'edit' ? 'confirm' : undefined;
      }

      /**
       * True also when only an inner screen comes before, so the page can offer a way back even if
       * the navigation has none.
       */
      override canNavigateBack(): boolean {
        return this._getModeBefore() !== undefined || super.canNavigateBack();
      }

      /**
       * mayLeave is asked before an inner screen is left. If it refuses, the mode stays and the
       * result is false.
       */
      override async onBack(): Promise<unknown> {
        const mode = this._getModeBefore();
        return mode ? (await this.mayLeave()) && this.showMode(mode) : super.onBack();
      }

      /** On a phone the header's arrow is the only way back between the page's own screens. */
      override renderPageHeaderBar(props?: Parameters<BasePage['renderPageHeaderBar']>[0]) {
        return super.renderPageHeaderBar({
          ...(this._getModeBefore() && { back: true }),
          onBack: this._onHeaderBack,
          ...props,
        });
      }

      /**
       * Returns true when no inner screen comes before, and false once onBack has dealt with the
       * press, so that it isn't handled twice.
       */
      async _onHeaderBack(): Promise<boolean> {
        if (!this._getModeBefore()) return true;
        await this.onBack();
        return false;
      }

      // ---------------------------------------------------------------- saving and verifying

      /** Every step shows its own failure, after which the page stays as it is. */
      async _attempt(work: () => Promise<unknown>): Promise<void> {
        // Removes the message of the previous try, which would otherwise stand beside the outcome
        // of this one.
        this.popLastToast();
        // The error ends here, so a handler's promise resolves even when its step failed. Whatever
        // follows the failing line inside the work, such as navigating on, is not reached.
        await work().catch((error) => this.airbrakeError('The insurance step failed', error));
      }

      /**
       * Does nothing if the form isn't drawn or hasn't loaded, since saving at that point could
       * work with incomplete data.
       */
      _withInsuranceForm(work: (form: InsuranceForm) => Promise<unknown>): Promise<void> | undefined {
        const form = this.getReference<InsuranceForm>('insuranceForm');
        return form?.isLoaded() ? this._attempt(() => work(form)) : undefined;
      }

      /**
       * A save that fails skips showMode, so the patient keeps the form with what they typed.
       */
      savePersonalInfo(): Promise<void> {
        return this._attempt(async () => {
          await this.getReference<PersonalInfoForm>('personalInfoForm')?.save((userData: UserData) =>
            this.updateUser({ userData, formReferenceName: 'personalInfoForm', showSuccessToast: false }),
          );
          this.showMode('confirm');
        });
      }

      /**
       * Saves first and then validates what was saved. Three things can follow: back to the
       * confirmation, a message in the account, or the insurer's verdict.
       */
      saveInsurance(): Promise<void> | undefined {
        return this._withInsuranceForm(async (form) => {
          const saved = await form.saveInsuranceData();
          // A correction made from the confirmation is saved without asking the insurer. The
          // patient submits it there, and so a change doesn't use up an attempt of its own.
          if (this.state.subMode === 'edit') return this.showMode('confirm');
          const result = await form.validateInsuranceData(saved);
          // In the account the saved data is what counts: the patient stays on the form and sees
          // the success message whatever the check answered.
          if (this.isCurrentFlow('account'))
            return this.showToastSuccess(this.langTerm('successfully_updated_information'));
          return result?.success ? this.navigateNext() : this._showRefusal(result);
        });
      }

      /**
       * Validates from the confirmation, where both forms are only shown for review, so there is
       * nothing to save first.
       */
      submitInsurance(): Promise<void> | undefined {
        return this._withInsuranceForm(async (form) => {
          const result = await form.validateInsuranceData();
          if (!result?.success) return this._showRefusal(result);
          const { full_name: fullName } = this.state.user ?? {};
          // The count is absent when the insurer was not asked. The patient then moves on without
          // being told that the insurance was verified.
          if (result.remainingAttempts !== undefined)
            this.showToastSuccess(this.langTerm('insurance_verified_success', { fullName }));
          return this.navigateNext();
        });
      }

      /**
       * Shows why the insurance wasn't verified. Without a result the request itself failed, and the screen stays.
       */
      _showRefusal(result: EligibilityResult | undefined): void {
        if (!result) return;
        // With 2 attempts left the patient gets the confirmation to correct the data. With 0, or
        // with no count at all, only going on without insurance is offered.
        this.showMode(result.remainingAttempts ? 'confirm' : 'verificationFailed');
        if (result.message) this.showToastWarning(result.message);
      }

      /**
       * Serves both the confirmation and the "verificationFailed" screen. The next page opens only
       * after the opt-out has gone through.
       */
      continueWithoutVerification(): Promise<void> {
        return this._attempt(async () => {
          await this.runNamedAction('continueWithoutInsurance', this.state.user!, this.state.practice!.id);
          await this.navigateNext();
        });
      }

      /**
       * The service is told first. If that request fails, nothing is noted in the store, so the
       * local record doesn't claim an opt-out that the service never received.
       */
      async continueWithoutInsuranceAction(user: User, practiceID: ID): Promise<void> {
        await this.rarezeAPI('verificationOptOut', { userID: user.id, practiceID });
        await recordVerification(this.getStore(), user.id, 'passed');
      }

      // ---------------------------------------------------------------- drawing

      _getHeaderTerms(): [title: TermKey, description?: TermKey] {
        const { mode } = this.state;
        if (mode === 'personalInfoForm') return ['personal_information'];
        if (mode === 'confirm')
          return ['confirm_fullnames_insurance_information', 'in_order_to_verify_fullnames_insurance'];
        if (mode === 'verificationFailed')
          return ['continue_without_insurance', 'without_insurance_pay_cash'];
        // From here on the mode is "insuranceForm". Merely looking at it within a visit needs no
        // description, while a review in other flows asks the patient to confirm the data.
        if (!this.props.review) return ['enter_insurance_information'];
        return this.isCurrentFlow(/^visit(History)?$/)
          ? ['insurance_information']
          : ['insurance_information', 'confirm_insurance_information'];
      }

      /**
       * Passing false leaves just the way back, as on an insurance form that is only reviewed.
       */
      _renderButtons(button: { id: string; onPress(): unknown } | false): ReactNode {
        return (
          <NavigationButtons vertical={this.isMobileView}>
            {this.renderGoBackButton()}
            {button && (
              <Button
                caption={this.langTerm('continue')}
                eventID={button.id}
                testID={button.id}
                onPress={button.onPress}
                actionable
              />
            )}
          </NavigationButtons>
        );
      }

      /**
       * The confirmation and the form screen capture their form under the same name, so
       * _withInsuranceForm finds whichever of them is drawn.
       */
      _renderInsuranceForm(reviewState: boolean | undefined): ReactNode {
        return (
          <InsuranceForm
            ref={this.captureReference('insuranceForm')}
            user={this.state.user}
            reviewState={reviewState}
            disallowNoInsurance={false}
            hideVerificationStatus
          />
        );
      }

      /**
       * Captured under the name that savePersonalInfo looks up and hands to updateUser. The two
       * must stay the same.
       */
      _renderPersonalInfoForm(reviewState: boolean | undefined): ReactNode {
        return (
          <PersonalInfoForm
            ref={this.captureReference('personalInfoForm')}
            user={this.state.user}
            reviewState={reviewState}
          />
        );
      }

      /**
       * Draws one half of the confirmation. The edit button has only an icon, so its tooltip names
       * both the action and the section.
       */
      _renderSection(title: TermKey, editID: string, onEdit: () => void, form: ReactNode): ReactNode {
        return (
          <ContainerView style={this.style('section')}>
            <ContainerView style={this.style('sectionHeader')}>
              <AdvancedText style={this.style('sectionTitle')}>{this.langTerm(title)}</AdvancedText>
              <IconButton
                icon="fal-fa-pen"
                size={this.styleProp<number>('ICON_SIZE_SMALL')}
                tooltip={`${this.langTerm('edit')}: ${this.langTerm(title)}`}
                eventID={editID}
                testID={editID}
                containerStyle={this.style('editButton')}
                onPress={onEdit}
              />
            </ContainerView>
            {form}
          </ContainerView>
        );
      }

      /**
       * Shows both forms for review side by side. Editing personal info needs no subMode, because
       * that screen always leads back here, while the insurance form needs "edit" to do so.
       */
      renderConfirm(): ReactNode {
        return (
          <>
            <ContainerView style={this.style('sections')}>
              {this._renderSection(
                'personal_information',
                'editPersonalInfo',
                () => this.showMode('personalInfoForm'),
                this._renderPersonalInfoForm(true),
              )}
              {this._renderSection(
                'insurance_information',
                'editInsurance',
                () => this.showMode('insuranceForm', 'edit'),
                this._renderInsuranceForm(true),
              )}
            </ContainerView>
            <NavigationButtons vertical={this.isMobileView}>
              <Button
                theme="white"
                caption={this.langTerm('continue_without_verification')}
                testID="skipInsurance"
                onPress={this.continueWithoutVerification}
              />
              <Button
                caption={this.langTerm('submit')}
                testID="submitInsurance"
                onPress={this.submitInsurance}
                actionable
              />
            </NavigationButtons>
            <AdvancedText
              style={this.style('note')}
            >{`* ${this.langTerm('continue_without_verification_note')}`}</AdvancedText>
          </>
        );
      }

      _renderScreen(): ReactNode {
        const { review } = this.props;
        const { mode, practice } = this.state;
        // Each mode has its own case and there is no default, so a new mode without one would show
        // an empty screen.
        switch (mode) {
          case 'insuranceForm':
            return (
              <>
                {this._renderInsuranceForm(review)}
                {this._renderButtons(!review && { id: 'updateInsurance', onPress: this.saveInsurance })}
              </>
            );
          case 'personalInfoForm':
            return (
              <>
                {this._renderPersonalInfoForm(review)}
                {this._renderButtons({ id: 'updatePersonalInfo', onPress: this.savePersonalInfo })}
              </>
            );
          case 'confirm':
            return this.renderConfirm();
          // Offers the practice's phone and one way on. A practice that hasn't loaded gives an
          // empty name rather than an error.
          case 'verificationFailed':
            return (
              <>
                <PhoneContact name={practice?.name ?? ''} phone={practice?.phone} />
                <NavigationButtons vertical={this.isMobileView}>
                  <Button
                    caption={this.langTerm('continue')}
                    testID="continue"
                    onPress={this.continueWithoutVerification}
                    actionable
                  />
                </NavigationButtons>
              </>
            );
        }
      }

      override render(): ReactNode {
        // The header is drawn even before there is a user, but the screen waits, since its forms
        // and handlers work on that user.
        const { user, mode } = this.state;
        const [title, description] = this._getHeaderTerms();
        const names = { fullName: user?.full_name };
        const header = {
          pageTitle: this.langTerm(title, names),
          pageDescription: description && this.langTerm(description, names),
        };
        // The mode serves as the key of the inner container, so React builds each screen anew and
        // no form carries its state over from one mode to the next.
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps(header)} />
            <ContainerView key={mode}>{user && this._renderScreen()}</ContainerView>
          </ContainerView>,
        );
      }
    },
  () => INSURANCE_ROUTES,
  { mixins: [UserActions, InsuranceActions] },
);
