const HISTORY_MS = 1000;
const CHECK_INTERVAL_MS = 250;
const CHANGE_INTERVAL_MS = 600;
const TALKING_LOUDNESS = 0.35;

/** A level from 0 to 1 as the ear has it: 0.032 and less are 0. */
const loudnessOf = (level: number) => Math.min(1, Math.max(0, Math.log10(level) / 1.5 + 1));

/** Works out from the audio levels of the streams who is talking. */
export class TalkingDetector {
  readonly #histories = new Map<string, { time: number; value: number }[]>();
  #talking?: string;
  #lastCheck = Number.NEGATIVE_INFINITY;
  #lastChange = Number.NEGATIVE_INFINITY;

  /** Takes a level from 0 to 1. Answers the two streams when another one has begun to talk. */
  hear(streamId: string, level: number, time: number): { now: string; before?: string } | undefined {
    if (!(level >= 0 && level <= 1)) return undefined;
    const recent = (this.#histories.get(streamId) ?? []).filter((sample) => time - sample.time < HISTORY_MS);
    this.#histories.set(streamId, [...recent, { time, value: loudnessOf(level) }]);
    if (time - this.#lastCheck < CHECK_INTERVAL_MS) return undefined;
    this.#lastCheck = time;
    const [now, before] = [this.findLoudest(), this.#talking];
    if (!now || now === before || time - this.#lastChange < CHANGE_INTERVAL_MS) return undefined;
    this.#lastChange = time;
    this.#talking = now;
    return { now, before };
  }

  /** The loudest stream; of two equally loud ones the first. Undefined while all are quiet. */
  findLoudest(): string | undefined {
    let loudest = { streamId: '', mean: -1 };
    for (const [streamId, history] of this.#histories) {
      const mean = history.reduce((sum, { value }) => sum + value, 0) / history.length;
      if (mean > loudest.mean) loudest = { streamId, mean };
    }
    return loudest.mean >= TALKING_LOUDNESS ? loudest.streamId : undefined;
  }

  forget(streamId: string): void {
    this.#histories.delete(streamId);
    this.#lastCheck = this.#lastChange = Number.NEGATIVE_INFINITY;
    if (this.#talking === streamId) this.#talking = undefined;
  }
}
