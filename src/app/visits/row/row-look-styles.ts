import { genericRowStyles } from '@/app/kit';
import { rarezeStyleFactory, type ThemeProps } from '@/framework';

/** A small desk, half of which the side bar can take, has no room for wide margins. */
export const getRowMargins = (theme: ThemeProps) =>
  theme.SCREEN_WIDTH < 1200
    ? { paddingLeft: theme.DEFAULT_PADDING / 2, paddingRight: theme.DEFAULT_PADDING / 4 }
    : { paddingLeft: theme.DEFAULT_PADDING * 1.3, paddingRight: theme.DEFAULT_PADDING };

/** What the rows of coming and of past visits have in common: the line, the phone's card, controls and tags. */
export const rowLookStyles = rarezeStyleFactory(
  (theme) => {
    const padding = theme.DEFAULT_PADDING;
    return {
      ROW_ICON_SIZE: 18,
      MORE_ROW_ICON_SIZE: 21,
      GREY_COLOR: theme.GREY03_COLOR,
      // On a phone the list's cell clips the row already, and each further clip costs at every painting.
      rowContainer: { mobile: { paddingVertical: 0, overflow: 'visible' } },
      row: {
        flexDirection: 'row',
        alignItems: 'center',
        minHeight: 118,
        paddingVertical: 12,
        desktop: { minHeight: 96, ...getRowMargins(theme) },
        mobile: { paddingLeft: padding * 0.666, paddingRight: padding / 3 },
      },
      classicRow: { gap: 12, desktop: { gap: 16 } },
      patientName: {
        ...theme.FONT_REGULAR,
        flexShrink: 1,
        fontSize: theme.FONT_SIZE_XMEDIUM,
        color: theme.FONT_ASPHALT,
      },

      controls: {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'flex-end',
        desktop: { flexShrink: 1, flexWrap: 'wrap', rowGap: 8 },
        // With text at 150 %, a phone has no room for the name beside two of them.
        mobile: theme.SCREEN_WIDTH < 320 ? { flexDirection: 'column', rowGap: 8 } : {},
      },
      // A longer caption wraps, so that the controls of all rows stand below each other.
      control: { mobile: { minWidth: 52, maxWidth: 62 }, desktop: { width: 74 } },
      controlIcon: { height: 24 },
      controlCaption: { marginTop: 4, mobile: { fontSize: theme.FONT_SIZE_TINY } },
      visitTag: {
        marginHorizontal: 8,
        paddingVertical: 4,
        paddingHorizontal: 10,
        borderRadius: theme.DEFAULT_BORDER_RADIUS,
      },
      visitTagText: {
        ...theme.FONT_SEMIBOLD,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.WHITE_COLOR,
        mobile: { fontSize: theme.FONT_SIZE_XSMALL },
      },
      redBackgroundColor: { backgroundColor: theme.ERROR_COLOR },

      card: {
        marginHorizontal: padding * 0.666,
        marginVertical: padding / 3,
        borderWidth: 1,
        borderColor: theme.BORDER_COLOR,
        borderRadius: theme.DEFAULT_BORDER_RADIUS * 2,
        backgroundColor: theme.WHITE_COLOR,
      },
      cardBody: { flexDirection: 'row', alignItems: 'center', gap: 16, padding: 16 },
      cardTexts: { flex: 1, gap: 2 },
      cardDate: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, color: theme.FONT_ASPHALT },
      cardText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_GUNPOWDER },
      cardPatient: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_TINY, color: theme.FONT_MAKO },
      cardPatientColumn: { flexDirection: 'row', alignItems: 'center', gap: 16, width: '26%' },
    };
  },
  [genericRowStyles],
);
