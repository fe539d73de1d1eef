/*
 * Derives the chart's style sheet from the theme, so that its colours and most of its sizes follow
 * the theme's settings. The shared values are worked out first and then spread into the named
 * styles, where a later key replaces an earlier one. ChartFragment takes the result as its
 * styleSheet and looks the entries up by name.
 */
import { rarezeStyleFactory } from '@/framework';

export const chartFragmentStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const indent = theme.DEFAULT_FIELD_PADDING;
  const background = theme.contrastColor(theme.MAIN_COLOR);
  // Base for the wording styles below. A style that spreads it must put its own font and size
  // afterwards, since the last key wins: title ends up with FONT_SIZE_XLARGE, not FONT_SIZE_SMALL.
  const text = {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.textColor(background, 6),
  };
  // A constant of its own because smallCaption spreads it and captionIcon reads its colour, which
  // keeps an icon in a caption as dark as the words beside it.
  const caption = {
    ...theme.FONT_LIGHT,
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.textColor(background, 4),
  };
  // CODE_ICON_SIZE is read as a plain number, not applied as a style. The codeButton width is
  // derived: with a field height of 48, a padding of 16 and an indent of 8 it is 24 + 2 + 16 = 42,
  // and its height is 48. The casts on 'inline-flex' and 'none' satisfy the style types alone; the
  // values themselves reach the page unchanged.
  return {
    CODE_ICON_SIZE: theme.ICON_SIZE_SMALL,
    container: { alignSelf: 'stretch', backgroundColor: background },
    title: {
      ...text,
      ...theme.FONT_LIGHT,
      fontSize: theme.FONT_SIZE_XLARGE,
      paddingHorizontal: indent,
      paddingVertical: padding / 2,
    },
    spinner: { padding },
    chiefComplaint: { marginBottom: theme.DEFAULT_FIELD_SPACING },
    text,
    boldText: theme.FONT_SEMIBOLD,
    caption,
    smallCaption: { ...caption, fontSize: theme.FONT_SIZE_TINY },
    captionIcon: { fontSize: theme.FONT_SIZE_SMALL, color: caption.color },
    captionIconContainer: { display: 'inline-flex' as 'flex', verticalAlign: 'middle' },
    block: { paddingHorizontal: indent, paddingTop: padding * 0.75, gap: 2 },
    sectionTitle: { ...text, ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_LARGE },
    // Full height, since a signed answer can't be touched, and so not be scrolled.
    answerInput: { maxHeight: 'none' as 'auto' },

    notice: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: padding * 0.75,
      marginHorizontal: indent,
      marginBottom: padding / 2,
      padding: padding * 0.75,
      borderWidth: 1,
      borderRadius: 6,
      borderColor: theme.RED_COLOR,
      backgroundColor: theme.PALE_RED_COLOR,
    },
    noticeIcon: { fontSize: theme.FONT_SIZE_LARGE, color: theme.RED_COLOR },
    noticeTexts: { flex: 1 },
    noticeText: { ...text, fontSize: theme.FONT_SIZE_XSMALL },
    unsavedWords: { paddingTop: padding / 2 },

    codeField: {
      flexDirection: 'row',
      minHeight: theme.DEFAULT_FIELD_HEIGHT,
      borderBottomWidth: theme.DEFAULT_BORDER_WIDTH,
      borderBottomColor: theme.DEFAULT_BORDER_COLOR,
    },
    viewOnlyCodeField: { desktop: { borderBottomWidth: 0 } },
    codeList: {
      flex: 1,
      justifyContent: 'center',
      gap: 2,
      paddingHorizontal: indent,
      paddingVertical: padding / 4,
    },
    codeButton: {
      width: theme.DEFAULT_FIELD_HEIGHT / 2 + padding / 8 + indent * 2,
      height: theme.DEFAULT_FIELD_HEIGHT,
      alignItems: 'center',
      justifyContent: 'center',
    },
    cosignRequest: { paddingTop: padding / 4 },

    addendumEditor: {
      minHeight: theme.DEFAULT_FIELD_HEIGHT * 3,
      marginHorizontal: indent,
      borderWidth: 1,
      borderRadius: 6,
      borderColor: theme.DEFAULT_BORDER_COLOR,
      overflow: 'hidden',
    },
    addendumField: { borderBottomWidth: 0, paddingHorizontal: padding / 2 },
    addendumInput: { paddingTop: padding / 2 },

    triggerButton: { backgroundColor: theme.ERROR_COLOR, borderColor: theme.ERROR_COLOR },
    triggerButtonCaption: { color: theme.contrastColor(theme.ERROR_COLOR) },
  };
});
