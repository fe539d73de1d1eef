import { listen } from './signal';
import { heldByTest, testDevice } from './test-device';
import { getWindow } from './window';

export interface Sound {
  readonly isPlaying: boolean;
  /** From the start. Rejects while the person has not yet touched the page. */
  play(): Promise<void>;
  stop(): void;
}

/** Rejects when the address holds no sound that the device can play. */
export async function loadSound(uri: string): Promise<Sound> {
  const audio = testDevice.active ? undefined : await loadAudio(uri);
  return {
    get isPlaying() {
      return audio ? !audio.paused && !audio.ended : false;
    },
    async play() {
      if (!audio) return void heldByTest({ kind: 'sound', uri });
      audio.currentTime = 0;
      await audio.play();
    },
    stop: () => audio?.pause(),
  };
}

/**
 * A page in the background loads no sound, unless it has played one before. So the next press plays this one, unheard.
 */
export function allowSoundsInBackground(uri: string): void {
  const play = () => {
    if (testDevice.active) return;
    const audio = new Audio(uri);
    audio.volume = 0;
    audio.play().catch(() => undefined);
  };
  listen(getWindow(), 'click', play, { capture: true, once: true });
}

async function loadAudio(uri: string): Promise<HTMLAudioElement> {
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
  return audio;
}
