import type { ReactNode } from 'react';
import { componentFactory, Image, type ImageProps, type StyleValue, TouchableOpacity } from '@/framework';
import { stopEventPropagation } from '@/platform';
import { type PictureDetails, ZoomableImageModal } from './zoomable-image-modal';
import { zoomableImageStyles } from './zoomable-image-styles';

export interface ZoomableImageProps extends PictureDetails {
  source: { uri: string };
  style?: StyleValue;
  resizeMode?: ImageProps['resizeMode'];
  /** A larger picture for the preview. */
  previewURI?: string;
  modalTitle?: string;
  /** The picture can't be loaded or shown. */
  onError?(): void;
}

const fillScreen = () => ({ alignItems: 'stretch', justifyContent: 'flex-start' }) as const;

/** A picture that a press opens at full size. */
export const ZoomableImage = componentFactory(
  'ZoomableImage',
  ({ Parent }) =>
    class ZoomableImage extends Parent<ZoomableImageProps> {
      static override styleSheet = zoomableImageStyles;

      showPreview(event?: unknown): void {
        const { source, previewURI, modalTitle, zoomable, fileName, uploadedAt, uploadedBy } = this.props;
        this.triggerAnalyticsEvent({
          action: 'selected',
          actionTarget: 'attachment',
          targetType: 'attachment',
        });
        // The application's own stack: that of a side bar would be too narrow.
        this.getApp()?.pushModal(
          <ZoomableImageModal
            {...{ zoomable, fileName, uploadedAt, uploadedBy }}
            uri={previewURI || source.uri}
            title={modalTitle}
            layoutMode="sidebar-avoiding"
            calculateParentContainerStyle={this.isMobileView ? fillScreen : undefined}
          />,
        );
        stopEventPropagation(event);
      }

      override render(): ReactNode {
        const { fileName, onError, resizeMode = 'cover', source, style, testID } = this.props;
        return (
          <TouchableOpacity
            role="button"
            aria-label={[this.langTerm('enlarge_picture'), fileName].filter(Boolean).join(': ')}
            activeOpacity={0.7}
            onPress={this.showPreview}
            style={this.style('tile')}
            testID={testID}
          >
            <Image source={source} resizeMode={resizeMode} style={style} onError={onError} />
          </TouchableOpacity>
        );
      }
    },
);
