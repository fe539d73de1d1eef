import type { HSL } from './color';

const hsl = (h: number, s: number, l: number): HSL => ({ h, s, l });

const WHITE = hsl(0, 100, 100);
const MAIN = hsl(224, 91, 56);

export interface PaletteEntry {
  color: HSL | string;
  textColor?: HSL | string;
}

/** The default colours. Each gives the theme a property named after it, such as `CONCRETE_COLOR`. */
export const PALETTE = {
  BLACK: hsl(0, 100, 0),
  WHITE,
  MAIN: { color: MAIN, textColor: WHITE },
  CERULEAN: MAIN,
  TEAL: hsl(183, 100, 35),
  CONCRETE: hsl(220, 14, 96),
  MAKO: hsl(214, 20, 39),
  GUNPOWDER: hsl(217, 19, 28),
  STORM: hsl(218, 15, 65),
  ASPHALTH: hsl(215, 28, 17),
  MERCURY: hsl(216, 16, 75),
  ALABASTER: hsl(210, 20, 98),
  ALUMINIUM: hsl(216, 12, 84),
  VULCAN: hsl(221, 39, 11),
  FOCUS: hsl(224, 91, 78),
} satisfies Record<string, HSL | PaletteEntry>;

export const DEFAULT_PRIMARY_COLOR = MAIN;
export const DEFAULT_LOGO_WIDTH = 172;
export const DEFAULT_LOGO_HEIGHT = 56;
export const TRANSPARENCY = 0.2;
export const FADENCY = 0.05;

/** How much contrast a text needs at least, on a scale from none (0) to black on white (1): 3 to 1. */
export const ACCEPTABLE_TEXT_CONTRAST_RATIO = 0.3625;

/** What the secondary tones keep of the main colour's saturation and lightness. */
export const ALT1_SATURATION_RATIO = 0.76;
export const ALT1_LUMINOSITY_RATIO = 1;
export const ALT2_SATURATION_RATIO = 0.66;
export const ALT2_LUMINOSITY_RATIO = 0.747;

/** States, greys and colours to tell things apart: they keep their meaning whatever the practice's colour is. */
export const FIXED_COLORS = {
  ERROR_COLOR: '#A8150B',
  ERROR_TEXT_COLOR: '#FFFFFF',
  SUCCESS_COLOR: '#067647',
  SUCCESS_TEXT_COLOR: '#FFFFFF',
  ISSUE_COLOR: '#B54708',
  ISSUE_TEXT_COLOR: '#FFFFFF',
  GREY_COLOR: '#6B7280',
  GREY01_COLOR: '#F3F4F6',
  GREY02_COLOR: '#E5E7EB',
  GREY03_COLOR: '#6B7280',
  GREY04_COLOR: '#4B5563',
  GREY05_COLOR: '#374151',
  GREY06_COLOR: '#1F2937',
  PALETTE001_COLOR: '#2563EB',
  PALETTE002_COLOR: '#C2410C',
  PALETTE003_COLOR: '#047857',
  PALETTE004_COLOR: '#7C3AED',
  PALETTE005_COLOR: '#0E7490',
  PALETTE006_COLOR: '#BE185D',
  PALETTE007_COLOR: '#4D7C0F',
  PALETTE008_COLOR: '#A21CAF',
  PALETTE009_COLOR: '#0F766E',
};
