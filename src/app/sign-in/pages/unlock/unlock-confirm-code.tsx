import type { ReactNode } from 'react';
import { Button, Form, TextField } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { RouteDeclarations } from '@/navigation';
import { showInCard } from '../../card-mode';
import { UnlockBasePage } from './unlock-base';

/** Takes the code that the person was sent. */
componentFactory(
  'UnlockConfirmCodePage',
  ({ Parent }) =>
    class UnlockConfirmCodePage extends Parent {
      static navigation: RouteDeclarations = {
        auth: {
          area: 'login',
          headTitle: { term: 'login' },
          authorizationRequired: false,
          willMount: showInCard('unlock', 'confirm'),
          next: { page: 'UnlockSuccessPage' },
        },
      };

      override render(): ReactNode {
        const disabled = this.isWaiting('data', 'verifyCode', 'sendUnlockCode');
        const required = this.langTerm('unlock_code_required');
        return super.render(
          this.renderContent({
            title: this.langTerm('unlock_your_account'),
            description: this.langTerm('unlock_code_description'),
            form: (
              <Form ref={this.setFormReference}>
                <TextField
                  field="confirm_code"
                  testID="enterCode"
                  caption={this.langTerm('unlock_code')}
                  name="one-time-code"
                  autoCapitalize="none"
                  validate={`required(message:${required})`}
                  actionable="confirmCodeVerify"
                />
              </Form>
            ),
            buttons: [
              <Button
                key="verify"
                caption={this.langTerm(this.isWaiting('verifyCode') ? 'unlock_verifying' : 'verify')}
                eventID="confirmCodeVerify"
                testID="verify"
                actionable
                onPress={this.onVerifyPress}
                waiting={this.isWaiting('verifyCode')}
                disabled={disabled}
              />,
              <Button
                key="resend"
                type="link"
                caption={this.langTerm('resend_code', '{^^term}')}
                eventID="confirmCodeResend"
                testID="resendCode"
                onPress={this.onResendPress}
                waiting={this.isWaiting('sendUnlockCode')}
                disabled={disabled}
              />,
              <Button
                key="cancel"
                type="link"
                caption={this.langTerm('cancel')}
                eventID="confirmCodeCancel"
                testID="cancel"
                onPress={this._showLoginPage}
                disabled={disabled}
              />,
            ],
          }),
        );
      }
    },
  { parent: UnlockBasePage },
);
