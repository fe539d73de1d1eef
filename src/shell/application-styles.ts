import { FILL, rarezeStyleFactory } from '@/framework';

export const appStyles = rarezeStyleFactory((theme) => ({
  whiteBackground: { backgroundColor: theme.WHITE_COLOR },
  window: { flex: 1 },
  rarezeComponent: {
    position: 'relative',
    alignItems: 'stretch',
    justifyContent: 'flex-start',
    backgroundColor: theme.backgroundColor,
    // Nothing on a page rises above the modals, which are drawn after it.
    zIndex: 0,
    flexGrow: 1,
    flexBasis: 0,
  },
  cover: {
    ...FILL,
    zIndex: 20000,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.backgroundColor,
  },
  rarezeNotReady: { alignItems: 'center', justifyContent: 'center' },
  mainView: { flexDirection: 'row', flex: 1, alignItems: 'stretch', zIndex: 0 },
  // As wide as its content; the page beside it takes the rest.
  sideBar: { flexGrow: 0, flexShrink: 0 },
  // An announcement may be longer than a phone is high.
  overlayToast: { position: 'absolute', top: 0, left: 0, right: 0, maxHeight: '100%', overflowY: 'auto' },
  besideSideBar: { right: theme.DEFAULT_SIDE_BAR_WIDTH },
  toastContainer: {
    flex: 0,
    flexDirection: 'column',
    alignItems: 'stretch',
    justifyContent: 'flex-start',
    zIndex: 11100,
    overflow: 'hidden',
  },
  toastChildContainer: { flexDirection: 'column', alignItems: 'stretch', justifyContent: 'flex-start' },
}));
