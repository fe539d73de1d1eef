/*
 * Turns the theme into the styles of the chat view: notices, message rows with an arrowed bubble,
 * and the input bar. A row takes a shared style and lays its Left or Right variant over it, so a
 * variant holds just what differs. Each side's colour is computed once and used for both bubble
 * and arrow, which must match to look like one shape.
 */
import { rarezeStyleFactory } from '@/framework';

/**
 * Room beside the bubble for avatar and arrow together: the avatar takes 44 - 6 = 38 and the arrow
 * the other 6. Notes and the typing bubble are indented by the same 44.
 */
const AVATAR_COLUMN = 44;
/**
 * The arrow is drawn with borders: a transparent 6 above and below and a coloured 6 at one side
 * give a triangle 12 high and 6 wide.
 */
const POINTER = 6;

export const textChatStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const ownColor = theme.GREY01_COLOR;
  const otherColor = theme.transparentColor(theme.MAIN_COLOR, 0.2);
  // A base to spread: keys written after it win, as the size in disabledText does.
  const small = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XTINY, color: theme.GREY05_COLOR };
  return {
    container: { flex: 1, minHeight: 0 },
    list: { flex: 1 },
    failure: { alignItems: 'center', padding: padding / 2, backgroundColor: theme.SORBET_COLOR },
    failureText: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_XSMALL,
      color: theme.FONT_ASPHALT,
      textAlign: 'center',
    },
    centered: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: padding / 2, padding },
    disabledIcon: { fontSize: theme.ICON_SIZE_LARGE, color: theme.GREY04_COLOR },
    disabledText: { ...small, fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center' },

    row: {
      alignSelf: 'stretch',
      flexGrow: 1,
      flexShrink: 1,
      gap: 2,
      paddingVertical: padding / 4,
      mobile: { paddingHorizontal: padding / 2 },
    },
    line: { flexDirection: 'row', alignItems: 'center' },
    lineRight: { flexDirection: 'row-reverse' },
    avatar: { width: AVATAR_COLUMN - POINTER, alignItems: 'center' },
    pointer: {
      borderTopWidth: POINTER,
      borderBottomWidth: POINTER,
      borderTopColor: 'transparent',
      borderBottomColor: 'transparent',
    },
    pointerLeft: { borderRightWidth: POINTER, borderRightColor: otherColor },
    pointerRight: { borderLeftWidth: POINTER, borderLeftColor: ownColor },
    bubble: { flexShrink: 1, borderRadius: 10, paddingVertical: padding / 3, paddingHorizontal: padding / 2 },
    bubbleLeft: { backgroundColor: otherColor, marginRight: padding },
    bubbleRight: { backgroundColor: ownColor, marginLeft: padding },
    message: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY06_COLOR },
    note: { ...small, paddingHorizontal: AVATAR_COLUMN },
    noteRight: { textAlign: 'right' },
    nameLeft: { color: theme.MAIN_COLOR },
    typing: { alignSelf: 'flex-start', marginLeft: AVATAR_COLUMN },
    typingText: { ...small, fontStyle: 'italic', color: theme.GREY06_COLOR },

    inputBar: {
      flexDirection: 'row',
      alignItems: 'center',
      mobile: { borderTopWidth: 1, borderTopColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
      desktop: { paddingBottom: padding / 2 },
    },
    input: { flex: 1, minWidth: 0 },
    sendButton: { minWidth: 80 },
  };
});
