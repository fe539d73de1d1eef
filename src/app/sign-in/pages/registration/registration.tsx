/*
 * Shows the form for a new patient account as a page of its own, reachable from the sign-in flow
 * and as the first page of the enrollment flow. Both flows share one route, whose `next` sends the
 * new user onwards. The form itself comes from `renderRegistration`, which the sign-in card uses
 * too; this page adds the header and a line for errors.
 */
import type { ReactNode } from 'react';
import { AuthPageHeader, ContainerView } from '@/app/kit';
import { type Closer, componentFactory } from '@/framework';
import type { RouteDeclaration, RouteDeclarations } from '@/navigation';
import { isAdminUser } from '@/store';
import { showInCard } from '../../card-mode';
import { HeldLink } from '../../held-link';
import { renderRegistration } from '../../password-forms';
import { AuthBasePage } from '../auth-base/auth-base';

/**
 * Open to people who aren't signed in. Each flow below spreads this object and adds only its area
 * and title, so a change here affects both.
 */
const route: RouteDeclaration = {
  authorizationRequired: false,
  willMount: showInCard('registration'),
  // Without a user it returns false, as there is nobody to lead on yet. An unsupported browser
  // comes before the check for administrators, who otherwise get false as well.
  next({ app, state, selectors }) {
    const user = selectors.getCurrentUser(state);
    if (!user) return false;
    if (app?.isBrowserUnsupported()) return { flow: 'notSupported' };
    return !isAdminUser(user) && { flow: 'enrollment', page: 'EnableBiometricsPage', reset: true };
  },
};

/** Where a patient makes an account. */
componentFactory(
  'RegistrationPage',
  ({ Parent }) =>
    class RegistrationPage extends Parent {
      static override defaultProps: object = { biometricsEnabled: true };
      static navigation: RouteDeclarations = {
        auth: { ...route, area: 'login', headTitle: { term: 'login' } },
        enrollment: {
          ...route,
          area: 'registration',
          headTitle: { term: 'registration' },
          firstInFlow: true,
        },
      };

      override onBack(): Promise<void> {
        return this.leaveForm();
      }

      /**
       * Errors appear in the page's own line in narrow views too, unlike on the sign-in page, and
       * stay next to the form they are about.
       */
      override showToastError(error: unknown): Closer {
        return this.showErrorLine(error);
      }

      override render(): ReactNode {
        // Both texts are set to null, so that the header leaves room for the long form.
        const header = this.getPageHeaderProps({ pageTitle: null, pageDescription: null });
        return super.render(
          <ContainerView layoutContext="main" style={this.style('accountPage')}>
            <AuthPageHeader {...header} logoTheme="color" />
            <ContainerView style={this.style('messageContainer')}>{this.renderErrorLine()}</ContainerView>
            {renderRegistration(this)}
          </ContainerView>,
        );
      }
    },
  { parent: AuthBasePage, mixins: [HeldLink] },
);
