import { mixinFactory } from '@/framework';
import { isHandheld, network } from '@/platform';
import { now } from '@/utils';
import { CallCore } from '../call-core';

/** What the device and the application do for as long as a call is on screen. */
export const CallLifecycle = mixinFactory(
  'CallLifecycle',
  ({ Parent }) =>
    class CallLifecycle extends Parent {
      declare _stopFollowingNetwork?: () => void;

      override componentMounted() {
        super.componentMounted();
        const app = this.getApp();
        const { visit, currentUser } = this.state;
        this._stopFollowingNetwork = network.onChange(({ type }) =>
          app?.mediaStatsManagerLogInfoEvent({ network: type }),
        );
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
        this._stopFollowingNetwork?.();
        this.popAllModals();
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
