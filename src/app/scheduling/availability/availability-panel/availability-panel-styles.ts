/*
 * Lays out a panel with a compact header, an icon beside left-aligned texts, on top of the shared
 * `panelBaseStyles`.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

/**
 * Together, `flexShrink` and a `minHeight` of 0 let the container become shorter than its content.
 */
export const availabilityPanelStyles = rarezeStyleFactory(
  (theme) => ({
    container: {
      flexShrink: 1,
      minHeight: 0,
      paddingHorizontal: theme.DEFAULT_PADDING / 1.5,
      paddingBottom: theme.DEFAULT_PADDING / 1.5,
    },
    // The icon stands beside the texts: the grid needs the height.
    header: { flexDirection: 'row', alignItems: 'center', gap: 16 },
    headerIcon: { fontSize: 32 },
    headerTexts: { flexShrink: 1, alignItems: 'flex-start', paddingBottom: 0 },
    headerTitle: { fontSize: theme.FONT_SIZE_LARGE, textAlign: 'left' },
    headerDescription: { paddingTop: 0, textAlign: 'left' },
  }),
  [panelBaseStyles],
);
