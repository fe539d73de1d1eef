import { rarezeStyleFactory } from '@/framework';
import { rowLookStyles } from '../row-look-styles';

export const historyVisitRowStyles = rarezeStyleFactory(
  (theme) => ({
    chevron: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.MAIN_COLOR },
    cardPatientColumn: { width: '32%' },
    controls: { minWidth: 200 },
    // Beside the side bar, with large text, the controls stand below the names.
    row: { flexWrap: 'wrap' },
    cardTexts: { desktop: { flexBasis: 130 } },
  }),
  [rowLookStyles],
);
