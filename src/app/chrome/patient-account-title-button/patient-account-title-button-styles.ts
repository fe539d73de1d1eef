/*
 * Styles the account title, its popup menu and the menu's footer, taking fonts, colours and most
 * spacing from the theme.
 */
import { rarezeStyleFactory } from '@/framework';

/**
 * Row height and menu height belong together: six rows of 68 make 408, just under the menu's
 * `maxHeight` of 410, with the footer and any padding not counted.
 */
export const PatientAccountTitleButtonStyles = rarezeStyleFactory((theme) => ({
  container: {},
  column: { flexDirection: 'column', alignItems: 'flex-end', minHeight: 38, minWidth: 300 },
  titleText: {
    ...theme.FONT_LIGHT,
    fontSize: theme.FONT_SIZE_LARGE,
    desktop: { fontSize: theme.FONT_SIZE_HUGE },
  },
  menu: { minWidth: 250, maxWidth: 300, maxHeight: 410 },
  menuItem: { height: 68 },
  menuItemCaption: { flexShrink: 1, flexDirection: 'row', alignItems: 'baseline' },
  menuItemName: { flexShrink: 1, fontSize: theme.FONT_SIZE_XMEDIUM },
  menuItemNote: {
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.GREY04_COLOR,
    paddingLeft: theme.DEFAULT_PADDING * 0.5,
  },
  footer: {
    flexDirection: 'row',
    borderTopWidth: 1,
    borderColor: theme.DEFAULT_BORDER_COLOR,
    paddingTop: theme.DEFAULT_PADDING / 3,
  },
  addDependentButton: { paddingHorizontal: theme.DEFAULT_PADDING * 0.5, justifyContent: 'flex-start' },
}));
