import { importPages } from '@/app';
import type { RouteRequest } from '@/navigation';
import { getPageAddress, pageHistory } from '@/platform';
import type { IntentParams } from '@/store';
import { lastOf, parseURIParts, toQueryString } from '@/utils';
import type { HistoryRoute, Moving as Operations } from '../application-types';
import { concernFactory } from '../concern';

interface HistoryEntry extends HistoryRoute {
  url: string;
  /** Grows with each new entry, which tells forward from back. */
  uuid: number;
}

/** Where a page's address begins; the service leads such links back into the application. */
const ROOT_PATH = '/r';

/** Opens pages, once there is something to show them, and keeps the browser's history in step. */
export const Moving = concernFactory<Operations>(
  'Moving',
  ({ Parent }) =>
    class Moving extends Parent {
      /** Set once the practice asks for a newer application: nothing else opens from then on. */
      declare _requireBinaryUpdate?: boolean;
      declare _browserHistory: HistoryEntry[];
      declare _browserHistoryLastStateID: number;
      declare _browserHistoryCounter: number;
      declare _stopWatchingHistory?: () => void;

      override componentMounting() {
        super.componentMounting();
        this._browserHistory = [];
        this._browserHistoryLastStateID = 0;
        this._browserHistoryCounter = 0;
        this._stopWatchingHistory = pageHistory.onPop((state) => this.onHistoryPopState({ state }));
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._stopWatchingHistory?.();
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
        return this.navigateTo().finally(() => {
          this.forgetLeadingLink();
          this.finishStart();
        });
      }

      updateBrowserNavigationStack(route?: HistoryRoute, urlParams?: IntentParams): void {
        if (!route || this.isMobilePlatform) return;
        const { params, hash } = parseURIParts(getPageAddress());
        // A page's mode is its own: in the next page's address it would come back with a reload.
        const { areaMode: _mode, areaSubMode: _subMode, ...shared } = params;
        const last = lastOf(this._browserHistory);
        const leavesPage = last && last.page !== route.page && !route.isBrowserHistoryButtonPressed;
        const query = { ...(leavesPage ? shared : params), ...urlParams };
        if (!route.isBrowserHistoryButtonPressed) {
          const { flow, page, reset = false } = route;
          const path = [ROOT_PATH, this.getCurrentPracticeHandle() ?? '', flow, page].join('/');
          const url =
            path.replace(/\/+/g, '/') +
            toQueryString(query, (name) => name !== 'hash' && name) +
            (hash || '');
          this._browserHistoryCounter += 1;
          this._noteEntry({ flow, page, reset, url, uuid: this._browserHistoryCounter });
        }
        if (urlParams) this._setIntentParams(query);
      }

      _noteEntry(entry: HistoryEntry) {
        const replaces = entry.reset && this._browserHistory.length > 0;
        this._browserHistoryLastStateID = entry.uuid;
        this._browserHistory = [...(replaces ? [] : this._browserHistory), entry];
        pageHistory[replaces ? 'replace' : 'push']({ ...entry }, entry.url);
      }

      /** The person went back or forward in the browser. */
      async onHistoryPopState({ state }: { state: Partial<HistoryEntry> | null }) {
        if (!state || this._browserHistory.length === 0) return;
        if (!(await this.mayLeave())) {
          // The browser has moved already. Another page may have come while the question stood.
          const shown = lastOf(this._browserHistory)!;
          pageHistory.push({ ...shown }, shown.url);
          return;
        }
        const { uuid = 0 } = state;
        const isForward = this._browserHistoryLastStateID < uuid;
        if (isForward) this._browserHistory.push(state as HistoryEntry);
        else if (this._browserHistory.length > 1) this._browserHistory.pop();
        const entry = lastOf(this._browserHistory)!;
        this._browserHistoryLastStateID = uuid && entry.uuid;
        if (uuid) pageHistory.replace({ ...entry }, entry.url);
        // Before its first entry the page stands as it came.
        else this._browserHistory = [];
        await this._setIntentParams(parseURIParts(getPageAddress()).params);
        const direction = isForward ? 'forward' : 'back';
        await this.navigateTo({ ...entry, direction, isBrowserHistoryButtonPressed: true } as RouteRequest);
      }

      _setIntentParams(params: IntentParams) {
        const { dispatch, actions } = this.store;
        return dispatch(actions.updateUIIntentParams(params));
      }
    },
);
