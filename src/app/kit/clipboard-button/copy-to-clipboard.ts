import { clipboard } from '@/platform';

/** Rejects when the device has no clipboard or refuses. */
export const copyToClipboard = (text: unknown): Promise<void> => clipboard.setText(String(text));
