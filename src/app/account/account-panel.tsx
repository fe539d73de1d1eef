import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, PageHeader, PanelBase } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { TermKey } from '@/language';
import { accountPanelStyles } from './panel-styles';

/** The base of the account's panels. They have no spinner, since their buttons show what is under way. */
export const AccountPanel = componentFactory(
  'AccountPanel',
  ({ Parent }) =>
    class AccountPanel extends Parent {
      static override styleSheet = accountPanelStyles;

      override renderLoadingSpinner(): ReactNode {
        return null;
      }

      /** Nothing on a phone, which shows the title in the header bar or the tab. */
      renderHeader(title: TermKey, icon?: string, description?: TermKey): ReactNode {
        if (this.isMobileView) return null;
        return (
          <PageHeader
            pageTitle={this.langTerm(title)}
            pageIcon={icon}
            pageDescription={description && this.langTerm(description)}
          />
        );
      }

      renderSection(title: TermKey, mobileOnly = true): ReactNode {
        if (mobileOnly && !this.isMobileView) return null;
        return (
          <ContainerView style={this.style('section')}>
            <AdvancedText role="heading" style={this.style('sectionCaption')}>
              {this.langTerm(title)}
            </AdvancedText>
          </ContainerView>
        );
      }
    },
  { parent: PanelBase },
);
