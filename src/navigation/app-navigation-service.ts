import type { Closer } from '@/framework';
import { keyboard } from '@/platform';
import { type CurrentRoute, isFlowOfOneVisit, type Store } from '@/store';
import { nextTick, noe } from '@/utils';
import type { NavigationApplication } from './application';
import { CANCELLED, type Journey, NavigationService, placeOf } from './navigation-service';
import type { ChangeType, RouteInfo, RouteRequest, RouteTarget } from './route-types';
import { getSubject, isAboutNobody, isSameSubject, type Subject } from './subject';

export const LOGIN_ROUTE: Readonly<RouteTarget & { authorizationRequired: 'auth' }> = Object.freeze({
  flow: 'auth',
  page: 'LoginPage',
  authorizationRequired: 'auth',
  reset: true,
});

const PRACTICE_ALERT_ROUTE: Readonly<RouteTarget> = Object.freeze({
  flow: 'practiceAlert',
  page: 'GenericPracticeAlertPage',
  reset: true,
});

/** How long a restored session waits for its practice's colours and texts. */
const BRANDING_TIMEOUT = 1500;

/** Where a parent may be acting for the child whose visit it is: also what is read of a past one. */
const isAboutOneVisit = (route: RouteInfo | null) =>
  isFlowOfOneVisit(route?.flow) || (route?.flow === 'visitHistory' && route.page !== 'VisitHistoryPage');

/** What the running application adds: who may see a page, what closes on the way, and who is told. */
export class AppNavigationService extends NavigationService {
  _initialRoute: RouteRequest | undefined;
  #closeFailure: Closer | undefined;

  constructor(application: NavigationApplication | undefined, store: Store, initialRoute?: RouteRequest) {
    super(application, store);
    this._initialRoute = initialRoute;
  }

  /** Takes over a saved state. */
  updateHistory(saved: { stack?: RouteInfo[]; current?: RouteInfo | null } | null | undefined): void {
    if (!saved) return;
    this.stack = saved.stack ?? [];
    this.currentRoute = saved.current ?? null;
  }

  getAPI() {
    return this.getApp()?.getAPI();
  }

  getInitialRoute(): RouteRequest {
    const { selectors } = this.store;
    const hasAlert = () =>
      !noe(selectors.getCurrentPracticeCustomVerbiage(this.store.getState(), 'native_mobile_alert_page'));
    if (this.getApp()?.isCBA() && hasAlert()) return PRACTICE_ALERT_ROUTE;
    return this._initialRoute ?? LOGIN_ROUTE;
  }

  override setInitialRoute(route: RouteRequest | null | undefined): void {
    if (route) this._initialRoute = typeof route === 'string' ? route : { ...route };
  }

  override updateCurrentPage(
    request: RouteRequest,
    changeType?: ChangeType,
    finalizePromise?: Promise<unknown>,
  ): unknown {
    const result = super.updateCurrentPage(request, changeType, finalizePromise);
    const route = this.currentRoute;
    // The press that led here is answered first. A page that was overtaken meanwhile is not drawn at all.
    void nextTick(() => {
      const app = this.getApp();
      if (!app || !route || route !== this.currentRoute) return;
      app.updateAppConfig({ navigation: placeOf(route) });
      app.setState({ currentRoute: { ...route, right: changeType === 'back' } });
    });
    return result;
  }

  /**
   * An account that was chosen stays chosen, on the way back, too. A parent who acts for a child only because
   * its visit was opened still does on the pages opened from there, but not at home. Going back to such a
   * page, they act for the child again.
   */
  protected override followPerson(route: RouteInfo, changeType: ChangeType, subject?: Subject): void {
    const app = this.getApp();
    const state = this.store.getState();
    const { masterUserID, currentUserID, actsForVisit } = state.data.session;
    const left = this.stack.at(-1)?.subject;
    const ownPages = actsForVisit ? [] : this.stack.filter((entry) => entry.subject?.actsForVisit === false);
    for (const entry of ownPages) Object.assign(entry.subject!, { currentUserID });
    if (subject) {
      const isOfVisit = isFlowOfOneVisit(route.flow);
      // Within a request, the visit is what its pages have made of it. One that has none yet must not find another.
      if ((isOfVisit && route.flow === this.currentRoute?.flow) || isSameSubject(subject, getSubject(state)))
        return;
      const person = { currentUserID: subject.currentUserID, actsForVisit: subject.actsForVisit };
      void app?.enterSession(isOfVisit || !isAboutNobody(subject) ? subject : person);
    } else if (masterUserID && actsForVisit && !isAboutOneVisit(route)) {
      const isHome = route.flow === 'patientHome' || route.page === 'UpcomingVisitPage';
      const isAnew = isHome || changeType === 'reset' || !left;
      // The visit's page may never have come, as when they chose another one meanwhile.
      const before = isAnew ? { currentUserID: masterUserID, actsForVisit: false } : left;
      void app?.enterSession({ currentUserID: before.currentUserID, actsForVisit: before.actsForVisit });
    }
  }

