/*
 * Draws a person as a circle with a spinner, telephone glyph, picture, person glyph or initials,
 * and adds a ring and a corner badge where they are wanted. The person is resolved into the state,
 * from the store if it knows them, and all drawing reads them from there. With `allowUpload`, a
 * press or a dropped file leads to `addProfilePicture`, which changes the picture first and then
 * sends it. Presses are taken only where they have a meaning, so that a surrounding row can have
 * the others.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  DropZone,
  Icon,
  LoadingSpinner,
  MAX_IMAGE_SIZE,
  MediaLibraryModal,
  type PickedMedia,
} from '@/app/kit';
import {
  componentFactory,
  PlainImage,
  PlainView,
  type ResolveContext,
  type StyleInput,
  type StyleValue,
  TouchableOpacity,
  type TouchableProps,
  type Values,
  View,
  type ViewProps,
} from '@/framework';
import { preventEventDefault, saveFile, stopEventImmediatePropagation } from '@/platform';
import {
  doesUserHaveAvatar,
  getUserAvatar,
  getUserFullName,
  type ID,
  isPhoneAttendee,
  isUserOnline,
  type User,
} from '@/store';
import { capitalize } from '@/utils';
import { UserAvatarActions } from './user-avatar-actions';
import { type AvatarSize, userAvatarStyles } from './user-avatar-styles';

/** Called with the address of the picture, when there is one. */
type PictureCallback = (event: unknown, url: string | undefined) => unknown;

export interface UserAvatarProps {
  user?: User | null;
  size?: AvatarSize;
  /** A person without a picture gets the common one in place of their initials. */
  defaultAvatar?: boolean;
  /** A press chooses a new picture. */
  allowUpload?: boolean;
  /**
   * Presses go to whatever lies around the avatar, and dropped files and the mouse over the badge
   * are ignored.
   */
  disabled?: boolean;
  /** False where a control beside it does the same. */
  focusable?: boolean;
  /**
   * Brings the ring with it. Has no effect in the mobile view or for a telephone attendee.
   */
  hasShadow?: boolean;
  /**
   * A plain ring, which keeps its neutral colour unless `displayOnlineIndicator` is set too.
   */
  hasBorder?: boolean;
  /** A ring that tells whether the person is present in the visit. */
  displayOnlineIndicator?: boolean;
  /**
   * The visit for which presence is looked up; it matters only to the colour of the ring.
   */
  visitID?: ID | null;
  /** On a badge in the corner. */
  icon?: string | null;
  iconRef?(badge: HTMLElement | null): unknown;
  onPress?: PictureCallback;
  onIconPress?: PictureCallback;
  /**
   * Like `onIconMouseOut`, may return false to let the event go on to the elements around.
   */
  onIconMouseOver?: PictureCallback;
  onIconMouseOut?: PictureCallback;
  /**
   * Shows a spinner in place of any picture, glyph or initials.
   */
  waiting?: boolean;
  /**
   * For the outer of the two views around the circle; `style` is for the inner one, in which the
   * badge lies too.
   */
  wrapperStyle?: StyleValue;
  style?: StyleValue;
}

interface UserAvatarState {
  /**
   * The store's copy where there is one, otherwise the person from the props.
   */
  user?: User;
  /** Takes part by telephone. */
  isSipAttendee: boolean;
  /** A picture that did not load. */
  missingURL?: string;
}

/**
 * The rendition of the picture to ask for at each size. A person who has only a thumb is therefore
 * shown by initials in a small avatar, which asks for `tiny`.
 */
const RENDITIONS = {
  huge: 'medium',
  large: 'medium',
  medium: 'thumb',
  xmedium: 'thumb',
  xxmedium: 'thumb',
  small: 'tiny',
  tiny: 'tiny',
} as const satisfies Record<AvatarSize, string>;

