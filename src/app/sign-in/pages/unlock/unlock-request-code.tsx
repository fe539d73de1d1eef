import type { ReactNode } from 'react';
import { componentFactory } from '@/framework';
import type { RouteDeclarations } from '@/navigation';
import { showInCard } from '../../card-mode';
import { UnlockBasePage } from './unlock-base';

/** Sends the code to the account's telephone. */
componentFactory(
  'UnlockRequestCodePage',
  ({ Parent }) =>
    class UnlockRequestCodePage extends Parent {
      static navigation: RouteDeclarations = {
        auth: {
          area: 'login',
          authorizationRequired: false,
          willMount: showInCard('unlock', 'request'),
          next: { page: 'UnlockConfirmCodePage' },
        },
      };

      async onSend(): Promise<void> {
        await this.sendUnlockCode();
        await this.navigateNext();
      }

      override render(): ReactNode {
        const waiting = this.isWaiting('transition');
        return super.render(
          this.renderQuestion({
            title: this.langTerm('unlock_your_account'),
            description: this.langTerm('send_authentication_code_sms', {
              smsLastFour: this.getSMSLastFour(),
            }),
            action: {
              caption: this.langTerm(waiting ? 'unlock_sending_code' : 'send_code'),
              eventID: 'unlockSend',
              testID: 'sendCode',
              onPress: this.onSend,
            },
            onCancel: this._showLoginPage,
            waiting,
          }),
        );
      }
    },
  { parent: UnlockBasePage },
);
