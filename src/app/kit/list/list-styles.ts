import { rarezeStyleFactory } from '@/framework';

const MARK_SIZE = 40;

export const listStyles = rarezeStyleFactory((theme) => ({
  // In the browser engine a list that may not shrink would grow to its content and never scroll.
  list: { flexGrow: 1, flexShrink: 1, desktop: { paddingLeft: 0 } },
  plainList: { overflowX: 'hidden', overflowY: 'auto' },
  item: { flex: 0, overflow: 'hidden', desktop: { overflow: 'visible' } },
  // Takes no room, and stays at the top of what shows.
  refreshHolder: { position: 'sticky', top: 0, height: 0, zIndex: 2, alignItems: 'center' },
  refreshMark: {
    position: 'absolute',
    top: -MARK_SIZE,
    width: MARK_SIZE,
    height: MARK_SIZE,
    borderRadius: MARK_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.contrastColor(theme.MAIN_COLOR),
    boxShadow: '0 2px 8px rgba(0, 0, 0, 0.2)',
    opacity: 0,
    transitionProperty: 'transform, opacity',
  },
}));
