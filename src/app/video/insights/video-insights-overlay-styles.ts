/*
 * Styles a dark, slightly see-through pane along the left edge, with a row of tabs above small
 * lines of text. It is 400 wide, but gives way to narrower surroundings through maxWidth. The
 * entries for a selected tab hold only what differs, since they are applied together with the
 * plain ones: selectedTabBody keeps the borders of tabBody.
 */
import { rarezeStyleFactory } from '@/framework';

export const VideoInsightsOverlayStyles = rarezeStyleFactory((theme) => ({
  container: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: 0,
    zIndex: 201,
    width: 400,
    maxWidth: '100%',
    padding: 10,
    borderWidth: 1,
    borderColor: theme.WHITE_COLOR,
    backgroundColor: 'rgba(0, 0, 0, 0.8)',
  },
  tabs: { flexDirection: 'row', gap: 2 },
  tab: { flex: 1 },
  tabBody: {
    backgroundColor: theme.WHITE_COLOR,
    borderWidth: 0,
    borderBottomLeftRadius: 0,
    borderBottomRightRadius: 0,
  },
  selectedTabBody: { backgroundColor: theme.ERROR_COLOR, opacity: 0.8 },
  tabCaption: { color: theme.BLACK_COLOR },
  selectedTabCaption: { color: theme.WHITE_COLOR },
  title: {
    marginVertical: 10,
    color: theme.WHITE_COLOR,
    fontSize: theme.FONT_SIZE_MEDIUM,
    ...theme.FONT_SEMIBOLD,
  },
  sectionTitle: {
    marginTop: 10,
    color: theme.WHITE_COLOR,
    fontSize: theme.FONT_SIZE_XSMALL,
    ...theme.FONT_SEMIBOLD,
  },
  block: { marginTop: 5 },
  line: { ...theme.FONT_REGULAR, height: 15, color: theme.WHITE_COLOR, fontSize: theme.FONT_SIZE_TINY },
}));
