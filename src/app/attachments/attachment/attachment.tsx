/*
 * Shows one file as a tile with its name, an upload tooltip and, if the owner allows it, a remove
 * button. A picture without a local address is fetched on mounting; `fetchAttachment` puts its
 * path in the state, and `renderFace` then swaps the icon for the picture. `onOpenFile` handles a
 * press on the icon, and its outcome depends on the kind of file and the platform. Removing is
 * left to the owner, through `onRemove`.
 */
import type { ReactNode } from 'react';
import { Icon, LoadingSpinner, ZoomableImage } from '@/app/kit';
import {
  componentFactory,
  getMediaAsset,
  type Handler,
  Image,
  type ResolveContext,
  type StyleValue,
  Text,
  TouchableOpacity,
  type Values,
  View,
} from '@/framework';
import { downloadFile } from '@/platform';
import { toLocalDate, type User } from '@/store';
import { attachmentType, getAttachmentFileName, type VisitAttachment } from '../attachment-names';
import { attachmentStyles } from './attachment-styles';

interface AttachmentProps {
  attachment: VisitAttachment;
  /** The vault of the visit that it belongs to. */
  vaultID: string | null | undefined;
  style?: StyleValue;
  /**
   * Without it, no remove button is drawn.
   */
  onRemove?: Handler<[attachment: VisitAttachment]>;
}

interface AttachmentState {
  /** Who uploaded it. */
  user: User | undefined;
  /** Where this device has the picture. */
  uri: string | undefined;
  /** By its name a picture, but none that the browser can show: a TIFF, or a damaged one. */
  isUnreadable: boolean;
}

/**
 * A picture's type is "image", for which the "jpg" icon stands in; "pdf" gives
 * "images/icons/file-type-pdf".
 */
const iconURIForType = (type: string) => `images/icons/file-type-${type === 'image' ? 'jpg' : type}`;

/** One file of a visit: a picture that a press enlarges, or an icon that a press opens. */
export const Attachment = componentFactory(
  'Attachment',
  ({ Parent }) =>
    class Attachment extends Parent<AttachmentProps, AttachmentState> {
      static override styleSheet = attachmentStyles;

      override resolveState(context: ResolveContext<AttachmentProps>): Values {
        const { state, selectors, props } = context;
        // A file uploaded from this device brings its `uri` along, so its picture shows without a
        // download.
        return this.own(super.resolveState(context), {
          ...this.getState({ uri: props.attachment.uri, isUnreadable: false }),
          user: selectors.getUser(state, props.attachment.user_id),
        });
      }

      override componentMounted() {
        super.componentMounted();
        // A picture that fails to load shows as an icon, whose press tries again.
        if (this.isImage() && !this.state.uri) this.fetchAttachment().catch(() => undefined);
      }

      /**
       * Stricter than `attachmentType`: after a failed display it answers false, and the file is
       * handled like one that isn't a picture.
       */
      isImage(): boolean {
        return attachmentType(this.props.attachment) === 'image' && !this.state.isUnreadable;
      }

      /** Answers where the file has been put on this device. */
      async getAttachmentDoc(): Promise<string> {
        const { attachment, vaultID } = this.props;
        const path: unknown = await this.getHealthDocument({ ...attachment, vaultID });
        // An answer that isn't a path becomes an error here, so callers can rely on a string.
        if (typeof path !== 'string') throw new Error(this.langTerm('error_attachment_not_found'));
        return path;
      }

      async fetchAttachment(): Promise<void> {
        this.setState({ uri: await this.getAttachmentDoc() });
      }

      onImageError() {
        // The `uri` stays set, but `isImage` is now false. So `renderFace` falls back to the icon,
        // and a press opens or downloads the file instead of fetching the picture again.
        this.setState({ isUnreadable: true });
      }

      onOpenFile(): Promise<void> {
        // A picture that isn't loaded yet is fetched into the tile. Other files are opened on the
        // mobile platform, and elsewhere downloaded under the name shown on the tile.
        return this.attempt('openFile', async () => {
          if (this.isImage()) await this.fetchAttachment();
          else if (this.isMobilePlatform) await this.openFile(await this.getAttachmentDoc());
          else downloadFile(getAttachmentFileName(this.props.attachment), await this.getAttachmentDoc());
        });
      }

      renderFace(fileName: string, uploadedAt: string | undefined): ReactNode {
        const { uri, user } = this.state;
        // Comes first, so that while an action runs there is no icon to press a second time;
        // `render` leaves out the remove button for the same reason.
        if (this.isWaiting()) return <LoadingSpinner size="small" containerStyle={this.style('box')} />;
        if (this.isImage() && uri) {
          return (
            <ZoomableImage
              source={{ uri }}
              style={this.style('image')}
              onError={this.onImageError}
              zoomable={this.isMobileView}
              fileName={fileName}
              uploadedAt={uploadedAt}
              uploadedBy={user?.full_name ?? undefined}
            />
          );
        }
        // Reached by files that aren't pictures, by unreadable pictures, and by pictures whose
        // path isn't known yet.
        return (
          <TouchableOpacity
            role="button"
            aria-label={fileName}
            style={this.style('box')}
            onPress={this.onOpenFile}
          >
            <Image
              source={getMediaAsset(iconURIForType(attachmentType(this.props.attachment)))}
              resizeMode="contain"
              style={this.style('typeIcon')}
            />
          </TouchableOpacity>
        );
      }

      override render(): ReactNode {
        const { attachment, onRemove, style } = this.props;
        const fileName = getAttachmentFileName(attachment);
        // Stays undefined without a date. If the uploader's name is missing as well, the tile gets
        // no tooltip.
        const uploadedAt = attachment.created_at
          ? toLocalDate(attachment.created_at).format('lll')
          : undefined;
        const fullName = this.state.user?.full_name;
        return (
          <View
            testID="attachment"
            style={this.style('tile', style)}
            data-tooltip={
              (fullName || uploadedAt) && this.langTerm('attachment_uploaded_info', { fullName, uploadedAt })
            }
            data-tooltip-side="bottom"
          >
            {this.renderFace(fileName, uploadedAt)}
            {/* Whole: the number that tells two of one name apart stands at the end. */}
            <Text style={this.style('fileName')}>{fileName}</Text>
            {onRemove && !this.isWaiting() && (
              <TouchableOpacity
                role="button"
                aria-label={`${this.langTerm('delete_attachment')}: ${fileName}`}
                style={this.style('remove')}
                onPress={() => this.callProvidedCallback('onRemove', [attachment])}
              >
                <View style={this.style('removeCircle')}>
                  <Icon icon="fal-fa-times" style={this.style('removeIcon')} />
                </View>
              </TouchableOpacity>
            )}
          </View>
        );
      }
    },
);
