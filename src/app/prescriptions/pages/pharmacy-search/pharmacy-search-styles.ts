/*
 * Lays out the pharmacy search page for phone and desktop, with a list height worked out from the
 * theme's screen measures.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

/**
 * Shared by the bars and the list's height, so that the list gives up just the height a bar takes.
 */
const BAR_HEIGHT = 77;

export const pharmacySearchPageStyles = (base: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    // On a phone the list takes what the header, the address and the map leave of the screen.
    const rest =
      theme.DEFAULT_PAGE_HEIGHT - theme.DEFAULT_FIELD_HEIGHT - Math.min(330, theme.APP_HEIGHT * 0.3) - 2;
    // The map counts for 30% of the app height, at most 330: 240 of 800, but 330 from 1100 up. The
    // floors win on low screens, so a desktop list stays 360 high until the app height passes 740.
    return {
      searchContainer: {
        alignSelf: 'stretch',
        desktop: {
          width: '100%',
          maxWidth: theme.DEFAULT_FULL_PAGE_WIDTH,
          marginHorizontal: 'auto',
          paddingHorizontal: theme.DEFAULT_PADDING,
        },
      },
      list: {
        height: Math.max(200, rest - BAR_HEIGHT),
        desktop: { height: Math.max(360, theme.APP_HEIGHT - 380) },
      },
      listWithoutButtons: { height: Math.max(200, rest) },
      bottomBar: {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        height: BAR_HEIGHT,
        marginTop: 16,
        borderTopWidth: 1,
        borderColor: theme.DEFAULT_BORDER_COLOR,
      },
      choiceButtons: {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'center',
        gap: 16,
        height: BAR_HEIGHT,
      },
      continueButton: { width: 200 },
    };
  }, base);
