import { heldByTest } from './test-device';
import { getWindow } from './window';

/** The device's own plain dialog with one button. The application stands still until it is closed. */
export function showSystemAlert(title: string, message = ''): void {
  if (heldByTest({ kind: 'alert', title, message })) return;
  getWindow()?.alert([title, message].filter(Boolean).join('\n\n'));
}
