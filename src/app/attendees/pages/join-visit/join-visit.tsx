/*
 * Registers the page an invitation leads to, where a guest gives the email address they were
 * invited with. Before it appears, willMount tries the session kept in the cookie and, for an
 * account holder, authorizes the invitation without the form. Otherwise onContinue does the same
 * with the address entered. Both ways go on to the join page, and both treat a visit that is over
 * apart from other failures.
 */
import type { ReactNode } from 'react';
import { Button, ContainerView, EmailField, Form, NavigationButtons, PageHeader } from '@/app/kit';
import { HeldLink } from '@/app/sign-in';
import { langTerm } from '@/language';
import { pageFactory, type RouteDeclaration, type RouteTarget } from '@/navigation';
import { isAttendeeUser, isPatientUser, isPhoneAttendee, isProviderUser } from '@/store';
import { authorizeInvitation, isVisitOverError, leaveEndedVisit } from '../../join-attendee';
import { attendeeJoinPageStyles } from '../attendee-page-styles';

/**
 * Used both as the route's next page and as the answer of willMount, so the form and the shortcut
 * lead to the same place.
 */
const JOIN_PAGE: RouteTarget = { flow: 'attendee', page: 'AttendeeJoinPage' };

const route: RouteDeclaration = {
  firstInFlow: true,
  authorizationRequired: false,
  hasSideMenu: false,
  next: JOIN_PAGE,

  /**
   * Skips the form for a person who is signed in with an account. A guest's session doesn't count: the next
   * guest may be using the same device.
   */
  async willMount(args): Promise<RouteTarget | true> {
    const { app, store, selectors } = args;
    if (!app) return true;
    if (app.isBrowserUnsupported()) return { flow: 'notSupported' };
    const options = { navigate: false, keepsLink: true, skipAirbrake: true };
    // A failed login counts as having no session, and the form is shown.
    const session = await app.login({ withCookie: true }, options).catch(() => undefined);
    // Read from the store anew, because the login has only just run and the state in args may be
    // older.
    const user = session && selectors.getMasterUser(store.getState());
    if (!user || isAttendeeUser(user)) return true;
    try {
      await authorizeInvitation(app, store, user.email);
      return JOIN_PAGE;
    } catch (error) {
      // Checked before the general message, since an ended visit has a way out of its own and
      // isn't reported as an invalid invitation.
      if (isVisitOverError(error)) return leaveEndedVisit(args);
      const message = langTerm('error_when_validating_invitation');
      app.pushToast({ type: 'error', message, outlastsPages: true });
      // After the error, providers and patients are sent to their own start pages. Anyone else
      // stays and gets the form.
      if (isProviderUser(user)) return { flow: 'providerHome', page: 'WaitingRoomPage', reset: true };
      return isPatientUser(user) ? { flow: 'requestVisit', page: 'ChoosePatientPage', reset: true } : true;
    }
  },
};

/** Where an invitation's link leads. */
pageFactory(
  attendeeJoinPageStyles,
  'JoinVisitPage',
  ({ Parent }) =>
    class JoinVisitPage extends Parent {
      /**
       * Authorizes the invitation for the address entered and then moves on. Nothing happens when
       * the form is invalid or there is no store.
       */
      async onContinue(): Promise<void> {
        const store = this.getStore();
        // The form says itself what is wrong with it.
        const data = await this.getFormData<{ email: string }>().catch(() => undefined);
        if (!store || !data) return;
        const authorize = async () => {
          try {
            await this.waitOn('data', () => authorizeInvitation(this, store, data.email));
            return true;
          } catch (error) {
            // Answered as a value and not thrown, so that attempt doesn't treat an ended visit as
            // a failure.
            if (isVisitOverError(error)) return false;
            // Replaces whatever went wrong with one message the guest can understand.
            throw new Error(this.langTerm('error_when_validating_invitation'));
          }
        };
        // Has three outcomes: true goes on to the join page, false leads to the page for an ended
        // visit, and undefined, after a failure, leaves the guest on the form. That is why false
        // is compared strictly below.
        const isOpen = await this.attempt('join', authorize).catch(() => undefined);
        if (isOpen) await this.navigateNext();
        else if (isOpen === false)
          await this.navigateTo({ flow: 'attendee', page: 'AttendeeThanksPage', reset: true });
      }

      override render(): ReactNode {
        const isBusy = this.isWaiting();
        // A guest's session left on this device fills in the address, which can still be changed.
        // For a phone attendee the field starts without one.
        const guest = this.getStore(({ state, selectors }) => selectors.getMasterUser(state));
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader
              pageTitle={this.langTerm('welcome')}
              pageIcon="patients"
              pageIconStyle={this.style('pageHeaderIcon')}
              pageDescription={this.langTerm('first_well_need_to_know_who_you_are')}
            />
            <ContainerView style={this.style('column')}>
              <Form ref={this.setFormReference}>
                <EmailField
                  field="email"
                  testID="invitedEmail"
                  value={isPhoneAttendee(guest) ? undefined : guest?.email}
                  caption={this.langTerm('email')}
                  validate="required,email"
                  disabled={isBusy}
                />
              </Form>
              <NavigationButtons vertical>
                <Button
                  caption={this.langTerm('continue')}
                  eventID="continue"
                  testID="continue"
                  actionable
                  waiting={isBusy}
                  disabled={isBusy}
                  onPress={this.onContinue}
                />
              </NavigationButtons>
            </ContainerView>
          </ContainerView>,
        );
      }
    },
  () => ({ invitations: route }),
  { mixins: [HeldLink] },
);
