import { Component, createRef, type ReactNode } from 'react';
import { HeartLoading } from '@/app/kit';
import { AZADB2C_LOGIN_TYPE, updateAuthParams } from '@/app/sign-in';
import {
  followRedirects,
  getRarezeIconFontFamily,
  glyphMap,
  glyphStyleMap,
  initalizeFonts,
  Theme,
  type ThemeOverrides,
  ZOContext,
} from '@/framework';
import { langTerm } from '@/language';
import {
  type AppStateName,
  appState,
  backButton,
  cookies,
  getDebugData,
  getPlatformName,
  getStartAddress,
  hideSplashScreen,
  isDebugMode,
  isDesktop,
  isTestModeHidden,
  links,
  orientation,
  storage,
  type UpdateStatus,
  type WebView,
} from '@/platform';
import { dataHelpers } from '@/store';
import { get, now, parseURIParts, toQueryString } from '@/utils';
import { Application } from '../application';
import type { ApplicationProps } from '../application-types';
import { GLOBAL_CONFIG_MANAGER } from '../config';
import { RemoteConsole } from '../console';
import { prepareErrorInformation } from '../faults';
import { showNamespaces } from '../namespaces';
import { clearSessionNotes } from '../session-end';
import { followUpdateCheck } from '../update-check';
import {
  answerRequest,
  buildWebUIAddress,
  downloadAttachment,
  isGoLink,
  saveSession,
  signOutByCookie,
  toServiceAddress,
  type WebUIParameters,
  whereToOpen,
} from '../web-ui';
import { readBranding } from './branding-record';
import { WebUIView } from './web-ui-view';

/** What the core is started with, and what stands in its place. A saved developer session adds its members. */
interface RootState extends ApplicationProps {
  appInitalized: boolean;
  isAutoupdateInProgress: boolean;
  /** While set, the web UI shows at this address and there is no core. */
  webviewURL: string | null;
}

const INITIAL_LINK = '_rarezeInitialURL';

const UPDATE_STEPS: Partial<Record<UpdateStatus, string>> = {
  checking: 'Checking for updates.',
  downloading: 'Downloading package.',
  installing: 'Installing update.',
  upToDate: 'Up to date.',
  installed: 'Update installed.',
};

const branding = readBranding();

/** `/?gallery` is short for the link into the flow "demo"; its other parameters go along. */
function getGalleryLink(): string | undefined {
  const { params } = parseURIParts(getStartAddress());
  return 'gallery' in params ? `rareze://navigate${toQueryString({ ...params, flow: 'demo' })}` : undefined;
}

/** Everything before the application core exists and beside it: updates, links, the back button and the web UI. */
export class AppRoot extends Component<object, RootState> {
  override state: RootState = {
    appInitalized: false,
    isAutoupdateInProgress: false,
    intentURI: null,
    theme: branding,
    webviewURL: null,
  };
  /** The mounted core. */
  rarezeApp: Application | null = null;
  /** Until the web UI has taken the core's place. */
  private isHandingOver = false;
  private readonly webView = createRef<WebView>();
  private stops: (() => void)[] = [];
  private releaseLink?: () => void;
  private readonly theme = new Theme(branding as ThemeOverrides, {
    isMobilePlatform: !isDesktop(),
    platform: getPlatformName(),
  });

  override componentDidMount() {
    Object.assign(globalThis, {
      mainApp: this,
      rarezeRemoteConsole: new RemoteConsole(showNamespaces),
      rarezePrepareErrorInformation: prepareErrorInformation,
    });
    if (isDebugMode()) void showNamespaces();
    void initalizeFonts();
    this.lockOrientation('portrait');
    this.stops = [appState.onChange(this.handleAppStateChange)];
    followUpdateCheck(this.codePushStatusDidChange);
  }

  override componentWillUnmount() {
    for (const stop of this.stops) stop();
  }

  // ---------------------------------------------------------------- start

  codePushStatusDidChange = (status: UpdateStatus) => {
    if (UPDATE_STEPS[status]) console.log(`CodePush: ${UPDATE_STEPS[status]}`);
    switch (status) {
      case 'checking':
      case 'installing':
      case 'installed':
        return;
      case 'downloading':
        hideSplashScreen();
        this.setState({ isAutoupdateInProgress: true });
        void this.keepInitialLink();
        return;
      default:
        // With an error the application starts as it is installed.
        void this.startApp();
    }
  };

