/*
 * Asks the person to update the application and sends them to its listing. The header texts are
 * fixed terms, and the one button runs downloadApp, which finds the listing through the store. The
 * route needs no authorization, is first in its flow and has no side menu, so it can show before a
 * sign-in.
 */
import type { ReactNode } from 'react';
import { AuthPageHeader, Button, ContainerView, NavigationButtons } from '@/app/kit';
import { pageFactory } from '@/navigation';
import { links } from '@/platform';
import { getAppListing } from '../app-listing';
import { updateBinaryPageStyles } from './update-binary-styles';

/** Stands in for every page while the practice demands a newer application. */
pageFactory(
  updateBinaryPageStyles,
  'UpdateBinaryPage',
  ({ Parent }) =>
    class UpdateBinaryPage extends Parent {
      /**
       * Needs a store to find the listing. The lookup happens inside the function given to
       * attempt, so it runs as part of that attempt, and the result is not awaited.
       */
      downloadApp(): void {
        void this.attempt('openLink', () => links.openURL(getAppListing(this.getStore()!)));
      }

      /**
       * Without this, Scene could draw a header bar with a title and a back button.
       */
      override renderPageHeaderBar() {
        return null;
      }

      override render(): ReactNode {
        // Passed as overrides, so the texts go through the same header logic as on other pages
        // before AuthPageHeader receives them.
        const header = this.getPageHeaderProps({
          pageTitle: this.langTerm('update_app'),
          pageDescription: this.langTerm('newer_version_is_available'),
        });
        return super.render(
          <ContainerView layoutContext="main" style={this.style('column')}>
            <AuthPageHeader {...header} logoTheme="color" forceMobileDescription />
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('update')}
                eventID="downloadApp"
                testID="downloadApp"
                actionable
                onPress={this.downloadApp}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    updateBinary: {
      area: 'equipmentTest',
      headTitle: { term: 'admin' },
      pageType: 'account',
      authorizationRequired: false,
      firstInFlow: true,
      hasSideMenu: false,
      // A guest whose link waited for a sign-in still gets into their visit.
      willMount: ({ useRedirectBackRoute: takeSavedRoute }) => takeSavedRoute(),
    },
  }),
);
