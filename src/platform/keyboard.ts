import { createSignal, listen } from './signal';
import { getWindow } from './window';

/** Shaped like React Native's own keyboard event. */
export interface KeyboardChange {
  /** Milliseconds. */
  duration: number;
  /** The space that the keyboard takes; its height is 0 when it went away. */
  endCoordinates: { screenX: number; screenY: number; width: number; height: number };
}

export interface OnScreenKeyboard {
  onShow(listener: (change: KeyboardChange) => void): () => void;
  onHide(listener: (change: KeyboardChange) => void): () => void;
  /** Puts the keyboard away by taking the focus from the field. */
  dismiss(): void;
}

export const keyboard: OnScreenKeyboard = {
  onShow: (listener) => changes.add((change) => change.endCoordinates.height > 0 && listener(change)),
  onHide: (listener) => changes.add((change) => change.endCoordinates.height === 0 && listener(change)),
  dismiss: () => (getWindow()?.document.activeElement as HTMLElement | null)?.blur?.(),
};

/** For tests: a keyboard of that height, in pixels, slides in; 0 slides it out. */
export const setKeyboardHeight = (height: number) => changes.emit(changeOf(height));

/** Less than this is the address bar that comes and goes. */
const LOWEST_KEYBOARD = 120;
const SLIDE_TIME = 250;

const changes = createSignal<KeyboardChange>((emit) => {
  const page = getWindow();
  const viewport = page?.visualViewport;
  if (!page || !viewport) return undefined;
  let last = '';
  return listen(viewport, 'resize', () => {
    // Zooming in with two fingers makes the visual viewport smaller, too.
    const hidden = Math.round(page.innerHeight - viewport.height * viewport.scale);
    const height = hidden >= LOWEST_KEYBOARD ? hidden : 0;
    // On a device that is turned, the same keyboard stands at another place.
    const place = height ? `${height}/${page.innerHeight}` : '';
    if (place === last) return;
    last = place;
    emit(changeOf(height));
  });
});

function changeOf(height: number): KeyboardChange {
  const { innerWidth: width = 0, innerHeight = 0 } = getWindow() ?? {};
  return {
    duration: SLIDE_TIME,
    endCoordinates: { screenX: 0, screenY: innerHeight - height, width, height },
  };
}
