import { getPlatformName } from '@/platform';
import type { Store } from '@/store';
import { digest } from '@/utils';
import type { AppConfig as Operations } from '../application-types';
import { concernFactory } from '../concern';

/** Keeps the configuration record in step with the store, the screen and the device. */
export const AppConfig = concernFactory<Operations>(
  'AppConfig',
  ({ Parent }) =>
    class AppConfig extends Parent {
      /** Runs at every change of the store, so it only lays small records side by side. */
      updateAppConfig(...records: object[]): void {
        const { configManager, API, store, theme } = this;
        if (!configManager) return;
        const { physicalWidth, physicalHeight, pixelRatio } = theme.getScreenInfo();
        const token = this.isAppReady() ? API.rarezeAPI.getAuthToken() : undefined;
        configManager.setEntries({
          session: token && this.memoizeWithCacheID('sessionDigest', getSessionDigest, token),
          device: { uuid: this._deviceUniqueID, platform: getPlatformName() },
          screen: { width: physicalWidth, height: physicalHeight, ratio: pixelRatio },
          app: { ...this.state.currentTheme?.APPLICATION, intentURI: withoutTokens(this.state.intentURI) },
          ...this.memoizeWithCacheID('metrics', getMetrics, store, store.getState().data),
        });
        if (records.length > 0) configManager.updateConfig(...records);
      }
    },
);

/** Links within links are encoded. */
const TOKEN = /(token=)[^&#]*|(token%3D)(?:(?!%26|%23)[^&#])*/gi;

/** Usage events carry this record, but not the token by which a link signs in. */
const withoutTokens = (link: string | null | undefined) => link?.replace(TOKEN, '$1$2');

const getSessionDigest = (token: string) => digest(token).toUpperCase();

function getMetrics({ selectors, getState }: Store, _data: object) {
  const { masterUser, currentUser, ...metrics } = selectors.getMetricsConfig(getState());
  return { ...metrics, masterUser: withoutKeys(masterUser), currentUser: withoutKeys(currentUser) };
}

/** Usage events carry neither tokens and keys nor cards. */
const withoutKeys = (user: object) =>
  Object.fromEntries(Object.entries(user).filter(([name]) => !/token|secret|vault|card/i.test(name)));
