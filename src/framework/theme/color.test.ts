/*
 * Checks reading, writing, converting, comparing and blending colours against exact results. Where
 * a `Color` is compared as text, a template literal calls `toString`, so reading and writing are
 * tested in one pass. The helpers in `colorFunctions` are called with plain texts instead.
 */
import { expect, test } from 'vitest';
import { Color } from '.';
import { colorFunctions } from './color-functions';

test.each([
  ['#2962f5', '#2962F5'],
  ['2962F5', '#2962F5'],
  [' teal ', '#008080'],
  ['rgba(0, 0, 0, 0.2)', 'rgba(0,0,0,0.2)'],
  [{ h: 220, s: 14, l: 96 }, '#F3F4F6'],
  [{ h: 0, s: 100, l: 100 }, '#FFFFFF'],
])('reads %j as %s', (input, text) => {
  expect(`${Color.parse(input)}`).toBe(text);
});

test.each(['', 'no colour', null, 7, {}])('%j is no colour', (input) => {
  expect(Color.parse(input)).toBeNull();
});

test('a colour survives the way through hue, saturation and lightness', () => {
  // Rounding to whole channels absorbs the floating point error of both conversions. The grey,
  // black and white texts take the branch of `toHSL` where `range` is 0 and no hue exists.
  for (const text of ['#295FF5', '#067647', '#B54708', '#808080', '#FF00AA', '#000000', '#FFFFFF']) {
    expect(`${Color.fromHSL(Color.from(text).toHSL())}`).toBe(text);
  }
});

test('lightens and darkens within the range', () => {
  const grey = Color.from('#808080');
  // 128 of 255 is about 50.2 %; ten points more make 60.2 %, which rounds to channel 154, or 9A.
  expect(`${grey.lighten(10)}`).toBe('#9A9A9A');
  expect(`${grey.darken(200)}`).toBe('#000000');
});

test('contrast follows the accessibility guidelines', () => {
  const white = Color.from('white');
  // White over black gives (1 + 0.05) / (0 + 0.05) = 21.
  expect(white.contrastWith(Color.from('black'))).toBeCloseTo(21);
  expect(Color.from('#767676').contrastWith(white)).toBeCloseTo(4.54, 2);
});

test('texts go on any background', () => {
  const { contrastColor, inverseContrastColor, textColor } = colorFunctions;
  expect(contrastColor('#295FF5')).toBe('#FFFFFF');
  expect(contrastColor('#FECC22')).toBe('#111827');
  expect(inverseContrastColor('#295FF5')).toBe('#111827');
  // A faint tint is read as what it looks like on the page.
  expect(textColor('rgba(0,0,0,0.05)')).toBe('#111827');
  for (const background of ['#FFFFFF', '#F3F4F6', '#E5E7EB', '#111827']) {
    for (const level of [4, 5, 6] as const) {
      const text = Color.from(textColor(background, level));
      expect(text.contrastWith(Color.from(background)), `${background} ${level}`).toBeGreaterThan(4.5);
    }
  }
});

test('blends from the lowest colour up', () => {
  const { blendColors, transparentColor } = colorFunctions;
  // Half of 255 is 127.5, rounded up to 128, or 80 in hex.
  expect(blendColors('#FFFFFF', transparentColor('#000000', 0.5))).toBe('#808080');
  expect(blendColors('#FFFFFF', '#123456', transparentColor('#000000', 0))).toBe('#123456');
});

test('the same texts give the same colour name, and names spread', () => {
  const { getColorNameFromStrings } = colorFunctions;
  expect(getColorNameFromStrings('Ada', 'Lovelace')).toBe(getColorNameFromStrings('Ada', 'Lovelace'));
  const names = new Set(Array.from({ length: 200 }, (_, index) => getColorNameFromStrings('Person', index)));
  // The count is exact: it fails when one name is never reached as well as when a tenth turns up.
  expect(names.size).toBe(9);
});
