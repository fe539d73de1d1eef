/*
 * Shows either an offer to ring the patient or the progress of that call, as `mode` says. The
 * modal holds no state and doesn't change its mode itself: presses go out through the handlers,
 * and the view follows once the owner passes new props.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, GenericModal, Icon, LoadingSpinner } from '@/app/kit';
import { componentFactory, type Handler } from '@/framework';
import { formatPhoneNumber, type User } from '@/store';
import { sipCallProviderModalStyles } from './sip-call-provider-modal-styles';

interface SIPCallProviderModalProps {
  /** "disconnect" offers to call the patient by telephone, "call" shows that call. */
  mode?: 'disconnect' | 'call';
  /**
   * Read in "call" mode alone. While it is false or absent, a spinner stands where the button back
   * to video will be.
   */
  callActive?: boolean;
  patient?: User;
  onSwitchToVideo?: Handler;
  onCallPatient?: Handler;
}

/** The panel over the picture for reaching the patient by telephone when the video fails. */
export const SIPCallProviderModal = componentFactory(
  'SIPCallProviderModal',
  ({ Parent }) =>
    class SIPCallProviderModal extends Parent<SIPCallProviderModalProps> {
      static override styleSheet = sipCallProviderModalStyles;

      override renderTitleBar(): ReactNode {
        return null;
      }

      /**
       * The status role lets screen readers announce a change of the text, such as from connecting
       * to connected.
       */
      renderStatus(text: string): ReactNode {
        return (
          <AdvancedText style={this.style('statusText')} role="status">
            {text}
          </AdvancedText>
        );
      }

      /**
       * Offers two ways: a call through the application and, if a number is known, dialling it by
       * hand.
       */
      renderOffer(): ReactNode {
        const { patient, onCallPatient } = this.props;
        // `||` rather than `??`, so that an empty number counts as missing: with a cell number of
        // '' and a home number of '555', the home number is taken.
        const phoneNumber = formatPhoneNumber(
          patient?.phone_cell || patient?.phone_home || patient?.phone_work,
        );
        // The last line is left out when formatting yields no number, so its sentence can't end in
        // a blank.
        return (
          <>
            {this.renderStatus(this.langTerm('the_patient_is_having_trouble_connecting_video'))}
            <Icon icon="fal-fa-phone" style={this.style('phoneIcon')} />
            {this.renderStatus(this.langTerm('you_can_call_the_patient_through_this_app_now'))}
            <Button
              caption={this.langTerm('call_patient_now')}
              actionable
              onPress={() => onCallPatient?.()}
            />
            {phoneNumber &&
              this.renderStatus(this.langTerm('or_call_the_patient_via_telephone_at', { phoneNumber }))}
          </>
        );
      }

      renderCall(): ReactNode {
        const { callActive, onSwitchToVideo } = this.props;
        return (
          <>
            {this.renderStatus(this.langTerm(callActive ? 'audio_connected' : 'connecting_audio'))}
            <Icon icon="fal-fa-phone" style={this.style('phoneIcon')} />
            {callActive ? (
              <Button caption={this.langTerm('try_video')} actionable onPress={() => onSwitchToVideo?.()} />
            ) : (
              <LoadingSpinner />
            )}
          </>
        );
      }

      /**
       * Names the dialog in words, as there is no title bar to do it.
       */
      override getDialogName() {
        return this.langTerm('call_patient_phone_audio');
      }

      /**
       * Whatever isn't "call" shows the offer, an absent `mode` included.
       */
      override getContent(): ReactNode {
        return this.props.mode === 'call' ? this.renderCall() : this.renderOffer();
      }
    },
  { parent: GenericModal },
);
