import type { ReactNode } from 'react';
import { AuthPageHeader, Button, ContainerView, NavigationButtons } from '@/app/kit';
import { componentFactory } from '@/framework';
import { AuthBasePage } from '../auth-base/auth-base';

interface UnlockPageContent {
  title: string;
  description: string;
  form?: ReactNode;
  buttons: ReactNode;
}

interface UnlockQuestion {
  title: string;
  description: string;
  /** The button that goes on. */
  action: { caption: string; eventID: string; testID: string; onPress(): Promise<unknown> };
  onCancel(): unknown;
  waiting: boolean;
}

/** The base of the pages on which a locked account is opened again. */
export const UnlockBasePage = componentFactory(
  'UnlockBasePage',
  ({ Parent }) =>
    class UnlockBasePage extends Parent {
      override async onResendPress(): Promise<void> {
        await this.runNamedAction('sendUnlockCode');
        this.showToastSuccess(this.langTerm('security_code_resent'));
      }

      override async onVerifyPress(): Promise<void> {
        await super.onVerifyPress();
        await this.navigateNext();
      }

      async _showLoginPage(): Promise<void> {
        await this.navigateTo({ flow: 'auth', page: 'LoginPage', reset: true });
      }

      renderContent({ title, description, form, buttons }: UnlockPageContent): ReactNode {
        const texts = { pageTitle: title, pageDescription: description, pageIcon: 'fal-fa-lock-alt' };
        return (
          <ContainerView layoutContext="main" style={this.style('accountPage')}>
            <AuthPageHeader {...this.getPageHeaderProps(texts)} logoTheme="color" forceMobileDescription />
            {form}
            <NavigationButtons vertical>{buttons}</NavigationButtons>
          </ContainerView>
        );
      }

      /** A page that goes on or gives up. */
      renderQuestion({ title, description, action, onCancel, waiting }: UnlockQuestion): ReactNode {
        return this.renderContent({
          title,
          description,
          buttons: [
            <Button key="go-on" {...action} actionable waiting={waiting} disabled={waiting} />,
            <Button
              key="cancel"
              type="link"
              caption={this.langTerm('cancel')}
              eventID="unlockCancel"
              testID="unlockCancel"
              onPress={onCancel}
              disabled={waiting}
            />,
          ],
        });
      }
    },
  { parent: AuthBasePage },
);
export type UnlockBasePage = InstanceType<typeof UnlockBasePage>;
