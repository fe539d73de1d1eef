import { type Closer, mixinFactory } from '@/framework';
import { backButton, isHandheld, network } from '@/platform';
import { now } from '@/utils';
import { CallCore } from '../call-core';

/** How long a second press of the back button counts as meant. */
const LEAVING_MS = 4000;

/** What the device and the application do for as long as a call is on screen. */
export const CallLifecycle = mixinFactory(
  'CallLifecycle',
  ({ Parent }) =>
    class CallLifecycle extends Parent {
      _stops: (() => void)[] = [];
      declare _closeLeavingHint?: Closer;

      override componentMounted() {
        super.componentMounted();
        const app = this.getApp();
        const { visit, currentUser } = this.state;
        this._stops = [
          backButton.onPress(this.onBackButton),
          this.hideLeavingHint,
          network.onChange(({ type }) => app?.mediaStatsManagerLogInfoEvent({ network: type })),
        ];
        app?.toggleSideBar(!this.isMobileView, true, { visitID: visit?.id, patientID: visit?.patient_id });
        this.getStore(({ state, selectors }) => {
          const src = selectors.getCurrentSessionSrc(state);
          app?.mediaStatsManagerLogClientInfo({
            role: currentUser?.role,
            network: network.getState().type,
            src,
          });
          if (!selectors.getCurrentVisitStartedAt(state))
            void this.enterSession({ visit: { startedAt: now() } });
        });
        this.reportAppState();
      }

      override componentUnmounting() {
        super.componentUnmounting();
        for (const stop of this._stops) stop();
        this.popAllModals();
      }

      /** No page lies behind a call: one slip of the thumb would close the application. */
      onBackButton(): boolean {
        if (this._closeLeavingHint || this.state.suspendVideoChat || this.getApp()?.isModalActive())
          return false;
        const message = this.langTerm('call_back_again_to_leave');
        this._closeLeavingHint = this.showToast({ type: 'info', message, sticky: true });
        this.delay(this.hideLeavingHint, LEAVING_MS, 'leavingHint');
        return true;
      }

      hideLeavingHint(): void {
        this._closeLeavingHint?.();
        this._closeLeavingHint = undefined;
      }

      override onAppVisibilityChange(visible: boolean, state: string) {
        super.onAppVisibilityChange(visible, state);
        this.updateMediaStats({ event: 'visibilityChanged', state });
        // A visit begins with both there. At a desk, a provider looks things up in other tabs while the patient is coming.
        const isThere = visible || (this.state.isProvider && !isHandheld());
        if (isThere) this.presenceChannelSubscribe();
        else this.presenceChannelUnsubscribe();
      }
    },
  { parent: CallCore },
);
