/*
 * Lets the fields of a form flow in a row that wraps, with an inset at the sides on tablets and
 * one theme value for both spacings.
 */
import { rarezeStyleFactory } from '@/framework';
import { tabletInset } from './tablet-inset';

export const formStyles = rarezeStyleFactory((theme) => ({
  FIELD_SPACING_X: theme.DEFAULT_FIELD_SPACING,
  FIELD_SPACING_Y: theme.DEFAULT_FIELD_SPACING,
  container: {
    flexGrow: 0,
    flexShrink: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-start',
    justifyContent: 'flex-start',
    tablet: { paddingHorizontal: tabletInset(theme) },
  },
  fullWidth: { paddingHorizontal: 0 },
}));
