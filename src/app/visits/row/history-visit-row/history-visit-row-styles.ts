import { rarezeStyleFactory } from '@/framework';
import { rowLookStyles } from '../row-look-styles';

export const historyVisitRowStyles = rarezeStyleFactory(
  (theme) => ({
    chevron: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.MAIN_COLOR },
    cardPatientColumn: { width: '32%' },
    controls: { minWidth: 200 },
  }),
  [rowLookStyles],
);
