import type { CSSProperties } from 'react';
import type { ImageStyle, TextStyle, ViewStyle } from 'react-native';

type NativeStyle = ViewStyle & TextStyle & ImageStyle;

// Some of what the browser engine knows beyond the native styles. All of it would make type checks slow.
type BrowserStyle = Pick<
  CSSProperties,
  | 'animationDelay'
  | 'animationDuration'
  | 'animationFillMode'
  | 'animationIterationCount'
  | 'animationTimingFunction'
  | 'appearance'
  | 'backdropFilter'
  | 'backgroundImage'
  | 'backgroundPosition'
  | 'backgroundRepeat'
  | 'backgroundSize'
  | 'caretColor'
  | 'clipPath'
  | 'fontFeatureSettings'
  | 'gridAutoRows'
  | 'gridColumn'
  | 'gridRow'
  | 'gridTemplateColumns'
  | 'gridTemplateRows'
  | 'hyphens'
  | 'maskImage'
  | 'order'
  | 'outline'
  | 'overflowWrap'
  | 'overflowX'
  | 'overflowY'
  | 'overscrollBehavior'
  | 'resize'
  | 'scrollBehavior'
  | 'scrollSnapAlign'
  | 'scrollSnapType'
  | 'scrollbarWidth'
  | 'textOverflow'
  | 'touchAction'
  | 'transitionDelay'
  | 'transitionDuration'
  | 'transitionProperty'
  | 'transitionTimingFunction'
  | 'visibility'
  | 'whiteSpace'
  | 'willChange'
  | 'wordBreak'
>;

/** A finished style: fits a view, a text and a picture alike. */
export type Style = NativeStyle & BrowserStyle;

/** What `style()` takes: entry names, finished styles and lists of them; empty ones are skipped. */
export type StyleInput = string | Style | false | 0 | null | undefined | readonly StyleInput[];

type Wide<Key extends keyof Style, Value> = { [K in Key]?: Style[K] | Value };

/** A style as a sheet writes it. */
export type StyleRules = Omit<
  Style,
  'overflow' | 'position' | 'display' | 'letterSpacing' | 'cursor' | 'paddingHorizontal'
> &
  Wide<'paddingHorizontal', `clamp(${string})`> &
  Wide<'cursor', 's-resize'> &
  Wide<'letterSpacing', string> &
  Wide<'overflow', 'scroll' | 'auto' | 'clip'> &
  Wide<'position', 'fixed' | 'sticky'> &
  Wide<'display', 'block' | 'inline' | 'inline-block' | 'inline-flex' | 'grid'> & {
    /** A property with an underscore before its name counts in a desktop or mobile browser only. */
    [name: `_${string}`]: unknown;
  };

// From the general to the particular: a later part wins.
export const PLATFORM_NAMES = [
  'browser',
  'desktop',
  'mobile',
  'tablet',
  'mobile_browser',
  'android',
  'ios',
] as const;

export type PlatformName = (typeof PLATFORM_NAMES)[number];

/** A sheet's entry: rules, and parts that are laid over them on one platform only. */
export type StyleEntry = StyleRules & { [Name in PlatformName]?: StyleRules };

type StyleConstant =
  string | number | boolean | null | undefined | readonly unknown[] | ((...args: never[]) => unknown);

/** What a sheet's builder answers: styles by name, and constants under names in capitals. */
export type StyleRecord = { [name: string]: StyleEntry | { [name: string]: StyleEntry } | StyleConstant };

/** A style record as other sheets and components read it: platform parts are settled. */
export type ResolvedStyles<Record> = {
  readonly [Name in keyof Record]: Name extends Uppercase<Name & string> ? Record[Name] : Style;
};
