/*
 * Lays out the lines of the agreements; header and rows share the column styles and so stay
 * aligned.
 */
import { rarezeStyleFactory } from '@/framework';
import { accountPanelStyles } from '../panel-styles';

export const agreementsStyles = rarezeStyleFactory((theme) => {
  // From a basis of 0 the columns divide the free width by share alone, whatever their texts: of
  // 582, `date` gets 582 × 25 / 97 = 150.
  const column = (share: number) => ({ flexGrow: share, flexBasis: 0, minWidth: 0 });
  return {
    box: { maxHeight: 640, borderWidth: 1, borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
    line: { flexDirection: 'row', alignItems: 'center', gap: 6, padding: theme.DEFAULT_PADDING * 0.4 },
    cell: { mobile: { fontSize: theme.FONT_SIZE_XSMALL } },
    date: column(25),
    time: column(17),
    practice_name: column(25),
    agreement_name: column(30),
    action: { width: 44, alignItems: 'flex-end' },
    terms: { alignSelf: 'center', width: '100%', maxWidth: 500 },
  };
}, accountPanelStyles);
