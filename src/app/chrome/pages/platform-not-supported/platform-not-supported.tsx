/*
 * Tells the person that this browser won't do and links to ones that will. The render method draws
 * the common top and then picks renderMobile, with one browser and perhaps the application, or
 * renderDesktop, with the whole list. Both build their rows with _renderBrowser, and every link or
 * download ends in _open. Whether the application is offered depends on a practice preference in
 * the state and on the page's address. The route needs no authorization.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, Link, Logo, NavigationButtons } from '@/app/kit';
import { getMediaAsset, Image, type ResolveContext, type Values } from '@/framework';
import type { TermKey } from '@/language';
import { pageFactory } from '@/navigation';
import { getPageAddress, isAndroid, links } from '@/platform';
import { parseURIParts } from '@/utils';
import { getAppListing } from '../app-listing';
import type { BasePageProps } from '../base-page/base-page';
import { platformNotSupportedPageStyles } from './platform-not-supported-styles';

interface SupportedBrowser {
  /**
   * Serves as the caption, the React key and the end of the event ID, as in downloadChrome, so it
   * must be unique within a list.
   */
  name: string;
  address: string;
  /**
   * When absent, the row holds the link alone, as for the two mobile browsers.
   */
  note?: TermKey;
}

/**
 * Shown on desktop from top to bottom in this order.
 */
const DESKTOP_BROWSERS: readonly SupportedBrowser[] = [
  { name: 'Chrome', address: 'https://www.google.com/chrome/', note: 'for_macos_windows_or_android' },
  { name: 'Firefox', address: 'https://www.mozilla.org/firefox/new/', note: 'for_macos_or_windows' },
  { name: 'Safari', address: 'https://www.apple.com/safari/', note: 'for_macos_or_ios' },
  { name: 'Edge', address: 'https://www.microsoft.com/edge', note: 'on_windows' },
];
const ANDROID_BROWSER = {
  name: 'Chrome',
  address: 'https://play.google.com/store/apps/details?id=com.android.chrome',
};
const IOS_BROWSER = { name: 'Safari', address: 'https://apps.apple.com/app/safari/id1146562112' };

/** Says that the browser can't run the application, and where to get one that can. */
pageFactory(
  platformNotSupportedPageStyles,
  'PlatformNotSupportedPage',
  ({ Parent }) =>
    class PlatformNotSupportedPage extends Parent<{}, { hideUnsupportedBrowserNativeAppAccess: boolean }> {
      override resolveState(context: ResolveContext<BasePageProps>): Values {
        const { selectors, state } = context;
        // Boolean turns a preference that is not set into false, so the application is offered
        // unless a practice asks to hide it.
        return this.own(super.resolveState(context), {
          hideUnsupportedBrowserNativeAppAccess: Boolean(
            selectors.getPracticePreferenceValue(state, 'hide_unsupported_browser_native_app_access'),
          ),
        });
      }

      /**
       * The base class does its own mounting before the switch.
       */
      override componentMounting() {
        super.componentMounting();
        this.switchToNuv('unsupported_browser');
      }

      /**
       * The opening is passed as a function, so it starts inside attempt under the name openLink.
       * Nobody waits for the result, which void makes explicit.
       */
      _open(address: string): void {
        void this.attempt('openLink', () => links.openURL(address));
      }

      /**
       * Needs a store, which the listing is worked out from; the assertion means that this must
       * not be called on a page without one.
       */
      downloadApp(): void {
        this._open(getAppListing(this.getStore()!));
      }

      /**
       * Leaves out Scene's header bar, so the page offers no back button or side menu.
       */
      override renderPageHeaderBar() {
        return null;
      }

      _renderText(term: TermKey): ReactNode {
        return <AdvancedText style={this.style('message')}>{this.langTerm(term)}</AdvancedText>;
      }

      /**
       * Draws one row: the name as a link, then the note where there is one. The link carries the
       * address in a closure, so pressing it needs no lookup.
       */
      _renderBrowser({ name, address, note }: SupportedBrowser): ReactNode {
        return (
          <ContainerView key={name} style={this.style('browserRow')}>
            <Link
              raw
              caption={name}
              eventID={`download${name}`}
              textStyle={this.style('browserName')}
              onPress={() => this._open(address)}
            />
            {note && this._renderText(note)}
          </ContainerView>
        );
      }

      /**
       * Every mobile platform that is not Android gets the Safari link. The download needs both
       * conditions: an address without a truthy express parameter, and a practice that does not
       * hide the application. With express=1 in the address, only the text and the browser remain.
       */
      renderMobile(): ReactNode {
        // An express visit is held in the browser alone.
        const isExpress = Boolean(parseURIParts(getPageAddress()).params['express']);
        return (
          <>
            {this._renderText('to_continue_on_mobile_web')}
            {this._renderBrowser(isAndroid() ? ANDROID_BROWSER : IOS_BROWSER)}
            {!isExpress && !this.state.hideUnsupportedBrowserNativeAppAccess && (
              <NavigationButtons vertical>
                {this._renderText('you_may_also_download_the_app')}
                <Button
                  caption={this.langTerm('download_app')}
                  eventID="downloadApp"
                  testID="downloadApp"
                  actionable
                  style={this.style('downloadButton')}
                  onPress={this.downloadApp}
                />
              </NavigationButtons>
            )}
          </>
        );
      }

      /**
       * Offers no application, only browsers, so neither the address nor the practice preference
       * matters here.
       */
      renderDesktop(): ReactNode {
        return (
          <>
            {this._renderText('sorry_your_browser_is_not_supported')}
            <ContainerView style={this.style('browsers')}>
              {DESKTOP_BROWSERS.map((browser) => this._renderBrowser(browser))}
            </ContainerView>
          </>
        );
      }

      /**
       * The view's size class, not the operating system, chooses between the two bodies and also
       * the logo's theme.
       */
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('column')}>
            <Logo theme={this.isMobileView ? 'color' : 'default'} containerStyle={this.style('logo')} />
            <Image
              source={getMediaAsset('blue-warning')}
              resizeMode="contain"
              style={this.style('picture')}
            />
            <AdvancedText accessibilityRole="header" style={this.style('title')}>
              {this.langTerm('unsupported_browser')}
            </AdvancedText>
            {this.isMobileView ? this.renderMobile() : this.renderDesktop()}
          </ContainerView>,
        );
      }
    },
  () => ({
    notSupported: {
      area: 'equipmentTest',
      pageType: 'account',
      authorizationRequired: false,
      firstInFlow: true,
      headTitle: { term: 'platform_not_supported', params: { format: '{^^term}' } },
    },
  }),
);
