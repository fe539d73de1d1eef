import { getStatus, type VisitResponse } from '@/api';
import { AZADB2C_LOGIN_TYPE, DEFAULT_LOGIN_TYPE, forgetKeyOfOthers, getAzadb2cProvider } from '@/app/sign-in';
import { getHeldRoute, LOGIN_ROUTE, type RouteRequest, type RouteTarget } from '@/navigation';
import {
  type BrowserDetails,
  getBrowserDetails,
  isAndroid,
  isMediaDevicesAvailable,
  isTestModeHidden,
  navigatePage,
  storage,
} from '@/platform';
import { isAttendeeUser, isPatientUser, type User } from '@/store';
import { get, messageOf, now, oneAtATime } from '@/utils';
import type { LoginOptions, LoginParameters, LoginResult, Login as Operations } from '../application-types';
import { concernFactory } from '../concern';
import { forgiveSignOut, isSignOutOwed, SESSION_ENDED } from '../session-end';
import { chooseFirstPage, type FirstPage, type FirstPageFacts } from './first-page';
import {
  findOwnPractice,
  findUser,
  type LoginResponse,
  type LoginResponseOptions,
  loginResponseHandler,
} from './login-response';

export const LAST_LOGIN_TYPE = '_rarezeLastLoginType';

/** Who was signed in here last. */
const WINDOW_OWNER = '_rarezeWindowOwner';

const LOCKED = 'locked';
const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

/** That practice's people keep their old application. */
const NEVER_UPDATED = 'fenmarsh-hospital';

/** Pages for people without a password. A signed-in person who opens such a link again goes to their first page. */
const BEFORE_SIGN_IN = ['RegistrationPage', 'SetNewPasswordPage'];

/** Of reading a visit that the service can't give, while it answers everything before that. */
const MOST_TRIES = 5;

type Decision = Pick<LoginResult, 'nextRoute' | 'jumpTo'>;

