/*
 * Lays out the invitation form: a row of tabs, the fields, and the buttons beneath them. Every tab
 * has a bottom border of the same width, and tabSelected changes only its colour, so switching
 * tabs doesn't shift the layout.
 */
import { rarezeStyleFactory } from '@/framework';

export const addAttendeeFormStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  return {
    container: { alignSelf: 'stretch', paddingBottom: padding / 2 },
    tabs: { flexDirection: 'row' },
    tab: {
      flex: 1,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: padding / 3,
      height: 48,
      borderBottomWidth: 2,
      borderBottomColor: theme.GREY02_COLOR,
    },
    tabSelected: { borderBottomColor: theme.MAIN_COLOR },
    tabText: { fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY05_COLOR },
    tabTextSelected: { color: theme.MAIN_COLOR },
    tabCaption: theme.FONT_REGULAR,
    form: { paddingTop: padding / 2 },
    buttons: { gap: padding / 2, paddingTop: padding / 2, mobile: { paddingHorizontal: padding } },
    cancel: { alignSelf: 'center' },
  };
});
