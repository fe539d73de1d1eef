/*
 * Closes enrollment with a welcome and decides where each flow goes from there. In the enrollment
 * flow the page is shown, and afterEnrollment picks the next flow from the family's and the
 * visit's state. The dependant flows get their route from passingOnTo instead, whose willMount
 * does the welcoming and returns a target in place of the page. The button's onNext and the
 * waiting flag are inherited, not defined in the class.
 */
import type { ReactNode } from 'react';
import type { BasePage } from '@/app/chrome';
import { Button, ContainerView, NavigationButtons, PageHeader, VerbiageView } from '@/app/kit';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory, type RouteDeclaration, type RouteHookArguments, type RouteTarget } from '@/navigation';
import { isPatientUser } from '@/store';
import { closingPageStyles } from '../page-styles';
import { Welcome } from '../welcome';

/**
 * Shared by the enrollment route and those that passingOnTo builds, so a change here reaches every
 * flow of the page.
 */
const route: RouteDeclaration = {
  area: 'enrollment',
  title: { term: 'welcome' },
  step: { caption: { term: 'welcome' } },
};

function afterEnrollment({ state, selectors }: RouteHookArguments): RouteTarget {
  // Looks at the dependants of the master user, who need not be the current user. With two
  // children, one of them lacking profile_valid_at, family accounts on and a visit to confirm, the
  // result leads to updateDependent; without such a visit it leads home. With no dependants, some
  // gives false and the other conditions aren't asked.
  const awaitsDependent =
    selectors
      .getDependents(state, selectors.getMasterUser(state))
      .some((dependent) => !dependent.profile_valid_at) &&
    selectors.getPracticePreferenceValue(state, 'family_accounts') &&
    selectors.getScheduledVisitRequiresPatientConfirmation(state);
  if (awaitsDependent) return { flow: 'updateDependent', reset: true };
  return {
    flow: isPatientUser(selectors.getMasterUser(state)) ? 'patientHome' : 'providerHome',
    reset: true,
  };
}

/** A dependant is welcomed without seeing the page. */
const passingOnTo = (choose: (args: RouteHookArguments) => RouteTarget): RouteDeclaration => ({
  ...route,
  pageType: 'enrollment',
  async willMount(args) {
    const { app, store, state, selectors, navigation } = args;
    const user = selectors.getCurrentUser(state);
    // A user who has profile_valid_at already is passed on without another welcome request.
    if (navigation && user && !user.profile_valid_at) {
      const answer = await app?.rarezeAPI('welcomeUser', { userID: user.id });
      // Awaited so that the store holds the welcomed user before the next flow starts. If the
      // welcome request fails, neither this nor the choice below is reached.
      await store.multiDispatchUpdate({ data: answer?.data });
    }
    // Gets the same args that willMount was given. The choices passed in below read isMobileView
    // at most; one that reads state should reckon with values from before the update.
    return choose(args);
  },
});

const VERBIAGE_RULES = { '*': { textAlign: 'center' } };

/** Welcomes a new patient in the practice's own words. */
pageFactory(
  closingPageStyles,
  'EnrollmentSuccessPage',
  ({ Parent }) =>
    class EnrollmentSuccessPage extends Parent<{}, { customPageVerbiage: string | undefined }> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        // Undefined when the practice has written nothing, in which case the page relies on the
        // alternate text given to VerbiageView.
        return this.own(super.resolveState(context), {
          customPageVerbiage: selectors.getCurrentPracticeCustomVerbiage(state, 'registration_success'),
        });
      }

      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        // The page's own values go first and the caller's after them, the order that the other
        // pages keep too.
        return super.getPageHeaderProps({ pageIcon: 'trophy', pageTitle: '' }, ...overrides);
      }

      renderCustomizablePageDescription(): ReactNode {
        return (
          <ContainerView style={this.style('narrowContent')}>
            <VerbiageView
              verbiage={this.state.customPageVerbiage}
              alternateText={this.langTerm('you_have_successfully_set_up_your_account')}
              scrollEnabled={false}
              autoHeight
              webviewCSS={VERBIAGE_RULES}
            />
          </ContainerView>
        );
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps()} />
            {this.renderCustomizablePageDescription()}
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('continue')}
                testID="continue"
                eventID="continue"
                actionable
                waiting={this.state.waiting}
                onPress={this.onNext}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    enrollment: {
      ...route,
      // The counterpart of the test in passingOnTo: someone whose profile_valid_at is set doesn't
      // see the welcome again. With no current user the page does mount.
      shouldMount: ({ state, selectors }) => !selectors.getCurrentUser(state)?.profile_valid_at,
      next: afterEnrollment,
    },
    addDependent: passingOnTo(() => ({ flow: 'requestVisit' })),
    addDependentMyAccount: passingOnTo(({ isMobileView }) =>
      isMobileView ? { flow: 'requestVisit' } : { flow: 'account', page: 'MyAccountPage' },
    ),
    updateDependent: passingOnTo(() => ({ flow: 'patientHome' })),
  }),
  { mixins: [Welcome] },
);
