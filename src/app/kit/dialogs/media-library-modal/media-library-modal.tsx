/*
 * Lets a person supply one picture by one of two routes, chosen by `isMobileView`. On a phone the
 * options lead to `typeSelected`, which asks for permission, lets the caller step in, opens the
 * device's picker, closes and then reports. On wider views a dropped or chosen file goes into the
 * state through `setImage`, the crop editor shows it, and `onOkay` turns the crop into a PNG.
 * Saving becomes possible only after the editor has reported that the picture is loaded, and each
 * new picture resets that.
 */
import type { ReactNode } from 'react';
import AvatarEditor, { type AvatarEditorRef } from 'react-avatar-editor';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleValue,
  type Values,
} from '@/framework';
import { picturePicker, requestPermissions } from '@/platform';
import { ContainerView } from '../../container-view/container-view';
import { DropZone } from '../../drop-zone/drop-zone';
import { SliderField } from '../../fields/slider-field/slider-field';
import { IconButton } from '../../icon-button/icon-button';
import { PageHeader } from '../../page-header/page-header';
import type { ModalButtonEntry } from '../generic-modal/generic-modal';
import { CLOSE_RESULT, type CloseEvent } from '../modal/modal';
import { type ModalOption, OptionsModal, type OptionsModalProps } from '../options-modal/options-modal';
import { mediaLibraryModalStyles } from './media-library-modal-styles';

/** The largest picture that may be dropped or chosen for cropping, in bytes. */
export const MAX_IMAGE_SIZE = 15 * 1024 * 1024;

/**
 * The slider and `onScaleChange` share these bounds, and every newly set picture starts at
 * `initial`.
 */
const ZOOM = { min: 1, initial: 1.2, max: 4, step: 0.1 };

export type MediaSource = 'library' | 'camera';

export interface PickedMedia {
  /** Where this device finds the picture. */
  uri: string;
  type?: string;
  fileName?: string;
  /** The cropped picture itself. */
  blob?: Blob;
}

export interface MediaLibraryModalProps extends OptionsModalProps {
  /**
   * `type` is missing when the picture comes from the crop editor, and `blob` is set only there.
   */
  onMediaSelected?: Handler<{ type?: MediaSource; data: PickedMedia }>;
  /** `file`: this device can't show it as a picture, such as a HEIC photo. */
  onMediaError?: Handler<{ type?: MediaSource; data: null; error: unknown; file?: File }>;
  /** Asked before the device's picker opens; false: the caller takes over. */
  onMediaTypeSelected?: Handler<[source: MediaSource]>;
  /** To be cropped at once, on wide views. */
  image?: File | null;
  /**
   * Comes last in the crop area's styles, after those for the empty state.
   */
  avatarContainerStyle?: StyleValue;
}

interface MediaLibraryModalState {
  /**
   * Without a picture, the crop area offers the file chooser instead of the editor.
   */
  image?: File | null;
  /** The picture has been read and can be saved. */
  isImageReady: boolean;
  scale: number;
  /** In degrees, clockwise. */
  rotation: number;
  /**
   * Zero until the drop zone has been laid out; the editor's size is worked out from it.
   */
  dropZoneSize: { width: number; height: number };
}

