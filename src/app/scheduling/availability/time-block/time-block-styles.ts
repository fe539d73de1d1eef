/*
 * Builds the looks of a block on the availability grid. One base style holds position and shape,
 * and three variants change only the colors, according to the block's flags.
 */
import { rarezeStyleFactory } from '@/framework';

export const timeBlockStyles = rarezeStyleFactory((theme) => {
  // A faded fill with a left edge in the full color. TimeBlock puts the variant names together
  // from the record's flags, so renaming a key here means changing that text as well.
  const tint = (color: string) => ({
    backgroundColor: theme.fadedColor(color, 0.3),
    borderLeftColor: color,
  });
  return {
    blockContainer: {
      position: 'absolute',
      alignItems: 'center',
      justifyContent: 'center',
      borderLeftWidth: 2,
      borderRadius: 3,
      userSelect: 'none',
      browser: { cursor: 'pointer' },
      overflow: 'clip',
      ...tint(theme.PALETTE008_COLOR),
    },
    blockContainerAvailable: tint(theme.PALETTE006_COLOR),
    blockContainerSchedulable: tint(theme.PALETTE002_COLOR),
    blockContainerAvailableSchedulable: tint(theme.PALETTE009_COLOR),
    // The middle of a long block is often scrolled away; its times stay in sight, below the weekdays.
    texts: { position: 'sticky', top: 64, bottom: 12, maxWidth: '100%' },
    blockText: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_TINY,
      color: theme.FONT_ASPHALT,
      textAlign: 'center',
      mobile: { fontSize: theme.FONT_SIZE_XTINY },
    },
    dragHandle: {
      position: 'absolute',
      left: 0,
      right: 0,
      bottom: 0,
      height: 10,
      browser: { cursor: 's-resize' },
    },
  };
});
