import { API } from '@/api';
import { Toast } from '@/app/chrome';
import { ApplicationBase } from '@/app/kit';
import {
  componentFactory,
  getRarezeIconFontFamily,
  glyphMap,
  glyphStyleMap,
  initalizeFonts,
  type ResolveContext,
  Theme,
  type Toast as ToastRecord,
  type Values,
} from '@/framework';
import { backButton, getPlatformName, hideSplashScreen } from '@/platform';
import { ConfigManager } from '@/shell';
import { DataStore } from '@/store';
import { Gallery } from './gallery';

/** The gallery in a real application frame, so that its modals, popups, tooltips and keys live as they will. */
export const GalleryApplication = componentFactory(
  'GalleryApplication',
  ({ Parent }) =>
    class GalleryApplication extends Parent<object, { toast: ToastRecord | null }> {
      static override defaultProps = {
        zoStore: new DataStore(),
        zoTheme: new Theme({}, { platform: getPlatformName() }),
      };

      declare _stopBackButton?: () => void;

      readonly _configManager = new ConfigManager();
      /** Nobody is signed in: it serves what needs no account, such as the suggestions for an address. */
      readonly _api = new API({
        getConfigManager: () => this._configManager,
        getStore: () => undefined,
        triggerAnalyticsEvent: () => undefined,
      });

      override getAPI() {
        return this._api;
      }

      override resolveState(context: ResolveContext): Values {
        return { ...super.resolveState(context), toast: this.getState('toast', null) };
      }

      override provideContext(): Values {
        return {
          ...super.provideContext(),
          store: this.getStore(),
          theme: this.getTheme(),
          iconGlyphMap: glyphMap,
          iconGlyphStyleMap: glyphStyleMap,
          iconDefaultFontFamily: getRarezeIconFontFamily(),
        };
      }

      override componentMounting() {
        super.componentMounting();
        initalizeFonts();
        void this._api.start();
        this._stopBackButton = backButton.onPress(() => {
          const isActive = this.isModalActive();
          this.popAllModals();
          return isActive;
        });
      }

      override componentMounted() {
        super.componentMounted();
        hideSplashScreen();
      }

      override componentUnmounting() {
        this._stopBackButton?.();
        super.componentUnmounting();
      }

      /** Nobody is signed in here whose session would need it. */
      keepAliveHeartbeat() {}

      airbrakeNotify(report: object) {
        console.error('Fault:', report);
      }

      /** One at a time is enough to see how it looks. */
      pushToast(toast: ToastRecord) {
        this.setState({ toast });
        return this.popLastToast;
      }

      override popLastToast() {
        this.setState({ toast: null });
      }

      override render() {
        const { toast } = this.state;
        return super.render(
          <>
            <Gallery />
            {toast && <Toast {...(toast as object)} onClose={this.popLastToast} />}
          </>,
        );
      }
    },
  { parent: ApplicationBase },
);
