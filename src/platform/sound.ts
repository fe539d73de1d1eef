import { heldByTest } from './test-device';
import { getWindow } from './window';

export interface Sound {
  readonly isPlaying: boolean;
  /** From the start. Rejects while the person has not yet touched the page. */
  play(): Promise<void>;
  stop(): void;
}

/** Rejects when the address holds no sound that the device can play. */
export async function loadSound(uri: string): Promise<Sound> {
  const page = getWindow();
  if (!page) throw new Error('This device has no sound.');
  const audio = new page.Audio(uri);
  await new Promise<void>((resolve, reject) => {
    audio.oncanplay = () => resolve();
    // A phone that saves data loads no more until the sound is played.
    audio.onsuspend = () => resolve();
    audio.onerror = () => reject(new Error(audio.error?.message || 'The sound could not be loaded.'));
    audio.preload = 'auto';
    audio.load();
  });
  return {
    get isPlaying() {
      return !audio.paused && !audio.ended;
    },
    async play() {
      audio.currentTime = 0;
      if (!heldByTest({ kind: 'sound', uri })) await audio.play();
    },
    stop: () => audio.pause(),
  };
}
