/*
 * Sizes the row's last button and its popup menu; MORE_ROW_ICON_SIZE is a plain number, not a
 * style.
 */
import { rarezeStyleFactory } from '@/framework';

export const visitRowMoreLessButtonStyles = rarezeStyleFactory((theme) => ({
  MORE_ROW_ICON_SIZE: 21,
  anchor: { justifyContent: 'center' },
  icon: { height: 24 },
  menu: { minWidth: 220 },
  itemCaption: { ...theme.FONT_REGULAR, fontSize: theme.DEFAULT_FONT_SIZE, textAlign: 'left' },
}));
