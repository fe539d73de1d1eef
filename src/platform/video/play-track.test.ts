// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { MediaTrack } from './library';
import { playTrack } from './play-track';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * Plays a track as in a browser that refuses sound: `mayPlay` decides whether `play` rejects, and
 * `isPaused` is what the element reports, so that a test can also pause it from outside.
 */
function playSound() {
  const element = document.createElement('audio');
  const page = { mayPlay: false, isPaused: true };
  Object.defineProperty(element, 'paused', { get: () => page.isPaused });
  element.play = vi.fn(async () => {
    if (!page.mayPlay) throw new DOMException('Nobody has touched the page.', 'NotAllowedError');
    page.isPaused = false;
  });
  const track = { kind: 'audio', attach: () => element, detach: () => undefined } as unknown as MediaTrack;
  return { page, element, played: playTrack(track, document.body) };
}

test('a voice that the browser refused to play is heard as soon as it may be, and left alone from then on', async () => {
  const { page, element } = playSound();
  await vi.advanceTimersByTimeAsync(5000);
  expect(page.isPaused).toBe(true);
  page.mayPlay = true;
  await vi.advanceTimersByTimeAsync(2000);
  expect(page.isPaused).toBe(false);
  // With a try each second, five were refused, the sixth played, and the seventh look found the
  // element playing and ended the timer. Hence six calls, and none after the pause below.
  const tries = vi.mocked(element.play).mock.calls.length;
  page.isPaused = true;
  await vi.advanceTimersByTimeAsync(5000);
  expect(element.play).toHaveBeenCalledTimes(tries);
});

test('nobody is heard who has left before they could be', async () => {
  const { page, element, played } = playSound();
  // Comes before the first try, which is due only after a second.
  played.stop();
  page.mayPlay = true;
  await vi.advanceTimersByTimeAsync(5000);
  expect(element.play).not.toHaveBeenCalled();
});
