import type { StatsReport } from './library';

const LOOK_INTERVAL_MS = 500;
/** Pictures and sound come many times a second. */
const LONGEST_STILLNESS_MS = 1500;

interface MediaSource {
  getStats(): Promise<StatsReport[]>;
  /** Whether any other participant sends sound or a picture now. */
  expectsMedia(): boolean;
}

/**
 * Notices within three seconds that nothing arrives any more. A library says so itself only after it has tried to get
 * the connection back, and until then a still picture looks like a person who listens.
 */
export class MediaFlow {
  #lastReading = 0;
  #received = 0;
  #lastChange = 0;
  #isInterrupted = false;
  #timer?: ReturnType<typeof setInterval>;

  constructor(
    private readonly source: MediaSource,
    private readonly onChange: (isInterrupted: boolean) => void,
  ) {}

  start(): void {
    this.#timer = setInterval(() => {
      // On a phone others read them more often than this.
      if (Date.now() - this.#lastReading > LOOK_INTERVAL_MS / 2) this.read().catch(() => undefined);
      this.judge();
    }, LOOK_INTERVAL_MS);
  }

  /** The source's statistics. Each reading also serves to notice whether something arrives. */
  async read(): Promise<StatsReport[]> {
    const report = await this.source.getStats();
    this.#lastReading = Date.now();
    this.#note(report);
    return report;
  }

  stop(): void {
    clearInterval(this.#timer);
    this.#timer = undefined;
  }

  /** Reports when a break begins or ends. Also called when a participant leaves, which may end one. */
  judge(): void {
    const isStill =
      this.#received > 0 &&
      this.source.expectsMedia() &&
      Date.now() - this.#lastChange > LONGEST_STILLNESS_MS;
    if (!this.#timer || isStill === this.#isInterrupted) return;
    this.#isInterrupted = isStill;
    this.onChange(isStill);
  }

  #note(report: StatsReport[]): void {
    const received = report
      .flatMap(({ remoteAudioTrackStats, remoteVideoTrackStats }) => [
        ...remoteAudioTrackStats,
        ...remoteVideoTrackStats,
      ])
      .reduce((sum, { bytesReceived }) => sum + (bytesReceived ?? 0), 0);
    if (received === this.#received && this.source.expectsMedia()) return;
    this.#received = received;
    this.#lastChange = Date.now();
  }
}
