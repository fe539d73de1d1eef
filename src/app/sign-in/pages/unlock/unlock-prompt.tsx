import type { ReactNode } from 'react';
import { componentFactory } from '@/framework';
import type { RouteDeclarations } from '@/navigation';
import { UnlockBasePage } from './unlock-base';

/** Says that the account is locked, and offers to open it. */
export const UnlockPromptPage = componentFactory(
  'UnlockPromptPage',
  ({ Parent }) =>
    class UnlockPromptPage extends Parent {
      static navigation: RouteDeclarations = {
        auth: {
          area: 'login',
          headTitle: { term: 'login' },
          authorizationRequired: false,
          next: { page: 'UnlockRequestCodePage' },
        },
      };

      async onUnlock(): Promise<void> {
        await this.getRecoveryPhoneNumber();
        await this.navigateNext();
      }

      /** Whoever was led here by a sign-in has nothing to go back to. */
      async onCancel(): Promise<void> {
        if (this.canNavigateBack()) await this.navigateBack();
        else await this._showLoginPage();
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
            onCancel: this.onCancel,
            waiting,
          }),
        );
      }
    },
  { parent: UnlockBasePage },
);
export type UnlockPromptPage = InstanceType<typeof UnlockPromptPage>;
