/*
 * Pins down which icon a filename leads to and which number a new file gets beside the names
 * already taken.
 */
import { expect, test } from 'vitest';
import { attachmentType, findFreeName } from './attachment-names';

test.each([
  ['rash.JPG', 'image'],
  ['labs.PDF', 'pdf'],
  ['readings.csv', 'xls'],
  ['cough.webm', 'mp4'],
  ['drawing.svg', 'svg'],
  ['photo.png.html', 'default'],
  ['x.constructor', 'default'],
  [null, 'default'],
])('%s shows as %s', (filename, type) => {
  expect(attachmentType({ filename })).toBe(type);
});

// The number goes before the last dot, even where that is no extension. In the last row `_2` is
// refused because of "attachment_2.pdf": names are compared as stored, not as typed.
test.each([
  [undefined, [], 'mobile_image'],
  [undefined, ['mobile_image.jpg'], 'mobile_image_2'],
  [undefined, ['mobile_image.png', 'mobile_image_2'], 'mobile_image_3'],
  ['image.jpg', ['image.png'], 'image.jpg'],
  ['image.jpg', ['image.jpg', 'image_2.jpg'], 'image_3.jpg'],
  ['lab.2024.pdf', ['lab.2024.pdf'], 'lab.2024_2.pdf'],
  ['My Photo.jpg', ['My-Photo.jpg'], 'My Photo_2.jpg'],
  ['Scan 12.05.2026', ['Scan-1205.2026.jpg'], 'Scan 12.05_2.2026'],
  ['檢查.pdf', ['Результаты.pdf', 'attachment_2.pdf'], '檢查_3.pdf'],
])('%s beside %j becomes %s', (wanted, taken, name) => {
  expect(findFreeName(wanted, taken)).toBe(name);
});
