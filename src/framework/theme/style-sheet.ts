import { StyleSheet as Registry } from 'react-native';
import { extend, getOrMake, isPlainObject } from '@/utils';
import {
  PLATFORM_NAMES,
  type ResolvedStyles,
  type Style,
  type StyleInput,
  type StyleRecord,
} from './style-types';
import type { Theme } from './theme';
import type { ThemeProps } from './theme-properties';

/** A component's look. Called with a theme it answers the styles for that theme, made once. */
export interface StyleSheet<Styles extends object = object> {
  (theme: Theme): StyleSheetBuilder<Styles>;
  readonly _rarezeStyleFactory?: true;
  readonly _parentFileName?: string;
}

export type StylesOf<Sheet> = Sheet extends StyleSheet<infer Styles> ? Styles : never;

export type Sheets = StyleSheet | readonly StyleSheet[];
type Listed<Given extends Sheets> = Given extends readonly StyleSheet[] ? Given : readonly [Given];
type EachStyles<All extends readonly unknown[]> = { -readonly [Index in keyof All]: StylesOf<All[Index]> };
type Joined<All extends readonly unknown[]> = All extends readonly [infer First, ...infer Rest]
  ? First & Joined<Rest>
  : object;

/** The styles of a new sheet: those of the sheets it extends, and its own. */
export type ExtendedStyles<Merge extends Sheets, Own> = Joined<EachStyles<Listed<Merge>>> &
  ResolvedStyles<Own>;

/** Called with the theme, then with the styles of the merged sheets, then with those of the resolved ones. */
export type StyleBuilder<Own, Merge extends Sheets, Resolve extends Sheets> = (
  theme: ThemeProps,
  ...sheets: [...EachStyles<Listed<Merge>>, ...EachStyles<Listed<Resolve>>]
) => Own;

export interface StyleSheetOptions<Merge extends Sheets = [], Resolve extends Sheets = []> {
  /** Sheets that the new one extends, entry by entry. */
  mergeStyles?: Merge;
  /** Sheets that only the builder gets to read. */
  resolveStyles?: Resolve;
  /** Told whenever the sheet was built for a theme. */
  onUpdate?: (styles: StyleSheetBuilder) => void;
}

/** Sees each named style before it is used: answers it, another one, or nothing to leave it out. */
export type StyleHelper = (info: { styleName: string; style: Style; sheet: StyleSheetBuilder }) => StyleInput;

export function createStyleSheet<
  Own extends StyleRecord,
  const Merge extends Sheets = [],
  const Resolve extends Sheets = [],
>(
  builder: StyleBuilder<Own, Merge, Resolve>,
  { mergeStyles, resolveStyles, onUpdate }: StyleSheetOptions<Merge, Resolve> = {},
): StyleSheet<ExtendedStyles<Merge, Own>> {
  const merged = [mergeStyles ?? []].flat() as StyleSheet[];
  const resolved = [resolveStyles ?? []].flat() as StyleSheet[];
  const build = (...args: [ThemeProps, ...object[]]): StyleRecord => Reflect.apply(builder, undefined, args);

  const sheet: StyleSheet = (theme) =>
    theme.resolveStyleSheet(sheet, () => {
      const inherited = merged.map((other) => other(theme).getRawStyle());
      const others = resolved.map((other) => other(theme).getRawStyle());
      const own = build(theme.getThemeProperties(), ...inherited, ...others);
      const settled: Record<string, unknown> = {};
      for (const name of Object.keys(own)) settled[name] = settle(own[name], theme);
      const styles = new StyleSheetBuilder(theme, mergeStyleRecords(...inherited, settled));
      onUpdate?.(styles);
      return styles;
    });
  return sheet as StyleSheet<ExtendedStyles<Merge, Own>>;
}

const lines = new WeakMap<StyleSheet, WeakMap<StyleSheet, StyleSheet>>();

/** The sheet of a class whose parent class has one too: its own laid over the parent's, entry by entry. */
export function inheritStyleSheet(
  parent: StyleSheet | null | undefined,
  own: StyleSheet | null | undefined,
): StyleSheet | undefined {
  if (!parent || !own || parent === own) return own ?? parent ?? undefined;
  const children = getOrMake(lines, parent, () => new WeakMap<StyleSheet, StyleSheet>());
  return getOrMake(children, own, () => createStyleSheet(() => ({}), { mergeStyles: [parent, own] }));
}

/** Lays style records over each other entry by entry; constants are replaced whole. */
export function mergeStyleRecords<const All extends readonly object[]>(...records: All): Joined<All> {
  const result: Record<string, unknown> = {};
  for (const record of records as readonly Record<string, unknown>[]) {
    for (const name of Object.keys(record)) {
      const before = result[name];
      const value = record[name];
      const both = before && isPlainObject(before) && isPlainObject(value) && !isConstant(name);
      result[name] = both ? { ...before, ...value } : value;
    }
  }
  return result as Joined<All>;
}

