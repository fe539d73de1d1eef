/*
 * Works out the look of the text field from the theme and from the styles of the field it extends.
 * The input's minimum height, the caption's place and the icon's box derive from one field height,
 * so a theme that changes the height moves them together. Beside the named styles, which the
 * component picks as its state requires, the result holds plain values in upper case.
 */
import { rarezeStyleFactory } from '@/framework';
import { fieldStyles } from '../field/field-styles';

export const textFieldStyles = rarezeStyleFactory(
  (theme, field) => {
    const height = theme.DEFAULT_FIELD_HEIGHT;
    const padding = theme.DEFAULT_FIELD_PADDING;
    // The icon's box adds the padding to this width: 25 + 1 + 12 = 38 for a height of 50, a
    // default padding of 8 and a field padding of 12. A caption beside an icon ends the same 38
    // from the right, so the two must change together.
    const side = height * 0.5 + theme.DEFAULT_PADDING * 0.125;
    const thumb = height * 0.4;
    // Centres one line of the large caption: with a height of 56, letters of 16 and a ratio of 1.5
    // the line is 24 high and begins at 28 - 12 = 16. fieldCaptionPosition has to keep the same
    // line height for this to hold.
    const captionTop = height * 0.5 - (field.CAPTION_MAXIMIZED_FONT_SIZE * theme.FONT_HEIGHT_RATIO) / 2;
    // longCaption stays in the flow, unlike fieldCaptionPosition, and its negative margin takes an
    // eighth of the height back from the space over the text.
    return {
      ICON_CONTAINER_SIZE: side,
      THUMB_CONTAINER_SIZE: side,
      MATRIX_CAPTION_TOP_OFFSET: captionTop - 4,
      CAPTION_COLOR: theme.MAIN_COLOR,

      // Phones have no room for an underline of its own.
      fieldWrapper: {
        mobile: {
          borderBottomWidth: theme.DEFAULT_BORDER_WIDTH,
          borderBottomColor: theme.DEFAULT_BORDER_COLOR,
        },
      },
      fieldWrapperFocussed: { mobile: { borderBottomColor: theme.MAIN_COLOR } },
      fieldWrapperError: { mobile: { borderBottomColor: theme.ERROR_COLOR } },

      fieldInputContainer: { flexDirection: 'row', alignItems: 'stretch', minHeight: height - 2 },
      fieldInput: {
        flex: 1,
        minWidth: 0,
        minHeight: height * 0.5,
        paddingTop: height * 0.25 + 4,
        paddingHorizontal: padding,
        textOverflow: 'ellipsis',
        // The caption and the line below show the focus.
        outlineStyle: 'none' as 'solid',
      },
      multilineInput: {
        paddingTop: height * 0.25 + 10,
        paddingBottom: height * 0.125,
        maxHeight: height * 5,
        lineHeight: field.CAPTION_MAXIMIZED_FONT_SIZE * theme.FONT_HEIGHT_RATIO,
        // The input grows to the height of its text.
        ...({ fieldSizing: 'content' } as object),
      },
      viewOnlyInput: { maxHeight: 'none' as 'auto' },
      placeholderInput: { paddingTop: 0 },
      // The icon's box is margin enough, and large text needs the room.
      inputBesideIcon: { paddingRight: 0 },
      // A press on a text that can't be edited goes to the element around it, such as a row.
      fixedInput: { pointerEvents: 'none' },

      fieldCaptionPosition: {
        position: 'absolute',
        top: captionTop,
        left: padding,
        right: padding,
        zIndex: 1,
        pointerEvents: 'none',
        lineHeight: field.CAPTION_MAXIMIZED_FONT_SIZE * theme.FONT_HEIGHT_RATIO,
      },
      longCaption: {
        paddingTop: height * 0.25,
        paddingHorizontal: padding,
        marginBottom: -height * 0.125,
        pointerEvents: 'none',
      },
      fieldCaptionWithThumb: { left: padding + side },
      fieldCaptionWithIcon: { right: padding + side },
      fieldCaptionFocussed: { color: theme.MAIN_COLOR },

      iconContainer: {
        width: side + padding,
        paddingRight: padding,
        alignItems: 'center',
        justifyContent: 'center',
        browser: { cursor: 'pointer' },
      },
      multilineIconContainer: { height, alignSelf: 'flex-start' },
      noPointer: { browser: { cursor: 'auto' } },
      icon: { fontSize: field.ICON_SIZE, color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 4) },
      errorIcon: { color: theme.ERROR_COLOR },
      clearIcon: {},
      fieldThumbContainer: { width: side, marginLeft: padding, justifyContent: 'center' },
      fieldThumb: { width: thumb, height: thumb, borderRadius: thumb * 0.5 },

      descriptionText: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_TINY,
        color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 4),
        paddingHorizontal: padding,
        paddingVertical: theme.DEFAULT_UNIT_SIZE,
      },
    };
  },
  [fieldStyles],
);
