/*
 * Checks both directions between style objects and CSS text, and the joining of many styles into
 * one sheet. Expected texts are compared whole, so the order of declarations and the spacing
 * between rules count too.
 */
import { expect, test, vi } from 'vitest';
import { generateStyleSheetFromStyles, parseCSS, reactStyleToCSS } from '.';

test.each([
  [{ zIndex: 5, opacity: 0.5, flex: 1, width: 10 }, 'flex:1;opacity:0.5;width:10px;z-index:5;'],
  [
    { textDecorationLine: 'underline', lineHeight: 20, fontWeight: null },
    'line-height:20px;text-decoration:underline;',
  ],
  [[{ color: 'red', top: 0 }, { color: 'blue' }], 'color:blue;top:0px;'],
  [{}, ''],
])('%j as CSS', (style, css) => {
  // Keys are sorted before they are renamed, a `null` value drops its declaration, and in a list
  // the later style wins.
  expect(reactStyleToCSS(style)).toBe(css);
});

test('a selector makes a rule, a formatter each declaration', () => {
  expect(reactStyleToCSS({}, 'p')).toBe('p{}');
  expect(reactStyleToCSS({ top: 1 }, 'p', (name, value) => `${name}=${value}!`)).toBe('p{top=1px!}');
});

test('an empty style warns', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  expect(reactStyleToCSS(null)).toBeUndefined();
  expect(warn).toHaveBeenCalledWith('Warning: The specified style is empty. Ignoring.');
  warn.mockRestore();
});

test('many styles make one sheet, each selector in its scope', () => {
  const style = { top: 1 };
  // The trailing comma leaves an empty part that is dropped, and `Foo` is skipped for its capital.
  expect(generateStyleSheetFromStyles({ 'h1, h2,': style, Foo: style, p: style }, '.v')).toBe(
    '.v h1,.v h2{top:1px;} .v p{top:1px;}',
  );
  expect(generateStyleSheetFromStyles([{ selector: ['a', 'b'], style }], '.v')).toBe('.v a,.v b{top:1px;}');
  expect(generateStyleSheetFromStyles(null)).toBe('');
});

test('reads inline CSS', () => {
  const css = `font-size: 12; color:"red"; alignItems:stretch;-webkit-x:a ; margin:-; background:url(https://a.test/b)`;
  // The lone `-` passes the number pattern and falls back to 0, while a value runs to the next
  // semicolon, keeping the colon in the address and the trailing space.
  expect(parseCSS(css)).toEqual({
    fontSize: 12,
    color: 'red',
    alignItems: 'stretch',
    WebkitX: 'a ',
    margin: 0,
    background: 'url(https://a.test/b)',
  });
});
