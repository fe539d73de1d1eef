/*
 * Lays the alert dialog's sheet under the styles of a list of selectable patients, so what is set
 * here adds to that base. A patient's details stack by default and run along one wrapping line on
 * desktop.
 */
import { alertModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const duplicatePatientModalStyles = rarezeStyleFactory((theme) => {
  // Halved for the list and its rows, so a theme padding of 16 gives gaps of 8.
  const padding = theme.DEFAULT_PADDING;
  return {
    container: { maxWidth: 350, desktop: { maxWidth: 600 } },
    list: { alignSelf: 'stretch', paddingTop: padding / 2 },
    separator: { borderTopWidth: 1, borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
    row: { flexDirection: 'row', alignItems: 'center', gap: padding / 2, paddingVertical: padding / 2 },
    patient: {
      flex: 1,
      desktop: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 6 },
    },
    patientName: theme.FONT_SEMIBOLD,
    patientDetail: { fontSize: theme.FONT_SIZE_SMALL },
    choiceIcon: { fontSize: theme.FONT_SIZE_XLARGE, color: theme.MAIN_COLOR },
  };
}, alertModalStyles);
