/*
 * Shows the form in which a person chooses a new password, under a header and a line for errors.
 * The form comes from `renderNewPassword`, which the sign-in card uses for the same task.
 */
import type { ReactNode } from 'react';
import { AuthPageHeader, ContainerView } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { RouteDeclarations } from '@/navigation';
import { showInCard } from '../../card-mode';
import { renderNewPassword } from '../../password-forms';
import { AuthBasePage } from '../auth-base/auth-base';

/** Where the link for a forgotten password leads. */
componentFactory(
  'SetNewPasswordPage',
  ({ Parent }) =>
    class SetNewPasswordPage extends Parent {
      /**
       * Needs no authorization, because a person who has forgotten the password can't sign in
       * first. It is the first page of its flow, as people arrive from outside the application.
       */
      static navigation: RouteDeclarations = {
        setNewPassword: {
          area: 'login',
          headTitle: { term: 'new_password' },
          authorizationRequired: false,
          firstInFlow: true,
          willMount: showInCard('SetNewPassword'),
        },
      };

      /**
       * Goes to the sign-in and not to an earlier page. The timer is stopped beforehand, so that
       * no delayed validation runs for a form that is gone.
       */
      override onBack(): Promise<void> {
        this.resetValidationTimer();
        return this._showLogin();
      }

      override render(): ReactNode {
        const header = this.getPageHeaderProps({ pageTitle: this.langTerm('set_your_password') });
        return super.render(
          <ContainerView layoutContext="main" style={this.style('accountPage')}>
            <AuthPageHeader {...header} logoTheme="color" forceMobileDescription />
            <ContainerView style={this.style('messageContainer')}>{this.renderErrorLine()}</ContainerView>
            {renderNewPassword(this)}
          </ContainerView>,
        );
      }
    },
  { parent: AuthBasePage },
);
