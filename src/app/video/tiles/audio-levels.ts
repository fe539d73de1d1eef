/** What a tile remembers of its participant's voice. Levels run from 0 to 100. */
export interface Voice {
  previousAudioLevels: readonly number[];
  /** The mean of the previous levels. */
  audioLevel: number;
  talking: boolean;
  /** When `talking` last changed or was confirmed. */
  audioTimeStamp: number;
}

const WINDOW_SIZE = 10;
const TALKING_LEVEL = 35;
const SILENT_BEFORE_TALKING_MS = 500;
const SILENT_AFTER_TALKING_MS = 1000;
/** A sliver of the meter stays, to show that it works. */
export const RESTING_LEVEL = 2;

/** A measured level from 0 to 1 as the ear hears it. */
export const toMeterLevel = (level: number) =>
  level > 0 ? Math.min(100, Math.max(0, Math.round(100 * (Math.log10(level) / 1.5 + 1)))) : 0;

/** The level that stands in for a measurement when none has come. */
export const toFadedLevel = (level: number) => Math.max(RESTING_LEVEL, level / 2);

export function addLevel(voice: Voice, level: number, time: number): Voice {
  const previousAudioLevels = [...voice.previousAudioLevels, level].slice(-WINDOW_SIZE);
  const audioLevel = previousAudioLevels.reduce((sum, value) => sum + value) / previousAudioLevels.length;
  const isLoud = audioLevel >= TALKING_LEVEL;
  const elapsed = time - voice.audioTimeStamp;
  const counts = voice.talking
    ? isLoud || elapsed >= SILENT_AFTER_TALKING_MS
    : isLoud && elapsed >= SILENT_BEFORE_TALKING_MS;
  return {
    ...voice,
    previousAudioLevels,
    audioLevel,
    ...(counts && { talking: isLoud, audioTimeStamp: time }),
  };
}
