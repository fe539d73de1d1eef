/*
 * Builds the styles of the biography screens from the theme, together with those of the account's
 * panels.
 */
import { FILL, rarezeStyleFactory } from '@/framework';
import { accountPanelStyles } from '../panel-styles';

/**
 * The number of a step sits in a circle: the radius is half of 22, and the border of 1 on either
 * side leaves 20 for the line height, which centres the digit.
 */
export const biographyStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // Contrasts with `MAIN_COLOR`, the background of a selected tile, and so colours the icon and
  // text on it. The veil starts with it too, solid up to 300 pixels and then fading into
  // half-transparent white.
  const paper = theme.contrastColor(theme.MAIN_COLOR);
  return {
    wrappingRow: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: padding },
    tile: {
      width: 270,
      height: 160,
      alignItems: 'center',
      justifyContent: 'center',
      gap: padding * 0.5,
      borderWidth: 1,
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
      borderColor: theme.MAIN_COLOR,
    },
    tileSelected: { backgroundColor: theme.MAIN_COLOR },
    tileIcon: { fontSize: theme.ICON_SIZE_LARGE },
    accent: { color: theme.MAIN_COLOR, borderColor: theme.MAIN_COLOR },
    onAccent: { color: paper },
    editor: { height: 400, flexGrow: 0, flexShrink: 0, flexBasis: 'auto' },
    generator: { alignSelf: 'center', width: '100%', maxWidth: theme.MAIN_COLUMN_WIDTH, gap: padding },
    stepNumber: {
      width: 22,
      height: 22,
      lineHeight: 20,
      textAlign: 'center',
      borderWidth: 1,
      borderRadius: 11,
      borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
    },
    stepDone: { fontSize: 22 },
    card: { alignSelf: 'center', width: '100%', maxWidth: 800, overflow: 'hidden', padding, gap: 4 },
    portrait: { ...FILL, width: '100%', height: 540 },
    veil: {
      ...FILL,
      browser: { backgroundImage: `linear-gradient(to right, ${paper} 300px, rgba(255, 255, 255, 0.5))` },
    },
    aboutMe: { paddingTop: padding * 0.5 },
    bioText: { height: 361, overflow: 'auto' },
  };
}, accountPanelStyles);
