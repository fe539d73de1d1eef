import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, LoadingSpinner, Logo, NavigationButtons } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { TermKey } from '@/language';
import { getNativeEvent, type OwnWindow, openOwnWindow, storage, WebView } from '@/platform';
import type { ApplicationState, LoginOptions, LoginParameters } from '@/shell';
import {
  AZADB2C_LOGIN_TYPE,
  type CallbackMessage,
  createStations,
  type IdentityProvider,
  INJECTED_JS_GET_JSON_FROM_HTML,
  needsOwnWindow,
  prepareLoginUrl,
  type Station,
} from '../single-sign-on';
import { azadb2cLoginStyles } from './azadb2c-login-styles';

export interface Azadb2cLoginProps {
  azadb2cProvider?: IdentityProvider;
  /** A token is being turned into a session. */
  azadb2cLoginLoading?: boolean;
  /** The last person is to be signed out at the provider first. */
  logout?: boolean;
  loginFunction(parameters: LoginParameters, options: LoginOptions): Promise<unknown>;
}

interface Azadb2cLoginState {
  currentUrl: string;
  /** How many pages have been opened here: the same address may have to be loaded again. */
  visits: number;
  showLoadingSpinner: boolean;
  showWebview: boolean;
  /** The term for what went wrong. */
  error: TermKey | null;
  isWindowOpen: boolean;
}

type Flags = Partial<Pick<ApplicationState, 'azadb2cLoginLoading' | 'azadb2cLogout'>>;

/** The provider at which the last person signed in. They are signed out there, whichever practice is open then. */
const USED_PROVIDER = '_rarezeIdentityProvider';

/** Milliseconds for a page to draw itself before it shows, and for a provider to finish. */
const TIMEOUT_LOGIN_PAGE = 500;
/** Milliseconds to wait for a token, or for the end of a sign-out. */
const PATIENCE = 10_000;

