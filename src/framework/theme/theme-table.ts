/*
 * Turns the given values, a platform name and the measures of the screen into one table of sizes,
 * fonts and colours. Facts such as mobile and tablet are settled first, since many entries branch
 * on them; the fonts depend on the platform alone. Nothing is kept between calls, so a changed
 * screen shows only once the table is built again. ThemeProperties lays the palette colours and
 * then the given values over the result, so most of what stands here is a default.
 */
import { Easing } from 'react-native';
import { DEFAULT_THUMB } from '@/utils';
import { colorFunctions } from './color-functions';
import {
  DEFAULT_LOGO_HEIGHT,
  DEFAULT_LOGO_WIDTH,
  DEFAULT_PRIMARY_COLOR,
  FADENCY,
  PALETTE,
  TRANSPARENCY,
} from './palette';
import type { ScreenInfo } from './screen-info';
import type { StyleRules } from './style-types';

/** From this many square units on, a mobile device is a tablet. */
const TABLET_AREA = 576_000;

/**
 * Follows from the object returned below, so an entry added there becomes part of ThemeProps
 * without being declared again.
 */
export type BaseTable = ReturnType<typeof buildBaseTable>;

/** Sizes, texts and fixed colours; a few of them follow from what is given. */
export function buildBaseTable(given: Record<string, unknown>, platform: string, screen: ScreenInfo) {
  // Takes a given value only if it is a finite number other than 0. A string such as '360', NaN,
  // null and 0 all lead to the fallback; a negative number passes.
  const size = (name: string, fallback: number) => {
    const value = given[name];
    return typeof value === 'number' && Number.isFinite(value) && value !== 0 ? value : fallback;
  };
  // Every platform name but 'desktop' counts as mobile here, 'mobile_browser' included.
  const mobile = platform !== 'desktop';
  const width = size('APP_WIDTH', screen.width);
  const height = size('APP_HEIGHT', screen.height);
  // The area is that of the sizes settled above, so a given APP_WIDTH or APP_HEIGHT can make a
  // tablet of a phone. 800 by 720 is 576000 and just reaches the limit; 799 by 720 is 575280 and
  // does not.
  const tablet = mobile && width * height >= TABLET_AREA;
  // Looks at the height of the screen itself, not at a given APP_HEIGHT, and needs the tablet
  // question answered first: a tall iOS tablet gets no extra top padding and no corner radius.
  const iPhoneX = platform === 'ios' && !tablet && screen.height >= 812;
  const topPadding = iPhoneX ? 30 : 0;
  // A given height counts on mobile only; a desktop reckons with 75. The top padding is added to
  // either, so the usual 64 becomes 94 on an iOS phone 812 high. DEFAULT_PAGE_HEIGHT is the height
  // less this sum.
  const headerBar = (mobile ? size('DEFAULT_HEADER_BAR_HEIGHT', 64) : 75) + topPadding;
  const padding = mobile ? 24 : 32;
  const inputHeight = mobile ? 56 : 50;
  const { contrastColor, inverseContrastColor, fadedColor } = colorFunctions;
  const main = given['MAIN_COLOR'] as string | undefined;
  // Without a main colour the lines are made from black. ThemeProperties passes the colour it has
  // settled on, so after a pale one was darkened the lines follow the darkened one.
  const lineColor = fadedColor(main ? inverseContrastColor(main) : '#000', 0.1);
  // Scales every FONT_SIZE entry: 16 stays 16 on mobile and becomes about 13.93 on a desktop. The
  // fontSize inside the SECTION entries is not scaled.
  const fontScalar = size('FONT_SCALAR', mobile ? 1 : 0.8708730158730159);
  const fonts = buildFonts(platform);

  // Given values are laid over this later without working anything out again: a given
  // DEFAULT_PADDING of 10 changes that entry, while DEFAULT_MODAL_PADDING on a phone stays 0.75 *
  // 24 = 18. APPLICATION is merged here instead, and the caller keeps the merged object, so giving
  // a name alone leaves the version in place.
  return {
    PALETTE,
    DEFAULT_LOGO_WIDTH,
    DEFAULT_LOGO_HEIGHT,
    LOGO_WIDTH: DEFAULT_LOGO_WIDTH,
    LOGO_HEIGHT: DEFAULT_LOGO_HEIGHT,
    DEFAULT_PRIMARY_COLOR,
    TRANSPARENCY,
    FADENCY,

    IS_MOBILE: mobile,
    IS_TABLET: tablet,
    IS_SMALL_DISPLAY: mobile && screen.height <= 568,
    LANDSCAPE: width > height,
    ONE_PIXEL: screen.pixelRatio,
    APP_WIDTH: width,
    APP_HEIGHT: height,
    SCREEN_WIDTH: width,
    SCREEN_HEIGHT: height,

    DEFAULT_INPUT_HEIGHT: inputHeight,
    MAIN_COLUMN_WIDTH: 860,
    MAIN_COLUMN_NARROW_WIDTH: 645,
    APP_WIDTH_HEIGHT_RATIO: height / width,
    FONT_HEIGHT_RATIO: 1.35625,
    FULL_PAGE_HEIGHT: height,
    DEFAULT_PAGE_HEIGHT: height - headerBar,
    IPHONE_X: iPhoneX,
    ORPHANED_FIELD_CONSTRAINT_PADDING: '38%',
    DEFAULT_BUTTON_HEIGHT: mobile ? 48 : 40,
    DEFAULT_BUTTON_WIDTH: 130,
    DEFAULT_TOP_PADDING: topPadding,
    DEFAULT_TOAST_HEIGHT: 56,
    DEFAULT_FIELD_HEIGHT: inputHeight,
    DEFAULT_ICON_BUTTON_RADIUS: mobile ? 50 : 40,
    DEFAULT_PADDING: padding,
    DEFAULT_TABLET_PADDING: tablet ? 8 * padding : padding,
    DEFAULT_FIELD_PADDING: mobile ? 24 : 0,
    DEFAULT_FIELD_SPACING: mobile ? 1 : 32 / 3,
    DEFAULT_MODAL_PADDING: 0.75 * padding,
    DEFAULT_UNIT_SIZE: 4,
    DEFAULT_BORDER_RADIUS: 4,
    DEFAULT_BORDER_WIDTH: 1,
    DEFAULT_ACTIVE_OPACITY: 0.4,
    DEFAULT_HOVER_OPACITY: 0.1,
    DEFAULT_THUMB,
    DEFAULT_ANIMATION_DURATION: mobile ? 300 : 400,
    DEFAULT_ROW_HEIGHT: tablet ? 120 : 90,
    DEFAULT_ANIMATION_EASING: Easing.out(Easing.quad),
    MAX_DIALOG_CONTENT_HEIGHT: Math.round(height * 0.6),

    DEFAULT_AVATAR_SIZE_HUGE: 350,
    DEFAULT_AVATAR_SIZE_LARGE: 128,
    DEFAULT_AVATAR_SIZE_MEDIUM: 90,
    DEFAULT_AVATAR_SIZE_XMEDIUM: 64,
    DEFAULT_AVATAR_SIZE_XXMEDIUM: 56,
    DEFAULT_AVATAR_SIZE_SMALL: 48,
    DEFAULT_AVATAR_SIZE_TINY: 25.6,

    DEFAULT_HEADER_BAR_HEIGHT: headerBar,
    DEFAULT_BG_GRADIENT_HEIGHT: 175,
    DEFAULT_PROGRESS_STEPS_HEIGHT: 34,
    DEFAULT_FULL_HEADER_HEIGHT: mobile ? headerBar : 209,
    DEFAULT_NAVIGATION_BAR_SIZE: 76,
    DEFAULT_PAGE_WIDTH: mobile ? width : 716,
    DEFAULT_FULL_PAGE_WIDTH: mobile ? width : 1216,
    DEFAULT_SCREEN_CORNER_RADIUS: iPhoneX ? 39 : 0,
    DEFAULT_HIT_SLOP: 10,
    DEFAULT_SIDE_BAR_WIDTH: mobile ? width : 440,
    DEFAULT_TAB_BAR_WIDTH: mobile ? 0 : 80,
    DEFAULT_FILTERBAR_HEIGHT: 98,
    DRAWER_ZINDEX: 100,
    DEFAULT_ICON_SIZE: 30,

    FONT_SCALAR: fontScalar,
    FONT_SIZE_XTINY: 10 * fontScalar,
    FONT_SIZE_TINY: 12 * fontScalar,
    FONT_SIZE_XXSMALL: 13 * fontScalar,
    FONT_SIZE_XSMALL: 14 * fontScalar,
    FONT_SIZE_SMALL: 16 * fontScalar,
    FONT_SIZE_XXMEDIUM: 17 * fontScalar,
    FONT_SIZE_XMEDIUM: 18 * fontScalar,
    XFONT_SIZE_MEDIUM: 18 * fontScalar,
    FONT_SIZE_MEDIUM: 20 * fontScalar,
    FONT_SIZE_XXLARGE: 22 * fontScalar,
    FONT_SIZE_XLARGE: 23 * fontScalar,
    FONT_SIZE_LARGE: 24 * fontScalar,
    FONT_SIZE_XHUGE: 28 * fontScalar,
    FONT_SIZE_HUGE: 32 * fontScalar,
    FONT_SIZE_XXMEGA: 36 * fontScalar,
    FONT_SIZE_XMEGA: 42 * fontScalar,
    FONT_SIZE_MEGA: 64 * fontScalar,
    FONT_SIZE_SUPER: 96 * fontScalar,
    FONT_SIZE_EPIC: (mobile && !tablet ? 128 : 260) * fontScalar,

    ...fonts,
    ...TEXT_COLORS,
    SECTION_HEADER: { ...fonts.FONT_REGULAR, color: TEXT_COLORS.FONT_GUNPOWDER, fontSize: 12 },
    SECTION_MAIN: { ...fonts.FONT_REGULAR, color: TEXT_COLORS.FONT_ASPHALT, fontSize: 18 },
    SECTION_SECONDARY: { ...fonts.FONT_REGULAR, color: TEXT_COLORS.FONT_ASPHALT, fontSize: 14 },

    ICON_SIZE_XXSMALL: 10,
    ICON_SIZE_TINY: 12,
    ICON_SIZE_XSMALL: 15,
    ICON_SIZE_SMALL: 22,
    ICON_SIZE_MEDIUM: 25,
    ICON_SIZE_XMEDIUM: 32,
    ICON_SIZE_LARGE: 40,
    ICON_SIZE_HUGE: 64,
    ICON_SIZE_XLARGE: 120,
    ICON_SIZE_XXLARGE: 180,
    ICON_SIZE_XXXLARGE: 200,
    THUMB_SIZE: 50,
    THUMB_RADIUS: 25,

    MAIN_CONTRAST_COLOR: contrastColor(main),
    MAIN_INVERSE_CONTRAST_COLOR: inverseContrastColor(main),
    DEFAULT_BORDER_COLOR: lineColor,
    DEFAULT_ITEM_SEPARATOR_COLOR: lineColor,
    ...PURPOSE_COLORS,

    APPLICATION: {
      name: 'Rareze',
      version: '2.0.0',
      packageID: 'com.rareze.app',
      ...(given['APPLICATION'] as object | undefined),
    } as { name: string; version: string; packageID: string; [fact: string]: unknown },
  };
}

