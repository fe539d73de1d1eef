/*
 * Checks how style sheets are built from a theme, inherit from each other and answer merged
 * styles. A sheet is a function: called with a theme it gives an object whose `style` lays the
 * named entries and plain styles over each other in order. `kitStyles` is the base and
 * `buttonStyles` extends it, and many cases below rely on their exact numbers. Each call of
 * `theme()` makes a new theme, so a test that depends on identity has to keep one.
 */
import { expect, test } from 'vitest';
import { createStyleSheet, inheritStyleSheet, mergeStyleRecords, rarezeStyleFactory, Theme } from '.';

/**
 * The default width of 360 counts as a phone; cases for wider screens override `APP_WIDTH`.
 */
const theme = (platform = 'android', overrides = {}) =>
  new Theme({ APP_WIDTH: 360, APP_HEIGHT: 640, ...overrides }, { platform });

/**
 * Holds one of each kind of entry: a constant, a group of styles under a capital name, and two
 * plain styles. With a padding of 24, `ICON_SPACE` is 6.
 */
const kitStyles = createStyleSheet((theme) => ({
  ICON_SPACE: theme.DEFAULT_PADDING / 4,
  BOX: { item: { flexGrow: 1, desktop: { flexBasis: 0 } } },
  container: { flexDirection: 'row', width: 10, padding: 4 },
  caption: { color: theme.MAIN_COLOR },
}));

/**
 * The builder receives the inherited sheet after the theme, so its own `ICON_SPACE` is 6 * 2 = 12,
 * while `kit.ICON_SPACE` inside it is still 6.
 */
const buttonStyles = rarezeStyleFactory(
  (theme, kit) => ({
    ICON_SPACE: kit.ICON_SPACE * 2,
    container: { desktop: { width: theme.DEFAULT_BUTTON_WIDTH } },
    icon: { ...kit.caption, paddingLeft: kit.ICON_SPACE },
  }),
  kitStyles,
);

test('an entry is laid over the inherited one of its name', () => {
  const mobile = buttonStyles(theme());
  expect(mobile.style('container')).toEqual({ flexDirection: 'row', width: 10, padding: 4 });
  // A name without an entry adds nothing and does not throw.
  expect(mobile.style('icon', 'missing')).toEqual({ color: '#295FF5', paddingLeft: 6 });
  // The `desktop` part replaces the inherited width of 10 and leaves the padding alone.
  expect(buttonStyles(theme('desktop')).style('container')).toMatchObject({ width: 130, padding: 4 });
});

test('a sheet is labelled, out of sight', () => {
  expect(buttonStyles._rarezeStyleFactory).toBe(true);
  // The label is the path of this test, handed over as `this` by the build; moving or renaming the
  // file changes the expected text.
  expect(buttonStyles._parentFileName).toBe('framework/theme/style-sheet.test');
  expect(Object.keys(buttonStyles)).toEqual([]);
});

test('the resolve list is for the builder only', () => {
  // Builder arguments come in a fixed order: the theme, the sheets of the merge list, then those
  // of the resolve list.
  const sheet = createStyleSheet(
    (_theme, button, kit) => ({ a: { width: button.ICON_SPACE + kit.ICON_SPACE } }),
    {
      mergeStyles: [buttonStyles],
      resolveStyles: [kitStyles],
    },
  );
  // 12 from the button sheet and 6 from the kit make 18.
  expect(sheet(theme()).style('a')).toEqual({ width: 18 });
  const alone = createStyleSheet(() => ({}), { resolveStyles: [kitStyles] });
  // Nothing of the kit may show up in a sheet that only resolves it.
  expect(alone(theme()).getRawStyle()).toEqual({});
});

test.each([
  ['android', {}, ['mobile', 'android']],
  ['ios', {}, ['mobile', 'ios']],
  ['mobile', {}, ['mobile']],
  ['android', { APP_WIDTH: 1200 }, ['mobile', 'tablet', 'android']],
  ['mobile_browser', {}, ['browser', 'mobile', 'mobile_browser', '_']],
  ['desktop', { APP_WIDTH: 1200 }, ['browser', 'desktop', '_']],
])('on %s %j the parts %j count', (platform, overrides, expected) => {
  // Each part sets a property of its own, so the keys of the result tell which parts were applied
  // and in which order. `_zIndex` is written first here but expected last, and only on the two
  // browser platforms.
  const sheet = createStyleSheet(() => ({
    all: {
      _zIndex: 1,
      browser: { zoom: 1 },
      desktop: { top: 1 },
      mobile: { left: 1 },
      tablet: { right: 1 },
      mobile_browser: { bottom: 1 },
      android: { width: 1 },
      ios: { height: 1 },
    },
  }));
  const names: Record<string, string> = {
    zIndex: '_',
    zoom: 'browser',
    top: 'desktop',
    left: 'mobile',
    right: 'tablet',
    bottom: 'mobile_browser',
    width: 'android',
    height: 'ios',
  };
  const style = sheet(theme(platform, overrides)).style('all');
  // Arrays are compared by position, so a part applied too early or too late fails as well as a
  // missing one.
  expect(Object.keys(style).map((key) => names[key])).toEqual(expected);
});

