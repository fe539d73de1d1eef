import type { ReactNode } from 'react';
import { componentFactory } from '@/framework';
import type { RouteDeclarations } from '@/navigation';
import { showInCard } from '../../card-mode';
import { UnlockBasePage } from './unlock-base';

/** Says that the account is locked, and offers to open it. */
componentFactory(
  'UnlockPromptPage',
  ({ Parent }) =>
    class UnlockPromptPage extends Parent {
      static navigation: RouteDeclarations = {
        auth: {
          area: 'login',
          headTitle: { term: 'login' },
          authorizationRequired: false,
          willMount: showInCard('login', 'locked'),
          next: { page: 'UnlockRequestCodePage' },
        },
      };

      async onUnlock(): Promise<void> {
        await this.getRecoveryPhoneNumber();
        await this.navigateNext();
      }

      override render(): ReactNode {
        const waiting = this.isWaiting('getRecoveryPhoneNumber');
        return super.render(
          this.renderQuestion({
            title: this.langTerm('unlock_question_title'),
            description: this.langTerm('unlock_question'),
            action: {
              caption: this.langTerm('unlock_account'),
              eventID: 'unlockReset',
              testID: 'unlockReset',
              onPress: this.onUnlock,
            },
            onCancel: this.leaveForm,
            waiting,
          }),
        );
      }
    },
  { parent: UnlockBasePage },
);
