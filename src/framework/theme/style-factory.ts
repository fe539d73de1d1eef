import { defineROProperty } from '../../utils';
import {
  type ExtendedStyles,
  type Sheets,
  type StyleBuilder,
  type StyleSheet,
  StyleSheetBuilder,
} from './style-sheet';
import type { StyleRecord } from './style-types';

/**
 * A component's style sheet. It is labelled with the path of its file below `src/`, extends the sheets of the
 * merge list entry by entry, and hands those of the resolve list to its builder only.
 */
export function rarezeStyleFactory<
  Own extends StyleRecord,
  const Merge extends Sheets = [],
  const Resolve extends Sheets = [],
>(
  _options: object,
  path: string,
  builder: StyleBuilder<Own, Merge, Resolve>,
  mergeStyles?: Merge,
  resolveStyles?: Resolve,
  onUpdate?: (styles: StyleSheetBuilder) => void,
): StyleSheet<ExtendedStyles<Merge, Own>> {
  const sheet = StyleSheetBuilder.createStyleSheet(builder, { mergeStyles, resolveStyles, onUpdate });
  defineROProperty(sheet, '_rarezeStyleFactory', true);
  defineROProperty(sheet, '_parentFileName', path);
  return sheet;
}