/** The round picture of a person, or their initials, wherever people are shown. */
export const UserAvatar = componentFactory(
  'UserAvatar',
  ({ Parent }) =>
    class UserAvatar extends Parent<UserAvatarProps, UserAvatarState> {
      static override styleSheet = userAvatarStyles;

      override resolveState(context: ResolveContext<UserAvatarProps>): Values {
        const { state, selectors, props } = context;
        // The store comes first, so that a picture just replaced there is seen even though the
        // parent still passes the former person. The props serve for people whom the store doesn't
        // have.
        const user = (state && selectors.getUser(state, props.user)) ?? props.user ?? undefined;
        return this.own(super.resolveState(context), {
          ...this.getState({ missingURL: undefined }),
          user,
          isSipAttendee: isPhoneAttendee(user),
        });
      }

      /**
       * The call inside is to the imported function of the same name, not to this method. The
       * result may be an address that has already failed to load; `renderCircleAndContents` sorts
       * that out.
       */
      getUserAvatar(user: User | null | undefined = this.state.user): string | undefined {
        const { size = 'medium', defaultAvatar = false } = this.props;
        return getUserAvatar(RENDITIONS[size], user, defaultAvatar);
      }

      /** An element's style, its style for this size, and others. */
      buildStyleFor(name: string, ...extra: StyleInput[]) {
        return this.style(name, name + capitalize(this.props.size ?? 'small'), ...extra);
      }

      // ---------------------------------------------------------------- a new picture

      onAvatarUpload(_event?: unknown) {
        this.showPhotoLibrarySelectModal();
      }

      /**
       * A dropped file is passed on as `image`; after a press there is none, and the user chooses
       * in the modal.
       */
      showPhotoLibrarySelectModal(image?: File) {
        // The picture is for the person shown now, also if another one is shown by the time it comes.
        const user = this.getAvatarUser();
        this.pushModal(
          <MediaLibraryModal
            image={image}
            onMediaSelected={({ data }) => {
              this.addProfilePicture(data, user);
            }}
            onMediaError={({ type }) => {
              this.showFailure(
                'uploadProfilePicture',
                this.langTerm(type === 'camera' ? 'failed_take_picture' : 'failed_select_image'),
              );
            }}
          />,
        );
      }

      /** Shows the picture at once and sends it; a failure brings the former one back. */
      async addProfilePicture(image: PickedMedia, user = this.getAvatarUser()) {
        if (!user) return;
        // Must come before the request, as it makes the picture visible at once and returns the
        // way back. An earlier upload that fails late doesn't undo a newer picture.
        const restore = this.replacePicture(user, image.uri);
        // The failure ends here in `restore`, so callers need not catch it.
        await this.runDataAction('uploadProfilePicture', user, image).catch(restore);
      }

      onFileDrop(file: File) {
        if (this.props.disabled) return;
        // In a mobile browser the file skips the modal and is sent straight away. It is saved
        // first, because a picture needs an address to be shown by.
        if (this.isMobileBrowser)
          this.addProfilePicture({ uri: saveFile(file, { fileName: file.name }).path, blob: file });
        else this.showPhotoLibrarySelectModal(file);
      }

      onFileRefuse() {
        this.showToastError(this.langTerm('you_can_only_upload_photo_files'));
      }

      // ---------------------------------------------------------------- presses

      _onPress(event: unknown, callback: 'onPress' | 'onIconPress'): unknown {
        preventEventDefault(event);
        // Keeps the press from also counting for a row or card around the avatar.
        stopEventImmediatePropagation(event);
        if (this.props.disabled) return undefined;
        if (this.props.allowUpload) return this.onAvatarUpload(event);
        return this.callProvidedCallback(callback, [event, this.getUserAvatar()]);
      }

      onPress(event: unknown): unknown {
        return this._onPress(event, 'onPress');
      }

      onIconPress(event: unknown): unknown {
        return this._onPress(event, 'onIconPress');
      }

      _onIconMouse(event: unknown, callback: 'onIconMouseOver' | 'onIconMouseOut') {
        if (this.props.disabled) return;
        // Only false lets the event travel on; a callback that returns nothing stops it as well.
        if (this.callProvidedCallback(callback, [event, this.getUserAvatar()]) !== false)
          stopEventImmediatePropagation(event);
      }

      onIconMouseOver(event: unknown) {
        this._onIconMouse(event, 'onIconMouseOver');
      }

      onIconMouseOut(event: unknown) {
        this._onIconMouse(event, 'onIconMouseOut');
      }

      // ---------------------------------------------------------------- drawing

      onImageError() {
        // The address is kept and not just a flag, so that only this picture is given up: once the
        // person has another address, it differs from `missingURL` and is tried.
        this.setState({ missingURL: this.getUserAvatar() });
      }

      /**
       * The order of the cases decides: waiting, telephone, picture, missing name, initials. Each
       * returns, so a later one can rely on the earlier ones not being true.
       */
      renderCircleAndContents({ hasShadow }: { hasShadow?: boolean }): ReactNode {
        const { user, isSipAttendee, missingURL } = this.state;
        const { first_name: firstName, last_name: lastName } = user ?? {};
        const found = this.getUserAvatar();
        const url = found === missingURL ? undefined : found;
        const colors = this.getTheme((_, theme) => {
          // The colour follows from the names, so the same names give the same colour. The cast
          // names one palette entry to stand for the type of them all.
          const own = theme[theme.getColorNameFromStrings(firstName, lastName) as 'PALETTE001_COLOR'];
          // Without a first name or a picture there is nothing personal to colour, and the main
          // colour is used.
          const background = firstName || url ? own : theme.MAIN_COLOR;
          return { background, text: theme.textColor(background) };
        });
        // The computed background comes first in the list, so that the one in `picture` or `phone`
        // replaces it.
        const circle = (content: ReactNode, ...extra: StyleInput[]) => (
          <PlainView
            style={[
              { backgroundColor: colors?.background },
              this.buildStyleFor('round', hasShadow && 'shadow', ...extra),
            ]}
          >
            {content}
          </PlainView>
        );
        const color = { color: colors?.text };

        if (this.props.waiting) return circle(<LoadingSpinner color={colors?.text} />);
        // A telephone attendee whose two names are known goes on to the picture or the initials
        // like anybody else.
        if (isSipAttendee && !(firstName && lastName))
          return circle(<Icon icon="fas-fa-phone" style={this.buildStyleFor('phoneIcon')} />, 'phone');
        if (url)
          return circle(
            <PlainImage uri={url} style={this.style('image')} onError={this.onImageError} />,
            'picture',
          );
        // One initial alone is not shown: a person with a first name only gets the glyph.
        if (!firstName || !lastName)
          return circle(<Icon icon="fal-fa-user" style={this.buildStyleFor('userIcon', color)} />);
        // Spreading a name splits it by code points, so a first character that takes two UTF-16
        // units isn't cut in half. For ada king this gives `ak`, which the text then puts in
        // capitals.
        return circle(
          <AdvancedText style={this.buildStyleFor('initials', color)} textTransform="uppercase">
            {[firstName, lastName].map((name) => [...name][0]).join('')}
          </AdvancedText>,
        );
      }

      renderBorder({ hasShadow }: { hasShadow?: boolean }): ReactNode {
        const { hasBorder, displayOnlineIndicator, visitID } = this.props;
        const { user, isSipAttendee } = this.state;
        // Any one of the three asks for a ring, but a telephone attendee has none.
        if (isSipAttendee || !(hasShadow || hasBorder || displayOnlineIndicator)) return null;
        const presence = isUserOnline(user, visitID) ? 'ringOnline' : 'ringOffline';
        // Presence colours the ring only when asked for; otherwise false is passed and the base
        // colour stays.
        return <PlainView style={this.buildStyleFor('ring', displayOnlineIndicator && presence)} />;
      }

      getBadgeIcon(): string | null | undefined {
        // With `allowUpload` the badge shows what a press will do, and the `icon` prop is ignored:
        // a pen to change a picture, a cloud to add the first.
        if (!this.props.allowUpload) return this.props.icon;
        return doesUserHaveAvatar(this.state.user) ? 'fal-fa-pen' : 'fal-fa-cloud-upload';
      }

      /** A press that means nothing to the avatar is for the row or the card around it. */
      _isPressable(callback: 'onPress' | 'onIconPress'): boolean {
        const { disabled, allowUpload } = this.props;
        if (disabled) return false;
        // For another picture the badge is part of the whole.
        return allowUpload ? callback === 'onPress' : this.hasProvidedCallback(callback);
      }

      _renderPressable(callback: 'onPress' | 'onIconPress', view: ViewProps): ReactNode {
        // The plain view gets the same props but no press handler, so the event bubbles on to the
        // surroundings.
        if (!this._isPressable(callback)) return <View {...view} />;
        return (
          <TouchableOpacity
            {...(view as TouchableProps)}
            role="button"
            focusable={this.props.focusable}
            accessibilityLabel={
              this.props.allowUpload || callback === 'onIconPress'
                ? this.langTerm('upload_new')
                : getUserFullName(this.state.user)
            }
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            onPress={this[callback]}
          />
        );
      }

      renderBadge(): ReactNode {
        const icon = this.getBadgeIcon();
        if (!icon) return null;
        return this._renderPressable('onIconPress', {
          style: this.buildStyleFor('badge'),
          onMouseEnter: this.onIconMouseOver,
          onMouseLeave: this.onIconMouseOut,
          ref: this.captureReference<HTMLElement>('userAvatarIcon', (badge) => {
            // The caller gets the element in addition to the reference that the component captures
            // for itself.
            this.callProvidedCallback('iconRef', [badge]);
            return badge;
          }),
          children: <Icon icon={icon} style={this.buildStyleFor('badgeIcon')} />,
        });
      }

      renderAvatar(): ReactNode {
        const { props } = this;
        // The adjusted value goes to the circle and the ring alike, so that both appear or vanish
        // together.
        const hasShadow = props.hasShadow && !this.isMobileView && !this.state.isSipAttendee;
        // Built once and placed at one of two spots below: beside the circle if it has a press of
        // its own, otherwise inside it.
        const badge = this.renderBadge();
        // A button can't lie in another one.
        const isBesideCircle = this._isPressable('onIconPress');
        return (
          <View className={this.getRootClassName()} style={this.style('wrapper', props.wrapperStyle)}>
            <View style={this.style('container', props.style)}>
              {this._renderPressable('onPress', {
                testID: props.testID,
                children: (
                  <>
                    {this.renderCircleAndContents({ hasShadow })}
                    {this.renderBorder({ hasShadow })}
                    {!isBesideCircle && badge}
                  </>
                ),
              })}
              {isBesideCircle && badge}
            </View>
          </View>
        );
      }

      override render() {
        const avatar = this.renderAvatar();
        // Files can be dropped only where a new picture is allowed, and not on a mobile platform.
        if (!this.props.allowUpload || this.isMobilePlatform) return avatar;
        return (
          <DropZone maxSize={MAX_IMAGE_SIZE} onDrop={this.onFileDrop} onRefuse={this.onFileRefuse}>
            {avatar}
          </DropZone>
        );
      }
    },
  { mixins: [UserAvatarActions] },
);
/**
 * Gives the instance type the same name as the component, so that one import serves for both the
 * element and a ref to it.
 */
export type UserAvatar = InstanceType<typeof UserAvatar>;
