/*
 * Holds the styles that the call's tiles share: layers that fill the tile, badges in its corners
 * and the bars for network quality. The subscriber's sheet builds on it. Sizes that must agree are
 * declared once at the top, and colours and spacing come from the theme.
 */
import { FILL, rarezeStyleFactory } from '@/framework';

export const videoViewBaseStyles = rarezeStyleFactory((theme) => {
  // Corner offsets are fractions of this, so a theme with a padding of 16 puts the mute badge 4
  // from the edges.
  const padding = theme.DEFAULT_PADDING;
  // Used twice below, as a value of its own and as the height of the container, which therefore
  // can't drift apart.
  const NETWORK_QUALITY_CONTAINER_HEIGHT = 15;
  // Width and height are both 28 and the radius is half of that, 14, which makes the badge a
  // circle.
  const MUTE_ICON_CONTAINER_SIZE = 28;
  // The const assertion keeps the literal type 'center'. Widened to string, it would no longer fit
  // the style types.
  const centred = { alignItems: 'center', justifyContent: 'center' } as const;
  // Plain numbers stand among the styles here. Five bars of width 3 take 15 of the container's 20,
  // which leaves 5 to spread over the four gaps. The audio meter's zIndex of 200 puts it above the
  // preview overlay's 2.
  return {
    NETWORK_QUALITY_BAR_COUNT: 5,
    NETWORK_QUALITY_CONTAINER_HEIGHT,

    audioContainer: { ...FILL, overflow: 'hidden' },
    talking: { ...FILL, borderWidth: 3, borderColor: theme.RED_COLOR },
    touchpad: { ...FILL, browser: { cursor: 'auto' } },
    avatar: { ...FILL, ...centred, backgroundColor: theme.BLACK_COLOR },

    muteIconContainer: {
      ...centred,
      position: 'absolute',
      right: padding / 4,
      bottom: padding / 4,
      width: MUTE_ICON_CONTAINER_SIZE,
      height: MUTE_ICON_CONTAINER_SIZE,
      borderRadius: MUTE_ICON_CONTAINER_SIZE / 2,
      backgroundColor: theme.ERROR_COLOR,
    },
    muteIcon: { color: theme.WHITE_COLOR, fontSize: theme.FONT_SIZE_XSMALL },

    phoneIconContainer: { ...FILL, ...centred, backgroundColor: theme.MAIN_INVERSE_CONTRAST_COLOR },
    phoneIcon: { color: theme.WHITE_COLOR, fontSize: theme.ICON_SIZE_MEDIUM },
    phoneNumberText: {
      ...theme.FONT_REGULAR,
      color: theme.WHITE_COLOR,
      paddingTop: padding / 2,
      fontSize: theme.IS_MOBILE ? theme.FONT_SIZE_XSMALL : theme.FONT_SIZE_MEDIUM,
    },

    audioMeter: {
      position: 'absolute',
      top: 0,
      right: 0,
      bottom: 0,
      width: 5,
      zIndex: 200,
      desktop: {
        transitionProperty: 'background-color',
        transitionDuration: '0.2s',
        transitionTimingFunction: 'linear',
      },
    },
    transparent: { backgroundColor: 'transparent' },

    previewOverlay: { ...FILL, ...centred, zIndex: 2 },
    iconWrapper: {
      borderWidth: 1,
      borderColor: theme.transparentColor(theme.GREY_COLOR, 0.2),
      backgroundColor: theme.transparentColor(theme.GREY_COLOR, 0.2),
    },
    pinIcon: { color: 'rgba(255, 255, 255, 0.5)', fontSize: theme.ICON_SIZE_SMALL },
    pinPinnedIcon: { color: theme.MAIN_COLOR },

    networkQualityContainer: {
      position: 'absolute',
      top: padding / 6,
      left: padding / 6,
      width: 20,
      height: NETWORK_QUALITY_CONTAINER_HEIGHT,
      flexDirection: 'row',
      alignItems: 'flex-end',
      justifyContent: 'space-between',
    },
    networkQualityBar: { width: 3 },
    networkQualityActiveBar: { backgroundColor: theme.WHITE_COLOR },
    networkQualityInactiveBar: { backgroundColor: 'rgba(255, 255, 255, 0.3)' },
  };
});
