import type { IconName } from './glyphs';

export type IconStyle = Record<string, unknown>;

/** Gives what to lay over the icon's style, or nothing. */
export type StyleAdjuster = (icon: { style?: IconStyle | null }) => IconStyle | undefined;

/** Icons that are drawn small in the font and enlarged where they show. */
export const rarezeIconStyleMap: Partial<Record<IconName, StyleAdjuster>> = {
  'fal-fa-times': eliminateVerticalWhitespaceFromSymmetricalIcons(1.6),
  'fal-fa-plus': eliminateVerticalWhitespaceFromSymmetricalIcons(4 / 3),
  'fas-fa-check': enlarge(1.34),
  'fal-fa-angle-up': enlarge(2),
  'fal-fa-angle-down': enlarge(2),
  'fal-fa-angle-left': enlarge(2),
  'fal-fa-angle-right': enlarge(2),
  'fal-fa-long-arrow-left': enlarge(2),
};

function adjustStylePropertyFactory<T>(name: string, transform: (value: T) => unknown): StyleAdjuster {
  return function (this: unknown, { style }) {
    const value = style?.[name];
    if (value == null) return undefined;
    const adjusted = transform.call(this, value as T);
    return adjusted == null ? undefined : { [name]: adjusted };
  };
}

function enlarge(scale: number) {
  return adjustStylePropertyFactory('fontSize', (size: number) => size * scale);
}

/** Enlarges a glyph that is as high as it is wide, without taking more height than before. */
function eliminateVerticalWhitespaceFromSymmetricalIcons(scale: number): StyleAdjuster {
  return ({ style }) => {
    const size = style?.['fontSize'];
    if (scale <= 1 || typeof size !== 'number') return undefined;
    const margin = -(size * scale - size) / 2;
    return { fontSize: size * scale, marginTop: margin, marginBottom: margin };
  };
}
