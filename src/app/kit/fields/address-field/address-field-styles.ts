/*
 * Extends the field styles with a transparent wrapper and an inner wrapper without side padding.
 */
import { rarezeStyleFactory } from '@/framework';
import { fieldStyles } from '../field/field-styles';

export const addressFieldStyles = rarezeStyleFactory(
  () => ({
    fieldWrapper: { backgroundColor: 'transparent' },
    addressInputFieldWrapper: { paddingHorizontal: 0 },
  }),
  [fieldStyles],
);
