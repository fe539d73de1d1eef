/*
 * Lays out the availability switch as a fixed track 174 wide, coloured by its state, with the
 * caption and the warning placed absolutely on it.
 */
import { rarezeStyleFactory } from '@/framework';

export const availabilitySwitchStyles = rarezeStyleFactory((theme) => {
  // The caption gets what the picture leaves free: a picture 30 wide would leave 174 - 30 = 144.
  // It keeps to the left when checked and to the right when unchecked.
  const AVATAR_WIDTH = theme.DEFAULT_AVATAR_SIZE_SMALL;
  return {
    fieldWrapper: { alignSelf: 'center', minHeight: 0, backgroundColor: 'transparent' },
    row: { minHeight: 0, paddingHorizontal: 0 },
    // The picture stands out above and below its track.
    headerTrack: { width: 174, alignItems: 'center', marginVertical: 8 },
    headerTrackChecked: { backgroundColor: theme.SUCCESS_COLOR },
    headerTrackUnchecked: { backgroundColor: theme.ERROR_COLOR },
    trackCaption: {
      ...theme.FONT_LIGHT,
      position: 'absolute',
      width: 174 - AVATAR_WIDTH,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.WHITE_COLOR,
      textAlign: 'center',
    },
    trackCaptionChecked: { left: 0 },
    trackCaptionUnchecked: { right: 0 },
    warning: { position: 'absolute', bottom: -8, left: 22 },
  };
});
