import { ApplicationBase } from '../../app';
import {
  componentFactory,
  getRarezeIconFontFamily,
  glyphMap,
  glyphStyleMap,
  initalizeFonts,
  Theme,
} from '../../framework';
import { backButton, getPlatformName, hideSplashScreen } from '../../platform';
import { DataStore } from '../../store';
import { Gallery } from './gallery';

/** The gallery in a real application frame, so that its modals, popups, tooltips and keys live as they will. */
export const GalleryApplication = componentFactory(
  'GalleryApplication',
  ({ Parent }) =>
    class GalleryApplication extends Parent {
      static override defaultProps = {
        zoStore: new DataStore(),
        zoTheme: new Theme({}, { platform: getPlatformName() }),
      };

      declare _stopBackButton?: () => void;

      override provideContext() {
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

      override render() {
        return super.render(<Gallery />);
      }
    },
  { parent: ApplicationBase },
);
