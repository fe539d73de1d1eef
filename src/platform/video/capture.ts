import type { LocalMediaTrack, VideoLibrary } from './library';
import type { RoomConnection } from './room-connection';

export interface CaptureWish {
  /** The device is open. */
  on: boolean;
  /** False keeps the device open, and the track silent or black. */
  enabled: boolean;
  constraints: MediaTrackConstraints;
  /** The room that the track is sent into. */
  publishTo: Pick<RoomConnection, 'publish' | 'unpublish'> | undefined;
}

interface CaptureHooks {
  /** The device has been opened or changed, or it was released. */
  onTrack?(track: LocalMediaTrack | undefined): void;
  /** The capture is off after it. */
  onError(error: unknown): void;
}

/**
 * A camera or a microphone, kept as it is wished to be. Opening a device takes its time and wishes change meanwhile:
 * whatever stops the sending happens at once, and whatever starts it looks at the latest wish first.
 */
export class Capture {
  #wish: CaptureWish = { on: false, enabled: true, constraints: {}, publishTo: undefined };
  #track?: LocalMediaTrack;
  /** The constraints that the track was opened with, as JSON. */
  #opened?: string;
  #work = Promise.resolve();

  constructor(
    private readonly kind: 'audio' | 'video',
    private readonly loadLibrary: () => Promise<VideoLibrary>,
    private readonly hooks: CaptureHooks,
  ) {}

  get track(): LocalMediaTrack | undefined {
    return this.#track;
  }

  /** Settles when the wish is fulfilled or has failed, and never rejects. */
  set(changes: Partial<CaptureWish>): Promise<void> {
    const before = this.#wish;
    const wish = { ...before, ...changes };
    this.#wish = wish;
    if (this.#track && (!wish.on || wish.publishTo !== before.publishTo))
      before.publishTo?.unpublish(this.#track);
    if (!wish.on) this.#release();
    this.#track?.enable(wish.enabled);
    this.#work = this.#work.then(() => this.#fulfil()).catch((error) => this.#fail(error));
    return this.#work;
  }

  async #fulfil(): Promise<void> {
    if (!this.#wish.on) return;
    if (this.#track) await this.#change(this.#track);
    else await this.#open();
    if (this.#track) await this.#wish.publishTo?.publish(this.#track);
  }

  async #open(): Promise<void> {
    const library = await this.loadLibrary();
    const { on, constraints } = this.#wish;
    if (!on) return;
    const track = await (this.kind === 'audio'
      ? library.createLocalAudioTrack(constraints)
      : library.createLocalVideoTrack(constraints));
    if (!this.#wish.on) return void track.stop();
    track.enable(this.#wish.enabled);
    track.on('stopped', () => this.#reopen(track));
    this.#track = track;
    this.#opened = JSON.stringify(constraints);
    this.hooks.onTrack?.(track);
  }

  async #change(track: LocalMediaTrack): Promise<void> {
    const { constraints } = this.#wish;
    if (JSON.stringify(constraints) === this.#opened) return;
    // The video service's library says "stopped" in the middle of a restart, too.
    this.#opened = undefined;
    await track.restart(constraints);
    if (this.#track !== track) return void track.stop();
    this.#opened = JSON.stringify(constraints);
    this.hooks.onTrack?.(track);
  }

  /** The device went away by itself: another one may stand in for it. */
  #reopen(track: LocalMediaTrack): void {
    if (this.#track !== track || this.#opened === undefined) return;
    this.#wish.publishTo?.unpublish(track);
    this.#release();
    // The browser tells of the devices that are left only later.
    const { deviceId, ...constraints } = this.#wish.constraints;
    void this.set({ constraints });
  }

  #fail(error: unknown): void {
    if (!this.#wish.on) return;
    void this.set({ on: false });
    this.hooks.onError(error);
  }

  #release(): void {
    const track = this.#track;
    if (!track) return;
    this.#track = undefined;
    track.stop();
    this.hooks.onTrack?.(undefined);
  }
}
