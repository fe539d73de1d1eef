/*
 * Extends the styles shared by the account panels with those of the tabbed page: the side bar and
 * its tabs, the phone variant, and the two page widths. Colours, font sizes and spacing come from
 * the theme.
 */
import { rarezeStyleFactory } from '@/framework';
import { accountPanelStyles } from '../panel-styles';

export const myAccountPanelStyles = rarezeStyleFactory((theme) => {
  // Tab spacing is half of this: a padding of 16 leaves 8 below each side tab.
  const padding = theme.DEFAULT_PADDING;
  // With no shrinking and an automatic basis, a box keeps at least the height of its content, and
  // it grows into spare room. The const assertion keeps "visible" and "auto" as literals, which
  // would otherwise widen to string.
  const asTallAsContent = { flexGrow: 1, flexShrink: 0, flexBasis: 'auto', overflow: 'visible' } as const;
  return {
    container: { overflow: 'visible', mobile: { paddingTop: 0, paddingHorizontal: 0 } },
    pageHeader: { desktop: { paddingTop: padding } },
    pager: asTallAsContent,
    phonePage: asTallAsContent,
    sideBar: { width: 300, flexShrink: 0, flexBasis: 'auto', backgroundColor: 'transparent' },
    sideTab: {
      flexDirection: 'row',
      justifyContent: 'flex-start',
      backgroundColor: 'transparent',
      paddingHorizontal: 0,
      paddingVertical: 0,
      marginBottom: padding * 0.5,
      height: 'auto',
    },
    phoneTab: { paddingHorizontal: padding * 0.5 },
    tabIconBox: {
      width: 42,
      height: 42,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderRadius: 5,
      borderColor: theme.MAIN_COLOR,
    },
    tabIconBoxActive: { backgroundColor: theme.MAIN_COLOR },
    tabIcon: { fontSize: theme.FONT_SIZE_XXLARGE, color: theme.MAIN_COLOR },
    tabIconActive: { color: theme.contrastColor(theme.MAIN_COLOR) },
    tabTexts: { flexShrink: 1 },
    tabCaption: { fontSize: theme.FONT_SIZE_XXMEDIUM },
    fullWidth: { flexGrow: 1 },
    constrained: { flexGrow: 1, maxWidth: theme.MAIN_COLUMN_WIDTH },
  };
}, accountPanelStyles);
