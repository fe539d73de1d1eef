/*
 * Mocks the module that holds the built files and checks that the lookups find them by path, by
 * hash and by shortened names, while an unknown name throws.
 */
import { expect, test, vi } from 'vitest';
import { getAsset, getMediaAsset } from './media';

vi.mock('virtual:media', () => {
  const file = (path: string, hash: string) => ({ path, hash, uri: `data:${hash}` });
  return {
    images: [file('images/code.svg', 'a1'), file('images/images/visa.svg', 'b2')],
    sounds: [file('audio/ring.mp3', 'c3')],
    editorFiles: [file('tinymce/skins/skin.css', 'd4')],
  };
});

test.each([
  ['data:a1', getMediaAsset, ['code', 'code.png', 'images/code.png', 'images/code.svg', 'a1']],
  ['data:b2', getMediaAsset, ['images/visa', 'images/visa.png', 'images/images/visa.png']],
  ['data:c3', getMediaAsset, ['ring.mp3', 'audio/ring.mp3']],
  ['data:d4', getAsset, ['skins/skin.css', 'tinymce/skins/skin.css']],
])('finds %s by each of its names', (uri, lookup, names) => {
  for (const name of names) {
    expect(lookup(name)).toEqual({ uri });
    expect(lookup(name, true)).toBe(uri);
  }
});

// "ring" lacks its extension and "visa" its inner folder, and "constructor" must not reach the
// member that plain objects inherit.
test.each(['ring', 'visa', 'constructor', ''])('knows no asset "%s"', (name) => {
  expect(() => getMediaAsset(name)).toThrow(`Asset: ${name} not found`);
});
