/*
 * Shows the form that requests a link for a new password, and a confirmation once the request has
 * gone out. A single state value, areaSubMode, selects between the two, and the drawing of both is
 * left to password-forms, which receives the page itself. On wide views the route leads to the
 * sign-in page instead, which shows the form in its card.
 */
import type { ReactNode } from 'react';
import { AuthPageHeader, ContainerView } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { RouteDeclarations } from '@/navigation';
import { showInCard } from '../../card-mode';
import { renderResetDone, renderResetRequest } from '../../password-forms';
import { AuthBasePage } from '../auth-base/auth-base';

/** Has a link sent with which a new password can be set. */
componentFactory(
  'ForgotPasswordPage',
  ({ Parent }) =>
    class ForgotPasswordPage extends Parent {
      static navigation: RouteDeclarations = {
        auth: {
          area: 'login',
          headTitle: { term: 'forgot_password' },
          authorizationRequired: false,
          willMount: showInCard('forgotPassword'),
        },
      };

      /**
       * Going back is handed to leaveForm in place of the inherited handling.
       */
      override onBack(): Promise<void> {
        return this.leaveForm();
      }

      override render(): ReactNode {
        // Icon, description and body all follow this one flag, so they can't disagree.
        const isSent = this.state.areaSubMode === 'reset';
        const header = this.getPageHeaderProps({
          pageTitle: this.langTerm('forgot_password'),
          pageIcon: isSent ? 'fal-fa-envelope' : 'fal-fa-lock-alt',
          pageDescription: this.langTerm(isSent ? 'forgot_password_email_sent' : 'forgot_password_message'),
        });
        return super.render(
          <ContainerView layoutContext="main" style={this.style('accountPage')}>
            <AuthPageHeader {...header} logoTheme="color" forceMobileDescription />
            {isSent ? renderResetDone(this) : renderResetRequest(this)}
          </ContainerView>,
        );
      }
    },
  { parent: AuthBasePage },
);
