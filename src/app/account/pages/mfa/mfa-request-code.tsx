/*
 * Finds out how the owner of a matching health record can be reached and sends a code by the way
 * the person picks. Mounting starts a lookup whose first record goes into the session, and the
 * options are worked out from there at each render. Sending a code stores the chosen channel in
 * the session too, since the confirm page reads both the record and the channel. When the service
 * has answered but offers no way to send, the send button gives way to one that continues without
 * the check.
 */
import type { ReactNode } from 'react';
import type { BasePage } from '@/app/chrome';
import {
  AdvancedText,
  Button,
  ContainerView,
  Form,
  GroupRadioButtonField,
  Link,
  LoadingSpinner,
  NavigationButtons,
  PageHeader,
} from '@/app/kit';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import { links } from '@/platform';
import { formatPhoneNumber, type ID } from '@/store';
import { DEFAULT_SUPPORT_NUMBER } from '@/utils';
import { columnPageStyles } from '../page-styles';
import { getDestinations, Verification, verificationRoute } from './verification';

interface MFARequestState {
  /**
   * Kept unformatted, as callUs dials it; it is formatted only where the link shows it.
   */
  contactNumber: string;
  /** The service has said where a code can go, if anywhere. */
  isAnswered: boolean;
}

const route: RouteDeclaration = {
  ...verificationRoute,
  // Going back mounts the page whether or not the check is still due, so that a person can ask for
  // another code. The confirm page does the opposite and doesn't mount on the way back.
  shouldMount: ({ direction, state, selectors }) => direction === 'back' || selectors.isMFARequired(state),
  next: { page: 'MFAConfirmCodePage' },
};

