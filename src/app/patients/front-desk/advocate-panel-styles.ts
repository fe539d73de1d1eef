import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const advocatePanelStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  return {
    CLEAR_ICON_COLOR: theme.contrastColor(theme.MAIN_COLOR),
    container: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minHeight: 0, paddingHorizontal: 0 },
    page: {
      width: '100%',
      maxWidth: 960,
      alignSelf: 'center',
      gap: padding / 2,
      paddingHorizontal: padding,
      paddingBottom: padding,
    },
    clearButton: { alignSelf: 'flex-end' },
    divider: { flexDirection: 'row', alignItems: 'center', gap: padding / 2, paddingVertical: padding },
    dividerLine: { flex: 1, height: 1, backgroundColor: theme.DEFAULT_BORDER_COLOR },
  };
}, panelBaseStyles);
