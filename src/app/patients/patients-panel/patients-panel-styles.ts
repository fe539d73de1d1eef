/*
 * Adds the patient list's own styles, for its empty states and the button below them, to those of
 * the visit view panel.
 */
import { visitViewPanelStyles } from '@/app/visits';
import { rarezeStyleFactory } from '@/framework';

export const patientsPanelStyles = rarezeStyleFactory(
  (theme) => ({
    noItemsFoundIcon: { fontSize: theme.FONT_SIZE_EPIC * 1.1 },
    emptyRoomMessageContainer: { mobile: { justifyContent: 'flex-start' } },
    noItemsFoundContainer: { mobile: { justifyContent: 'flex-start' } },
    emptyListButton: { marginTop: theme.DEFAULT_PADDING },
  }),
  visitViewPanelStyles,
);