  /** The installed update starts the application afresh, and the link would be gone. */
  private async keepInitialLink() {
    const link = await links.getInitialURL();
    if (link) await storage.setItem(INITIAL_LINK, link);
  }

  /** Sets all that the core is started with at once. */
  async startApp() {
    const environment = await storage.getItem('_rarezeEnvironmentOverride', 'session');
    const practiceHandle = await storage.getItem('_rarezePracticeOverride', 'session');
    const link = (await links.getInitialURL()) ?? (await storage.getItem(INITIAL_LINK)) ?? getGalleryLink();
    void storage.removeItem(INITIAL_LINK);
    // When the start takes too long, the page may be reloaded, and must follow the link again.
    if (link) this.releaseLink = links.holdURL(link);
    this.stops.push(backButton.onPress(this.onBackButtonPress), links.onURL(this.handleOpenURL));
    this.setState({
      hideTestMode: await isTestModeHidden(),
      ...(environment && { environment }),
      ...(practiceHandle && { practiceHandle }),
      ...(await getDebugData()),
      ...(link && { intentURI: link }),
      isAutoupdateInProgress: false,
      appInitalized: true,
    });
  }

  private onReady = () => {
    hideSplashScreen();
    this.releaseLink?.();
  };

  hideSplashScreen = hideSplashScreen;

  // ---------------------------------------------------------------- the device

  lockOrientation = (kind: string) => {
    if (kind === 'portrait' || kind === 'landscape') void orientation.lock(kind);
  };

  unlockOrientation = () => orientation.unlock();

  /** True when the press was used. */
  onBackButtonPress = () => {
    const app = this.rarezeApp;
    if (!app) return this.webView.current?.goBack() ?? false;
    const hasModal = app.isModalActive();
    const goBack = () => void (hasModal ? app.popAllModals() : app.navigateBack());
    const answer = app.askToLeave(({ context }) => !hasModal || Boolean(context.modal));
    if (answer !== true) {
      // The next press comes here only once this one is answered for.
      void answer.then((leaves) => leaves && goBack());
      return true;
    }
    const isUsed = hasModal || this.isHandingOver || app.canNavigateBack();
    goBack();
    return isUsed;
  };

  handleAppStateChange = (state: AppStateName) => {
    this.sendMessageToNUV({ appState: state });
    // A phone may end an application in the background without another word.
    if (state !== 'active') void this.rarezeApp?.analyticsAPI('flushEventQueue');
  };

  /** A link that arrives while the application runs. Each is followed once. */
  handleOpenURL = ({ url }: { url: string }) =>
    this.followLink(url).catch((error) => console.log('The link could not be followed:', error));

  private async followLink(url: string) {
    const host = this.getHost();
    const isShort = isGoLink(url, host);
    const link = (isShort && (await followRedirects(url))) || url;
    const address = toServiceAddress(link, host);
    if (isShort && address?.host === host && address.pathname.startsWith('/ui/')) {
      if (this.rarezeApp) await this.whenReady(this.rarezeApp);
      // The web UI's pages stay in the browser's cache otherwise.
      const nocache = `${link.includes('?') ? '&' : '?'}nocache=${Math.random()}`;
      await this.showWebUI(async () => link + nocache);
    } else if (isShort && parseURIParts(link).pathname.startsWith('/ui/')) {
      await links.openURL(link);
    } else if (this.rarezeApp) {
      await this.whenReady(this.rarezeApp);
      await this.rarezeApp?.handleIntentURI(link);
    } else if (isShort || parseURIParts(url).hostname === 'debug') {
      this.setState({ webviewURL: null, intentURI: link });
    }
  }

  /** The rest of the start, or the end of a session, would undo what a link does. */
  private async whenReady(app: Application) {
    if (!app.isAppReady()) await new Promise<void>((resolve) => app.on('ready', resolve));
    await app.endOverdueSession();
    await app.runningLogout?.catch(() => undefined);
  }

  // ---------------------------------------------------------------- the web UI

  /** Where the web UI is, whatever environment a developer has switched to. */
  getHost = (): string => GLOBAL_CONFIG_MANAGER.getConfig().rareze?.apiEndpoint ?? '';

  /** Hands the person over to a page of the web UI. */
  switchToNuv = (path: string, parameters: WebUIParameters = {}) =>
    this.showWebUI((app) => buildWebUIAddress(this.getHost(), path, parameters, app?.store));

