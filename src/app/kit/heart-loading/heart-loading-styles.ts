/*
 * Styles the loading screen, which centres a caption under a fixed square. Both heart containers
 * fill that square and so lie on top of each other; the second heart is half transparent, so the
 * first shows through it.
 */
import { rarezeStyleFactory } from '@/framework';

export const heartLoadingStyles = rarezeStyleFactory((theme) => ({
  container: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.contrastColor(theme.MAIN_COLOR),
  },
  hearts: { width: 200, height: 200 },
  heartContainer: {
    position: 'absolute',
    top: 0,
    left: 0,
    width: '100%',
    height: '100%',
    alignItems: 'center',
    justifyContent: 'center',
  },
  heart1: { color: theme.MAIN_COLOR },
  heart2: { color: theme.transparentColor(theme.MAIN_COLOR, 0.5) },
  caption: {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_XMEDIUM,
    color: theme.MAIN_COLOR,
    textAlign: 'center',
    marginHorizontal: theme.DEFAULT_PADDING,
  },
}));
