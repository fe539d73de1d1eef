/*
 * Fills a GenericModal with an icon, a title and a description for one blocked device. The media
 * prop selects the icon and the terms, and the mobile view has wording of its own.
 */
import type { ReactNode } from 'react';
import { GenericModal, Icon } from '@/app/kit';
import { componentFactory, Text, View } from '@/framework';
import { mediaModalStyles } from './media-modal-styles';

/** Says that the camera or the microphone is blocked, and how to allow it. */
export const MediaAccessModal = componentFactory(
  'MediaAccessModal',
  ({ Parent }) =>
    class MediaAccessModal extends Parent<{ media: 'video' | 'mic' }> {
      static override styleSheet = mediaModalStyles;

      /**
       * "video" gives "enable_camera_access" and "mic" gives "enable_mic_access". The literal type
       * lets the longer keys built from it be checked.
       */
      getTermPrefix() {
        return `enable_${this.props.media === 'video' ? 'camera' : 'mic'}_access` as const;
      }

      /**
       * Also supplies the visible title in render, so both stay the same.
       */
      override getDialogName() {
        const terms = this.getTermPrefix();
        return this.langTerm(this.isMobileView ? `${terms}_mobile_modal_title` : `${terms}_modal_title`);
      }

      override render(): ReactNode {
        // The icon takes the prop as it is, "fak-fa-video-blocked", while the terms say "camera".
        // On mobile one description serves both devices.
        const { media } = this.props;
        const terms = this.getTermPrefix();
        return super.render(
          <View style={this.style('accessColumn')}>
            <Icon
              testID="mediaAccessIcon"
              icon={`fak-fa-${media}-blocked`}
              style={this.style('accessIcon')}
            />
            <Text testID="mediaAccessTitle" role="heading" style={this.style('accessTitle')}>
              {this.getDialogName()}
            </Text>
            <Text testID="mediaAccessDescription" style={this.style('accessDescription')}>
              {this.langTerm(this.isMobileView ? 'enable_access_mobile_modal_desc' : `${terms}_modal_desc`)}
            </Text>
          </View>,
        );
      }
    },
  { parent: GenericModal },
);
