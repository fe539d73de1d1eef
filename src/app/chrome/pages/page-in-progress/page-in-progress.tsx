import { Button, ContainerView, NavigationButtons, PageHeader } from '@/app/kit';
import { formatVerbiageProp, languageOf } from '@/language';
import { type PageName, pageFactory, type RouteDeclarations } from '@/navigation';
import { prettify } from '@/utils';
import { BasePage } from '../base-page/base-page';
import { pageInProgressStyles } from './page-in-progress-styles';

const NOTICE = {
  en: 'This page is being built.',
  es: 'Esta página está en construcción.',
};

/**
 * Declares a page whose content does not exist yet. Its routes are those of the finished one, without the rules that
 * rest on what a person would have entered on such pages.
 */
export function pageInProgress(
  pageName: PageName,
  routes: RouteDeclarations | ((isMobile: boolean) => RouteDeclarations),
): void {
  pageFactory(
    pageInProgressStyles,
    pageName,
    ({ Parent }) =>
      class PageInProgress extends Parent {
        override render() {
          const navigation = this.getNavigationService();
          const { routeInfo } = this.props;
          const caption = routeInfo && navigation?.getPageCaption(routeInfo);
          // Not that of a question or a summary, which would ask or show something already.
          return BasePage.prototype.render.call(
            this,
            <ContainerView layoutContext="main" style={this.style('pageStyle')}>
              <PageHeader
                pageIcon={routeInfo?.icon ?? 'fal-fa-hourglass-half'}
                pageIconStyle={this.style('pageHeaderIcon')}
                pageTitle={caption ?? formatVerbiageProp(routeInfo?.headTitle) ?? prettify(pageName, true)}
                pageDescription={NOTICE[languageOf(this.getCurrentLocale())]}
              />
              <NavigationButtons vertical style={this.style('buttons')}>
                {routeInfo?.next && (
                  <Button
                    caption={this.langTerm('continue')}
                    testID="next"
                    actionable
                    onPress={() => this.navigateNext()}
                  />
                )}
                {this.renderGoBackButton()}
              </NavigationButtons>
            </ContainerView>,
          );
        }
      },
    typeof routes === 'function' ? routes : () => routes,
  );
}
