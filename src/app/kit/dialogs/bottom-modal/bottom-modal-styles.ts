/*
 * Extends the confirm modal's styles for a dialog at the bottom edge, with its own mobile spacing
 * and with styles for a button beside the title.
 */
import { mergeStyleRecords, rarezeStyleFactory } from '@/framework';
import { confirmModalStyles } from '../confirm-modal/confirm-modal-styles';

/**
 * `confirm` holds the parent styles. Its bottom-edge set is the base on mobile only; elsewhere the
 * merge starts from an empty record.
 */
export const bottomModalStyles = rarezeStyleFactory((theme, confirm) => {
  // With 12, the spacing between buttons is about 4, and their container is inset by 6 vertically
  // and 12 horizontally.
  const padding = theme.DEFAULT_PADDING;
  return mergeStyleRecords(theme.IS_MOBILE ? confirm.BOTTOM_MODAL_STYLES : {}, {
    MODAL_BUTTON_HORIZONTAL_SPACING: padding * 0.333333333,
    contentScrollContainer: { mobile: { alignItems: 'stretch' } },
    contentContainer: { mobile: { paddingTop: padding * 0.5 } },
    titleBarTitle: { mobile: { paddingVertical: padding * 0.5 } },
    titleBarTitleText: { mobile: theme.FONT_SEMIBOLD },
    // At the edge, so that the title stays in the middle.
    titleAltButton: { position: 'absolute', top: 0, bottom: 0, left: 0, justifyContent: 'center' },
    titleAltButtonInternalContainer: { minHeight: 0, minWidth: 0, paddingHorizontal: padding / 2 },
    spacer: { height: 1, backgroundColor: theme.GREY01_COLOR },
    spacerContainer: { flex: 0, alignItems: 'stretch', justifyContent: 'center' },
    button: { mobile: { flex: 0 } },
    layoutButtonContainer: {
      alignItems: 'stretch',
      paddingVertical: padding * 0.5,
      paddingHorizontal: padding,
    },
  } as const);
}, confirmModalStyles);
