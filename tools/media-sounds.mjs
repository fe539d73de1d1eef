// Plays the notification sounds into assets/audio/. Run it after changing a tune: node tools/media-sounds.mjs
import { mkdirSync, writeFileSync } from 'node:fs';
import { Mp3Encoder } from '@breezystack/lamejs';

const RATE = 24_000;
const PEAK = 0.7;

// Notes in semitones above the A of 440 Hz, with when each begins, in seconds. All tunes share one scale.
const D = 5;
const E = 7;
const FIS = 9;
const A = 12;
const B = 14;
const HIGH_D = 17;

const tunes = {
  'visit-start': [
    ...[D, FIS, A, HIGH_D].map((note, index) => [index * 0.11, note]),
    ...[D, FIS, A, HIGH_D].map((note, index) => [0.85 + index * 0.11, note]),
  ],
  'patient-join': [
    [0, A],
    [0.14, A],
    [0.34, HIGH_D],
  ],
  'visit-appears': [
    [0, FIS],
    [0.16, B],
  ],
  'visit-join': [
    [0, D],
    [0.12, A],
  ],
  'visit-leave': [
    [0, A],
    [0.12, D],
  ],
  'initial-chat-message': [
    [0, B],
    [0.08, HIGH_D],
  ],
  'auto-logout': [
    [0, A],
    [0.2, E],
    [0.6, A],
    [0.8, E],
  ],
};

// How high, how loud and how lasting each part of a struck bar's sound is.
const partials = [
  { ratio: 1, level: 1, decay: 0.3 },
  { ratio: 2, level: 0.25, decay: 0.18 },
  { ratio: 3.93, level: 0.12, decay: 0.06 },
];

function play(tune) {
  const length = Math.max(...tune.map(([start]) => start)) + 0.9;
  const samples = new Float32Array(Math.round(length * RATE));
  for (const [start, note] of tune) {
    const first = Math.round(start * RATE);
    const pitch = 440 * 2 ** (note / 12);
    for (let index = first; index < samples.length; index++) {
      const time = (index - first) / RATE;
      const attack = Math.min(1, time / 0.004);
      for (const { ratio, level, decay } of partials) {
        samples[index] +=
          attack * level * Math.exp(-time / decay) * Math.sin(2 * Math.PI * pitch * ratio * time);
      }
    }
  }
  const loudest = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  const fade = 0.05 * RATE;
  return Int16Array.from(samples, (sample, index) => {
    const end = Math.min(1, (samples.length - index) / fade);
    return (sample / loudest) * PEAK * end * 32_767;
  });
}

const folder = new URL('../assets/audio/', import.meta.url);
mkdirSync(folder, { recursive: true });
for (const [name, tune] of Object.entries(tunes)) {
  const encoder = new Mp3Encoder(1, RATE, 40);
  const parts = [encoder.encodeBuffer(play(tune)), encoder.flush()];
  writeFileSync(new URL(`${name}-notification-sound.mp3`, folder), Buffer.concat(parts.map(Buffer.from)));
}
