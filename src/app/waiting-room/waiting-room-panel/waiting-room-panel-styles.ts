/*
 * Extends the visit panel's styles with an icon size scaled by theme.
 */
import { visitViewPanelStyles } from '@/app/visits';
import { rarezeStyleFactory } from '@/framework';

export const waitingRoomPanelStyles = rarezeStyleFactory(
  (theme) => ({ emptyIconStyle: { fontSize: theme.FONT_SIZE_EPIC * 1.1 } }),
  [visitViewPanelStyles],
);
