/*
 * Registers the closing page of onboarding, with a greeting and the words that suit the kind of
 * user. The button calls onNext from the Welcome mixin, which runs the 'welcome' action and then
 * follows the route's next to the provider's home. The waiting state that the button shows is also
 * kept by Welcome.
 */
import type { ReactNode } from 'react';
import type { BasePage } from '@/app/chrome';
import { Button, ContainerView, NavigationButtons, PageHeader } from '@/app/kit';
import { pageFactory } from '@/navigation';
import { isAdvocateUser } from '@/store';
import { closingPageStyles } from '../page-styles';
import { Welcome } from '../welcome';

/** Welcomes a new provider or advocate. */
pageFactory(
  closingPageStyles,
  'OnboardCompletedPage',
  ({ Parent }) =>
    class OnboardCompletedPage extends Parent {
      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        // Only the description depends on the user: an advocate reads that the account is set up,
        // anyone else that the virtual practice is too.
        const own = {
          pageIcon: 'fak-fa-rareze-mark',
          pageIconStyle: this.style('pageHeaderIcon', 'pageLogo'),
          pageTitle: this.langTerm('welcome_to_rareze', '{term}!'),
          pageDescription: this.langTerm(
            isAdvocateUser(this.state.user)
              ? 'you_have_successfully_set_up_your_account'
              : 'you_have_successfully_set_up_your_account_virtual_practice',
          ),
        };
        return super.getPageHeaderProps(own, this.props, ...overrides);
      }

      override render(): ReactNode {
        // Welcome's onNext sets waiting before it does its work and clears it at the end, even
        // after a failure.
        const { user, waiting } = this.state;
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps()} />
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm(
                  isAdvocateUser(user) ? 'enter_my_advocate_portal' : 'enter_my_virtual_practice',
                )}
                testID="continue"
                actionable
                waiting={waiting}
                onPress={this.onNext}
              />
              <Button type="link" caption={this.langTerm('logout')} onPress={() => this.logout()} />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    onboarding: {
      area: 'onboarding',
      headTitle: { term: 'tell_us_about_you' },
      // The page mounts as long as profile_valid_at is unset. A missing user passes as well, since
      // the optional chain then gives undefined.
      shouldMount: ({ state, selectors }) => !selectors.getCurrentUser(state)?.profile_valid_at,
      next: { flow: 'providerHome', reset: true },
    },
  }),
  { mixins: [Welcome] },
);
