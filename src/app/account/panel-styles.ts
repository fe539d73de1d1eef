/*
 * Builds two style sheets in a chain: accountPanelStyles extends the kit's panelBaseStyles, and
 * formPanelStyles extends accountPanelStyles. A change to the first therefore reaches form panels
 * too, except where they set the same property.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

/** What the panels of the account share. */
export const accountPanelStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // The base of the text styles below. Each spreads it first and its own values after, since the
  // later value wins: smallText keeps the colour but replaces the size.
  const text = {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_SMALL,
    textAlign: 'left',
    color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6),
  } as const;
  return {
    container: { mobile: { paddingTop: padding } },
    text,
    smallText: { ...text, fontSize: theme.FONT_SIZE_XSMALL },
    strongText: { ...text, ...theme.FONT_SEMIBOLD },
    largeText: { ...text, ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_XLARGE },
    description: { ...text, textAlign: 'center', paddingBottom: padding * 0.5 },
    section: {
      paddingVertical: 8,
      marginVertical: 8,
      borderTopWidth: 1,
      borderBottomWidth: 1,
      borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
    },
    sectionCaption: { ...text, fontSize: theme.FONT_SIZE_XSMALL, textTransform: 'uppercase' },
    row: { flexDirection: 'row', alignItems: 'center', gap: padding * 0.5 },
    grow: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: 0 },
    centered: { alignItems: 'center', padding: padding * 0.5 },
    block: { paddingVertical: padding * 0.5, gap: padding * 0.5 },
    noticeIcon: { fontSize: theme.FONT_SIZE_EPIC * 0.7, color: theme.MAIN_COLOR, marginBottom: padding },
  };
}, panelBaseStyles);

/** A panel of fields. On a phone these reach from edge to edge, and the texts between them keep their padding. */
export const formPanelStyles = rarezeStyleFactory((theme) => {
  // The container gives up its side padding on a phone, so whatever isn't a field has to bring
  // this inset itself. Desktop layouts are untouched.
  const inset = { mobile: { paddingHorizontal: theme.DEFAULT_FIELD_PADDING } };
  return {
    container: { mobile: { paddingHorizontal: 0 } },
    section: inset,
    description: inset,
    inset,
  };
}, accountPanelStyles);
