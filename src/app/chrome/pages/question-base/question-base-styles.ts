/*
 * Styles a question page: header, answer buttons, an optional way back and the spinner that can
 * replace them. The content is centred on mobile and starts at the top on desktop, where the
 * buttons sit in a column 324 wide. Spacing is a multiple of the default padding, so 16 gives 20
 * under the header and 8 above the way back.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

export const questionBasePageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    const padding = theme.DEFAULT_PADDING;
    // Common to both button containers. The insurance one spreads it first, so that its desktop
    // rule can take the side padding away again.
    const sides = { paddingTop: 0, paddingBottom: 0, paddingHorizontal: padding } as const;
    // In insuranceButtonContainer, column-reverse puts the last button on top on mobile. On
    // desktop the negative margin widens the row by one field padding on each side.
    return {
      pageStyle: { alignSelf: 'stretch', desktop: { flexGrow: 0 } },
      containerStyle: {
        flexGrow: 1,
        alignItems: 'center',
        justifyContent: 'center',
        desktop: { justifyContent: 'flex-start' },
      },
      pageHeader: { paddingBottom: padding * 1.25 },
      questionTitle: { fontSize: theme.FONT_SIZE_XLARGE, paddingTop: padding },
      icon: { fontSize: theme.ICON_SIZE_XLARGE / 2 },
      buttonContainer: {
        alignSelf: 'stretch',
        tablet: { paddingHorizontal: theme.DEFAULT_TABLET_PADDING },
        desktop: { alignSelf: 'center', width: 324, flexWrap: 'wrap', alignContent: 'stretch' },
      },
      pageButton: { minWidth: theme.DEFAULT_BUTTON_WIDTH },
      yesNoButtonWrapper: { padding: 0 },
      yesNoButtonContainer: sides,
      insuranceButtonContainer: {
        ...sides,
        mobile: { flexDirection: 'column-reverse', alignItems: 'stretch' },
        // The long caption needs the room around the field.
        desktop: { paddingHorizontal: 0, marginHorizontal: -theme.DEFAULT_FIELD_PADDING },
      },
      insuranceButtons: {
        flexBasis: 'auto',
        minWidth: theme.DEFAULT_BUTTON_WIDTH,
        maxWidth: '100%',
        marginTop: padding,
      },
      backButton: { alignItems: 'center', paddingTop: padding / 2 },
      loaderContainer: { alignItems: 'center', justifyContent: 'center', padding },
      sectionHeaderContainer: { paddingHorizontal: padding },
    };
  }, baseSheet);
