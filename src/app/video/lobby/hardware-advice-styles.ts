/*
 * Styles the lobby's advice: a banner on top, centred steps that can scroll, a row with help, and
 * a drawer laid over all of it. The drawer's place fills the container and clips whatever reaches
 * beyond it.
 */
import { FILL, getRarezeIconFontFamily, rarezeStyleFactory } from '@/framework';

export const hardwareAdviceStyles = rarezeStyleFactory((theme) => {
  // Shared by stepNumber, stepText and helpText, so a change here reaches all three.
  const text = {
    ...theme.FONT_REGULAR,
    color: theme.FONT_ASPHALT,
    fontSize: theme.FONT_SIZE_SMALL,
    lineHeight: 24,
  };
  // The fixed width of stepNumber lines the step texts up, and flexShrink lets a long text wrap
  // beside its number. The banner's line height follows its font size, 18 * 1.4 = 25.2, so the two
  // have to change together.
  return {
    container: { flex: 1 },
    banner: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 15,
      padding: 15,
      backgroundColor: theme.RED_TEXT_COLOR,
    },
    bannerIcon: { color: theme.WHITE_COLOR, fontSize: 20 },
    bannerText: {
      ...theme.FONT_SEMIBOLD,
      flex: 1,
      color: theme.WHITE_COLOR,
      fontSize: 18,
      lineHeight: 18 * 1.4,
    },
    advice: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 20, padding: 30 },
    steps: { maxWidth: '100%', gap: 12 },
    step: { flexDirection: 'row' },
    stepNumber: { ...text, width: 24 },
    stepText: { ...text, flexShrink: 1 },
    bold: theme.FONT_SEMIBOLD,
    glyph: { fontFamily: getRarezeIconFontFamily() },
    help: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'center',
      columnGap: 8,
      padding: 15,
    },
    helpText: text,
    drawerPlace: { ...FILL, overflow: 'hidden' },
    drawer: {
      borderWidth: 1,
      borderRadius: 5,
      borderColor: theme.BORDER_COLOR,
      mobile: { backgroundColor: theme.WHITE_COLOR },
    },
    close: { position: 'absolute', top: 4, right: 4, zIndex: 1, padding: 12 },
    closeIcon: { color: theme.MAKO_COLOR, fontSize: 20 },
  };
});
