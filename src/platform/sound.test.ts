/*
 * Checks that allowSoundsInBackground plays nothing until a click, then plays its sound at volume
 * 0 and ignores the second click, with the media element's play replaced by a recorder.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { allowSoundsInBackground } from '.';

afterEach(() => vi.restoreAllMocks());

it('plays one sound unheard with the first press, which lets a page in the background play others', () => {
  const volumes: number[] = [];
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(async function (this: HTMLMediaElement) {
    volumes.push(this.volume);
  });
  allowSoundsInBackground('bell.mp3');
  expect(volumes).toEqual([]);
  for (let press = 0; press < 2; press++) document.body.click();
  expect(volumes).toEqual([0]);
});
