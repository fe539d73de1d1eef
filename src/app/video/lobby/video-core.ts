import { Capture, type MediaTrack, type VideoLibrary } from '@/platform';

type CoreState = 'idle' | 'acquiring' | 'ready' | 'failed';

export interface VideoCoreListeners {
  onStateChange(state: CoreState, priorState: CoreState, error?: unknown): void;
  /** Nothing while the camera is off. */
  onLocalVideoTrack(track: MediaTrack | undefined): void;
  onLocalVideoEnabledChange(on: boolean): void;
  onLocalAudioEnabledChange(on: boolean): void;
  /** The camera is off after it. */
  onCameraError(error: unknown): void;
}

/**
 * The camera and the microphone in the lobby. Nothing is sent yet. Only the microphone is needed: a person without a
 * camera can still speak with their provider.
 */
export class VideoCoreWeb {
  readonly #listeners: VideoCoreListeners;
  readonly #camera: Capture;
  readonly #microphone: Capture;
  #state: CoreState = 'idle';
  #isOn = { audio: true, video: true };

  constructor(loadLibrary: () => Promise<VideoLibrary>, listeners: VideoCoreListeners) {
    this.#listeners = listeners;
    this.#camera = new Capture('video', loadLibrary, {
      onTrack: listeners.onLocalVideoTrack,
      onError: (error) => {
        this.toggleVideo();
        listeners.onCameraError(error);
      },
    });
    this.#microphone = new Capture('audio', loadLibrary, { onError: (error) => this.#end('failed', error) });
  }

  /** Ends in the state "ready" or "failed", unless the core is destroyed first. */
  async acquireHardware(): Promise<void> {
    this.#setState('acquiring');
    await Promise.all([
      this.#camera.set({ on: true, constraints: { facingMode: 'user' } }),
      this.#microphone.set({ on: true }),
    ]);
    if (this.#state === 'acquiring') this.#setState('ready');
  }

  toggleVideo(): void {
    this.#isOn.video = !this.#isOn.video;
    void this.#camera.set({ on: this.#isOn.video });
    this.#listeners.onLocalVideoEnabledChange(this.#isOn.video);
  }

  toggleAudio(): void {
    this.#isOn.audio = !this.#isOn.audio;
    void this.#microphone.set({ enabled: this.#isOn.audio });
    this.#listeners.onLocalAudioEnabledChange(this.#isOn.audio);
  }

  /** Releases both devices, also one that is still being opened. */
  destroy(): void {
    this.#end('idle');
  }

  #end(state: CoreState, error?: unknown): void {
    for (const device of [this.#camera, this.#microphone]) void device.set({ on: false });
    this.#setState(state, error);
  }

  #setState(state: CoreState, error?: unknown): void {
    const priorState = this.#state;
    this.#state = state;
    if (state !== priorState) this.#listeners.onStateChange(state, priorState, error);
  }
}
