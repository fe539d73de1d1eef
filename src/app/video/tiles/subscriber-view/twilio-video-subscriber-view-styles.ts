/*
 * Adds the place of the network warning to the base tile's styles. It sits closer to the corner in
 * a small tile, and below the top padding in full screen on mobile.
 */
import { rarezeStyleFactory } from '@/framework';
import { videoViewBaseStyles } from '../video-view-base/video-view-base-styles';

export const twilioVideoSubscriberViewStyles = rarezeStyleFactory(
  ({ DEFAULT_PADDING: padding, DEFAULT_TOP_PADDING }) => ({
    networkWarningContainer: { top: padding / 8, right: padding / 8 },
    networkWarningContainerFullScreen: {
      mobile: { top: DEFAULT_TOP_PADDING + padding / 4, right: padding / 4 },
    },
  }),
  videoViewBaseStyles,
);