/**
 * Read only when the table is built, which is why it may stand below the function that uses it. An
 * override of these names is not checked for being a colour, as they lack the _COLOR ending.
 */
const TEXT_COLORS = {
  FONT_ASPHALT: '#1F2937',
  FONT_GUNPOWDER: '#374151',
  FONT_MAKO: '#4F6077',
  FONT_ALUMINUM: '#D1D5DB',
  FONT_STORM: '#828A9C',
};

/**
 * An override whose name ends in _COLOR is dropped if it cannot be parsed, and the value here
 * stays; BACKGROUND_BLUE has no such check. A palette colour of the same name would win over an
 * entry here.
 */
const PURPOSE_COLORS = {
  BORDER_COLOR: '#D1D5DB',
  WARNING_COLOR: '#FECC22',
  PUMPKIN_COLOR: '#F67600',
  SORBET_COLOR: '#FEF5DE',
  HOT_PINK_COLOR: '#FF3679',
  SAKURA_COLOR: '#FFF0F5',
  SUNFLOWER_COLOR: '#EFBE12',
  PALE_RED_COLOR: '#FFF2F3',
  BACKGROUND_BLUE: '#EEF2FE',
  INACTIVE_BTN_BG_COLOR: '#F3F4F6',
  INACTIVE_BTN_TXT_COLOR: '#D1D5DB',
  RED_TEXT_COLOR: '#E10011',
  DRAWER_OVERLAY_COLOR: '#000000',
  VIDEO_CHAT_BACKGROUND_COLOR: '#000000',
  CHAT_TYPING_COLOR: '#444444',
  VIDEO_CHAT_FRAME_COLOR: '#FFFFFF',
  PROVIDER_PICTURE_BORDER_COLOR: '#FFFFFF',
  TWITTER_COLOR: '#1DA1F2',
  FACEBOOK_COLOR: '#3B5998',
  GOOGLE_COLOR: '#DD4B39',
  CHAT_OVERLAY_NAME_COLOR: '#83898C',
  CHAT_OVERLAY_TEXT_COLOR: '#303A40',
  DRAWER_CLOSE_BUTTON_COLOR: '#007AFF',
  SWITCH_BACKGROUND_UNCHECKED_COLOR: '#E9EAEB',
  SWITCH_KNOB_BORDER_COLOR: '#ADB1B3',
  SWITCH_AVAILABLE_UNCHECKED_COLOR: '#FF3366',
  SWITCH_AVAILABLE_CHECKED_COLOR: '#54c08a',
  FAVORITE_STAR_COLOR: '#FFBC07',
  RED_COLOR: '#ED313F',
};

