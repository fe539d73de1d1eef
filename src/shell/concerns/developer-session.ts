/*
 * Writes a developer's session to the platform's debug storage as one record, and answers for
 * single session properties by name. A full save writes the collected data, while the route and
 * the page values are each laid over a copy of what is stored. Saving and clearing do nothing
 * unless debugEnabled is set. Apart from this, a few runtime options live in memory only, under a
 * fixed set of names.
 */
import { apiDelay } from '@/api';
import { computedRoute, type RouteRequest } from '@/navigation';
import { getDebugData, removeDebugData, saveDebugData, storage } from '@/platform';
import { get } from '@/utils';
import type { DeveloperSession as Operations, RuntimeConfig } from '../application-types';
import { concernFactory } from '../concern';

/** Makes a developer's session reproducible: its place and what was noted for its pages are kept, and are there again after a reload. */
export const DeveloperSession = concernFactory<Operations>(
  'DeveloperSession',
  ({ Parent }) =>
    class DeveloperSession extends Parent {
      declare runtimeConfig?: RuntimeConfig;

      getDebugData() {
        return getDebugData();
      }

      /** Its members are named like the properties that bring the session back. */
      collectDebugData() {
        const { debugEnabled, environment, intentURI, pageData } = this.state;
        const { selectors, getState, recordedActions } = this.store;
        return {
          data: recordedActions,
          debugEnabled,
          environment,
          intentURI,
          pageData,
          sessionToken: this.API.rarezeAPI.getAuthToken(),
          practiceHandle: selectors.getCurrentPractice(getState())?.handle,
        };
      }

      async saveDebugData() {
        if (this.state.debugEnabled) await saveDebugData(this.collectDebugData());
      }

      async saveDebugRoute(route?: RouteRequest) {
        if (!this.state.debugEnabled) return;
        // The given route counts if the service has information on it; otherwise the current one
        // stands in.
        const shown = this.navigationService.getRouteInfo(route) ?? this.navigationService.getCurrentRoute();
        // Without `force`, which skips the sign-in by the cookie: the saved session holds no token.
        const defaultRoute = shown && { flow: shown.flow, page: shown.page };
        // The stored record is spread first, so its other members stay and only defaultRoute is
        // replaced.
        await saveDebugData({ ...(await getDebugData()), defaultRoute });
      }

      async debugSnapshot() {
        // The order matters: clearing first removes what an earlier session left, and the route
        // comes last because it is laid over the record that saveDebugData writes, which has no
        // defaultRoute of its own.
        await this.clearDebugData();
        await this.saveDebugData();
        await this.saveDebugRoute();
      }

      /** Keeps values for the fields of a page, the current one when none is named. */
      async saveDebugPageData(values: Record<string, unknown> = {}, routeName?: string) {
        if (!this.state.debugEnabled) return;
        const route =
          this.navigationService.getRouteInfo(routeName ? computedRoute(routeName) : null) ??
          this.navigationService.getCurrentRoute();
        if (!route) return;
        // The values replace those kept for the same page and are not merged with them, so a call
        // without values leaves an empty record there. Other pages keep theirs.
        const pageData = { ...this.state.pageData, [`${route.flow}/${route.page}`]: values };
        // The state must take the new map too, since the next call builds on this.state.pageData
        // and not on the stored record.
        this.setStatePassive({ pageData });
        await saveDebugData({ ...(await getDebugData()), pageData });
      }

      async clearDebugData() {
        if (!this.state.debugEnabled) return;
        // The steps run one after another. The first to fail ends the clearing with a warning, and
        // the caller goes on, as debugSnapshot does with its saving.
        try {
          await removeDebugData();
          await storage.removeItem('_rarezeEnvironmentOverride', 'session');
          await storage.removeItem('_rarezePracticeOverride', 'session');
          await this.clearLocalStorage();
          console.log('Developer session cleared successfully!');
        } catch {
          console.warn('There was an error trying to clear your local developer session');
        }
      }

      override getDeveloperSessionProp(name: string, fallback?: unknown): unknown {
        const { onGetSessionProp } = this.props;
        // When this property is given, its answer is final, even if it is undefined or debugging
        // is off.
        if (onGetSessionProp) return onGetSessionProp(name, fallback);
        // With debugging off the result is undefined, even if a fallback was passed.
        return this.state.debugEnabled ? get(this.state, name, fallback) : undefined;
      }

      displayFullRouteFlow(route: RouteRequest) {
        return this.navigationService.displayFullRouteFlow(route);
      }

      /** Makes the services slow, to see what a page does meanwhile. */
      enableAPIDebug() {
        // Changes the imported object in place, because whoever else imports it holds the same
        // one.
        Object.assign(apiDelay, { apiMinWaitTime: 1000, apiMaxWaitTime: 5000 });
      }

      _getRuntimeConfig(): RuntimeConfig {
        // Made at first use. Its keys are also the list of accepted names, so a new option needs a
        // default here before it can be set or read.
        this.runtimeConfig ??= { overrideChatLockoutToMinutes: false };
        return this.runtimeConfig;
      }

      /**
       * As a type guard it lets the callers use the name as a key. An unknown name leads to a
       * warning; setting then does nothing and getting gives undefined.
       */
      _isRuntimeOption(name: string, verb: string): name is keyof RuntimeConfig {
        const names = Object.keys(this._getRuntimeConfig());
        if (names.includes(name)) return true;
        console.warn(
          `Cannot ${verb} invalid runtime configuration option ${name}. Valid entries are: ${names.join(', ')}`,
        );
        return false;
      }

      setRuntimeConfig(name: string, value: unknown) {
        if (this._isRuntimeOption(name, 'set')) Object.assign(this._getRuntimeConfig(), { [name]: value });
      }

      getRuntimeConfig(name: string): unknown {
        return this._isRuntimeOption(name, 'get') ? this._getRuntimeConfig()[name] : undefined;
      }
    },
);
