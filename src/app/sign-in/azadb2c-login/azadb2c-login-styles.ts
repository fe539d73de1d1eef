import { FILL, rarezeStyleFactory } from '@/framework';

export const azadb2cLoginStyles = rarezeStyleFactory((theme) => {
  const background = theme.contrastColor(theme.MAIN_COLOR);
  return {
    container: { flexGrow: 1, alignSelf: 'stretch', backgroundColor: background },
    webview: { flexGrow: 1, flexBasis: 0, mobile: { marginTop: 50 } },
    hidden: { display: 'none' },
    spinner: {
      ...FILL,
      zIndex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: background,
    },
    errorContainer: { flexGrow: 1, alignItems: 'stretch', justifyContent: 'center' },
    errorText: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.textColor(background, 6),
      textAlign: 'center',
      paddingHorizontal: theme.DEFAULT_PADDING,
    },
  };
});