/**
 * Picked from StyleRules rather than Style, because only there may letterSpacing be a string such
 * as '-0.05em'.
 */
type FontRecord = Pick<
  StyleRules,
  'fontFamily' | 'fontWeight' | 'fontStyle' | 'fontFeatureSettings' | 'letterSpacing'
>;

function buildFonts(platform: string) {
  const android = platform === 'android';
  // Exported in the table as well as used for the semibold record, so both agree on Android, where
  // the weight is a word and not a number.
  const FONT_WEIGHT_SEMIBOLD = android ? 'bold' : '600';
  // The rules come last, so they win over the family and feature settings set here. Only a desktop
  // gets a list of families with a fallback; elsewhere it is a single name.
  const record = (family: string, desktopFamily: string, rules: FontRecord): FontRecord =>
    platform === 'desktop'
      ? { fontFamily: `${desktopFamily}, sans-serif`, fontFeatureSettings: '"cv05"', ...rules }
      : { fontFamily: family, ...rules };
  // Spreading false adds nothing, so the tighter letter spacing exists on 'mobile_browser' only.
  const records = {
    FONT_LIGHT: record('Inter-Light', 'Inter-Light', { fontWeight: platform === 'desktop' ? '300' : '200' }),
    FONT_REGULAR: record('Inter-Regular', 'Inter-Regular', { fontWeight: '400' }),
    FONT_SEMIBOLD: record('Inter-SemiBold', 'Inter-Semibold, Inter-Regular', {
      fontWeight: platform === 'desktop' ? '600' : FONT_WEIGHT_SEMIBOLD,
      ...(platform === 'mobile_browser' && { letterSpacing: '-0.05em' }),
    }),
    FONT_ITALIC: record('Inter-Regular', 'Inter-Regular', { fontStyle: 'italic', fontWeight: '400' }),
  } as const;
  // For CSS in web views, where a page's own rules would win otherwise.
  const important = ({ fontFamily, ...rules }: FontRecord): FontRecord => ({
    ...rules,
    fontFamily: `${fontFamily} !important`,
  });
  // The important variants mark the family alone: on a phone 'Inter-Regular' becomes
  // 'Inter-Regular !important', while weight and style stay as they are.
  return {
    FONT_WEIGHT_LIGHT: '200',
    FONT_WEIGHT_MEDIUM: '400',
    FONT_WEIGHT_SEMIBOLD,
    FONT_WEIGHT_BOLD: android ? 'bold' : '800',
    ...records,
    FONT_LIGHT_IMPORTANT: important(records.FONT_LIGHT),
    FONT_REGULAR_IMPORTANT: important(records.FONT_REGULAR),
    FONT_SEMIBOLD_IMPORTANT: important(records.FONT_SEMIBOLD),
    FONT_ITALIC_IMPORTANT: important(records.FONT_ITALIC),
  } as const;
}
