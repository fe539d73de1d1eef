/*
 * Gives the progress bar its sheet: a column with the row of track and number on top and the
 * status text under it.
 */
import { rarezeStyleFactory } from '@/framework';

/**
 * Shared by the track and its filling, so that both keep the same height and round ends.
 */
const ROUND = { height: 8, borderRadius: 4 };

export const progressBarStyles = rarezeStyleFactory((theme) => ({
  mainContainer: { flexDirection: 'column', alignItems: 'center' },
  container: { flexDirection: 'row', alignItems: 'center', width: '100%' },
  fillerContainer: { ...ROUND, flex: 1, overflow: 'hidden', backgroundColor: theme.GREY02_COLOR },
  filler: { ...ROUND, backgroundColor: theme.MAIN_COLOR },
  progressLabel: {
    minWidth: 38,
    marginLeft: theme.DEFAULT_PADDING * 0.5,
    textAlign: 'right',
    fontSize: theme.FONT_SIZE_XSMALL,
  },
  statusLabel: { paddingTop: theme.DEFAULT_PADDING * 0.25, fontSize: theme.FONT_SIZE_XSMALL },
}));
