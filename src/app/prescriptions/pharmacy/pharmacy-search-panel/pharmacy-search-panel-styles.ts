/*
 * Builds on `panelBaseStyles`, with a container that neither grows nor pads its sides.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const pharmacySearchPanelStyles = rarezeStyleFactory(
  () => ({
    container: { flexGrow: 0, paddingHorizontal: 0 },
    buttonsContainer: { paddingVertical: 16 },
  }),
  panelBaseStyles,
);
