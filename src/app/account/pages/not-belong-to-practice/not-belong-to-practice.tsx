/*
 * Registers the sign-in page that shows the terms of the current practice in a form, with a button
 * to accept and a link to decline. Nothing is exported: loading the module runs componentFactory,
 * which builds the class on AuthBasePage. On each render the page reads the terms from the store
 * and the waiting flag from itself, and the two presses go to the inherited addPractice and
 * declinePractice.
 */
import type { ReactNode } from 'react';
import {
  Button,
  buildTOSAgreementsComponents,
  ContainerView,
  Form,
  Logo,
  NavigationButtons,
} from '@/app/kit';
import { AuthBasePage, showInCard } from '@/app/sign-in';
import { componentFactory, rarezeStyleFactory } from '@/framework';
import type { RouteDeclarations } from '@/navigation';
import { getPracticeSignInTOS } from '@/store';

const notBelongToPracticeStyles = rarezeStyleFactory(
  (theme) => ({
    terms: { justifyContent: 'center', mobile: { alignSelf: 'stretch', padding: theme.DEFAULT_PADDING } },
    logo: { alignItems: 'center', paddingVertical: theme.DEFAULT_PADDING * 2 },
  }),
  AuthBasePage.styleSheet,
);

/** Asks a person whose account is new to this practice to accept its terms, and signs them in again. */
componentFactory(
  'NotBelongToPracticePage',
  ({ Parent }) =>
    class NotBelongToPracticePage extends Parent {
      static override styleSheet = notBelongToPracticeStyles;
      /**
       * The route belongs to the login area and opens without authorization. showInCard gets the
       * page's name without its "Page" ending.
       */
      static navigation: RouteDeclarations = {
        auth: {
          area: 'login',
          headTitle: { term: 'login' },
          authorizationRequired: false,
          willMount: showInCard('NotBelongToPractice'),
        },
      };

      override render(): ReactNode {
        const store = this.getStore();
        // Without a store there is nothing to look up, so the builder of the agreements below gets
        // undefined.
        const terms = store && getPracticeSignInTOS(store, this.state.currentPractice);
        // One reading of the flag locks both buttons, so a person can't decline while an
        // acceptance is still under way, or the reverse.
        const isBusy = this.isWaiting();
        return super.render(
          <ContainerView layoutContext="main" style={this.style('terms')}>
            {this.isMobileView && (
              <ContainerView style={this.style('logo')}>
                <Logo theme="color" />
              </ContainerView>
            )}
            <Form ref={this.setFormReference}>
              {buildTOSAgreementsComponents(terms, 'auth', undefined, this.getTOSVerbiageViewProps())}
              <NavigationButtons vertical dynamicSpacing={false}>
                <Button
                  caption={this.langTerm('continue')}
                  eventID="addPractice"
                  testID="addPractice"
                  actionable
                  disabled={isBusy}
                  waiting={isBusy}
                  onPress={() => this.addPractice()}
                />
                <Button
                  type="link"
                  caption={this.langTerm('cancel')}
                  eventID="declinePractice"
                  testID="cancel"
                  disabled={isBusy}
                  onPress={this.declinePractice}
                />
              </NavigationButtons>
            </Form>
          </ContainerView>,
        );
      }
    },
  { parent: AuthBasePage },
);
