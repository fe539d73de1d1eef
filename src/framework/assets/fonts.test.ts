/*
 * Checks that the icon font is renamed correctly and that the icon tables fit the name. The first
 * tests build a tiny font by hand, rename it through the reader and compare the stored text. The
 * others use the real fonts and the family name drawn at random, which the module keeps, so they
 * ask for it instead of expecting a fixed one.
 */
import { expect, test } from 'vitest';
import { decodeBase64, encodeBase64 } from '@/utils';
import { FontTableReader } from './font-table-reader';
import { generateFontStyleTag, getRarezeIconFontFamily } from './fonts';
import { glyphMap, glyphStyleMap } from './glyphs';

/** A font of nothing but a name table; each name is a text and where it stands in the storage. */
function fontWithNames(storage: string, names: { offset: number; length: number }[]) {
  // The header of 12 bytes and one directory entry of 16 put the name table at byte 28.
  const at = 12 + 16;
  const view = new DataView(new ArrayBuffer(at + 6 + names.length * 12 + storage.length));
  view.setUint16(4, 1);
  // The entry starts at 12 with its tag, so its offset field is at 20. Checksum and length stay
  // zero, as replaceName doesn't use them.
  view.setUint32(20, at);
  view.setUint16(at + 2, names.length);
  names.forEach(({ offset, length }, index) => {
    // Only the two fields that the reader looks at are filled in: the length and the place in the
    // storage.
    view.setUint16(at + 6 + index * 12 + 8, length);
    view.setUint16(at + 6 + index * 12 + 10, offset);
  });
  const bytes = new Uint8Array(view.buffer);
  bytes.set(new TextEncoder().encode('name'), 12);
  bytes.set(new TextEncoder().encode(storage), at + 6 + names.length * 12);
  return encodeBase64(bytes);
}

function renamed(storage: string, names: { offset: number; length: number }[]) {
  const reader = new FontTableReader(fontWithNames(storage, names));
  reader.replaceName('rareze', 'r12345');
  // The storage is the last part of the file, so as many bytes from the end as it has characters
  // give it back; this needs characters of one byte.
  return new TextDecoder().decode(decodeBase64(reader.getData()).slice(-storage.length));
}

// In the second case the third record points at text already renamed through the second, and it
// must stay as it is. In the last case the name takes 12 bytes instead of 6, so it isn't matched.
test.each([
  [
    'in the order of the records',
    'Iconsrareze',
    [
      { offset: 0, length: 5 },
      { offset: 5, length: 6 },
    ],
    'Iconsr12345',
  ],
  [
    'in another order, one shared',
    'rarezeIcons',
    [
      { offset: 6, length: 5 },
      { offset: 0, length: 6 },
      { offset: 0, length: 6 },
    ],
    'r12345Icons',
  ],
  ['two bytes a character', '\0r\0a\0r\0e\0z\0e', [{ offset: 0, length: 12 }], '\0r\0a\0r\0e\0z\0e'],
])('finds a font name %s', (_, storage, names, expected) => {
  expect(renamed(storage, names)).toBe(expected);
});

test('keeps one family name for the run, inside the icon font as well', () => {
  const family = getRarezeIconFontFamily();
  // The first letter is kept and five hex digits follow, which makes six characters like the
  // stored name, as replaceName demands.
  expect(family).toMatch(/^r[0-9a-f]{5}$/);
  expect(getRarezeIconFontFamily()).toBe(family);

  const rules = generateFontStyleTag().split('\n\n');
  expect(rules.map((rule) => /font-family:"([^"]+)"/.exec(rule)?.[1])).toEqual([
    family,
    'Inter-Light',
    'Inter-Regular',
    'Inter-SemiBold',
  ]);
  // Decodes each byte to one character, so a plain name can be searched for amid binary data.
  const iconFont = new TextDecoder('latin1').decode(decodeBase64(/base64,([^)]+)/.exec(rules[0]!)![1]!));
  expect(iconFont).toContain(family);
  expect(iconFont).not.toContain('rareze');
});

test('gives each icon its character', () => {
  const family = getRarezeIconFontFamily();
  expect(Object.keys(glyphMap)).toEqual([family]);
  // A set counts equal characters once, so two icons sharing one would bring the number below 180.
  expect(new Set(Object.values(glyphMap[family]!)).size).toBe(180);
  expect(glyphMap[family]!['fal-fa-question-circle']).toBe('\ue800');
});

test('enlarges an icon as its name asks', () => {
  const styles = glyphStyleMap[getRarezeIconFontFamily()]!;
  // The margins take back what the larger size adds: 16 - 3 - 3 = 10.
  expect(styles['fal-fa-times']!({ style: { fontSize: 10 } })).toEqual({
    fontSize: 16,
    marginTop: -3,
    marginBottom: -3,
  });
  // Without a font size there is nothing to enlarge, so no style comes back; the null below is
  // treated alike.
  expect(styles['fal-fa-times']!({ style: {} })).toBeUndefined();
  expect(styles['fal-fa-angle-down']!({ style: { fontSize: 12 } })).toEqual({ fontSize: 24 });
  expect(styles['fal-fa-angle-down']!({ style: { fontSize: null } })).toBeUndefined();
});