/** The styles of one sheet for one theme. */
export class StyleSheetBuilder<Styles extends object = object> {
  static createStyleSheet = createStyleSheet;
  static flattenStyle = flattenStyle;

  readonly #theme: Theme;
  readonly #styles: Styles;

  constructor(theme: Theme, styles: Styles) {
    this.#theme = theme;
    this.#styles = styles;
  }

  getTheme(): Theme {
    return this.#theme;
  }

  /** Every entry and constant by name. */
  getRawStyle(): Styles {
    return this.#styles;
  }

  /** One style of all that is named or given; later ones win. */
  style(...entries: StyleInput[]): Style {
    return this.styleWithHelper(null, entries);
  }

  /** As `style`, but the helper may change each style that is found by its name. */
  styleWithHelper(helper: StyleHelper | null | undefined, entries: readonly StyleInput[]): Style {
    return mix(this.#collect(entries, helper));
  }

  /** A constant of this sheet, else the theme's value of that name, else the fallback. */
  styleProp<Name extends keyof ThemeProps>(name: Name): ThemeProps[Name];
  styleProp<Value>(name: string, fallback: Value): Value;
  styleProp<Value = unknown>(name: string): Value | undefined;
  styleProp(name: string, fallback?: unknown): unknown {
    const constant = Object.hasOwn(this.#styles, name) ? this.#styles[name as keyof Styles] : undefined;
    const theme = this.#theme.getThemeProperties() as Record<string, unknown>;
    return constant ?? theme[name] ?? fallback;
  }

  #collect(entries: readonly StyleInput[], helper?: StyleHelper | null, found: Style[] = []): Style[] {
    for (const entry of entries) {
      if (!entry) continue;
      if (typeof entry === 'string') {
        const style = (this.#styles as Record<string, Style | undefined>)[entry];
        if (!style || typeof style !== 'object') continue;
        lasting.add(style);
        if (helper) this.#collect([helper({ styleName: entry, style, sheet: this })], null, found);
        else found.push(style);
      } else if (Array.isArray(entry)) this.#collect(entry, helper, found);
      else found.push(entry as Style);
    }
    return found;
  }
}

/** Makes one plain style of a style or a list of them; later ones win. */
export function flattenStyle(style: unknown): Style {
  return extend({}, ...[style].flat(Number.POSITIVE_INFINITY));
}

const isConstant = (name: string) => name === name.toUpperCase();
const platformNames = new Set<string>(PLATFORM_NAMES);

/** Lays the parts that count here over the rules, and drops the others. */
function settle(value: unknown, theme: Theme): unknown {
  if (typeof value !== 'object' || !isPlainObject(value)) return value;
  // Most entries need nothing, and all of them are built anew while the user waits for new colours.
  if (!Object.keys(value).some((name) => typeof value[name] === 'object' || isSpecial(name, value)))
    return value;

  const rules: Record<string, unknown> = {};
  for (const name of Object.keys(value)) {
    if (!isSpecial(name, value)) rules[name] = settle(value[name], theme);
  }
  for (const name of PLATFORM_NAMES) {
    if (isPlainObject(value[name]) && theme.isCurrentPlatform(name)) {
      Object.assign(rules, settle(value[name], theme));
    }
  }
  if (theme.isCurrentPlatform('browser')) {
    for (const name of Object.keys(value)) if (name.startsWith('_')) rules[name.slice(1)] = value[name];
  }
  return rules;
}

function isSpecial(name: string, rules: Record<string, unknown>): boolean {
  const rule = rules[name];
  return rule === undefined || name.startsWith('_') || (platformNames.has(name) && isPlainObject(rule));
}

interface Mixture {
  style?: Style;
  with: WeakMap<Style, Mixture>;
}

const mixtures: Mixture = { with: new WeakMap() };

// Styles that come out of sheets, or are mixed of such only. They live as long as their theme, so each
// mixture is registered with the platform once and is the same object ever after. What a component makes
// up while it renders is never registered: that would grow without end.
const lasting = new WeakSet<Style>();

function mix(styles: readonly Style[]): Style {
  if (!styles.every((style) => lasting.has(style))) return blend(styles);
  let mixture = mixtures;
  for (const style of styles) {
    mixture = getOrMake(mixture.with, style, () => ({ with: new WeakMap() }));
  }
  if (!mixture.style) {
    mixture.style = Registry.create({ style: blend(styles) }).style;
    lasting.add(mixture.style);
  }
  return mixture.style;
}

const blend = (styles: readonly Style[]): Style => extend({}, ...styles.map(spellOutFlex));

/**
 * `flex` means less here than in CSS, where 0 lets a box shrink to nothing. Spelled out, a later style can also
 * replace a part of it.
 */
function spellOutFlex(style: Style): Style {
  const { flex, ...rest } = style;
  if (typeof flex !== 'number') return style;
  const [flexGrow, flexShrink, flexBasis] = flex > 0 ? [flex, 1, 0] : [0, flex < 0 ? 1 : 0, 'auto'];
  return { flexGrow, flexShrink, flexBasis, ...rest } as Style;
}
