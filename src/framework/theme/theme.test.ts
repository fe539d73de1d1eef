/*
 * Checks the finished values of whole themes for phones, tablets and desktops, from the screen's
 * size through given values and branding to readable colours. All tests share one fake screen
 * object, which they change before a theme is built or rebuilt. Expected numbers are those of the
 * base table after the given values were laid over it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted because the mock below is moved above the imports and needs this object by then.
 */
const screen = vi.hoisted(() => ({ width: 360, height: 640, scale: 2, fontScale: 1 }));

// Keeps the rest of the library and answers the same object for every request, so a changed width
// or height is seen at the next read.
vi.mock('react-native', async (load) => ({
  ...(await load<object>()),
  Dimensions: { get: () => screen },
}));

/**
 * Imported here, after the fake screen is in place, so that nothing in these modules meets the
 * real one while loading.
 */
const { platformForTests } = await import('@/platform');
const { Color, Theme } = await import('.');

// Tests change the shared screen in place; without this a tablet's size would leak into the next
// test.
beforeEach(() => void Object.assign(screen, { width: 360, height: 640 }));
afterEach(() => vi.unstubAllGlobals());

/**
 * Builds a new theme at each call, from the screen as it is at that moment.
 */
const phone = (overrides = {}) => new Theme(overrides, { platform: 'android', isMobilePlatform: true });
const desktop = (overrides = {}) => new Theme(overrides, { platform: 'desktop', isMobilePlatform: false });

// 640 less the header bar of 64 gives the page height of 576.
test('a phone', () => {
  expect(phone().getThemeProperties()).toMatchObject({
    IS_MOBILE: true,
    IS_TABLET: false,
    DEFAULT_PADDING: 24,
    DEFAULT_TABLET_PADDING: 24,
    DEFAULT_MODAL_PADDING: 18,
    FONT_SIZE_SMALL: 16,
    FONT_SIZE_EPIC: 128,
    DEFAULT_PAGE_HEIGHT: 576,
    MAIN_COLOR: '#295FF5',
    MAIN_TEXT_COLOR: '#FFFFFF',
    CONCRETE_COLOR: '#F3F4F6',
    ONE_PIXEL: 0.5,
    NO_SELECT: {},
  });
});

test('a tablet begins at 800 by 720', () => {
  Object.assign(screen, { width: 800, height: 720 });
  const theme = phone();
  expect(theme.isCurrentPlatform('tablet')).toBe(true);
  expect(theme.getThemeProperties()).toMatchObject({
    DEFAULT_TABLET_PADDING: 192,
    DEFAULT_ROW_HEIGHT: 120,
    FONT_SIZE_EPIC: 260,
  });
  screen.width = 799;
  expect(phone().isCurrentPlatform('tablet')).toBe(false);
});

// With 300 taken by the keyboard, the 340 that is reported must still count as 640. Once it is
// hidden, 700 is taken as reported, although the window still says 640.
test('a theme built while the on-screen keyboard is up fills the whole screen', () => {
  vi.stubGlobal('window', { innerWidth: 360, innerHeight: 640 });
  const theme = phone();
  platformForTests.showKeyboard(300);
  screen.height = 340;
  expect(theme.rebuildTheme({}).APP_HEIGHT).toBe(640);
  platformForTests.hideKeyboard();
  screen.height = 700;
  expect(theme.rebuildTheme({}).APP_HEIGHT).toBe(700);
});

// The given header height of 100 shows in its own entry, while the page height is still reckoned
// with 75.
test('a desktop', () => {
  Object.assign(screen, { width: 1440, height: 900 });
  expect(desktop({ DEFAULT_HEADER_BAR_HEIGHT: 100 }).getThemeProperties()).toMatchObject({
    IS_TABLET: false,
    DEFAULT_PADDING: 32,
    DEFAULT_MODAL_PADDING: 24,
    DEFAULT_FIELD_PADDING: 0,
    DEFAULT_FIELD_SPACING: 32 / 3,
    FONT_SIZE_SMALL: 16 * 0.8708730158730159,
    DEFAULT_FULL_HEADER_HEIGHT: 209,
    DEFAULT_HEADER_BAR_HEIGHT: 100,
    DEFAULT_PAGE_HEIGHT: 900 - 75,
    NO_SELECT: { userSelect: 'none' },
  });
});

// A width of 0 is no size, so SCREEN_WIDTH falls back to 360. REM is set after the given values
// and follows FONT_SIZE_SMALL, hence 20 and not 1.
test('what is given wins, and what follows from it follows', () => {
  const given = { APP_WIDTH: 0, FONT_SIZE_SMALL: 20, REM: 1, DEFAULT_HEADER_BAR_HEIGHT: 80, LOGO: undefined };
  const properties = phone(given).getThemeProperties();
  expect(properties).toMatchObject({
    SCREEN_WIDTH: 360,
    DEFAULT_FONT_SIZE: 20,
    REM: 20,
    DEFAULT_PAGE_HEIGHT: 560,
    DEFAULT_FULL_HEADER_HEIGHT: 80,
  });
  expect(properties).not.toHaveProperty('LOGO');
});

