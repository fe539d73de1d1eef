import { rarezeStyleFactory } from '@/framework';
import { personRowStyles } from '../person-row-styles';

export const patientRowBaseStyles = rarezeStyleFactory(
  (theme) => ({
    // The end of a long name may be all that tells two patients apart.
    NAME_LINES: 4,
    name: { fontSize: theme.FONT_SIZE_XMEDIUM },
    genderAge: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_SMALL },
    dependent: theme.FONT_ITALIC,
    controls: { alignItems: 'center', justifyContent: 'center', gap: theme.DEFAULT_UNIT_SIZE },
    selectButton: { minWidth: 0, paddingHorizontal: theme.DEFAULT_PADDING * 0.5 },
  }),
  personRowStyles,
);
