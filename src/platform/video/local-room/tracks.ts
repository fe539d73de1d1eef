/*
 * Wraps the browser's media tracks for playing and capturing, and carries text messages as a track
 * of their own. The wrapper outlives the media track inside it: a restart swaps the device's
 * track, updates the attached elements and emits 'changed', on which a published track is put into
 * its slot again.
 */
import { type LocalDataTrack, type LocalMediaTrack, type MediaTrack, SCREEN_TRACK_NAME } from '../library';
import { Emitter } from './emitter';

/** Every connection carries these three each way from its start, whether or not anything is sent in them. */
export const SLOTS = ['audio', 'video', 'video'] as const;

/** The microphone, the camera and the screen each have their own slot. */
export const slotOf = ({ kind, name }: { kind: string; name: string }) =>
  kind === 'audio' ? 0 : name === SCREEN_TRACK_NAME ? 2 : 1;

export async function openDevice(kind: 'audio' | 'video', constraints: MediaTrackConstraints = {}) {
  const stream = await navigator.mediaDevices.getUserMedia({ [kind]: constraints });
  // Only one kind is asked for, so the stream's first track is the wanted one.
  return stream.getTracks()[0]!;
}

export class PlayableTrack extends Emitter<{ changed: []; stopped: [] }> implements MediaTrack {
  readonly kind: 'audio' | 'video';
  isEnabled = true;
  /**
   * Remembered so that play can give them a replacement track.
   */
  readonly #elements = new Set<HTMLMediaElement>();

  constructor(
    public mediaStreamTrack: MediaStreamTrack,
    readonly name: string,
  ) {
    super();
    this.kind = mediaStreamTrack.kind === 'audio' ? 'audio' : 'video';
  }

  attach(): HTMLMediaElement {
    const element = document.createElement(this.kind);
    element.autoplay = true;
    element.setAttribute('playsinline', '');
    element.srcObject = new MediaStream([this.mediaStreamTrack]);
    this.#elements.add(element);
    return element;
  }

  detach(element: HTMLMediaElement): void {
    if (this.#elements.delete(element)) element.srcObject = null;
  }

  protected play(track: MediaStreamTrack): void {
    this.mediaStreamTrack = track;
    for (const element of this.#elements) element.srcObject = new MediaStream([track]);
  }
}

export class CapturedTrack extends PlayableTrack implements LocalMediaTrack {
  #isStopped = false;

  constructor(track: MediaStreamTrack, options?: { name: string }) {
    super(track, options?.name ?? track.id);
    // The browser fires this when the source ends by itself, not after a call of stop(), so
    // restart can stop the old track without ending this one.
    track.onended = () => this.stop();
  }

  enable(enabled = true): void {
    if (enabled === this.isEnabled) return;
    this.isEnabled = enabled;
    this.mediaStreamTrack.enabled = enabled;
    this.emit('changed');
  }

  async restart(constraints: MediaTrackConstraints): Promise<void> {
    // A phone opens only one of its cameras at a time.
    this.mediaStreamTrack.stop();
    const track = await openDevice(this.kind, constraints);
    // stop() may have been called while the device was opening; without this the new track would
    // go on capturing.
    if (this.#isStopped) return track.stop();
    // A new media track starts enabled, so a muted one has to be muted again before it is played
    // or sent.
    track.enabled = this.isEnabled;
    track.onended = () => this.stop();
    this.play(track);
    this.emit('changed');
  }

  stop(): void {
    if (this.#isStopped) return;
    this.#isStopped = true;
    this.mediaStreamTrack.stop();
    this.emit('stopped');
  }
}

export class MessageTrack extends Emitter<{ message: [text: string] }> implements LocalDataTrack {
  readonly kind = 'data';
  readonly name = 'messages';

  send(text: string): void {
    // Goes no further than the listeners; publishing adds the one that passes the text to the
    // peers.
    this.emit('message', text);
  }
}
