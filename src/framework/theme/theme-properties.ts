import { Color } from './color';
import { colorFunctions, withWhiteText } from './color-functions';
import {
  ALT1_LUMINOSITY_RATIO,
  ALT1_SATURATION_RATIO,
  ALT2_LUMINOSITY_RATIO,
  ALT2_SATURATION_RATIO,
  FIXED_COLORS,
  PALETTE,
} from './palette';
import type { Theme } from './theme';
import { type BaseTable, buildBaseTable } from './theme-table';

type PaletteColors = { [Name in keyof typeof PALETTE as `${Name}_COLOR`]: string };

/** What comes from a practice's branding alone. */
export interface Branding {
  LOGO?: string;
  SILHOUETTE_LOGO?: string;
  PRACTICE_HANDLE?: string;
  VERSION?: string | number;
}

/** Every value that a style can be built from, the colour functions among them. */
export type ThemeProps = BaseTable &
  PaletteColors &
  Record<keyof typeof FIXED_COLORS | 'MAIN_TEXT_COLOR' | 'ALT1_COLOR' | 'ALT2_COLOR', string> &
  Branding &
  typeof colorFunctions & {
    DEFAULT_FONT_SIZE: number;
    DEFAULT_BUTTON_ICON_SIZE: number;
    REM: number;
    NO_SELECT: object;
    /** The background of the whole application. */
    backgroundColor: string;
  };

/** Theme values given from outside; they win over those worked out here. */
export type ThemeOverrides = Partial<ThemeProps> & Record<string, unknown>;

/** Works out the theme's values. */
export class ThemeProperties {
  readonly #theme: Theme;

  constructor(theme: Theme) {
    this.#theme = theme;
  }

  getDefaultPalette(): typeof PALETTE {
    return PALETTE;
  }

  build(overrides: ThemeOverrides): ThemeProps {
    // A value that should be a colour and is none would take part of the screen away.
    const given = Object.fromEntries(
      Object.entries(overrides).filter(
        ([name, value]) => value != null && !(name.endsWith('_COLOR') && !Color.parse(value)),
      ),
    ) as ThemeOverrides;
    const colors = this.buildPalette(given);
    return this.getThemeProps({ ...given, MAIN_COLOR: colors.MAIN_COLOR }, colors);
  }

  /** A property for each colour of the palette, and the tones that follow from the main colour. */
  buildPalette(overrides: ThemeOverrides) {
    const colors: Record<string, string> = {};
    for (const [name, entry] of Object.entries(this.getDefaultPalette())) {
      const color = 'color' in entry ? entry.color : entry;
      colors[`${name}_COLOR`] = `${Color.from(color)}`;
    }
    // White is what lies behind and upon the main colour everywhere, so a pale one is darkened to read on it.
    const wanted = Color.parse(overrides.MAIN_COLOR) ?? Color.from(PALETTE.MAIN.color);
    const main = withWhiteText(wanted);
    const tone = (saturation: number, lightness: number) =>
      `${main.adjust(({ s, l }) => ({ s: s * saturation, l: l * lightness }))}`;
    return {
      ...(colors as PaletteColors),
      ...FIXED_COLORS,
      MAIN_COLOR: (main === wanted && overrides.MAIN_COLOR) || `${main}`,
      MAIN_TEXT_COLOR: `${Color.from(PALETTE.MAIN.textColor)}`,
      ALT1_COLOR: tone(ALT1_SATURATION_RATIO, ALT1_LUMINOSITY_RATIO),
      ALT2_COLOR: tone(ALT2_SATURATION_RATIO, ALT2_LUMINOSITY_RATIO),
    };
  }

  getThemeProps(overrides: ThemeOverrides, colors: ReturnType<ThemeProperties['buildPalette']>): ThemeProps {
    const platform = this.#theme.getPlatform();
    const base = {
      ...buildBaseTable(overrides, platform, this.#theme.getScreenInfo()),
      ...colors,
    };
    // Developers read this global in the console.
    Object.assign(globalThis, { _baseTheme: base });
    const table = {
      backgroundColor: base.MAIN_CONTRAST_COLOR,
      ...base,
      ...overrides,
      APPLICATION: base.APPLICATION,
    };
    return {
      ...table,
      ...colorFunctions,
      DEFAULT_FONT_SIZE: table.FONT_SIZE_SMALL,
      DEFAULT_BUTTON_ICON_SIZE: table.FONT_SIZE_MEDIUM,
      REM: table.FONT_SIZE_SMALL,
      NO_SELECT:
        platform === 'desktop'
          ? { MozUserSelect: 'none', WebkitUserSelect: 'none', msUserSelect: 'none', userSelect: 'none' }
          : {},
    };
  }
}
