/*
 * Lays out the navigator as a column: a header of fixed share above a container that takes the
 * remaining height and holds the scenes. Scenes are positioned absolutely, so they can overlap
 * during a transition, and the container clips whatever stands outside it. A leaving header
 * likewise lies over the header area, raised by its zIndex.
 */
import { FILL, rarezeStyleFactory } from '@/framework';

export const navigatorStyles = rarezeStyleFactory((theme) => ({
  navigator: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 0,
    flexDirection: 'column',
    overflow: 'hidden',
    backgroundColor: theme.contrastColor(theme.MAIN_COLOR),
  },
  center: { alignItems: 'center', justifyContent: 'center' },
  headerContainer: { flexGrow: 0, flexShrink: 0, flexDirection: 'column', mobile: { zIndex: 0 } },
  headerChildContainer: {},
  leavingHeader: { ...FILL, zIndex: 10 },
  scenesContainer: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 0,
    flexDirection: 'column',
    alignItems: 'stretch',
    overflow: 'hidden',
  },
  // Off the screen until its animation style says where it stands.
  sceneContainer: { position: 'absolute', top: 0, bottom: 0, left: 9999, width: '100%' },
  nonScrollView: { flexGrow: 1, flexShrink: 1, flexBasis: 0, flexDirection: 'column', overflow: 'hidden' },
  scrollView: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  scrollViewContentContainer: { flexGrow: 1, flexDirection: 'column', alignItems: 'stretch' },
}));
