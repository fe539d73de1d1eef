/*
 * Checks the arithmetic of the voice meter with made-up times, so no test has to wait for a clock.
 */
import { expect, test } from 'vitest';
import { addLevel, toFadedLevel, toMeterLevel, type Voice } from './audio-levels';

/**
 * A full window of ten equal levels, so that the mean equals the level.
 */
const steady = (level: number, talking = false): Voice => ({
  previousAudioLevels: Array(10).fill(level),
  audioLevel: level,
  talking,
  audioTimeStamp: 0,
});

// For 0.1 the sum is 100 * (-1 / 1.5 + 1), rounded to 33. For 0.03 it falls below zero and is
// clamped.
test('the meter follows the ear', () => {
  expect([1, 0.5, 0.1, 0.03, 0, Number.NaN].map(toMeterLevel)).toEqual([100, 80, 33, 0, 0, 0]);
});

// Both sides of each limit: level 35, 500 ms to start, 1000 ms to stop.
test.each([
  [34, false, 5000, false],
  [35, false, 499, false],
  [35, false, 500, true],
  [30, true, 999, true],
  [30, true, 1000, false],
])('a level of %i, talking %s, after %i ms: talking %s', (level, talking, time, isTalking) => {
  expect(addLevel(steady(level, talking), level, time).talking).toBe(isTalking);
});

test('a pause is counted from the last loud moment', () => {
  // Being loud again moves the time stamp to 900, so the pause reaches 1000 ms at 1900.
  const loud = addLevel(steady(35, true), 35, 900);
  expect(addLevel(loud, 0, 1500).talking).toBe(true);
  expect(addLevel(loud, 0, 1900).talking).toBe(false);
});

test('without measurements the meter sinks to its resting level', () => {
  let voice = steady(80);
  const levels = Array.from({ length: 80 }, () => {
    voice = addLevel(voice, toFadedLevel(voice.audioLevel), 0);
    return voice.audioLevel;
  });
  // First (9 * 80 + 40) / 10 = 76, then (8 * 80 + 40 + 38) / 10 = 71.8.
  expect([levels[0], levels[1], levels.at(-1)]).toEqual([76, 71.8, 2]);
});
