/*
 * Frames the content of a visit details page with a header row and a content area, and hands the
 * whole frame to `BasePage` as its children. The go-back button is in the row on each kind of
 * screen, while the page header joins it only outside the mobile view.
 */
import type { ReactNode } from 'react';
import { ContainerView, NavigationButtons, PageHeader } from '@/app/kit';
import { componentFactory } from '@/framework';
import { BasePage } from '../base-page/base-page';
import { visitDetailsBasePageStyles } from './visit-details-base-styles';

componentFactory(
  'VisitDetailsBasePage',
  ({ Parent }) =>
    class VisitDetailsBasePage extends Parent {
      static override styleSheet = visitDetailsBasePageStyles;

      static override pagePrefix() {
        return 'VisitDetails';
      }

      /**
       * The frame goes through `super.render`, so whatever the base page draws around its children
       * still surrounds it. The mobile view gets a separator under the row in place of the page
       * header.
       */
      override render(children?: ReactNode) {
        return super.render(
          <ContainerView
            layoutContext="main"
            className={this.getRootClassName()}
            style={this.style('pageStyle')}
          >
            <ContainerView style={this.style('headerContainer')}>
              {!this.isMobileView && <PageHeader {...this.getPageHeaderProps()} layoutContext="pageHeader" />}
              <NavigationButtons style={this.style('headerButtonContainer')}>
                {this.renderGoBackButton()}
              </NavigationButtons>
            </ContainerView>
            {this.isMobileView && <ContainerView style={this.style('listRowSeparator')} />}
            <ContainerView style={this.style('contentContainer')}>{this.getChildren(children)}</ContainerView>
          </ContainerView>,
        );
      }
    },
  { parent: BasePage },
);
