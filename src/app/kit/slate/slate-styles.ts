/*
 * Builds a sheet from the theme and from the sheets of the page header and the navigation buttons.
 * The factory hands those two over in the order in which they follow the function, so `header` and
 * `buttons` depend on the order of the last arguments. Button spacings and the description's text
 * style are taken from them, so a change there shows here, too.
 */
import { rarezeStyleFactory } from '@/framework';
import { navigationButtonsStyles } from '../navigation-buttons/navigation-buttons-styles';
import { pageHeaderStyles } from '../page-header/page-header-styles';

/** The shared vocabulary of pages, panels and modals, whose sheets extend this one. */
export const slateStyles = rarezeStyleFactory(
  (theme, header, buttons) => {
    // The unit for most distances below, used whole or as a fraction such as the quarter around
    // icon buttons.
    const padding = theme.DEFAULT_PADDING;
    // The text colours set below are worked out against this background, which contrasts with the
    // main colour, and not against the main colour itself.
    const background = theme.contrastColor(theme.MAIN_COLOR);
    // The usual text colour. `listRowAddress` asks for 5 instead of 6 against the same background,
    // and `headline2` for 4 on a desktop.
    const color = theme.textColor(background, 6);
    // In an entry the spreads come first, so that the keys after them win. `customPageVerbiage`
    // clears `paddingHorizontal` and `paddingTop` besides `padding`, because a more specific key
    // from the header's text would outlast a plain `padding: 0`. A `desktop` or `tablet` block
    // holds only what differs there: `orphanInputField` is padded at the top and the sides, and on
    // a desktop not at all.
    return {
      BUTTON_SPACING: buttons.BUTTON_SPACING,
      BUTTON_LINK_SPACING: buttons.BUTTON_LINK_SPACING,

      pageContainer: {
        flexGrow: 1,
        flexShrink: 0,
        flexDirection: 'column',
        alignItems: 'stretch',
        justifyContent: 'space-between',
        position: 'relative',
      },
      pageRootContainer: {
        flexGrow: 1,
        flexDirection: 'column',
        justifyContent: 'flex-start',
        desktop: { flexShrink: 1 },
      },
      masterContainer: { flexGrow: 1, flexDirection: 'column', alignItems: 'stretch' },
      container: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
      filler: { flex: 1, overflow: 'hidden' },
      center: { alignItems: 'center', justifyContent: 'center' },
      spaceBetween: { justifyContent: 'space-between' },
      formCenter: { desktop: { alignItems: 'center' } },

      zeroPadding: { padding: 0 },
      zeroMargin: { margin: 0 },
      defaultPadding: { padding },
      defaultPaddingTB: { paddingVertical: padding },
      defaultPaddingLR: { paddingHorizontal: padding },
      deviceSidePadding: { tablet: { paddingHorizontal: theme.DEFAULT_TABLET_PADDING } },
      iconButtonPadding: { padding: padding * 0.25 },
      orphanInputField: {
        paddingTop: padding,
        paddingHorizontal: padding,
        paddingBottom: 0,
        desktop: { paddingTop: 0, paddingHorizontal: 0 },
      },
      pageSecondaryDescriptionText: { ...header.pageDescriptionText, paddingTop: padding },

      headLine: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_MEDIUM, textAlign: 'center', color },
      headline2: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_XMEDIUM,
        color,
        desktop: { color: theme.textColor(background, 4) },
      },
      sectionHeaderContainer: { justifyContent: 'center', desktop: { minHeight: 150 } },
      sectionHeaderText: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_LARGE, textAlign: 'center', color },
      sectionSubHeaderText: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_SMALL,
        textAlign: 'center',
        color,
      },
      question: { marginTop: 100 },
      customPageVerbiage: {
        ...header.pageDescriptionText,
        padding: 0,
        paddingHorizontal: 0,
        paddingTop: 0,
        margin: 0,
      },

      listRowContainer: { paddingVertical: 15, height: theme.DEFAULT_ROW_HEIGHT },
      listRowName: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, color },
      listRowAddress: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_XSMALL,
        color: theme.textColor(background, 5),
      },
      listRowSeparator: { height: 1, backgroundColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
    };
  },
  pageHeaderStyles,
  navigationButtonsStyles,
);
