/*
 * Two flags carry a telephone call: the first opens the overlay as soon as a call is asked for,
 * the second follows when the request has succeeded. The overlay's modal leads back into starting
 * and stopping, and a failed request clears the first flag, which takes the overlay away.
 */
import type { ReactNode } from 'react';
import { mixinFactory, type ResolveContext, type Values, View } from '@/framework';
import { CallCore, type CallProps } from '../call-core';
import { SIPCallProviderModal } from '../sip-call-modal/sip-call-provider-modal';

interface PhoneCallState {
  sipEnabled: boolean;
  /** A telephone call has been asked for. */
  sipActive: boolean;
  /** The service has placed it. */
  sipConnected: boolean;
}

/** Has the service call the patient's telephone into the room, for when the video fails. */
export const PhoneCall = mixinFactory(
  'PhoneCall',
  ({ Parent }) =>
    class PhoneCall extends Parent<object, PhoneCallState> {
      override resolveState(context: ResolveContext<CallProps>): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({ sipActive: false, sipConnected: false }),
          sipEnabled: Boolean(context.selectors.getVisitTypePreference(context.state, 'sip_enabled', false)),
        });
      }

      async startSIPCall() {
        this.resetDrawers();
        // A second press closes the drawers but sends no second request while a call is active.
        if (this.state.sipActive) return;
        this.updateMediaStats({ event: 'startSIPCall' });
        this.setState({ sipActive: true, sipConnected: false });
        const call = () =>
          this.rarezeAPI('startSIPCall', { visitID: this.props.visitID }).catch((error) => {
            // The raw error goes to the statistics, and a translated one is thrown on, so that the
            // attempt still counts as failed.
            this.updateMediaStats({ event: 'startSIPCallError', error: String(error) });
            this.setState({ sipActive: false });
            throw new Error(this.langTerm('error_unable_to_call_the_patient_right_now'));
          });
        const isAnswered = await this.attempt('startCall', call).catch(() => false);
        // The call may have been stopped while the request was out. Copying sipActive instead of
        // writing true keeps a late answer from marking a stopped call as connected.
        if (isAnswered) this.setState({ sipConnected: this.state.sipActive });
      }

      /** The service has no route for hanging up: the telephone leaves the room by itself. */
      stopSIPCall() {
        this.updateMediaStats({ event: 'stopSIPCall' });
        this.setState({ sipActive: false, sipConnected: false });
      }

      renderPhoneCall(): ReactNode {
        const { sipActive, sipConnected, patient } = this.state;
        if (!sipActive) return null;
        return (
          <View style={this.style('inlineOverlayContainer')} pointerEvents="box-none">
            <SIPCallProviderModal
              inline
              mode="call"
              testID="sip-call-modal"
              autoClose={false}
              callActive={sipConnected}
              patient={patient}
              onSwitchToVideo={this.stopSIPCall}
              onCallPatient={this.startSIPCall}
              onClose={() => void (this.isMounted() && this.state.sipActive && this.stopSIPCall())}
            />
          </View>
        );
      }
    },
  { parent: CallCore },
);
