/*
 * Takes the padding off an option's row so that the check box in it can fill the whole width and
 * height, and sets the link for clearing apart with a line above it. Builds on the popup field's
 * styles.
 */
import { rarezeStyleFactory } from '@/framework';
import { popupFieldStyles } from '../popup-field/popup-field-styles';

export const SelectCheckBoxFieldStyles = rarezeStyleFactory(
  (theme) => ({
    option: { alignItems: 'stretch', paddingHorizontal: 0, paddingVertical: 0 },
    checkBox: { flexGrow: 1, minHeight: 0, backgroundColor: 'transparent' },
    checkBoxRow: { flexGrow: 1 },
    clearAllContainer: {
      borderTopWidth: 1,
      borderColor: theme.GREY01_COLOR,
      alignItems: 'flex-start',
      paddingHorizontal: theme.DEFAULT_PADDING * 0.5,
    },
    clearAllInternalContainer: { minWidth: 0, paddingHorizontal: 0 },
    popupInternalContainer: { paddingBottom: theme.DEFAULT_PADDING * 0.2 },
  }),
  [popupFieldStyles],
);