test('a group of styles keeps its parts until a page takes it over', () => {
  const page = createStyleSheet(
    (_theme, kit) => mergeStyleRecords(kit.BOX, { item: { padding: 1 }, other: { flex: 1 } }),
    { mergeStyles: kitStyles },
  );
  // The `desktop` part inside `BOX` has to survive the merge unresolved; otherwise `flexBasis`
  // would be missing here or show up on the phone below.
  expect(page(theme('desktop')).style('item')).toEqual({ flexGrow: 1, flexBasis: 0, padding: 1 });
  expect(page(theme()).style('item')).toEqual({ flexGrow: 1, padding: 1 });
});

test('a class lays its sheet over that of its parent class', () => {
  const own = createStyleSheet(() => ({ caption: { fontSize: 9 } }));
  const sheet = inheritStyleSheet(kitStyles, own)!;
  expect(sheet(theme()).style('caption')).toEqual({ color: '#295FF5', fontSize: 9 });
  // Asking again for the same pair must give the same sheet, not an equal copy.
  expect(inheritStyleSheet(kitStyles, own)).toBe(sheet);
  expect(inheritStyleSheet(kitStyles, undefined)).toBe(kitStyles);
});

test('constants come from the sheet, then from the theme, then from the caller', () => {
  const styles = kitStyles(theme());
  expect(styles.styleProp('ICON_SPACE')).toBe(6);
  // The theme's 24 wins over the fallback of 1; the fallback counts only when neither sheet nor
  // theme has the name, as in the next line.
  expect(styles.styleProp('DEFAULT_PADDING', 1)).toBe(24);
  expect(styles.styleProp('TOOLTIP_MAX_WIDTH', 300)).toBe(300);
});

test('later styles win, and a value left open takes nothing away', () => {
  const styles = kitStyles(theme());
  // Names, nested lists and empty values may be mixed. The list sets the width to 20, but its
  // undefined padding leaves the container's 4.
  expect(styles.style('container', null, [{ width: 20, padding: undefined }, false], 'caption')).toEqual({
    flexDirection: 'row',
    width: 20,
    padding: 4,
    color: '#295FF5',
  });
});

test('the helper replaces or drops named styles', () => {
  const styles = kitStyles(theme());
  const style = styles.styleWithHelper(
    ({ styleName, style }) => (styleName === 'caption' ? null : [style, { width: 1 }]),
    ['container', 'caption', { height: 2 }],
  );
  expect(style).toEqual({ flexDirection: 'row', width: 1, padding: 4, height: 2 });
});

test('the same styles are the same object until the theme is rebuilt', () => {
  const current = theme();
  const read = () => buttonStyles(current).style('container', 'icon');
  const before = read();
  // `toBe` asks for the very same object, which equal contents would not satisfy.
  expect(read()).toBe(before);
  expect(before).toMatchObject({ color: '#295FF5' });
  // The rebuild changes the theme object in place, so a result kept from before must not be
  // answered again. The colour reaches `icon` through the kit's `caption`, so both sheets have to
  // be built anew.
  current.rebuildTheme({ primaryColor: '#0A7A3D' });
  expect(read()).toMatchObject({ color: '#0A7A3D' });
});

test('keeps a box with flex 0 at its own size, whatever a later style changes of it', () => {
  const sheet = createStyleSheet(() => ({ box: { flex: 0 }, wide: { flex: 2 }, grows: { flexGrow: 1 } }))(
    theme(),
  );
  // `flex` is split into its three separate properties, which lets a later style replace them one
  // by one.
  expect(sheet.style('box')).toEqual({ flexGrow: 0, flexShrink: 0, flexBasis: 'auto' });
  expect(sheet.style(sheet.style('box'), 'wide')).toEqual({ flexGrow: 2, flexShrink: 1, flexBasis: 0 });
  // Only the growth changes; shrink and basis stay as `flex: 0` set them.
  expect(sheet.style('box', 'grows')).toEqual({ flexGrow: 1, flexShrink: 0, flexBasis: 'auto' });
});
