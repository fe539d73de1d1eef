/*
 * Checks the code a person types and moves on to EnrollmentSuccessPage once the service accepts
 * it. It depends on what the page before it left in the session: the matched record and the
 * channel by which the code went out. The Verification mixin reads both into state and supplies
 * the action that sends a code, which this page reuses for resending. Resending and verifying are
 * tracked under separate names, so each button shows its own progress while both are blocked.
 */
import type { ReactNode } from 'react';
import type { BasePage } from '@/app/chrome';
import {
  AdvancedText,
  Button,
  ContainerView,
  Form,
  NavigationButtons,
  PageHeader,
  TextField,
} from '@/app/kit';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import type { ID } from '@/store';
import { escapeSpecText } from '@/utils';
import { columnPageStyles } from '../page-styles';
import { getDestinations, Verification, verificationRoute } from './verification';

/**
 * Used as it stands by the dependant flows, where moving on resets. The enrollment flow overrides
 * next below to reach the same page without a reset.
 */
const route: RouteDeclaration = {
  ...verificationRoute,
  // Back leads to the page that sends another code.
  shouldMount: ({ direction, state, selectors }) => direction !== 'back' && selectors.isMFARequired(state),
  next: { page: 'EnrollmentSuccessPage', reset: true },
};

/** Takes the code that proves a health record to be this person's. */
pageFactory(
  columnPageStyles,
  'MFAConfirmCodePage',
  ({ Parent }) =>
    class MFAConfirmCodePage extends Parent {
      async onResendCodePress(): Promise<void> {
        const { currentMFAUser, mfa } = this.state;
        // Runs sendCodeAction from Verification but waits under the name resendCode, so that the
        // resend link has a waiting state of its own. The channel is put in lower case first: a
        // stored SMS is sent as sms.
        await this.runAction(
          { name: 'sendCode', awaiting: 'resendCode' },
          currentMFAUser!.id,
          mfa.data.patientid,
          mfa.optionType.toLowerCase(),
        );
        this.showToastSuccess(this.langTerm('security_code_resent'));
      }

      async onVerifyPress(): Promise<void> {
        // Reads the form through the reference set in render. The key must stay the same as the
        // field name of the TextField there.
        const { confirm_code: code } = await this.getFormData<{ confirm_code: string }>();
        // Runs verifyCodeAction below. Only the user and the code go along, not the record or the
        // channel.
        await this.runNamedAction('verifyCode', this.state.currentMFAUser!.id, code);
        await this.navigateNext();
      }

      async verifyCodeAction(userID: ID, token: string): Promise<void> {
        // The service's error gives way to a message the person can act on, and stays reachable as
        // the cause. The message says that codes are case-sensitive, which is why the field below
        // turns automatic capitals off.
        await this.rarezeAPI('verifyCode', { userID, token }).catch((cause) => {
          throw new Error(this.langTerm('invalid_note_codes_are_case_sensitive'), { cause });
        });
      }

      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        // These are masked already, so the header tells people where to look without showing the
        // whole number or address.
        const { sms, voice, email } = getDestinations(this.state.mfa);
        const channel = this.state.mfa.optionType.toLowerCase();
        // Email has wording of its own, and the other channels share the phone wording. A stored
        // SMS becomes sms and shows the sms number; a channel that is neither email nor sms shows
        // the voice number.
        const sentCodeBy =
          channel === 'email'
            ? this.langTerm('by_email_to_email', { email })
            : this.langTerm('by_phone_number_phone_number', { phoneNumber: channel === 'sms' ? sms : voice });
        const own = {
          pageTitle: this.langTerm('enter_your_authentication_code'),
          pageDescription: this.langTerm('we_just_send_a_code_sent_code_by', { sentCodeBy }),
        };
        return super.getPageHeaderProps(own, ...overrides);
      }

      override render(): ReactNode {
        // One flag for both buttons, covering both actions, so that a new code isn't requested
        // while the old one is being checked.
        const disabled = this.isWaiting('resendCode', 'verifyCode');
        // The text goes inside the validation rule's own syntax, so a translation with a character
        // such as a closing bracket must be escaped or it could break the rule.
        const message = escapeSpecText(this.langTerm('authentication_code_cannot_be_empty'));
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps()} />
            <Form ref={this.setFormReference} style={this.style('narrowForm')}>
              <TextField
                field="confirm_code"
                testID="confirmCode"
                caption={this.langTerm('enter_code')}
                validate={`required(message:${message})`}
                autoCapitalize="none"
              />
            </Form>
            <ContainerView style={this.style('centered')}>
              <AdvancedText style={this.style('text')}>{this.langTerm('didnt_get_it')}</AdvancedText>
              <Button
                type="link"
                caption={this.langTerm('resend')}
                eventID="resendMFACode"
                testID="resendMFACode"
                disabled={disabled}
                waiting={this.isWaiting('resendCode')}
                onPress={() => this.onResendCodePress()}
              />
            </ContainerView>
            <NavigationButtons vertical={this.isMobileView}>
              {this.renderGoBackButton()}
              <Button
                caption={this.langTerm('verify')}
                eventID="verifyMFACode"
                testID="verifyMFACode"
                actionable
                disabled={disabled}
                waiting={this.isWaiting('verifyCode')}
                onPress={() => this.onVerifyPress()}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    enrollment: { ...route, next: { page: 'EnrollmentSuccessPage' } },
    addDependent: route,
    addDependentMyAccount: route,
    updateDependent: route,
  }),
  { mixins: [Verification] },
);
