/*
 * Packs a panel's entries into wrapping rows from the top, with cells two large icons wide, over
 * the kit's panel styles.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const visitMorePanelStyles = rarezeStyleFactory(
  (theme) => ({
    container: { flexDirection: 'row', flexWrap: 'wrap', alignContent: 'flex-start' },
    entry: { width: theme.ICON_SIZE_LARGE * 2, margin: theme.DEFAULT_PADDING / 2 },
  }),
  panelBaseStyles,
);
