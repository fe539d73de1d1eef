import type { ReactNode } from 'react';
import { Button } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { RouteDeclarations } from '@/navigation';
import { showInCard } from '../../card-mode';
import { UnlockBasePage } from './unlock-base';

/** The account is open again. */
componentFactory(
  'UnlockSuccessPage',
  ({ Parent }) =>
    class UnlockSuccessPage extends Parent {
      static navigation: RouteDeclarations = {
        auth: {
          area: 'login',
          headTitle: { term: 'login' },
          authorizationRequired: false,
          willMount: showInCard('unlock', 'success'),
          next: { page: 'LoginPage', reset: true },
        },
      };

      override render(): ReactNode {
        return super.render(
          this.renderContent({
            title: this.langTerm('unlock_success_title'),
            description: this.langTerm('unlock_success'),
            buttons: (
              <Button
                caption={this.langTerm('done')}
                eventID="unlockSuccess"
                testID="done"
                actionable
                onPress={() => this.navigateNext()}
              />
            ),
          }),
        );
      }
    },
  { parent: UnlockBasePage },
);