  /** Signs in by the cookie. Answers where to go instead; nothing lets the wanted page come. */
  async validateUserSession(
    _user: unknown,
    authorizationRequired: RouteInfo['authorizationRequired'],
  ): Promise<RouteRequest | null | undefined> {
    const app = this.getApp();
    if (!app) return undefined;
    if (app.isBrowserUnsupported()) return { flow: 'notSupported' };
    const options = { navigate: false, authorizationRequired, skipAirbrake: true };
    let nextRoute: RouteRequest | null | undefined;
    try {
      nextRoute = (await app.login({ withCookie: true }, options))?.nextRoute;
    } catch {
      return authorizationRequired === 'auth' ? undefined : this.getInitialRoute();
    }
    // Only a person of another practice has to wait for its look.
    if (app._brandingUpdatePromise) await app.getBrandingUpdateNotice(BRANDING_TIMEOUT);
    return nextRoute;
  }

  /** Where to go in place of a page that only a signed-in person may see. */
  async #checkSession(route: RouteInfo): Promise<RouteRequest | null | undefined> {
    // Not the current user, which an invited guest has before there is an account.
    const user = this.store.selectors.getMasterUser(this.store.getState());
    if (user) return undefined;
    const { authorizationRequired, force, fromLink } = route;
    const isOpen = authorizationRequired === false || (force && !fromLink);
    if (isOpen && route.flow !== 'demo') return undefined;
    const other = await this.validateUserSession(user, authorizationRequired);
    return isOpen ? undefined : other;
  }

  override navigateTo(request: RouteRequest | null | undefined): Promise<RouteInfo | undefined> {
    return this.#leave(request, () => this.#open(request));
  }

  override navigateBack(options?: RouteTarget): Promise<RouteInfo | undefined> {
    return this.#leave(options, () => super.navigateBack(options));
  }

  override navigateNext(options?: RouteTarget): Promise<RouteInfo | undefined> {
    return this.#leave(options, () => super.navigateNext(options));
  }

  /** Every way to another page: asks first when the person would lose what they have typed. */
  async #leave<T>(request: RouteRequest | null | undefined, navigate: () => Promise<T>) {
    const app = this.getApp();
    const isUnasked = typeof request === 'object' && request?.unasked;
    const leaves = isUnasked || !app || app.askToLeave();
    if (leaves !== true && !(await leaves)) return undefined;
    try {
      const shown = await navigate();
      if (shown) this.#closeFailure?.();
      return shown;
    } catch (error) {
      // Most navigations begin with a press, and a page that can't be opened would look like a dead button.
      console.error('Navigation failed:', error);
      if (this.currentRoute) this.followPerson(this.currentRoute, 'none');
      this.#closeFailure = this.getApp()?.pushToast({
        type: 'error',
        message: this.langTerm('page_not_opened'),
      });
      throw error;
    }
  }

  async #open(request: RouteRequest | null | undefined): Promise<RouteInfo | undefined> {
    const journey = this.beginJourney();
    const app = this.getApp();
    if (this.#isUnknown(request)) await app?.loadPages(this.decomposeRoute(request)?.flow);
    const route = this.getRouteInfo(request);
    if (!request || !route || !app?.getAPI()) return undefined;
    const destination = (await this.#checkSession(route)) ?? request;
    if (this.#isUnknown(destination)) await app.loadPages();
    app.toggleSideMenu(false);
    app.toggleSideBar(false);
    app.popAllModals();
    app.popAllToasts();
    return super.navigateTo(destination, journey);
  }

  #isUnknown(request: RouteRequest | null | undefined): boolean {
    try {
      this.getRouteInfo(request);
      return false;
    } catch {
      return true;
    }
  }

  override async changeRoute(
    route: RouteInfo,
    changeType: ChangeType,
    journey?: Journey,
  ): Promise<RouteInfo | undefined> {
    const app = this.getApp();
    if (!app?.navigator) return undefined;
    keyboard.dismiss();
    const { flow, page, area } = this.currentRoute ?? {};
    try {
      const { urlParams } = route;
      // Pages read a route's parameters among the intent parameters, so these are there before the page is.
      if (urlParams) {
        this.getStore(({ state, dispatch, actions }) =>
          dispatch(actions.updateUIIntentParams({ ...state.ui.intentParams, ...urlParams })),
        );
      }
      const shown = await super.changeRoute(route, changeType, journey);
      if (!shown) return undefined;
      const record: CurrentRoute = {
        flow: shown.flow,
        page: shown.page,
        props: shown.props,
        force: shown.force,
        reset: shown.reset,
      };
      await this.getStore(({ dispatch, actions }) => dispatch(actions.updateUICurrentRoute(record)));
      delete shown.urlParams;
      delete this.currentRoute?.urlParams;
      app.triggerAnalyticsEvent({
        action: 'navigateTo',
        actionTarget: shown.page,
        targetType: shown.flow,
        flow,
        page,
        area,
      });
      return shown;
    } catch (error) {
      if (error === CANCELLED) return undefined;
      throw error;
    }
  }
}
