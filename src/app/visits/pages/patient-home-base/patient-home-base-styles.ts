/*
 * Styles of the patient's home, built on those of the base page. The wide header's entries are
 * spread last, so they win over any of the same name above.
 */
import { basePageStyles, wideHeaderStyles } from '@/app/chrome';
import { rarezeStyleFactory } from '@/framework';

export const patientHomeBasePageStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  return {
    pageStyle: { alignSelf: 'stretch', justifyContent: 'flex-start' },
    mainColumn: { flexGrow: 1 },
    message: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL },
    userList: { flexGrow: 0 },
    patientRowContainer: { desktop: { paddingLeft: padding } },
    ...wideHeaderStyles(padding),
  };
}, basePageStyles);
