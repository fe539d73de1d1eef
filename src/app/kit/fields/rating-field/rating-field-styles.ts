/*
 * Centres the rating's content in its wrapper and spreads the stars over the row, on top of the
 * common field styles.
 */
import { rarezeStyleFactory } from '@/framework';
import { fieldStyles } from '../field/field-styles';

export const ratingFieldStyles = rarezeStyleFactory(
  (theme) => ({
    fieldWrapper: { justifyContent: 'center' },
    stars: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
    },
  }),
  [fieldStyles],
);
