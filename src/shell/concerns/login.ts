import { AZADB2C_LOGIN_TYPE, DEFAULT_LOGIN_TYPE, getAzadb2cProvider } from '@/app/sign-in';
import { getHeldRoute, type RouteRequest, type RouteTarget } from '@/navigation';
import { getBrowserDetails, isAndroid, isTestModeHidden, navigatePage, storage } from '@/platform';
import { isAdminUser, isPatientUser, type User } from '@/store';
import { get, messageOf, now, oneAtATime } from '@/utils';
import type { Login, LoginOptions, LoginParameters, LoginResult } from '../application-types';
import { concernFactory } from '../concern';
import { forgiveSignOut, isSignOutOwed } from '../session-end';
import { type LoginResponse, type LoginResponseOptions, loginResponseHandler } from './login-response';

export const LAST_LOGIN_TYPE = '_rarezeLastLoginType';

const LOCKED = 'locked';
const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

/** That practice's people keep their old application. */
const NEVER_UPDATED = 'fenmarsh-hospital';

type Decision = Pick<LoginResult, 'nextRoute' | 'jumpTo'>;

/** Brings people in: with a password, a token, or the cookie of a session that is still open. */
export const SignIn = concernFactory<Login>(
  'SignIn',
  ({ Parent }) =>
    class SignIn extends Parent {
      /** Takes away what was said of a link that let nobody in. */
      declare _closeRefusal?: () => unknown;

      /** Nothing is answered when the session ended while it was being opened, or when there is no page to show. */
      async login(parameters: LoginParameters, options: LoginOptions = {}): Promise<LoginResult | undefined> {
        const open = () => this.openSession(parameters, options);
        // At the start, no answer is no refusal: the sign-in page would tell somebody that they are signed out.
        const isResuming =
          parameters.withCookie && !this.getState('currentRoute') && !(await isSignOutOwed());
        const response = await (isResuming ? this.askUntilAnswered(open) : open());
        if (!response) return undefined;
        const user = response === LOCKED ? undefined : response.current_user;
        this.updateLogoutTimeout(user?.timeout);
        this.runPreflightTests(user);
        const decision = this._chooseFirstPage(response, parameters, options);
        if (!decision) return undefined;
        await this.setLastLoginType(options.loginType);
        const { jumpTo } = decision;
        const nextRoute =
          decision.nextRoute || (parameters.withCookie ? await getHeldRoute(user?.id) : undefined);
        if (jumpTo) navigatePage(jumpTo);
        else if (options.navigate !== false && nextRoute) {
          await this.navigateTo({ ...this.navigationService.decomposeRoute(nextRoute), reset: true });
        }
        return { response, nextRoute, jumpTo };
      }

      /** Of two people who come at once, the records of one must not meet the token of the other. */
      readonly _inTurn = oneAtATime();

      async openSession(parameters: LoginParameters, options: LoginOptions) {
        // A sign-out that is under way ends the session before this one.
        await this._runningLogout?.catch(() => undefined);
        const { endedSessions } = this;
        const isWanted = () => endedSessions === this.endedSessions;
        return this._inTurn(async () => {
          const opening = isWanted() ? this._openSession(parameters, options, isWanted) : undefined;
          const answer = await opening?.catch((error) => {
            if (isWanted()) throw error;
          });
          if (isWanted()) return answer || undefined;
          // The service has let somebody in who signed out meanwhile.
          if (this.API.rarezeAPI.getAuthToken()) await this.endSessionAtService().catch(() => undefined);
          return undefined;
        });
      }

      async _openSession(
        parameters: LoginParameters,
        options: LoginOptions,
        isWanted: () => boolean,
      ): Promise<LoginResponse | typeof LOCKED | undefined> {
        const { withCookie } = parameters;
        const { resetSession, resetIntentParams, forceLoadPractices, autoLogin } = options;
        try {
          this.setState({ testModeHidden: await isTestModeHidden() });
          const response = await this._askService(parameters, options);
          if (!response || !isWanted()) return undefined;
          // Somebody who is still signed in never sees the sign-in page, and their first page may need a channel.
          this.finishStart();
          if (!withCookie) {
            this._closeRefusal?.();
            await forgiveSignOut();
          }
          this.disableAutoLogin();
          this._lastKeepAliveHeartbeat = now();
          if (get(response, 'meta.belongs_to_practice') === false) return response;
          const isOpen = await this.loginResponseHandler(response, {
            loadCurrentVisit: true,
            forceLoadPractices,
            resetIntentParams,
            ...(withCookie
              ? // Whoever is signed in already may be acting for a child.
                { resetSession: false, autoLogin: true, setCurrentUser: !this.getState('masterUser') }
              : { resetSession, autoLogin }),
          });
          return isOpen ? response : undefined;
        } catch (error) {
          if (isLocked(error)) return LOCKED;
          throw error;
        }
      }

      async _askService(
        { withCookie, sessionToken, email, password, consent }: LoginParameters,
        { skipAirbrake }: LoginOptions,
      ): Promise<LoginResponse | undefined> {
        if (withCookie) {
          // Before anybody is let in by the cookie of the last person.
          if (await isSignOutOwed()) await this.endSessionAtService();
          const response = await this.rarezeAPI('getUser', { skipAirbrake });
          await this.loadPages();
          return response;
        }
        // First, or a session would be open at the service for somebody who is told that signing in failed.
        await this.loadPages();
        const tags = this.store.resolve('ui.intentParams.userTags', null);
        if (sessionToken) {
          return this.rarezeAPI('createSession', {
            secure_authentication_token: sessionToken,
            consent,
            tags,
          });
        }
        this.setStatePassive({ defaultRoute: null });
        return this.rarezeAPI('createSession', { email, password, consent, tags });
      }

      async loginResponseHandler(response: LoginResponse, options?: LoginResponseOptions): Promise<boolean> {
        const { endedSessions } = this;
        const user = response.current_user ?? response.currentUser ?? response.user;
        if (user) this.localeAtSignIn = { userID: user.id, locale: user.locale };
        return loginResponseHandler.call(this, response, options, () => endedSessions !== this.endedSessions);
      }

      async reloadUser() {
        const response = await this.rarezeAPI('getUser', {});
        if (response) await this.loginResponseHandler(response);
      }

      /** What a person sees first; nothing when there is no page for them here. */
      _chooseFirstPage(
        response: LoginResponse | typeof LOCKED,
        { email, password, sessionToken }: LoginParameters,
        { authorizationRequired }: LoginOptions,
      ): Decision | undefined {
        const { dispatch, actions } = this.store;
        if (get(response, 'meta.belongs_to_practice') === false) {
          const secure_authentication_token = sessionToken;
          dispatch(
            actions.updateSessionCurrentUserAuthData({ email, password, secure_authentication_token }),
          );
          return { nextRoute: { flow: 'auth', page: 'NotBelongToPracticePage' } };
        }
        if (this.isBrowserUnsupported()) return { nextRoute: { flow: 'notSupported' } };
        if (response === LOCKED) {
          dispatch(actions.setSessionUnlock({ ...this.getState('sessionUnlock')!, email: email ?? '' }));
          return { nextRoute: { flow: 'auth', page: 'UnlockPromptPage' } };
        }
        if (isAdminUser(response.current_user)) {
          if (!this.isMobileView) {
            return { jumpTo: authorizationRequired === 'admin' ? undefined : '/admin/dashboard' };
          }
          this.showToastError(this.langTerm('page_not_supported_on_mobile'));
          return undefined;
        }
        return { nextRoute: this._choosePageOfUser() };
      }

      _choosePageOfUser(): RouteRequest | null | undefined {
        const { selectors, getState } = this.store;
        const { navigationService } = this;
        const user = selectors.getCurrentUser(getState());
        const initial = navigationService.decomposeRoute(navigationService.getInitialRoute());
        const wanted = user?.current_visit_id
          ? this._choosePageOfVisit(user)
          : navigationService.decomposeRoute(this.getState('defaultRoute'));
        const isInitial = wanted?.flow === initial?.flow && wanted?.page === initial?.page;
        // A new password is set before one is signed in.
        if (wanted && !isInitial && !(user && wanted.page === 'SetNewPasswordPage')) return wanted;
        const next = navigationService.getNext(initial);
        return next && { flow: next.flow, page: next.page, props: next.props };
      }

      _choosePageOfVisit(user: User): RouteTarget | undefined {
        if (!isPatientUser(user)) return { flow: 'visit', reset: true };
        const isGuest = this.store.getState().ui.intentParams['flow'] === 'attendee';
        return { flow: isGuest ? 'attendee' : 'enrollment', page: 'VerifyLocationPage' };
      }

      /** Weekly, and hourly after a check that didn't pass. */
      runPreflightTests(user: User | undefined) {
        if (!user) return;
        const { last_preflight_run: last, last_preflight_passed: passed } = user;
        const age = last ? now() - Date.parse(last) : 8 * DAY_MS;
        if (!(age > 7 * DAY_MS || (age > HOUR_MS && passed !== true))) return;
        // Pages that can't be loaded are reported by the move to the first one.
        this.loadPages().then(
          () => this.runTwilioPreflight(),
          () => undefined,
        );
      }

      /** Never rejects. */
      async setLastLoginType(wanted?: string) {
        try {
          const practice = this.store.selectors.getCurrentPractice(this.store.getState());
          const usual = getAzadb2cProvider(practice) ? AZADB2C_LOGIN_TYPE : DEFAULT_LOGIN_TYPE;
          const lastLoginType = wanted ?? this.getState('lastLoginType') ?? usual;
          await storage.setItem(LAST_LOGIN_TYPE, lastLoginType, 'session');
          const isDone = lastLoginType === AZADB2C_LOGIN_TYPE && { azadb2cLoginLoading: false };
          this.setState({ lastLoginType, ...isDone });
        } catch (error) {
          console.error(messageOf(error));
        }
      }

      async authWithToken(token: string | undefined, options?: LoginOptions) {
        if (!token) return;
        try {
          await this.waitOn('data', async () => {
            if (token === this.API.rarezeAPI.getAuthToken()) return;
            await this.finishLastWork();
            await this.clearLocalStorage();
            await this.clearUserSession();
            await this.login({ sessionToken: token }, options);
          });
        } catch (error) {
          console.log('ERROR auth with token', error);
          await this.logout().catch(() => undefined);
          // Whoever followed a link from an e-mail has to know why they are not in, on whatever page comes now.
          const message = this.getErrorMessage(error);
          this._closeRefusal = this.pushToast({ type: 'error', message, outlastsPages: true });
        }
      }

      /** The practice demands a newer application. */
      needUpdateBinary(): boolean {
        const { handle, current_version } =
          this.store.selectors.getCurrentPractice(this.store.getState()) ?? {};
        const own = this._binaryVersion;
        if (!this.isMobilePlatform || !handle || !current_version || !own || handle === NEVER_UPDATED)
          return false;
        const [major = 0, minor = 0] = own.split('.').map((part) => Number.parseInt(part, 10));
        const [wantedMajor = 0, wantedMinor = 0] = current_version
          .split('.')
          .map((part) => Number.parseInt(part, 10));
        return !(major > wantedMajor || (major === wantedMajor && minor >= wantedMinor));
      }

      isBrowserUnsupported(): boolean {
        if (this.isMobilePlatform || this.getState('allowUnsupportedBrowsers')) return false;
        const browser = getBrowserDetails();
        if (!browser || browser.type === 'bot') return false;
        const { name, versionParsed } = browser;
        if (!this.isMobileView) return !/chrome|firefox|brave|safari|edge/.test(name);
        if (isAndroid()) return !/chrome|brave/.test(name);
        return !/safari|ios/.test(name) || versionParsed <= 12.1;
      }
    },
);

function isLocked(error: unknown): boolean {
  const code = 'login-account-temporarily-locked';
  const codes = [get<string | string[]>(error, 'error_codes')].flat();
  const text = messageOf(error);
  return text === code || codes.includes(code) || /your account has been temporarily locked/i.test(text);
}
