/*
 * Styles the debug page on top of a given base sheet, with theme paddings and, on desktop, a
 * centred column at most 640 wide.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

export const debugPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      pageStyle: { desktop: { alignSelf: 'center', width: '100%', maxWidth: 640 } },
      loadingPageContainer: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
      formStyle: { padding: theme.DEFAULT_PADDING },
      lastError: { paddingHorizontal: theme.DEFAULT_PADDING },
    }),
    baseSheet,
  );