/** Asks for one picture: from the library or the camera of a phone, or dropped and cropped on a computer. */
export const MediaLibraryModal = componentFactory(
  'MediaLibraryModal',
  ({ Parent }) =>
    class MediaLibraryModal extends Parent<MediaLibraryModalProps, MediaLibraryModalState> {
      static override styleSheet = mediaLibraryModalStyles;

      override resolveState(context: ResolveContext<MediaLibraryModalProps>): Values {
        return this.own(
          super.resolveState(context),
          this.getState({
            image: context.props.image,
            isImageReady: false,
            scale: ZOOM.initial,
            rotation: 0,
            dropZoneSize: { width: 0, height: 0 },
          }),
        );
      }

      /**
       * The first call is skipped because `resolveState` has already taken the picture from the
       * props.
       */
      onPropUpdated_image(image: File | null | undefined, _previous: unknown, initial: boolean) {
        if (!initial) this.setImage(image);
      }

      /**
       * The way in for every later change of picture. Resetting `isImageReady` disables Save until
       * the editor has loaded the new one, so a crop can't be taken too early.
       */
      setImage(image: File | null | undefined) {
        this.clearModalError();
        this.setState({ image, isImageReady: false, scale: ZOOM.initial });
      }

      // ---------------------------------------------------------------- on a phone

      override getOptions(): readonly ModalOption[] {
        // Wider views have no options, since `render` shows the crop view there.
        if (!this.isMobileView) return [];
        return [
          {
            icon: 'fal-fa-images',
            eventID: 'selectFromLibrary',
            caption: this.langTerm('select_from_library'),
            onPress: () => this.typeSelected('library'),
          },
          {
            icon: 'fal-fa-camera',
            eventID: 'takePicture',
            caption: this.langTerm('take_a_picture'),
            onPress: () => this.typeSelected('camera'),
          },
        ];
      }

      /**
       * Takes the phone route from permission to callback. It ends early, with the modal still
       * open, when permission is denied or the picker is cancelled, so the person can try again.
       */
      async typeSelected(source: MediaSource): Promise<void> {
        const permission = source === 'camera' ? 'camera' : 'photo';
        // The library is called `photo` among the permissions. Only `denied` stops here; any other
        // answer goes on to the picker.
        if ((await requestPermissions(permission))[permission] === 'denied') {
          this.showAlertModal({
            title: this.langTerm(`${source}_access_required`),
            message: this.langTerm(`${source}_access_required_message`),
            denyButtonCaption: this.langTerm('dismiss'),
            closeButton: true,
            buttonProps: { actionable: true },
          });
          return;
        }
        // Only an explicit false hands the choice to the caller; a handler that returns nothing
        // lets the picker open.
        if (this.callProvidedCallback('onMediaTypeSelected', [source]) === false) {
          await this.close();
          return;
        }
        // What remains in `data` after these two fields are taken out is what the caller receives
        // as the picture.
        const { didCancel, error, ...data } = await this.openNativeMediaSelection(source);
        if (didCancel) return;
        // The close is awaited first, so the caller hears of the picture or the error after the
        // modal has dealt with its own closing.
        await this.close();
        if (error) {
          console.warn('Media selection error: ', error);
          this.callProvidedCallback('onMediaError', { type: source, data: null, error, file: data.file });
        } else this.callProvidedCallback('onMediaSelected', { type: source, data, error: null });
      }

      openNativeMediaSelection(source: MediaSource) {
        return source === 'camera' ? picturePicker.launchCamera() : picturePicker.launchImageLibrary();
      }

      // ---------------------------------------------------------------- on a computer

      /** Opens the file chooser, as an alternative to dropping a file. */
      async onChooseFile() {
        // This path doesn't pass through the drop zone, so the size limit is checked again here. A
        // file of exactly 15,728,640 bytes is accepted, and one byte more is treated as
        // unreadable.
        const picked = await picturePicker.launchImageLibrary();
        if (picked.didCancel) return;
        if (picked.error === undefined && picked.fileSize <= MAX_IMAGE_SIZE) this.setImage(picked.file);
        else this.onUnreadable();
      }

      /**
       * Shared by refused drops, failed picks and pictures that the editor can't load. The order
       * matters: `setImage` clears the modal's error, so the message has to be shown after it.
       */
      onUnreadable() {
        this.setImage(null);
        this.showModalError(this.langTerm('failed_select_image'));
      }

      /**
       * Called by the editor once the picture is loaded, which enables Save.
       */
      onImageReady() {
        this.setState({ isImageReady: true });
      }

      onDropZoneLayout({ nativeEvent }: { nativeEvent: { layout: { width: number; height: number } } }) {
        const { width, height } = nativeEvent.layout;
        this.setState({ dropZoneSize: { width, height } });
      }

      rotateCW() {
        // The remainder keeps the angle below 360: a turn from 270 gives 360, which becomes 0.
        this.setState({ rotation: (this.state.rotation + 90) % 360 });
      }

      /**
       * Both the slider and the mouse wheel over the editor end up here, so the scale stays
       * between 1 and 4 whichever is used; a request for 5 gives 4.
       */
      onScaleChange(scale: number) {
        this.setState({ scale: Math.min(Math.max(scale, ZOOM.min), ZOOM.max) });
      }

      /** The picture is handed over once it is made, which may be after the modal has closed. */
      onOkay(press: CloseEvent) {
        // The canvas is taken before closing, because the editor goes away with the modal.
        const canvas = this.getReference<AvatarEditorRef>('cropEditor')?.getImageScaledToCanvas();
        const fileName = this.state.image?.name || 'media.png';
        // A modal that has gone makes no callbacks, but this picture is still wanted.
        const { onMediaSelected, onMediaError } = this.props;
        // The browser calls back later, and with null if it couldn't make the picture; that case
        // is reported as an error.
        canvas?.toBlob((blob) => {
          if (blob) {
            const data = { blob, uri: canvas.toDataURL('image/png'), type: 'image/png', fileName };
            onMediaSelected?.({ data });
          } else onMediaError?.({ data: null, error: 'The picture is too large.' });
        }, 'image/png');
        // `result` stands after the spread so that it replaces any result in the press.
        return this.close({ ...press, result: CLOSE_RESULT.confirmed });
      }

      /**
       * Sizes the editor to fit the drop zone. Its width and height leave out the border, which is
       * therefore subtracted on both sides: a zone of 200 by 180 with a border of 8 gives 180 - 16
       * = 164. Before the first layout the sum is negative, and the lower limit makes it 0. The
       * corner radius, 90 here, exceeds half of 164, so the crop mask is round.
       */
      renderCropArea(): ReactNode {
        const { image, scale, rotation, dropZoneSize } = this.state;
        const border = this.styleProp('CROP_BORDER', 0);
        const smallerSide = Math.min(dropZoneSize.width, dropZoneSize.height);
        const side = Math.max(0, Math.floor(smallerSide - 2 * border));
        return (
          <DropZone
            maxSize={MAX_IMAGE_SIZE}
            onDrop={this.setImage}
            onRefuse={this.onUnreadable}
            onLayout={this.onDropZoneLayout}
            style={this.style('cropArea', !image && 'cropAreaEmpty', this.props.avatarContainerStyle)}
            activeStyle={this.style('cropAreaActive')}
          >
            {image ? (
              <>
                <AvatarEditor
                  ref={this.captureReference<AvatarEditorRef>('cropEditor')}
                  image={image}
                  width={side}
                  height={side}
                  border={border}
                  borderRadius={smallerSide / 2}
                  color={[255, 255, 255, 0.25]}
                  borderColor={[31, 41, 55, 0.6]}
                  scale={scale}
                  rotate={rotation}
                  enableWheelZoom
                  onRequestScaleChange={this.onScaleChange}
                  onImageReady={this.onImageReady}
                  onLoadFailure={this.onUnreadable}
                />
                <IconButton
                  icon="fal-fa-sync"
                  eventID="rotatePicture"
                  size={20}
                  radius={18}
                  border={1}
                  inactiveBackgroundColor={this.styleProp('ROTATE_BUTTON_BG_COLOR')}
                  containerStyle={this.style('rotateButton')}
                  onPress={this.rotateCW}
                />
              </>
            ) : (
              <IconButton
                icon="fal-fa-images"
                eventID="selectFromLibrary"
                caption={this.langTerm('select_from_library')}
                size={this.styleProp('ICON_SIZE_LARGE')}
                onPress={this.onChooseFile}
              />
            )}
          </DropZone>
        );
      }

      /**
       * The slider shows the scale held in the state, so it follows zooming with the wheel, too.
       * It is disabled while there is no picture to zoom.
       */
      renderDesktopView(): ReactNode {
        return (
          <ContainerView style={this.style('desktopContainer')}>
            <PageHeader
              pageTitle={this.langTerm('adjust_your_profile_picture')}
              pageDescription={this.langTerm('media_library_modal_description')}
            />
            {this.renderCropArea()}
            <SliderField
              eventID="zoomPicture"
              accessibilityLabel={this.langTerm('zoom')}
              min={ZOOM.min}
              max={ZOOM.max}
              step={ZOOM.step}
              value={this.state.scale}
              disabled={!this.state.image}
              onChange={this.onScaleChange}
              wrapperStyle={{ width: '60%', alignSelf: 'center' }}
            />
          </ContainerView>
        );
      }

      // ---------------------------------------------------------------- buttons

      override onCancel(press: CloseEvent) {
        // Adds the fields that the media callbacks carry, set to null, so that a handler can read
        // them after a cancel as well.
        return super.onCancel({ ...press, type: null, data: null, error: null });
      }

      /**
       * A phone gets no Save button, because picking a picture there completes the choice.
       * Elsewhere it waits for `isImageReady`.
       */
      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('cancel'),
            testID: 'mediaLibraryModalCancel',
            onPress: this.onCancel,
          },
          !this.isMobileView && {
            caption: this.langTerm('save'),
            testID: 'mediaLibraryModalOkay',
            actionable: true,
            disabled: !this.state.isImageReady,
            onPress: this.onOkay,
          },
        ];
      }

      override getDialogName() {
        // The fallback applies only when the parent's name is null or undefined.
        return super.getDialogName() ?? this.langTerm('select_from_library');
      }

      override render(children?: ReactNode) {
        // On wide views the crop view takes the place of the children passed in.
        return super.render(this.isMobileView ? children : this.renderDesktopView());
      }
    },
  { parent: OptionsModal },
);
/**
 * Gives the instance type the same name as the class value, so that it can type a ref.
 */
export type MediaLibraryModal = InstanceType<typeof MediaLibraryModal>;