  /** The core ends, once the person's last work is done. */
  private async showWebUI(getAddress: (app: Application | null) => Promise<string>) {
    const app = this.rarezeApp;
    const signIn = app?.store.signIn;
    if (app && !(await app.mayLeave())) return;
    this.isHandingOver = true;
    try {
      if (app) {
        if ((await app.finishLastWork()) !== 'saved') {
          const message = langTerm('last_changes_not_saved_check_later');
          app.pushToast({ type: 'error', message, outlastsPages: true });
        }
        // A page that was asked for before a sign-out would show the person's data after it.
        const isSignedIn = Boolean(app.store.selectors.getMasterUserID(app.store.getState()));
        if (signIn?.hasEnded || (app.runningLogout && isSignedIn)) return;
        app.API.rarezeAPI.resetState();
        void saveSession(app.store);
      }
      const webviewURL = await getAddress(app);
      app?.tellLastErrors();
      this.setState({ webviewURL, intentURI: null });
    } finally {
      this.isHandingOver = false;
    }
  }

  shouldHandleUrl = ({ url }: { url: string }): boolean => {
    const destination = whereToOpen(url, this.getHost());
    if (destination === 'leave') this.setState({ webviewURL: null, intentURI: url, webUIReturn: url });
    if (destination === 'outside')
      links.openURL(url).catch((error) => console.log('Nothing opens this link:', error));
    return destination === 'load';
  };

  sendMessageToNUV = (message: unknown) => {
    this.webView.current?.postMessage(typeof message === 'string' ? message : JSON.stringify(message));
  };

  downloadAttachment = downloadAttachment;

  /** Only pages of the service itself may ask for anything. */
  onNUVMessage = async ({ nativeEvent: { data, url } }: { nativeEvent: { data: string; url: string } }) => {
    if (!url.startsWith(`https://${this.getHost()}/`)) return;
    const command = await answerRequest(data, this, this.sendMessageToNUV);
    if (command === 'logout') this.setState({ webviewURL: null, intentURI: null }, this.afterWebUILogout);
  };

  /** Signs out for the web UI, which shows until that is done. */
  logout = async () => {
    void updateAuthParams({ logoutTime: now() });
    await clearSessionNotes();
    await signOutByCookie();
    await cookies.clear();
  };

  /** The next sign-in is the person's own doing. */
  private afterWebUILogout = async () => {
    const lastLoginType = await storage.getItem('_rarezeLastLoginType', 'session');
    if (lastLoginType === AZADB2C_LOGIN_TYPE) this.rarezeApp?.setState({ azadb2cLogout: true });
    this.rarezeApp?.disableAutoLogin();
  };

  // ---------------------------------------------------------------- drawing

  /** The core, which gives components their surroundings otherwise, isn't there yet. */
  private renderProgressView(): ReactNode {
    const context = {
      theme: this.theme,
      iconGlyphMap: glyphMap,
      iconGlyphStyleMap: glyphStyleMap,
      iconDefaultFontFamily: getRarezeIconFontFamily(),
    };
    return (
      <ZOContext.Provider value={context}>
        <HeartLoading />
      </ZOContext.Provider>
    );
  }

  private setApp = (app: Application | null) => {
    this.rarezeApp = app;
    Object.assign(globalThis, { app });
  };

  renderApp(): ReactNode {
    const { webviewURL, appInitalized, isAutoupdateInProgress, ...props } = this.state;
    if (webviewURL) {
      return (
        <WebUIView
          key={webviewURL}
          viewRef={this.webView}
          address={webviewURL}
          theme={this.theme.getThemeProperties()}
          onMessage={this.onNUVMessage}
          onShouldStartLoadWithRequest={this.shouldHandleUrl}
        />
      );
    }
    if (!appInitalized) return null;
    const practiceHandle =
      props.practiceHandle ||
      dataHelpers.getPracticeHandleFromBranding(branding) ||
      get<string>(GLOBAL_CONFIG_MANAGER.getConfig(), 'practiceHandle');
    return (
      <Application {...props} ref={this.setApp} practiceHandle={practiceHandle} onReady={this.onReady} />
    );
  }

  override render(): ReactNode {
    return this.state.isAutoupdateInProgress ? this.renderProgressView() : this.renderApp();
  }
}
