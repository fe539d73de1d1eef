import { defineROProperty } from '@/utils';
import {
  type ExtendedStyles,
  type Sheets,
  type StyleBuilder,
  type StyleSheet,
  StyleSheetBuilder,
} from './style-sheet';
import type { StyleRecord } from './style-types';

/**
 * A component's style sheet. It extends the sheets of the merge list entry by entry, and hands those of the resolve
 * list to its builder only. The build passes the path of the calling file as `this`, which becomes the sheet's label.
 */
export function rarezeStyleFactory<
  Own extends StyleRecord,
  const Merge extends Sheets = [],
  const Resolve extends Sheets = [],
>(
  this: unknown,
  builder: StyleBuilder<Own, Merge, Resolve>,
  mergeStyles?: Merge,
  resolveStyles?: Resolve,
  onUpdate?: (styles: StyleSheetBuilder) => void,
): StyleSheet<ExtendedStyles<Merge, Own>> {
  const sheet = StyleSheetBuilder.createStyleSheet(builder, { mergeStyles, resolveStyles, onUpdate });
  defineROProperty(sheet, '_rarezeStyleFactory', true);
  defineROProperty(sheet, '_parentFileName', typeof this === 'string' ? this : undefined);
  return sheet;
}
