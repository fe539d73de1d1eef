import { Dimensions } from 'react-native';
import { Theme, type ThemeOverrides, type ThemeProps } from '@/framework';
import { setPageIcon } from '@/platform';
import { createResolvable, now } from '@/utils';
import type { Branding as Operations } from '../application-types';
import { concernFactory } from '../concern';

/** Changes that come together are drawn together. */
const UPDATE_DELAY_MS = 30;
const NOTICE_MS = 1000;

/** Keeps the theme in step with the build's branding, the practice's logo and the screen. */
export const Branding = concernFactory<Operations>(
  'Branding',
  ({ Parent }) =>
    class Branding extends Parent {
      /** Set only while an update is still to come: a restored session waits for it. */
      declare _brandingUpdatePromise?: Promise<void> | null;
      /** Called once, after the next update. */
      declare _brandingUpdateHooks?: (() => void)[];
      declare _screenSubscription?: { remove(): void };

      override componentMounting() {
        super.componentMounting();
        this._screenSubscription = Dimensions.addEventListener('change', () => this.onScreenResize());
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._screenSubscription?.remove();
      }

      /** The on-screen keyboard changes the window, too, but not the size that the theme is built for. */
      onScreenResize() {
        const { APP_WIDTH, APP_HEIGHT } = this.theme.getThemeProperties();
        const { width, height } = this.theme.getScreenInfo();
        if (width !== APP_WIDTH || height !== APP_HEIGHT) this.updateBranding();
      }

      async updateBranding(
        branding?: ThemeOverrides,
        options: boolean | { forceUpdate?: boolean; dynamicTheme?: boolean } = {},
      ) {
        const { forceUpdate = true, dynamicTheme = true } =
          typeof options === 'boolean' ? { forceUpdate: options } : options;
        // At the start there is nothing to wait for, and nothing to draw again.
        const isReady = this.isAppReady();
        const apply = () => this._applyBranding(branding, forceUpdate && isReady, dynamicTheme);
        if (isReady) this._brandingUpdatePromise = this.delay(apply, UPDATE_DELAY_MS);
        await (isReady ? this._brandingUpdatePromise : apply());
        const hooks = this._brandingUpdateHooks ?? [];
        this._brandingUpdateHooks = [];
        for (const hook of hooks) hook();
      }

      async _applyBranding(
        branding: ThemeOverrides | undefined,
        forceUpdate: boolean,
        dynamicTheme: boolean,
      ) {
        const { theme: ownBranding } = this.props;
        if (this.state.iPadSupport) {
          this.theme = new Theme(ownBranding, { isMobilePlatform: false, platform: 'desktop' });
        }
        this._brandingUpdatePromise = null;
        const currentTheme = this.theme.rebuildTheme({
          ...ownBranding,
          ...withoutPassingValues(this.theme.getThemeProperties()),
          ...branding,
          ...(dynamicTheme && this.state.practiceTheme),
        });
        this.setStatePassive({ currentTheme });
        this.updateAppConfig();
        this.emit('themeUpdated', currentTheme);
        if (!forceUpdate) return;
        const { dispatch, actions } = this.store;
        await dispatch(actions.updateUIForceFullUpdateCounter(now()));
      }

      /** Shows the practice's icon in the browser's tab. */
      updateFavIcon({ favicon }: { favicon?: unknown }) {
        if (typeof favicon === 'string' && favicon && !this.isMobilePlatform) setPageIcon(favicon);
      }

      getBrandingUpdateNotice(milliseconds = NOTICE_MS): Promise<void> {
        const notice = createResolvable();
        this._brandingUpdateHooks = [...(this._brandingUpdateHooks ?? []), notice.resolve];
        setTimeout(notice.resolve, milliseconds);
        return notice;
      }
    },
);

/** Sizes are worked out afresh, and the last practice's logo goes. */
function withoutPassingValues(properties: ThemeProps): object {
  const { APP_WIDTH, APP_HEIGHT, DEFAULT_HEADER_BAR_HEIGHT, FONT_SCALAR, LOGO, ...kept } = properties;
  return kept;
}
