import type { ReactNode } from 'react';
import { componentFactory, type StyleInput, View } from '@/framework';
import { downloadFile } from '@/platform';
import { AdvancedText } from '../advanced-text/advanced-text';
import { GenericModal, type ModalButton } from '../dialogs/generic-modal/generic-modal';
import { CLOSE_RESULT } from '../dialogs/modal/modal';
import { PhotoView } from './photo-view';
import { zoomableImageModalStyles } from './zoomable-image-styles';

/** What the desktop view tells of a picture. */
export interface PictureDetails {
  fileName?: string;
  uploadedAt?: string;
  uploadedBy?: string;
  zoomable?: boolean;
}

export interface ZoomableImageModalProps extends PictureDetails {
  uri: string;
  photoViewStyle?: StyleInput;
  photoViewContainerStyle?: StyleInput;
}

const MAX_ZOOM = 5;

/** Blanks and the like are escaped. What is escaped already stays: a signed address must not change. */
const escapeURI = (uri: string) => encodeURI(uri).replace(/%25([\da-f]{2})/gi, '%$1');

/** A picture as large as the screen lets it be. */
export const ZoomableImageModal = componentFactory(
  'ZoomableImageModal',
  ({ Parent }) =>
    class ZoomableImageModal extends Parent<ZoomableImageModalProps> {
      static override styleSheet = zoomableImageModalStyles;

      override renderTitleBar(...args: Parameters<InstanceType<typeof Parent>['renderTitleBar']>): ReactNode {
        return this.isMobileView ? null : super.renderTitleBar(...args);
      }

      override _renderModal(content: { children?: ReactNode }): ReactNode {
        const named = { label: this.props.fileName ?? this.langTerm('enlarge_picture'), ...content };
        return super._renderModal(named);
      }

      override getButtons(): ModalButton[] {
        const close: ModalButton = {
          caption: this.langTerm('close'),
          testID: 'zoomableImageModalClose',
          onPress: (press) => this.close({ ...press, result: CLOSE_RESULT.confirmed }),
        };
        const download: ModalButton = {
          caption: this.langTerm('download'),
          testID: 'zoomableImageModalDownload',
          onPress: () => {
            downloadFile(this.props.fileName ?? '', this.props.uri);
            return false;
          },
        };
        return [{ ...(this.isMobileView ? close : download), actionable: true }];
      }

      _renderDetails(): ReactNode {
        const { fileName, uploadedAt, uploadedBy } = this.props;
        return (
          <>
            {fileName && <AdvancedText style={this.style('fileName')}>{fileName}</AdvancedText>}
            {uploadedBy && (
              <AdvancedText style={this.style('detail')}>
                {`${this.langTerm('uploaded_by')} ${uploadedBy}`}
              </AdvancedText>
            )}
            {uploadedAt && <AdvancedText style={this.style('detail')}>{uploadedAt}</AdvancedText>}
          </>
        );
      }

      override renderContent(): ReactNode {
        const { fileName, photoViewContainerStyle, photoViewStyle, uri, zoomable = true } = this.props;
        return (
          <View
            style={this.style(
              'photoContainer',
              this.state.isBesideSideBar && 'photoContainerBesideSideBar',
              photoViewContainerStyle,
            )}
          >
            {!this.isMobileView && this._renderDetails()}
            <PhotoView
              uri={escapeURI(uri)}
              label={fileName}
              maximumZoomScale={zoomable ? MAX_ZOOM : 1}
              style={this.style('photoView', photoViewStyle)}
            />
          </View>
        );
      }
    },
  { parent: GenericModal },
);
