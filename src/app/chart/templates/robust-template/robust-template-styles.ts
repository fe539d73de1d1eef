/*
 * Indents the signature line like a field, with space above it.
 */
import { rarezeStyleFactory } from '@/framework';

export const robustTemplateStyles = rarezeStyleFactory((theme) => ({
  signatureLine: { paddingHorizontal: theme.DEFAULT_FIELD_PADDING, paddingTop: theme.DEFAULT_PADDING * 0.75 },
}));
