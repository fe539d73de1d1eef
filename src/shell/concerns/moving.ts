import { importPages } from '@/app';
import { getHome } from '@/app/attendees';
import type { RouteRequest } from '@/navigation';
import { backButton, links, pageAddress } from '@/platform';
import { type IntentParams, isAttendeeUser } from '@/store';
import { lastOf, toQueryString } from '@/utils';
import type { HistoryRoute, Moving as Operations } from '../application-types';
import { concernFactory } from '../concern';

/** A part that a page has shown, such as a tab or a form of the sign-in card. */
interface HistoryEntry {
  page: HistoryRoute['page'];
  /** The number of pages on the way back, with this one. */
  depth: number;
  params: IntentParams;
}

/** Where a page's address begins: it is a link into the application. */
const ROOT_PATH = '/r';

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
      /** The parts that forward leads to, the nearest one last. */
      declare _partsAhead: HistoryEntry[];
      /** The address names the part that is shown. */
      declare _isAddressed?: boolean;
      declare _stopButtons?: () => void;

      override componentMounting() {
        super.componentMounting();
        this._keepParts(0);
        const { navigationService } = this;
        navigationService.on('reset', () => this._keepParts(0));
        navigationService.on('push', () => this._keepParts());
        navigationService.on('pop', () => this._keepParts());
        const stopBack = backButton.onPress(() => !this.isModalActive() && this.onHistoryPopState());
        const stopForward = backButton.onForward(this._goForward);
        this._stopButtons = () => {
          stopBack();
          stopForward();
        };
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._stopButtons?.();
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
        const isNew = !showsPart(lastOf(this._browserHistory)!, urlParams);
        if (isNew) {
          this._browserHistory.push({ ...place, params: urlParams });
          this._partsAhead = [];
        }
        this._showPart(urlParams);
        this._writeAddress(isNew);
      }

      /** After a change of pages: only the parts of those that are still on the way back. */
      _keepParts(depth = this.navigationService.getCurrentRoutes().length) {
        this._browserHistory = (this._browserHistory ?? []).filter((entry) => entry.depth <= depth);
        this._partsAhead = [];
        this._writeAddress();
      }

      /** A reload opens the part that the address names. A page without parts has none, and it leads home. */
      _writeAddress(isNew = false) {
        const shown = this._getShownPart();
        if (shown) {
          const place = [ROOT_PATH, this.getCurrentPracticeHandle(), this.navigationService.getCurrentFlow()];
          const address = [...place, shown.page].join('/') + toQueryString(shown.params);
          pageAddress[isNew ? 'push' : 'replace'](address);
        } else if (this._isAddressed) links.forgetURL();
        this._isAddressed = Boolean(shown);
      }

      _getShownPart(): HistoryEntry | undefined {
        const { navigationService } = this;
        const shown = lastOf(this._browserHistory);
        const isOfPage =
          shown?.page === navigationService.getCurrentPage() &&
          shown?.depth === navigationService.getCurrentRoutes().length;
        return isOfPage ? shown : undefined;
      }

      /** Back in the browser. True: to another part of the same page. */
      onHistoryPopState(): boolean {
        const shown = this._getShownPart();
        const former = this._browserHistory.at(-2);
        if (!shown || former?.depth !== shown.depth) return false;
        this._askToGo(() => {
          this._browserHistory.pop();
          this._partsAhead.push(shown);
          this._showPart(former.params);
        });
        return true;
      }

      /** Forward in the browser, after a step back within the page. */
      _goForward() {
        const next = lastOf(this._partsAhead);
        if (!next) return this._writeAddress();
        this._askToGo(() => {
          this._partsAhead.pop();
          this._browserHistory.push(next);
          this._showPart(next.params);
        });
      }

      /** The browser has gone to the entry already, whatever the person answers. */
      _askToGo(go: () => void) {
        const answer = this.askToLeave();
        const finish = (leaves: boolean) => {
          if (leaves) go();
          this._writeAddress();
        };
        // The next press comes here only once this one is answered for.
        if (answer === true) finish(true);
        else void answer.then(finish);
      }

      /** Pages take these parameters as their properties. */
      _showPart(params: IntentParams) {
        const { dispatch, actions, getState } = this.store;
        void dispatch(actions.updateUIIntentParams({ ...getState().ui.intentParams, ...params }));
      }
    },
);