/** Brings people in: with a password, a token, or the cookie of a session that is still open. */
export const Login = concernFactory<Operations>(
  'Login',
  ({ Parent }) =>
    class Login extends Parent {
      /** The person is in a visit that could not be read when they signed in. */
      declare _unreadVisitID?: number;
      /** How often that was so at the start. */
      _unreadTries = 0;

      /** Nothing is answered when the session ended while it was being opened, or when there is no page to show. */
      async login(parameters: LoginParameters, options: LoginOptions = {}): Promise<LoginResult | undefined> {
        const open = () => this.openSession(parameters, options);
        // At the start a missing answer is no refusal: the sign-in page would look like a sign-out.
        const isResuming =
          parameters.withCookie && !this.getState('currentRoute') && !(await isSignOutOwed());
        const response = await (isResuming ? this.askUntilAnswered(open) : open());
        if (!response) return undefined;
        const user = response === LOCKED ? undefined : response.current_user;
        this.updateLogoutTimeout(user?.timeout);
        this.runPreflightTests(user);
        const decision = await this._findFirstPage(response, parameters, options);
        if (!decision) return undefined;
        await this.setLastLoginType(options.loginType);
        const { nextRoute, jumpTo } = decision;
        if (jumpTo) navigatePage(jumpTo);
        else if (options.navigate !== false && nextRoute) {
          const route = this.navigationService.decomposeRoute(nextRoute);
          await this.navigateTo({ ...route, reset: true, unasked: true });
        }
        if (this._unreadVisitID) this._tellOfUnreadVisit(this._unreadVisitID);
        if (user) await this._noteWhoseWindow(user, parameters.withCookie).catch(() => undefined);
        return { response, nextRoute, jumpTo };
      }

      /** The windows of a browser share one session. After a reload, a window may be another person's, and says so. */
      async _noteWhoseWindow({ id, full_name: name = '' }: User, withCookie?: boolean) {
        const lastID = await storage.getItem(WINDOW_OWNER, 'window');
        await storage.setItem(WINDOW_OWNER, String(id), 'window');
        if (!withCookie || !lastID || lastID === String(id)) return;
        const message = this.langTerm('signed_in_as_name', { name });
        this.pushToast({ type: 'warning', message, outlastsPages: true });
      }

      /** Of two people who come at once, the records of one must not meet the token of the other. */
      readonly _inTurn = oneAtATime();

      async openSession(parameters: LoginParameters, options: LoginOptions = {}) {
        // A sign-out that is under way ends the session before this one.
        await this.runningLogout?.catch(() => undefined);
        let { signIn } = this.store;
        const isWanted = () => !signIn.hasEnded && options.isWanted?.() !== false;
        return this._inTurn(async () => {
          if (!isWanted() || !(await this._makeWay(parameters))) return undefined;
          // Making way has ended the one before.
          ({ signIn } = this.store);
          const answer = await this._openSession(parameters, { ...options, isWanted }).catch((error) => {
            if (isWanted()) throw error;
          });
          if (answer && !signIn.hasEnded) return answer;
          // The service has begun a session for a person who has signed out or gone on meanwhile.
          if (!isWanted() && this.API.rarezeAPI.getAuthToken())
            await this.endSessionAtService().catch(() => undefined);
          return undefined;
        });
      }

      /**
       * Signs out the person who is still in, before another one signs in. A link with a token asks first, a typed password
       * doesn't. False when they stay.
       */
      async _makeWay({ withCookie, sessionToken, email }: LoginParameters): Promise<boolean> {
        const holder = withCookie ? undefined : await this._findHolder(sessionToken);
        if (!holder) return true;
        if (sessionToken) {
          const newcomer = await this._readOwner(sessionToken).catch((error) => {
            // The service's own words ask a person to sign in who is signed in already.
            throw getStatus(error) === 401 ? new Error(this.langTerm('link_not_opened')) : error;
          });
          if (newcomer?.id === holder.id) return this.mayLeave();
          // A guest has nothing to come back to but a call.
          const isIdleGuest = isAttendeeUser(holder) && !holder.current_visit_id;
          const isAgreed = isIdleGuest || (await this._askToTakeOver(holder, newcomer));
          if (!isAgreed || !(await this.mayLeave())) return false;
        } else if (email?.toLowerCase() === holder.email?.toLowerCase()) return true;
        const { dispatch, actions, getState } = this.store;
        const { intentParams } = getState().ui;
        await this.logout({ navigate: false }).catch(() => undefined);
        // The link's parameters came with the newcomer.
        await dispatch(actions.updateUIIntentParams(intentParams));
        return true;
      }

      /** Who is signed in. At the start that is the owner of the browser's cookie. */
      async _findHolder(sessionToken: string | undefined): Promise<User | undefined> {
        const holder = this.store.selectors.getMasterUser(this.store.getState());
        if (holder || !sessionToken || this.getState('currentRoute') || (await isSignOutOwed()))
          return holder;
        return this._readOwner().catch((error) => {
          if (getStatus(error) === 401) return undefined;
          throw error;
        });
      }

      /** Of a session that isn't the application's own: of that token, or of the cookie. */
      async _readOwner(token?: string): Promise<User | undefined> {
        const ask = () => this.rarezeAPI('getSessionOwner', { token, skipAirbrake: true });
        return (await (this.isAppReady() ? ask() : this.askUntilAnswered(ask)))?.current_user;
      }

      _askToTakeOver(holder: User, newcomer: User | undefined): Promise<boolean> {
        const names = { name: newcomer?.full_name ?? '', current: holder.full_name ?? '' };
        return new Promise((resolve) => {
          const close = this.showConfirmModal({
            title: this.langTerm('sign_in_as_name', names),
            message: this.langTerm('link_signs_in_name', names),
            defaultAction: 'no',
            onConfirm: () => resolve(true),
            // After the answer this changes nothing.
            onClose: () => resolve(false),
          });
          if (!close) resolve(false);
        });
      }

      async _openSession(
        parameters: LoginParameters,
        options: LoginOptions,
      ): Promise<LoginResponse | typeof LOCKED | undefined> {
        const { withCookie } = parameters;
        const { start = withCookie ? 'resumed' : 'anew', wasOpen } = options;
        let response: LoginResponse | undefined;
        try {
          if (start === 'anew') await this.clearLocalStorage();
          this.setState({ testModeHidden: await isTestModeHidden() });
          response = await this._askService(parameters, options);
          if (!response || options.isWanted?.() === false) return undefined;
          const isIn = await this._letIn(response, parameters, { ...options, start });
          return isIn ? response : undefined;
        } catch (error) {
          if (isLocked(error)) return LOCKED;
          // A sign-in that reads as failed must not leave a session open at the service.
          const isOpen = response || get(error, 'wasTaken');
          if (isOpen && !withCookie && !wasOpen) await this._endFailedSession();
          throw error;
        }
      }

      /** What follows once the service has begun the session. False when the sign-in is no longer wanted. */
      async _letIn(
        response: LoginResponse,
        { withCookie, password, newAccount }: LoginParameters,
        { start, keepsLink, isWanted }: LoginOptions,
      ): Promise<boolean> {
        // The sign-in page does this otherwise. A resumed session skips it, and its first page may need a channel.
        this.finishStart();
        if (!withCookie) {
          this.popToast(SESSION_ENDED);
          await forgiveSignOut();
        }
        this.disableAutoLogin();
        this._lastKeepAliveHeartbeat = now();
        if (get(response, 'meta.belongs_to_practice') === false) return true;
        const user = response.current_user;
        // A guest only passes through.
        if (user && !isAttendeeUser(user)) await forgetKeyOfOthers(user.id, Boolean(password || newAccount));
        // They have just registered in the language of these screens.
        if (newAccount) await this.confirmLanguage();
        const onUnreadVisit = (visitID: number, error: unknown) => {
          // At the start this is asked again, as long as only the service may be away.
          if (withCookie && getStatus(error) >= 500 && ++this._unreadTries < MOST_TRIES) throw error;
          this._unreadVisitID = visitID;
        };
        this._unreadVisitID = undefined;
        const { practice } = this.store.getState().ui.intentParams;
        const isIn = await this.loginResponseHandler(response, { start, keepsLink, isWanted, onUnreadVisit });
        if (!isIn) return false;
        // Back would show the sign-in form, as after a sign-out.
        if (!withCookie) this.navigationService.forgetWay();
        // The practice of a link which was opened before the sign-in. A visit comes first.
        const isForVisit = keepsLink || Boolean(user?.current_visit_id) || isAttendeeUser(user);
        if (practice && start !== 'translated' && !isForVisit)
          await this.loadPractice(String(practice), true);
        return true;
      }

      async _endFailedSession() {
        const isShown = this.store.selectors.getMasterUserID(this.store.getState());
        await (isShown ? this.logout() : this.endSessionAtService()).catch(() => undefined);
      }

      async _askService(
        { withCookie, sessionToken, email, password, consent, newAccount }: LoginParameters,
        { skipAirbrake }: LoginOptions,
      ): Promise<LoginResponse | undefined> {
        if (withCookie) {
          // The cookie may be that of a person whose sign-out the service hasn't heard of.
          if (await isSignOutOwed()) await this.endSessionAtService();
          const response = await this.rarezeAPI('getUser', { skipAirbrake });
          await this.loadPages();
          return response;
        }
        // Pages that can't be loaded fail the sign-in, which must not have begun a session by then.
        await this.loadPages();
        if (newAccount) return this.rarezeAPI('createUser', { user: newAccount, clearToken: true });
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
        const user = findUser(response);
        if (user) this.localeAtSignIn = { userID: user.id, locale: user.locale };
        return loginResponseHandler.call(this, response, options);
      }

      async reloadUser(hasGoneOn?: () => boolean) {
        const response = await this.rarezeAPI('getUser', {});
        if (!response) return;
        // Reading takes its time, in which the person may have begun a note.
        const onReset = async () => {
          const mayGoOn = (await this.mayLeave()) && (await this.finishLastWork()) !== 'failed';
          if (mayGoOn && !hasGoneOn?.()) return;
          throw new Error(this.langTerm('last_changes_not_saved_check_later'));
        };
        await this.loginResponseHandler(response, { start: 'moved', onReset });
      }

      /** What a person sees first; nothing when there is no page for them here. */
      async _findFirstPage(
        response: LoginResponse | typeof LOCKED,
        { email, password, sessionToken, withCookie }: LoginParameters,
        { authorizationRequired }: LoginOptions,
      ): Promise<Decision | undefined> {
        const { dispatch, actions } = this.store;
        const page = chooseFirstPage({
          ...this._getStanding(),
          isOutsider: get(response, 'meta.belongs_to_practice') === false,
          isLocked: response === LOCKED,
          isBrowserUnsupported: this.isBrowserUnsupported(),
          isMobileView: this.isMobileView,
        });
        switch (page) {
          case 'consent': {
            const secure_authentication_token = sessionToken;
            dispatch(
              actions.updateSessionCurrentUserAuthData({ email, password, secure_authentication_token }),
            );
            return { nextRoute: { flow: 'auth', page: 'NotBelongToPracticePage' } };
          }
          case 'notSupported':
            return { nextRoute: { flow: 'notSupported' } };
          case 'unlock':
            dispatch(actions.setSessionUnlock({ ...this.getState('sessionUnlock')!, email: email ?? '' }));
            return { nextRoute: { flow: 'auth', page: 'UnlockPromptPage' } };
          case 'dashboard':
            return { jumpTo: authorizationRequired === 'admin' ? undefined : '/admin/dashboard' };
          case 'noDashboard': {
            const message = this.langTerm('page_not_supported_on_mobile');
            // After a reload, the sign-in page comes only now.
            this.pushToast({ id: SESSION_ENDED, type: 'error', message, outlastsPages: true });
            return undefined;
          }
          default: {
            const nextRoute = await this._findRoute(page, withCookie);
            if (nextRoute || !password || !isAttendeeUser(findUser(response as LoginResponse)))
              return { nextRoute };
            await this.logout({ navigate: false }).catch(() => undefined);
            throw new Error(this.langTerm('guest_without_visit'));
          }
        }
      }

      /** The page that a link or an address names, unless it is one for people without a password. */
      _getPendingRoute(): RouteTarget | undefined {
        const { navigationService } = this;
        const initial = navigationService.decomposeRoute(navigationService.getInitialRoute());
        const wanted = navigationService.decomposeRoute(this.getState('defaultRoute'));
        const isInitial = wanted?.flow === initial?.flow && wanted?.page === initial?.page;
        const page = navigationService.getRouteInfo(wanted)?.page ?? '';
        return wanted && !isInitial && !BEFORE_SIGN_IN.includes(page) ? wanted : undefined;
      }

      _getStanding(): FirstPageFacts {
        const { selectors, getState } = this.store;
        const user = selectors.getCurrentUser(getState());
        return {
          user,
          isOnTheirWay: Boolean(getState().ui.redirectBack),
          isVisitUnread: user?.current_visit_id === this._unreadVisitID,
          hasPendingRoute: Boolean(this._getPendingRoute()),
        };
      }

      async _findRoute(page: FirstPage, isReload = false): Promise<RouteRequest | null | undefined> {
        const { navigationService } = this;
        const { user } = this._getStanding();
        switch (page) {
          case 'wayBack':
            return navigationService.getHookArguments().useRedirectBackRoute();
          case 'visit':
            return this._choosePageOfVisit(user!);
          case 'pendingRoute':
            return this._getPendingRoute();
          default: {
            const held = isReload && (await getHeldRoute(user?.id));
            if (held) return held;
            const next = navigationService.getNext(navigationService.getInitialRoute());
            return next && { flow: next.flow, page: next.page, props: next.props };
          }
        }
      }

      _tellOfUnreadVisit(visitID: number) {
        const onPress = async () => {
          if (!(await this.mayLeave())) return;
          close();
          try {
            const answer = await this.rarezeAPI('getVisit', { visitID });
            if (!answer || !(await this._openVisit(answer))) return;
            this._unreadVisitID = undefined;
            await this.navigateTo(await this._findRoute(chooseFirstPage(this._getStanding())));
          } catch {
            this._tellOfUnreadVisit(visitID);
          }
        };
        const close = this.pushToast({
          type: 'error',
          message: this.langTerm('current_visit_not_loaded'),
          action: { caption: this.langTerm('try_again'), onPress },
          outlastsPages: true,
        });
      }

      /** In its practice, by whose rules its chart is written and signed. Answers whether the session holds it. */
      async _openVisit({ visit, data }: VisitResponse): Promise<boolean> {
        if (!visit) return false;
        const { selectors, getState } = this.store;
        const id = findOwnPractice(selectors.getMasterUser(getState()), visit);
        if (id && (await this.changePractice({ id }, { showToast: false })) !== 'done')
          throw new Error('The practice of the visit could not be entered');
        await this.store.multiDispatchUpdate({ data });
        return this.loadVisitIntoSession(visit, { keepsUser: true });
      }

      _choosePageOfVisit(user: User): RouteTarget {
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
          console.error(error);
        }
      }

      async authWithToken(token: string | undefined, options?: LoginOptions): Promise<boolean> {
        if (!token) return true;
        const isSignedIn = () => Boolean(this.store.selectors.getMasterUserID(this.store.getState()));
        const wasSignedIn = isSignedIn();
        try {
          return await this.waitOn('data', async () => {
            if (token === this.API.rarezeAPI.getAuthToken()) return true;
            if (!(await this._makeWay({ sessionToken: token }))) return false;
            // The parameters of an earlier link.
            await this.store.dispatch(this.store.actions.updateUIIntentParams({}));
            await this.login({ sessionToken: token }, options);
            return true;
          });
        } catch (error) {
          console.log('ERROR auth with token', error);
          if (wasSignedIn && !isSignedIn())
            await this.navigateTo({ ...LOGIN_ROUTE, force: true, unasked: true }).catch(() => undefined);
          // The page that comes now says nothing of the link.
          const message = this.getErrorMessage(error);
          this.pushToast({ id: SESSION_ENDED, type: 'error', message, outlastsPages: true });
          return !isSignedIn();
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
        if (browser?.type === 'bot') return false;
        if (browser?.name === 'safari' && this.getState('iPadSupport')) return false;
        return Boolean(browser && !this._isSupported(browser)) || !isMediaDevicesAvailable();
      }

      _isSupported({ name, versionParsed }: BrowserDetails): boolean {
        if (!this.isMobileView) return /chrome|firefox|brave|safari|edge/.test(name);
        if (isAndroid()) return /chrome|brave/.test(name);
        return /safari|ios/.test(name) && versionParsed > 12.1;
      }
    },
);

function isLocked(error: unknown): boolean {
  const code = 'login-account-temporarily-locked';
  const codes = [get<string | string[]>(error, 'error_codes')].flat();
  const text = messageOf(error);
  return text === code || codes.includes(code) || /your account has been temporarily locked/i.test(text);
}
