/*
 * Lays the show/hide toggle over the right end of a text field and colours the sensor's icon. The
 * text field's styles are passed in as well. The disabled and locked variants hold nothing but a
 * colour, so they work only when added after the plain style.
 */
import { rarezeStyleFactory } from '@/framework';
import { textFieldStyles } from '../text-field/text-field-styles';

export const passwordFieldStyles = rarezeStyleFactory(
  (theme, field) => ({
    toggle: {
      position: 'absolute',
      top: 0,
      right: 0,
      height: theme.DEFAULT_FIELD_HEIGHT,
      minWidth: field.ICON_CONTAINER_SIZE + theme.DEFAULT_FIELD_PADDING,
      paddingRight: theme.DEFAULT_FIELD_PADDING,
      paddingLeft: theme.DEFAULT_UNIT_SIZE,
      alignItems: 'flex-end',
      justifyContent: 'center',
      browser: { cursor: 'pointer' },
    },
    toggleText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_TINY, color: theme.MAIN_COLOR },
    toggleTextDisabled: { color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 3) },
    biometricIcon: { fontSize: theme.ICON_SIZE_SMALL, color: theme.MAIN_COLOR },
    biometricIconLocked: { color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 3) },
  }),
  [textFieldStyles],
);
