/*
 * Feeds timed samples to a fresh detector and compares the order in which talkers are announced.
 * Times are passed in, so no clock has to be faked.
 */
import { expect, it } from 'vitest';
import { TalkingDetector } from './talking-detector';

type Sample = [time: number, streamId: string, level: number];

// Level 0.1 becomes a loudness of about 0.33, just under the 0.35 that counts as talking.
it.each<[string, Sample[], string[]]>([
  [
    'nobody is loud enough',
    [
      [0, 'a', 0.1],
      [300, 'b', 0.001],
    ],
    [],
  ],
  [
    'levels out of range are no sound',
    [
      [0, 'a', 2],
      [300, 'a', Number.NaN],
      [600, 'a', -1],
    ],
    [],
  ],
  [
    'who goes on talking is told of once',
    [
      [0, 'a', 0.5],
      [700, 'a', 0.6],
    ],
    ['a'],
  ],
  [
    'of two equals the first stays',
    [
      [0, 'a', 0.5],
      [700, 'b', 0.5],
    ],
    ['a'],
  ],
  [
    'a louder one waits 600 ms',
    [
      [0, 'a', 0.3],
      [300, 'b', 1],
      [550, 'b', 1],
    ],
    ['a'],
  ],
  [
    'and then takes over',
    [
      [0, 'a', 0.3],
      [300, 'b', 1],
      [600, 'b', 1],
    ],
    ['a', 'b'],
  ],
  [
    'what is a second old no longer counts',
    [
      [0, 'a', 1],
      [1000, 'a', 0],
      [1300, 'b', 0.2],
    ],
    ['a', 'b'],
  ],
])('%s', (_name, samples, talkers) => {
  const detector = new TalkingDetector();
  // An undefined answer becomes an empty list, which flatMap drops, so only changes of talker
  // remain.
  expect(samples.flatMap(([time, id, level]) => detector.hear(id, level, time)?.now ?? [])).toEqual(talkers);
});
