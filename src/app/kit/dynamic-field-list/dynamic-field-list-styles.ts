/*
 * Turns the theme into the styles that the field list looks up by key. They cover the form, the
 * wrapper of a field with its caption above, that caption with its icon, and the box of a message.
 */
import { rarezeStyleFactory } from '@/framework';

export const dynamicFieldListStyles = rarezeStyleFactory((theme) => {
  // Shared by the caption's text and its icon, so both follow one size and colour.
  const caption = {
    fontSize: theme.FONT_SIZE_XMEDIUM,
    color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 5),
  };
  return {
    form: { flexGrow: 0, flexShrink: 0 },
    fieldWrapper: { paddingBottom: theme.DEFAULT_PADDING / 3 },
    externalCaptionContainer: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: theme.DEFAULT_PADDING / 3,
      paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
    },
    externalCaption: {
      ...theme.FONT_REGULAR,
      ...caption,
      flexShrink: 1,
      paddingVertical: theme.DEFAULT_PADDING / 3,
    },
    externalCaptionIcon: caption,
    center: { textAlign: 'center', justifyContent: 'center' },
    messageVerbiageView: {
      minHeight: theme.DEFAULT_FIELD_HEIGHT,
      paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
    },
  };
});
