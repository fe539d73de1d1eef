import type { MediaTrack } from './library';

export interface PictureOptions {
  fit?: 'cover' | 'contain';
  /** As people know their own face. */
  mirror?: boolean;
  /** Whose picture it is, as the element's `data-identity`. */
  identity?: string;
}

export interface PlayedTrack {
  element: HTMLMediaElement;
  /** Takes the element out of the page again. */
  stop(): void;
}

/** Between two tries to play a sound that the browser has refused. */
const REFUSED_MS = 1000;

/** Plays a track in a new element of the container, which a picture fills. */
export function playTrack(track: MediaTrack, container: Element, options: PictureOptions = {}): PlayedTrack {
  const { fit = 'contain', mirror, identity } = options;
  const element = track.attach();
  if (identity) element.dataset['identity'] = identity;
  if (track.kind === 'video') {
    // A picture has no sound of its own, and a browser lets a muted one start without a touch.
    element.muted = true;
    element.style.cssText = `position: absolute; inset: 0; width: 100%; height: 100%; object-fit: ${fit}`;
    if (mirror) element.style.transform = 'scaleX(-1)';
  }
  container.append(element);
  const stopTrying = track.kind === 'audio' ? playForSure(element) : undefined;
  return {
    element,
    stop() {
      stopTrying?.();
      track.detach(element);
      element.remove();
    },
  };
}

/**
 * After a reload, a browser plays no sound until the page has been touched or has opened the microphone, and doesn't
 * begin by itself then.
 */
function playForSure(element: HTMLMediaElement): () => void {
  const timer = setInterval(() => {
    if (element.paused) element.play().catch(() => undefined);
    else clearInterval(timer);
  }, REFUSED_MS);
  return () => clearInterval(timer);
}

/** A camera that doesn't say where it looks is a computer's, which looks at its user. */
export const facesUser = (track: MediaTrack) =>
  track.mediaStreamTrack.getSettings().facingMode !== 'environment';
