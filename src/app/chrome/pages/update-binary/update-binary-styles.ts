/*
 * Lets the update page fill the height and centres its padded column, over the base sheet it is
 * given.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

export const updateBinaryPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      pageStyle: { flexGrow: 1 },
      column: { flexGrow: 1, justifyContent: 'center', padding: theme.DEFAULT_PADDING },
    }),
    baseSheet,
  );
