import { importPages } from '@/app';
import { getHome } from '@/app/attendees';
import type { RouteRequest } from '@/navigation';
import { backButton } from '@/platform';
import { type IntentParams, isAttendeeUser } from '@/store';
import { lastOf } from '@/utils';
import type { HistoryRoute, Moving as Operations } from '../application-types';
import { concernFactory } from '../concern';

/** A part that a page has shown, such as a tab or a form of the sign-in card. */
interface HistoryEntry {
  page: HistoryRoute['page'];
  /** The number of pages on the way back, with this one. */
  depth: number;
  params: IntentParams;
}

const showsPart = (entry: HistoryEntry, params: IntentParams) =>
  Object.entries(params).every(([name, value]) => (entry.params[name] ?? null) === (value ?? null));

/** Opens pages, once there is something to show them, and leads back through the parts of a page. */
export const Moving = concernFactory<Operations>(
  'Moving',
  ({ Parent }) =>
    class Moving extends Parent {
      /** Set once the practice asks for a newer application: nothing else opens from then on. */
      declare _requireBinaryUpdate?: boolean;
      /** The parts on the way back; the last one is shown. */
      declare _browserHistory: HistoryEntry[];
      declare _stopBackButton?: () => void;

      override componentMounting() {
        super.componentMounting();
        this._browserHistory = [];
        const { navigationService } = this;
        navigationService.on('reset', () => {
          this._browserHistory = [];
        });
        navigationService.on('pop', () => {
          const depth = navigationService.getCurrentRoutes().length;
          this._browserHistory = this._browserHistory.filter((entry) => entry.depth <= depth);
        });
        this._stopBackButton = backButton.onPress(() => !this.isModalActive() && this.onHistoryPopState());
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._stopBackButton?.();
      }

      override async navigateTo(route?: RouteRequest | null): Promise<unknown> {
        let target = route ?? this.state.defaultRoute;
        if (this._requireBinaryUpdate || this.needUpdateBinary()) {
          this._requireBinaryUpdate = true;
          target = { flow: 'updateBinary', reset: true };
        }
        target ??= this.navigationService.getInitialRoute();
        if (this.isAppReady() && this.navigator) return this.navigationService.navigateTo(target);
        this.setStatePassive({ defaultRoute: target });
        return undefined;
      }

      canNavigateBack(): boolean {
        return this.navigationService.canNavigateBack();
      }

      async loadPages(flow?: string) {
        try {
          const laterParts = await importPages();
          this.takeCallServices(laterParts.createCallServices);
          this.setState({ laterParts });
          if (flow === 'demo') await laterParts.importGallery();
        } catch (cause) {
          throw new Error(this.langTerm('service_not_reached'), { cause });
        }
      }

      onNavigatorReady(navigator: unknown): Promise<unknown> {
        this.navigator = navigator;
        return this.navigateTo()
          .catch(() => this._openHome())
          .finally(() => {
            this.forgetLeadingLink();
            this.finishStart();
          });
      }

      /** For when the first page can't be opened: there is none yet to stay on. */
      _openHome(): Promise<unknown> {
        const { navigationService } = this;
        const user = this.store.selectors.getMasterUser(this.store.getState());
        const hasHome = user && !isAttendeeUser(user);
        const home = hasHome
          ? getHome(user)
          : navigationService.decomposeRoute(navigationService.getInitialRoute());
        return this.navigateTo({
          ...home,
          toast: { type: 'error', message: this.langTerm('page_not_opened') },
        });
      }

      updateBrowserNavigationStack(route?: HistoryRoute, urlParams?: IntentParams): void {
        if (!route || !urlParams || this.isMobilePlatform) return;
        const { areaMode, areaSubMode } = this.store.getState().ui.intentParams;
        const place = { page: route.page, depth: this.navigationService.getCurrentRoutes().length };
        const shown = lastOf(this._browserHistory);
        if (shown?.page !== place.page || shown?.depth !== place.depth)
          this._browserHistory.push({ ...place, params: route.urlParams ?? { areaMode, areaSubMode } });
        if (showsPart(lastOf(this._browserHistory)!, urlParams)) return;
        this._browserHistory.push({ ...place, params: urlParams });
        this._showPart(urlParams);
      }

      /** Back in the browser. True: to another part of the same page. */
      onHistoryPopState(): boolean {
        const [former, shown] = this._browserHistory.slice(-2);
        // Also while the application starts, and has no page yet.
        if (!former || !shown || shown.depth !== former.depth) return false;
        const { navigationService } = this;
        const isOfPage =
          former.page === navigationService.getCurrentPage() &&
          former.depth === navigationService.getCurrentRoutes().length;
        if (!isOfPage) return false;
        const goBack = () => {
          this._browserHistory.pop();
          this._showPart(former.params);
        };
        const answer = this.askToLeave();
        if (answer === true) goBack();
        // The next press comes here only once this one is answered for.
        else void answer.then((leaves) => leaves && goBack());
        return true;
      }

      /** Pages take these parameters as their properties. */
      _showPart(params: IntentParams) {
        const { dispatch, actions, getState } = this.store;
        void dispatch(actions.updateUIIntentParams({ ...getState().ui.intentParams, ...params }));
      }
    },
);
