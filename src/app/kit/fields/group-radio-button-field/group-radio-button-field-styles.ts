/*
 * Builds on the field styles with a wrapper that has no minimum height and a small group caption,
 * of which an error changes only the colour.
 */
import { rarezeStyleFactory } from '@/framework';
import { fieldStyles } from '../field/field-styles';

export const groupRadioButtonFieldStyles = rarezeStyleFactory(
  (theme) => ({
    fieldWrapper: { minHeight: 0 },
    groupCaption: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6),
      paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
      paddingVertical: Math.floor(theme.DEFAULT_PADDING / 3),
    },
    groupCaptionError: { color: theme.ERROR_COLOR },
  }),
  [fieldStyles],
);
