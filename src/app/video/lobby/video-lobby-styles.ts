/*
 * Computes the lobby's style sheet from the theme, with two layouts under the same style names.
 * Upright, heading, preview and actions share one column; sideways, the preview leaves the flow
 * for the left half and the padding keeps the others in the right half.
 */
import { FILL, rarezeStyleFactory } from '@/framework';

const PADDING = 15;
/**
 * This height and the next also serve as minHeight below, so the sum that sizes the preview agrees
 * with the layout.
 */
const HEADING_HEIGHT = 120;
const ACTIONS_HEIGHT = 184;

export const videoLobbyStyles = rarezeStyleFactory((theme) => {
  const text = { ...theme.FONT_REGULAR, color: theme.FONT_ASPHALT, fontSize: theme.FONT_SIZE_XMEDIUM };
  const isSideways = theme.LANDSCAPE;
  // The picture takes what the heading and the controls leave: the button that joins is always in sight.
  const room =
    theme.APP_HEIGHT - 2 * PADDING - (isSideways ? 0 : HEADING_HEIGHT + ACTIONS_HEIGHT + 2 * PADDING);
  // Upright, the extra 2 * PADDING covers the two gaps of the column. A screen height of 667
  // leaves 667 - 30 - 334 = 303; 900 leaves 536, cut to 420; 480 leaves 116, raised to 140, so the
  // content is then taller than the screen and has to scroll. Sideways, 390 leaves 360.
  const previewHeight = Math.min(420, Math.max(140, room));
  return {
    container: { flex: 1, backgroundColor: theme.WHITE_COLOR },
    success: {
      flexGrow: 1,
      alignItems: 'center',
      justifyContent: 'center',
      gap: PADDING,
      padding: PADDING,
      ...(isSideways && { paddingLeft: '50%' }),
    },
    heading: { minHeight: HEADING_HEIGHT, alignItems: 'center', justifyContent: 'center', gap: 8 },
    logo: { height: 56 },
    logoImage: { maxHeight: 56 },
    title: { ...text, textAlign: 'center', lineHeight: theme.FONT_SIZE_XMEDIUM * 1.4 },
    name: theme.FONT_SEMIBOLD,
    preview: {
      height: previewHeight,
      ...(isSideways
        ? { position: 'absolute', left: PADDING, width: theme.APP_WIDTH / 2 - 2 * PADDING }
        : { width: '70%', maxWidth: 320 }),
      overflow: 'hidden',
      borderRadius: 5,
      backgroundColor: '#1F2937',
    },
    picture: FILL,
    avatarCover: { ...FILL, alignItems: 'center', justifyContent: 'center' },
    nameTag: {
      ...theme.FONT_REGULAR,
      position: 'absolute',
      bottom: 5,
      left: 5,
      maxWidth: '90%',
      paddingVertical: 2,
      paddingHorizontal: 6,
      borderRadius: 2,
      backgroundColor: '#111827a6',
      color: theme.WHITE_COLOR,
      fontSize: 12,
    },
    actions: { width: '100%', maxWidth: 400, minHeight: ACTIONS_HEIGHT, alignItems: 'center', gap: 15 },
    circles: { flexDirection: 'row', gap: 10 },
    join: { alignSelf: 'stretch' },
    supportIcon: { color: theme.MAIN_COLOR },
  };
});
