import { listen } from './signal';
import { getWindow } from './window';

/** Keeps the screen lit until the answered function is called. */
export function keepAwake(): () => void {
  const page = getWindow();
  let lock: Promise<WakeLockSentinel | undefined> | undefined;
  const take = () => {
    if (page?.document.visibilityState !== 'visible') return;
    // Refused when the battery is low: then the screen goes dark, and nothing else is lost.
    lock = page.navigator.wakeLock?.request('screen').catch(() => undefined);
  };
  take();
  // The browser drops the lock whenever the page is left.
  const stop = listen(page?.document, 'visibilitychange', take);
  return () => {
    stop();
    lock?.then((held) => held?.release());
  };
}

export interface Orientation {
  /** Answers whether the device obeys: a browser does so only for an installed or full-screen application. */
  lock(kind: 'portrait' | 'landscape'): Promise<boolean>;
  unlock(): void;
}

type LockableOrientation = ScreenOrientation & { lock?(kind: string): Promise<void> };

export const orientation: Orientation = {
  async lock(kind) {
    const screen = getOrientation();
    if (!screen?.lock) return false;
    return screen.lock(kind).then(
      () => true,
      () => false,
    );
  },
  unlock: () => getOrientation()?.unlock?.(),
};

const getOrientation = () => getWindow()?.screen.orientation as LockableOrientation | undefined;