/** The sign-in pages of a practice's own identity provider. */
export const Azadb2cLogin = componentFactory(
  'Azadb2cLogin',
  ({ Parent }) =>
    class Azadb2cLogin extends Parent<Azadb2cLoginProps, Azadb2cLoginState> {
      static override styleSheet = azadb2cLoginStyles;

      declare _loginUrl: string;
      declare _getStation: (address: string) => Station;
      declare _station?: Station;
      declare _webView: WebView | null;
      declare _window?: OwnWindow;

      override construct() {
        super.construct();
        this._loginUrl = this._prepareLogin();
        this._getStation = createStations(this.props.azadb2cProvider, this._loginUrl);
      }

      override resolveState(context: ResolveContext<Azadb2cLoginProps>): Values {
        const { azadb2cLoginLoading, logout } = this.props;
        const isBusy = Boolean(azadb2cLoginLoading || logout);
        return this.own(
          super.resolveState(context),
          this.getState({
            currentUrl: logout || this._usesWindow() ? '' : this._loginUrl,
            visits: 0,
            showLoadingSpinner: isBusy,
            showWebview: !isBusy,
            error: null,
            isWindowOpen: false,
          }),
        );
      }

      override componentMounted() {
        super.componentMounted();
        if (this.props.logout) void this._signOut();
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._closeWindow();
      }

      /** This page still shows when the person signs out at once. */
      onPropUpdated_logout(logout: boolean | undefined) {
        if (logout && this.isMounted()) void this._signOut();
      }

      /** The page around this one chooses by the flags what it shows. */
      _setFlags(flags: Flags) {
        this.getApp()?.setState(flags);
        this.getParentPage()?.forceUpdate();
      }

      /** The provider must ask for a password unless the last person is known to be signed out there. */
      _prepareLogin(): string {
        const { azadb2cProvider: provider } = this.props;
        const mayBeSignedIn = Boolean(this.getState('error', null)) || storage.has(USED_PROVIDER);
        return provider ? prepareLoginUrl(provider) + (mayBeSignedIn ? '&prompt=login' : '') : '';
      }

      _usesWindow(): boolean {
        return needsOwnWindow(this.props.azadb2cProvider);
      }

      _open(currentUrl: string) {
        if (currentUrl) this.setState({ currentUrl, visits: this.state.visits + 1 });
      }

      // ---------------------------------------------------------------- signing out

      async _signOut(): Promise<void> {
        const used = await storage.getValue<IdentityProvider>(USED_PROVIDER);
        const provider = used ?? this.props.azadb2cProvider;
        this.setState({ showLoadingSpinner: true, showWebview: false, error: null });
        if (!provider?.post_logout_redirect_uri) return this._offerSignIn();
        if (needsOwnWindow(provider)) {
          signOutInWindow(provider, provider.post_logout_redirect_uri);
          return this._offerSignIn();
        }
        this._getStation = createStations(provider, this._loginUrl);
        this.delay(this._offerSignIn, PATIENCE, 'next');
        return this._open(provider.post_logout_redirect_uri);
      }

      /** Offers the provider's form to the next person; without a provider, the page around this one has its own. */
      _offerSignIn(): void {
        this._loginUrl = this._prepareLogin();
        this._getStation = createStations(this.props.azadb2cProvider, this._loginUrl);
        if (this._usesWindow()) {
          this.clearDelay('next');
          this.setState({ currentUrl: '', showLoadingSpinner: false });
        } else this.delay(() => this._open(this._loginUrl), TIMEOUT_LOGIN_PAGE, 'next');
        this._setFlags({ azadb2cLogout: false });
      }

      // ---------------------------------------------------------------- signing in

      onNavigationStateChange({ url, loading }: { url: string; loading: boolean }): void {
        const station = this._getStation(url);
        this._station = station;
        if (station === 'unexpected') this.onError();
        else if (station === 'redirect' || station === 'callback')
          this.setState({ showLoadingSpinner: true, showWebview: false });
        if (loading) return;
        if (station === 'login') this.delay(this._showLogin, TIMEOUT_LOGIN_PAGE, 'next');
        else if (station === 'callback') this._askForToken();
        else if (station === 'signedOut') {
          void storage.removeItem(USED_PROVIDER);
          this._offerSignIn();
        }
      }

      _showLogin() {
        this.setState({ showLoadingSpinner: false, showWebview: true });
      }

      _askForToken() {
        this.delay(this.onError, PATIENCE, 'next');
        this._webView?.injectJavaScript(INJECTED_JS_GET_JSON_FROM_HTML);
      }

      /** Takes messages of the callback page alone, and only while one is awaited: any page could send them. */
      onMessage({ nativeEvent: { data, url } }: { nativeEvent: { data: string; url: string } }): void {
        if (this._station !== 'callback' || this._getStation(url) !== 'callback') return;
        this._station = undefined;
        this.clearDelay('next');
        this._takeMessage(data).catch(() => this.onError());
      }

      async _takeMessage(text: string): Promise<void> {
        const { type, data } = JSON.parse(text) as CallbackMessage;
        await this._takeToken(type === 'GET_JSON_FROM_HTML_POST_MESSAGE_TYPE' ? data : undefined);
      }

      async _takeToken(data: CallbackMessage['data']): Promise<void> {
        const sessionToken = data?.secure_authentication_token;
        if (!data?.success || !sessionToken) throw new Error('The callback page brought no token.');
        await storage.setValue(USED_PROVIDER, this.props.azadb2cProvider);
        this._setFlags({ azadb2cLoginLoading: true });
        await this.props.loginFunction({ sessionToken }, { loginType: AZADB2C_LOGIN_TYPE });
      }

      onError() {
        this.clearDelay('next');
        // A sign-out that fails must not keep the next person from signing in.
        if (this.state.currentUrl && this.state.currentUrl !== this._loginUrl) return this._offerSignIn();
        this.setState({ error: 'azadb2c_generic_error', showLoadingSpinner: false, showWebview: false });
        this._setFlags({ azadb2cLoginLoading: false, azadb2cLogout: false });
      }

      // ---------------------------------------------------------------- signing in, in a window of its own

      /** Doesn't wait for anything: a browser opens a window only within the press. */
      onOpenWindow({ event }: { event: unknown }): void {
        // The second half of a double press is no new attempt.
        if (this.state.isWindowOpen && getNativeEvent<MouseEvent>(event).detail > 1) return;
        this._closeWindow();
        this._window = openOwnWindow(this._prepareLogin(), {
          onOwnPage: (page) => this._onWindowPage(page).catch(() => this.onError()),
          onClosed: () => this.setState({ isWindowOpen: false, error: 'sign_in_window_closed' }),
        });
        const isWindowOpen = this._window !== undefined;
        this.setState({ isWindowOpen, error: isWindowOpen ? null : 'sign_in_window_blocked' });
      }

      async _onWindowPage({ url, text }: { url: string; text: string }): Promise<void> {
        if (this._getStation(url) !== 'callback') return;
        this._closeWindow();
        this.setState({ isWindowOpen: false, showLoadingSpinner: true });
        await this._takeToken(JSON.parse(text.slice(text.indexOf('{'), text.lastIndexOf('}') + 1)));
      }

      _closeWindow(): void {
        this._window?.close();
        this._window = undefined;
      }

      // ---------------------------------------------------------------- drawing

      /** The button stays while a window is open, which may lie behind this one. */
      _renderWindowOffer(): ReactNode {
        const { error, isWindowOpen } = this.state;
        const host = this.props.azadb2cProvider?.provider_host;
        const term = error ?? (isWindowOpen ? 'sign_in_window_open' : 'sign_in_window');
        return (
          <ContainerView style={this.style('errorContainer')}>
            <Logo theme="color" />
            <AdvancedText accessibilityRole={error ? 'alert' : undefined} style={this.style('errorText')}>
              {this.langTerm(term, { host })}
            </AdvancedText>
            <NavigationButtons vertical dynamicSpacing={false}>
              <Button
                caption={this.langTerm(error || isWindowOpen ? 'try_again' : 'sign_in')}
                eventID="singleSignOn"
                testID="singleSignOn"
                actionable
                onPress={this.onOpenWindow}
              />
            </NavigationButtons>
          </ContainerView>
        );
      }

      _setWebView(webView: WebView | null) {
        this._webView = webView;
      }

      /** A new attempt begins with a sign-out at the provider. */
      _renderError(error: TermKey): ReactNode {
        return (
          <ContainerView style={this.style('errorContainer')}>
            <AdvancedText accessibilityRole="alert" style={this.style('errorText')}>
              {this.langTerm(error)}
            </AdvancedText>
            <NavigationButtons vertical dynamicSpacing={false}>
              <Button
                caption={this.langTerm('back')}
                eventID="resetPassword"
                testID="back"
                theme="dark"
                actionable
                onPress={this._signOut}
              />
            </NavigationButtons>
          </ContainerView>
        );
      }

      override render(): ReactNode {
        const { currentUrl, visits, error, showLoadingSpinner, showWebview } = this.state;
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('container')}>
            {showLoadingSpinner && (
              <LoadingSpinner size="large" testID="loadingSpinner" containerStyle={this.style('spinner')} />
            )}
            {this._usesWindow() ? this._renderWindowOffer() : error && this._renderError(error)}
            {currentUrl && (
              <ContainerView testID="webview" style={this.style('webview', !showWebview && 'hidden')}>
                <WebView
                  key={visits}
                  ref={this._setWebView}
                  source={{ uri: currentUrl }}
                  title={this.langTerm('sign_in')}
                  expectOwnPage
                  onNavigationStateChange={this.onNavigationStateChange}
                  onMessage={this.onMessage}
                  onError={this.onError}
                />
              </ContainerView>
            )}
          </ContainerView>
        );
      }
    },
);
export type Azadb2cLogin = InstanceType<typeof Azadb2cLogin>;

/** Goes on when the page has gone. If the browser opens no window, the person stays signed in at the provider. */
function signOutInWindow(provider: IdentityProvider, address: string): void {
  const stationOf = createStations(provider);
  const opened = openOwnWindow(address, {
    onOwnPage({ url }) {
      if (stationOf(url) !== 'signedOut') return;
      opened?.close();
      void storage.removeItem(USED_PROVIDER);
    },
  });
}
