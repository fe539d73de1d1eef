import { Color, type ColorInput, clamp } from './color';
import { ACCEPTABLE_TEXT_CONTRAST_RATIO, FADENCY, PALETTE, TRANSPARENCY } from './palette';

const LIGHT = Color.fromHSL(PALETTE.WHITE);
const DARK = Color.fromHSL(PALETTE.VULCAN);
const READABLE = 21 ** ACCEPTABLE_TEXT_CONTRAST_RATIO;

// How much of the text colour each level has. 3 is for what is disabled, 4 and above reads well.
const STRENGTHS = [0, 0.12, 0.25, 0.45, 0.66, 0.8, 0.92] as const;
type Level = 1 | 2 | 3 | 4 | 5 | 6;

/** How many `PALETTE001_COLOR` … colours there are to tell things apart. */
const DISTINCT_COLORS = 9;

// A sheet may read a colour that a theme lacks: black shows, a crash doesn't help anybody.
const read = (color: ColorInput | null | undefined) => Color.parse(color) ?? new Color(0, 0, 0);

const contrast = (color: Color) => (LIGHT.contrastWith(LIGHT.under(color)) >= READABLE ? LIGHT : DARK);

/** The colour functions of the theme. Colours go in in any form and come out as CSS texts. */
export const colorFunctions = {
  clamp,

  /** White where it reads well on the colour, else a near black. */
  contrastColor: (color?: ColorInput): string => `${contrast(read(color))}`,

  /** The opposite of `contrastColor`: a near black where that is white, else white. */
  inverseContrastColor: (color?: ColorInput): string => `${contrast(contrast(read(color)))}`,

  /** The colour for a text on that background; levels run from a hint (1) to a plain text (6). */
  textColor(background?: ColorInput, level?: Level): string {
    const below = LIGHT.under(read(background));
    const text = contrast(below);
    return `${level ? below.under(text.fade(STRENGTHS[level])) : text}`;
  },

  transparentColor: (color?: ColorInput, opacity: number = TRANSPARENCY): string =>
    `${read(color).fade(opacity)}`,

  /** A breath of the colour, for borders and tints. */
  fadedColor: (color?: ColorInput, opacity: number = FADENCY): string => `${read(color).fade(opacity)}`,

  opaqueColor: (color?: ColorInput): string => `${read(color).fade(1)}`,

  lightenColor: (color: ColorInput | undefined, points: number): string => `${read(color).lighten(points)}`,

  darkenColor: (color: ColorInput | undefined, points: number): string => `${read(color).darken(points)}`,

  /** What is seen when the colours lie over each other, the first one lowest. */
  blendColors: (lowest?: ColorInput, ...above: (ColorInput | undefined)[]): string =>
    `${above.reduce<Color>((below, color) => below.under(read(color)), read(lowest))}`,

  /** The name of a theme colour that is always the same for the same texts, such as a person's name. */
  getColorNameFromStrings(...texts: unknown[]): `PALETTE00${number}_COLOR` {
    let sum = 0;
    for (const sign of texts.join(' ')) sum = (sum * 31 + sign.codePointAt(0)!) >>> 0;
    return `PALETTE00${(sum % DISTINCT_COLORS) + 1}_COLOR`;
  },
};

/** The colour itself when white reads on it, else a darker shade on which small white texts read well too. */
export function withWhiteText(color: Color): Color {
  if (color.alpha === 1 && contrast(color) === LIGHT) return color;
  let result = LIGHT.under(color);
  while (LIGHT.contrastWith(result) < 4.5) result = result.darken(1);
  return result;
}
