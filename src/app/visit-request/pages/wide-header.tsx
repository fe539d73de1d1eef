import type { ReactNode } from 'react';
import { ContainerView, NavigationButtons, PageHeader, type Slate } from '@/app/kit';

/** A list's title with the way back beside it. A phone has both in its header bar. */
export function renderWideHeader(page: Slate): ReactNode {
  if (page.isMobileView) return null;
  return (
    <ContainerView style={page.style('headerContainer')}>
      <PageHeader {...page.getPageHeaderProps()} />
      <NavigationButtons style={page.style('headerButtonContainer')}>
        {page.renderGoBackButton()}
      </NavigationButtons>
    </ContainerView>
  );
}
