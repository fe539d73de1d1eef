import { getOrMake, noe } from '@/utils';
import { getScreenInfo, type ScreenInfo } from './screen-info';
import type { StyleSheet, StyleSheetBuilder } from './style-sheet';
import type { PlatformName } from './style-types';
import { type ThemeOverrides, ThemeProperties, type ThemeProps } from './theme-properties';

export interface ThemeOptions {
  /** "android", "ios", "mobile", "mobile_browser" or "desktop". */
  platform?: string;
  isMobilePlatform?: boolean;
}

const PLATFORM_PARTS: Record<string, readonly PlatformName[]> = {
  desktop: ['browser', 'desktop'],
  mobile_browser: ['browser', 'mobile', 'mobile_browser'],
  android: ['mobile', 'android'],
  ios: ['mobile', 'ios'],
};

/** A practice's branding and the screen, turned into the values that every style is built from. */
export class Theme {
  static getScreenInfo = getScreenInfo;

  readonly #platform: string;
  #given: ThemeOverrides;
  #properties: ThemeProps;
  #sheets = new Map<StyleSheet, StyleSheetBuilder>();

  /** Takes theme properties or a branding record. */
  constructor(properties: ThemeOverrides = {}, { platform, isMobilePlatform }: ThemeOptions = {}) {
    this.#platform = platform ?? (isMobilePlatform === false ? 'desktop' : 'mobile');
    this.#given = { ...readOlderForm(properties), ...readPresentForm(properties) };
    this.#properties = new ThemeProperties(this).build(this.#given);
  }

  getPlatform(): string {
    return this.#platform;
  }

  getScreenInfo(): ScreenInfo {
    return getScreenInfo();
  }

  getThemeProperties(): ThemeProps {
    return this.#properties;
  }

  /** Whether a style's part of that name counts here. */
  isCurrentPlatform(name: PlatformName): boolean {
    if (name === 'tablet') return this.#properties.IS_TABLET;
    return (PLATFORM_PARTS[this.#platform] ?? ['mobile']).includes(name);
  }

  /** Builds the values again from a branding record; every style sheet follows at its next use. */
  rebuildTheme(branding: Record<string, unknown>): ThemeProps {
    const current = this.#properties as Record<string, unknown>;
    const given = this.#given as Record<string, unknown>;
    // The record usually holds all present values too. Those that were worked out and not given must be
    // worked out again, or the old colours would stay.
    const isPresentForm = Boolean(branding['VERSION'] || branding['version']);
    const properties = Object.fromEntries(
      Object.entries(isPresentForm ? readPresentForm(branding) : readOlderForm(branding))
        .map(([name, value]) => [name, value === current[name] ? given[name] : value])
        .filter(([, value]) => value != null),
    );
    this.#given = properties;
    this.#properties = new ThemeProperties(this).build(properties);
    this.invalidateCache();
    return this.#properties;
  }

  /** Forgets the styles made for this theme. */
  invalidateCache(): void {
    this.#sheets = new Map();
  }

  /** The styles of a sheet for this theme, made at the first call. */
  resolveStyleSheet(sheet: StyleSheet, make: () => StyleSheetBuilder): StyleSheetBuilder {
    return getOrMake(this.#sheets, sheet, make);
  }
}

const readPresentForm = (branding: object) =>
  Object.fromEntries(Object.entries(branding).filter(([name]) => /^[A-Z]/.test(name)));

const OLDER_NAMES: Record<string, string> = {
  primaryColor: 'MAIN_COLOR',
  logo: 'LOGO',
  logoWidth: 'LOGO_WIDTH',
  logoHeight: 'LOGO_HEIGHT',
  practiceHandle: 'PRACTICE_HANDLE',
  silhouetteLogo: 'SILHOUETTE_LOGO',
  application: 'APPLICATION',
};

const readOlderForm = (branding: object) =>
  Object.fromEntries(
    Object.entries(branding)
      .filter(([name, value]) => Object.hasOwn(OLDER_NAMES, name) && !noe(value))
      .map(([name, value]) => [OLDER_NAMES[name], value]),
  );
