/*
 * Centres the notice down the page, with a 48 point icon in the main colour and padding around the
 * buttons.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

export const pageInProgressStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      pageStyle: { alignSelf: 'stretch', flexGrow: 1, justifyContent: 'center' },
      pageHeaderIcon: { fontSize: 48, color: theme.MAIN_COLOR },
      buttons: { padding: theme.DEFAULT_PADDING },
    }),
    baseSheet,
  );
