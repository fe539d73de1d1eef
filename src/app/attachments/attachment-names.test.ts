import { expect, test } from 'vitest';
import { attachmentType, makeUpName } from './attachment-names';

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

test.each([
  [[], 'mobile_image'],
  [['mobile_image.jpg'], 'mobile_image_2'],
  [['mobile_image.png', 'mobile_image_2'], 'mobile_image_3'],
])('beside %j an unnamed photo is %s', (taken, name) => {
  expect(makeUpName(taken)).toBe(name);
});
