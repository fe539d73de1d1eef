/*
 * Follows the platform's application state from mounting to unmounting and turns its changes into
 * calls of overridable hooks. Each change leads to reportAppState, which reads the current state,
 * drops a repeated one and then calls the general hook before the more specific ones. The hooks
 * here do nothing, so a component overrides just those it needs.
 */
import { mixinFactory } from '@/framework';
import { appState } from '@/platform';

/** Tells a component when the person leaves the application and when they come back. */
export const VisibilityChange = mixinFactory(
  'VisibilityChange',
  ({ Parent }) =>
    class VisibilityChange extends Parent {
      declare _stopFollowingAppState?: () => void;
      /**
       * Unset until the first report, so the first change that arrives is passed on whatever its
       * state.
       */
      declare _reportedAppState?: string;

      override componentMounting() {
        super.componentMounting();
        this._stopFollowingAppState = appState.onChange(() => this.reportAppState());
      }

      override componentUnmounting() {
        super.componentUnmounting();
        // Without this the subscription would go on calling hooks on a component that is gone.
        this._stopFollowingAppState?.();
      }

      reportAppState(): void {
        const visible = appState.getState() === 'active';
        // In a browser every state but 'active' becomes 'hidden', so moving between two such
        // states is reported once. On a mobile platform the words stay distinct, and each is
        // reported, with `visible` false for both.
        const state = this.isMobilePlatform ? appState.getState() : visible ? 'visible' : 'hidden';
        if (state === this._reportedAppState) return;
        // Stored before the hooks run, so that a hook which leads back here with the same state
        // isn't called again.
        this._reportedAppState = state;
        this.onAppVisibilityChange(visible, state);
        if (this.isMobilePlatform) this.onNativeAppVisibilityChange(visible, state);
        else {
          this.onBrowserVisibilityChange(visible, state);
          if (this.isMobileBrowser) this.onMobileBrowserVisibilityChange(visible, state);
          else this.onDesktopBrowserVisibilityChange(visible, state);
        }
      }

      // A hook for the component: the application came to the front or left it. The state is the platform's word.
      onAppVisibilityChange(_visible: boolean, _state: string): unknown {
        return undefined;
      }
      onNativeAppVisibilityChange(_visible: boolean, _state: string): unknown {
        return undefined;
      }
      onBrowserVisibilityChange(_visible: boolean, _state: string): unknown {
        return undefined;
      }
      onMobileBrowserVisibilityChange(_visible: boolean, _state: string): unknown {
        return undefined;
      }
      onDesktopBrowserVisibilityChange(_visible: boolean, _state: string): unknown {
        return undefined;
      }
    },
);
