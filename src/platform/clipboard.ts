/*
 * Reads and writes the clipboard's text, in the test device's memory while that is active and
 * through the browser's asynchronous clipboard otherwise.
 */
import { testDevice } from './test-device';
import { getWindow } from './window';

export interface Clipboard {
  /** Rejects when the device refuses. */
  setText(text: string): Promise<void>;
  getText(): Promise<string>;
}

export const clipboard: Clipboard = {
  async setText(text) {
    if (testDevice.active) testDevice.clipboard = text;
    else await getClipboard().writeText(text);
  },
  getText: async () => (testDevice.active ? testDevice.clipboard : getClipboard().readText()),
};

function getClipboard() {
  const found = getWindow()?.navigator.clipboard;
  // Both callers are async, so this reaches them as a rejected promise.
  if (!found) throw new Error('This device has no clipboard for the application.');
  return found;
}
