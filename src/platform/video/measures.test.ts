/*
 * Pins the quality level read from connection statistics and the loudness read from a spectrum,
 * each with a table of examples.
 */
import { expect, it } from 'vitest';
import { levelOfSpectrum } from './audio-meter';
import { readQuality } from './local-room/statistics';

it.each([
  [0, 0.002, 5],
  [0.02, 0.002, 4],
  [0.02, 0.6, 2],
  [0.2, 0.1, 1],
  [0.9, 9, 0],
])(
  'a connection that loses %s of its packets with a round trip of %s s has quality %s',
  (loss, seconds, level) => {
    const stats = new Map([
      ['audio', { type: 'remote-inbound-rtp', timestamp: 0, fractionLost: 0 }],
      ['video', { type: 'remote-inbound-rtp', timestamp: 0, fractionLost: loss }],
      ['pair', { type: 'candidate-pair', timestamp: 0, currentRoundTripTime: seconds }],
    ]);
    expect(readQuality({ stats, mids: [] })).toBe(level);
  },
);

// An empty spectrum must give the same floor as a silent one, not NaN. Three digits allow a
// difference below 0.0005.
it.each([
  [[], 0.032],
  [[0, 0], 0.032],
  [[255, 255], 0.354],
])('the spectrum %j has the level %s', (bytes, level) => {
  expect(levelOfSpectrum(Uint8Array.from(bytes))).toBeCloseTo(level, 3);
});
