/*
 * Fills a GenericModal with the request to allow camera and microphone: which button to click in
 * the browser, why it matters, and a link to support. The store tells whether the person is a
 * patient, which selects the reason shown. The layout flags of the component shorten the text and
 * drop the picture on small devices.
 */
import type { ReactNode } from 'react';
import { HelpModal } from '@/app/chrome';
import { Button, GenericModal } from '@/app/kit';
import {
  componentFactory,
  getMediaAsset,
  Image,
  type ResolveContext,
  Text,
  type Values,
  View,
} from '@/framework';
import { mediaModalStyles } from './media-modal-styles';

/** Asks the person to allow camera and microphone, while the call waits for that. */
export const VideoPermissionsModal = componentFactory(
  'VideoPermissionsModal',
  ({ Parent }) =>
    class VideoPermissionsModal extends Parent<object, { isPatient: boolean }> {
      static override styleSheet = mediaModalStyles;
      /**
       * The body draws its own heading, so the title of the frame is left blank.
       */
      static override defaultProps = { autoClose: false, closeButton: true, title: '' };

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          isPatient: context.selectors.isCurrentUserAPatient(context.state),
        });
      }

      async contactSupport() {
        // Waits until this modal has closed, so that the help doesn't open on top of it.
        await this.close();
        this.pushModal(<HelpModal key="helpModal" layoutMode="sidebar-avoiding" />);
      }

      /**
       * Uses the same term as the heading in the body.
       */
      override getDialogName() {
        return this.langTerm('share_your_camera');
      }

      override render(): ReactNode {
        // The sentence is put together from three terms around the semibold name of the button, so
        // a translation has to fit that order. Its wording depends on isMobileBrowser, the picture
        // on isMobileView.
        return super.render(
          <View style={this.style('permissionsColumn')}>
            <Text role="heading" style={this.style('heading')}>
              {this.langTerm('share_your_camera')}
            </Text>
            <Text style={this.style('request')}>
              {this.langTerm('please_click')}{' '}
              <Text style={this.style('semibold')}>
                {this.langTerm(this.isMobileBrowser ? 'allow' : 'allow_camera_and_microphone_access')}
              </Text>{' '}
              {this.langTerm(
                this.state.isPatient ? 'so_your_provider_can_see_you' : 'so_your_patient_can_see_you',
              )}
            </Text>
            {!this.isMobileView && (
              <Image
                source={getMediaAsset('video-call-setup-permissions')}
                resizeMode="contain"
                style={this.style('picture')}
              />
            )}
            <Text style={this.style('hint')}>{this.langTerm('dont_see_allow_button')}</Text>
            <Button
              type="link"
              eventID="camMicContactSupport"
              caption={this.langTerm('contact_support')}
              onPress={this.contactSupport}
            />
          </View>,
        );
      }
    },
  { parent: GenericModal },
);