test('branding comes in a present and an older form', () => {
  const theme = phone({ primaryColor: '#8a1c7c', application: { name: 'Dr. Green' } });
  expect(theme.getThemeProperties()).toMatchObject({
    MAIN_COLOR: '#8a1c7c',
    APPLICATION: { name: 'Dr. Green', version: '2.0.0' },
  });
  // In the older form an unknown name is dropped, and a null width leaves the default of 172.
  const older = theme.rebuildTheme({ primaryColor: '#0A7A3D', logo: 'a.png', logoWidth: null, SPARE: 1 });
  expect(older).toMatchObject({ MAIN_COLOR: '#0A7A3D', LOGO: 'a.png', LOGO_WIDTH: 172 });
  expect(older).not.toHaveProperty('SPARE');
  // With VERSION the names are taken as they stand: SPARE stays and the lower-case logo is not
  // translated. The main colour of the rebuild before does not linger either.
  const present = theme.rebuildTheme({ VERSION: 2, MAIN_TEXT_COLOR: '#FFEEDD', SPARE: 1, logo: 'a.png' });
  expect(present).toMatchObject({ MAIN_COLOR: '#295FF5', MAIN_TEXT_COLOR: '#FFEEDD', SPARE: 1 });
  expect(present).not.toHaveProperty('LOGO');
});

// The old table carries derived values such as ALT1_COLOR and a width of 360. Taken for overrides,
// they would freeze the old tones and size.
test('a new main colour reaches every tone, though the old values are handed back with it', () => {
  const theme = phone({ VERSION: 2, MAIN_COLOR: '#0A7A3D', WARNING_COLOR: '#AA0000' });
  const before = theme.getThemeProperties();
  screen.width = 400;
  const after = theme.rebuildTheme({ ...before, MAIN_COLOR: '#8A1C7C' });
  const fresh = phone({ VERSION: 2, MAIN_COLOR: '#8A1C7C', WARNING_COLOR: '#AA0000' }).getThemeProperties();
  // Comparing the text also compares the order of the entries; functions are left out of it.
  expect(JSON.stringify(after)).toBe(JSON.stringify(fresh));
  expect(after.ALT1_COLOR).not.toBe(before.ALT1_COLOR);
  expect(after.APP_WIDTH).toBe(400);
});

test.each(['#FFFF00', '#00FF00', '#FFFFFF', 'rgba(255,200,0,0.5)', '#FF0000', '#0A7A3D', '#000000'])(
  'with %s as its main colour the application can be read',
  (color) => {
    const { MAIN_COLOR, MAIN_CONTRAST_COLOR, backgroundColor } = phone({
      MAIN_COLOR: color,
    }).getThemeProperties();
    // The background follows MAIN_CONTRAST_COLOR unless it is given, so a main colour that called
    // for dark text would darken the whole application.
    expect([MAIN_CONTRAST_COLOR, backgroundColor]).toEqual(['#FFFFFF', '#FFFFFF']);
    expect(Color.from(MAIN_COLOR).contrastWith(Color.from('white'))).toBeGreaterThan(3);
  },
);

// Both values are dropped before the palette is built, so its own colours stand.
test('a colour that is none leaves the default', () => {
  expect(phone({ MAIN_COLOR: 'brand', TEAL_COLOR: 'x' }).getThemeProperties()).toMatchObject({
    MAIN_COLOR: '#295FF5',
    TEAL_COLOR: '#00AAB3',
  });
});

test('texts in the default colours read on white', () => {
  const theme = phone().getThemeProperties();
  const texts = Object.entries(theme).filter(([name]) =>
    /^(MAIN|ALT\d|ERROR|SUCCESS|ISSUE|GREY0[3-6]|PALETTE\d+|RED_TEXT|FONT_(ASPHALT|GUNPOWDER|MAKO))(_COLOR)?$/.test(
      name,
    ),
  );
  // Guards the pattern above: were the names to change, the loop could pass by checking next to
  // nothing.
  expect(texts.length).toBeGreaterThan(20);
  for (const [name, color] of texts) {
    expect(Color.from(color as string).contrastWith(Color.from('white')), name).toBeGreaterThan(4.5);
  }
  // Messages about errors stand on a tint of their colour.
  const tint = theme.blendColors('white', theme.transparentColor(theme.ERROR_COLOR, 0.25));
  expect(Color.from(theme.ERROR_COLOR).contrastWith(Color.from(tint))).toBeGreaterThan(4.5);
});