/** Offers the ways by which a code can reach the owner of a health record that may be this person's. */
pageFactory(
  columnPageStyles,
  'MFARequestCodePage',
  ({ Parent }) =>
    class MFARequestCodePage extends Parent<{}, MFARequestState> {
      override componentMounting() {
        super.componentMounting();
        // Runs loadIntegrationDataAction without holding up the mounting; render shows a spinner
        // meanwhile. The user is the first one due for the check or else the current user, and one
        // of them has to exist here.
        void this.runDataAction('loadIntegrationData', this.state.currentMFAUser!.id);
      }

      override resolveState(context: ResolveContext): Values {
        const practice = context.selectors.getCurrentPractice(context.state);
        // The inherited state brings currentMFAUser and mfa from Verification. isAnswered belongs
        // to the component and not to the store, and starts as false.
        return this.own(super.resolveState(context), {
          ...this.getState({ isAnswered: false }),
          contactNumber: practice?.phone || practice?.office || DEFAULT_SUPPORT_NUMBER,
        });
      }

      async loadIntegrationDataAction(userID: ID): Promise<void> {
        // The record that is there may be another person's.
        void this.enterSession({ mfa: { data: {} } });
        // A failure leaves the method before isAnswered is set, so a lookup that went wrong isn't
        // mistaken for a record without any way to send a code.
        const answer = await this.rarezeAPI('getIntegrationMatchData', { userID }).catch((cause) => {
          throw new Error(this.langTerm('unable_to_find_matching_user'), { cause });
        });
        this.setState({ isAnswered: true });
        // Only the first match is used. An empty list gives an empty record, which has no
        // destinations and therefore no options, and so leads to the button that continues
        // unverified.
        await this.enterSession({ mfa: { data: answer?.data?.[0] ?? {} } });
      }

      updateMFAOptionTypeAction(optionType: string): void {
        void this.enterSession({ mfa: { optionType } });
      }

      async onSendCodePress(): Promise<void> {
        // The value is that of the selected radio button, one of those that getOptions builds, and
        // so is in lower case already.
        const { optionType } = await this.getFormData<{ optionType: string }>();
        const { currentMFAUser, mfa } = this.state;
        await this.runTransitionAction('sendCode', currentMFAUser!.id, mfa.data.patientid, optionType);
        // Comes after the sending, so that the session names a channel only once a code was
        // requested by it, and before the navigation, because the confirm page builds its header
        // and its resend request from it.
        await this.runTransitionAction('updateMFAOptionType', optionType);
        this.showToastSuccess(this.langTerm('authentication_code_sent_successfully'));
        await this.navigateNext();
      }

      /** Without a way to send a code. The check stays due, and comes back with the next child. */
      continueUnverified(): Promise<unknown> {
        // Resets in every flow but enrollment, the same distinction that the confirm page's routes
        // make on their way to this target.
        return this.navigateTo({ page: 'EnrollmentSuccessPage', reset: !this.isCurrentFlow('enrollment') });
      }

      callUs(): void {
        void this.attempt('call', () => links.callNumber(this.state.contactNumber));
      }

      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        const own = {
          pageTitle: this.langTerm('match_your_health_records'),
          pageDescription: this.langTerm('it_looks_like_you_may_already_have_a_health_record'),
        };
        return super.getPageHeaderProps(own, ...overrides);
      }

      getOptions(): { value: string; label: string }[] {
        const { sms, voice, email } = getDestinations(this.state.mfa);
        // A destination that is missing is falsy and takes the option's place in the list until
        // the filter drops it. The order matters, as the first option left is the one selected by
        // default.
        return [
          sms && { value: 'sms', label: this.langTerm('send_me_a_text_sms_number', { smsNumber: sms }) },
          voice && { value: 'voice', label: this.langTerm('call_me_voice_number', { voiceNumber: voice }) },
          email && { value: 'email', label: this.langTerm('send_me_a_email_email', { email }) },
        ].filter((option) => option !== '');
      }

      renderMFAOptionType(): ReactNode {
        const options = this.getOptions();
        const stored = this.state.mfa.optionType.toLowerCase();
        // Keeps the earlier choice if the record still offers it. A stored EMAIL selects email; if
        // the record has only sms and voice, sms is selected instead. With no options there is
        // nothing to choose and no form is drawn.
        const chosen = options.find(({ value }) => value === stored) ?? options[0];
        if (!chosen) return null;
        return (
          <Form ref={this.setFormReference}>
            <GroupRadioButtonField
              field="optionType"
              testID="optionType"
              accessibilityLabel={this.langTerm('how_would_you_like_us_to_verify_your_identity')}
              options={options}
              displayField="label"
              valueField="value"
              value={chosen.value}
            />
          </Form>
        );
      }

      _hasNoWay(): boolean {
        // Both halves are needed. The options are also empty before the answer and after a failed
        // lookup, and neither may open the way past the check.
        return this.state.isAnswered && this.getOptions().length === 0;
      }

      _renderButton(): ReactNode {
        if (this._hasNoWay())
          return (
            <Button
              caption={this.langTerm('continue')}
              testID="continue"
              actionable
              onPress={this.continueUnverified}
            />
          );
        // Covers both steps of onSendCodePress, as each runs as a transition. After a failed
        // lookup this button is still drawn, but stays disabled for want of options.
        const isSending = this.isWaiting('transition');
        return (
          <Button
            caption={this.langTerm('send_code')}
            eventID="sendMFACode"
            testID="sendMFACode"
            actionable
            disabled={isSending || this.getOptions().length === 0}
            waiting={isSending}
            onPress={() => this.onSendCodePress()}
          />
        );
      }

      /**
       * The offer to call the practice is drawn in either case, so that someone without a usable
       * destination still has a way to get help.
       */
      _renderChoice(): ReactNode {
        return (
          <>
            <PageHeader {...this.getPageHeaderProps()} />
            <ContainerView style={this.style('narrowContent')}>
              <ContainerView style={this.style('centered')}>
                <AdvancedText style={this.style('text')}>
                  {this.langTerm(
                    this._hasNoWay()
                      ? 'no_way_to_send_code'
                      : 'how_would_you_like_us_to_verify_your_identity',
                  )}
                </AdvancedText>
              </ContainerView>
              {this.renderMFAOptionType()}
            </ContainerView>
            <NavigationButtons vertical>{this._renderButton()}</NavigationButtons>
            <AdvancedText style={this.style('text')}>{this.langTerm('need_assistance')}</AdvancedText>
            <ContainerView style={this.style('textRow')}>
              <AdvancedText style={this.style('text')}>{this.langTerm('call_us_at')}</AdvancedText>
              <Link caption={formatPhoneNumber(this.state.contactNumber)} onPress={this.callUs} />
            </ContainerView>
          </>
        );
      }

      override render(): ReactNode {
        // The spinner replaces the whole choice while the lookup runs, so that nobody picks an
        // option from a record about to be replaced.
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            {this.isWaiting('data') ? (
              <LoadingSpinner
                size="large"
                containerStyle={this.style('loaderContainer')}
                message={this.langTerm('loading_integration_data')}
              />
            ) : (
              this._renderChoice()
            )}
          </ContainerView>,
        );
      }
    },
  () => ({ enrollment: route, addDependent: route, addDependentMyAccount: route, updateDependent: route }),
  { mixins: [Verification] },
);
