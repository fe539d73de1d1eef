/*
 * Styles shared by the prescribing pages, laid over the base sheet passed in.
 */
import { tabletInset } from '@/app/kit';
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

/**
 * On a desktop the content is a narrow centred column and the buttons stand in a row at its right
 * end. There the automatic right margin of backButton takes up the free space and pushes that
 * button to the far left.
 */
export const prescribePageStyles = (base: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      column: {
        alignSelf: 'stretch',
        desktop: { width: theme.MAIN_COLUMN_NARROW_WIDTH, maxWidth: '100%', marginHorizontal: 'auto' },
      },
      // A person's row brings its own margins.
      person: { paddingHorizontal: 0 },
      spinner: { paddingVertical: theme.DEFAULT_PADDING },
      buttons: {
        gap: 12,
        paddingVertical: theme.DEFAULT_PADDING * 0.75,
        paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
        tablet: { paddingHorizontal: tabletInset(theme, theme.DEFAULT_FIELD_PADDING) },
        desktop: { flexDirection: 'row', justifyContent: 'flex-end' },
      },
      backButton: { marginRight: 'auto' },
    }),
    base,
  );
