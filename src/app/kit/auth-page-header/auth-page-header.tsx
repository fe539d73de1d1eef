/*
 * Adapts PageHeader to sign-in pages. Outside the mobile view it renders as its parent does; in
 * the mobile view it hands the parent a logo with title and description below. The title and
 * description methods share one test, so both appear on a phone only if the owner asks for them.
 */
import type { ReactNode } from 'react';
import { componentFactory, type ImageProps } from '@/framework';
import { Logo, type LogoProps } from '../logo/logo';
import { PageHeader } from '../page-header/page-header';
import { authPageHeaderStyles } from './auth-page-header-styles';

export interface AuthPageHeaderProps {
  logoTheme?: LogoProps['theme'];
  /** Title and description show on a phone, too, below the logo. */
  forceMobileDescription?: boolean;
}

/** The header of the pages on which people sign in: on a phone the practice's logo. */
export const AuthPageHeader = componentFactory(
  'AuthPageHeader',
  ({ Parent }) =>
    class AuthPageHeader extends Parent<AuthPageHeaderProps> {
      static override styleSheet = authPageHeaderStyles;

      /**
       * Gives a source only in the mobile view and only if the theme has a SILHOUETTE_LOGO.
       * Otherwise undefined leaves the source to Logo.
       */
      getLogoSource(): ImageProps['source'] | undefined {
        const uri = this.isMobileView && this.getTheme((_, { SILHOUETTE_LOGO }) => SILHOUETTE_LOGO);
        return uri ? { uri } : undefined;
      }

      _showsTexts() {
        return !this.isMobileView || this.props.forceMobileDescription === true;
      }

      /**
       * Returning null here drops the title wherever this method is called, so render needs no
       * test of its own.
       */
      override renderPageTitleText(...args: Parameters<InstanceType<typeof Parent>['renderPageTitleText']>) {
        return this._showsTexts() ? super.renderPageTitleText(...args) : null;
      }

      override renderPageDescriptionText(
        ...args: Parameters<InstanceType<typeof Parent>['renderPageDescriptionText']>
      ) {
        return this._showsTexts() ? super.renderPageDescriptionText(...args) : null;
      }

      override render(): ReactNode {
        if (!this.isMobileView) return super.render();
        const { logoTheme, pageTitleStyle, pageTitleProps } = this.props;
        // The parent's render still runs and gets this fragment as its children.
        return super.render(
          <>
            <Logo
              theme={logoTheme}
              source={this.getLogoSource()}
              containerStyle={this.style('logoContainer')}
            />
            {this.renderPageTitleText(pageTitleStyle, undefined, pageTitleProps)}
            {this._renderDescription()}
          </>,
        );
      }
    },
  { parent: PageHeader },
);
export type AuthPageHeader = InstanceType<typeof AuthPageHeader>;
