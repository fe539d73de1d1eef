import { rarezeStyleFactory } from '@/framework';

/** What the full-screen drawers have in common: a centred question above stacked buttons. */
export const drawerContentStyles = rarezeStyleFactory((theme) => ({
  scroll: { flex: 1, backgroundColor: theme.WHITE_COLOR },
  container: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: theme.DEFAULT_PADDING / 2,
    paddingVertical: theme.DEFAULT_PADDING,
  },
  text: {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.FONT_ASPHALT,
    textAlign: 'center',
    paddingHorizontal: theme.DEFAULT_PADDING,
  },
  heading: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XMEDIUM },
  buttons: { alignSelf: 'stretch' },
}));
