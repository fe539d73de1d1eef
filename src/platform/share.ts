import { links } from './links';
import { heldByTest } from './test-device';
import { getWindow } from './window';

export interface ShareOptions {
  title?: string;
  message?: string;
  url?: string;
  /** Of an e-mail. */
  subject?: string;
  /** One target in place of the device's own choice. */
  social?: 'twitter' | 'facebook' | 'email';
}

/** Opens the share sheet, or the one target. Closing the sheet without a choice is no failure. */
export async function share(options: ShareOptions): Promise<void> {
  const { title, message = '', url = '', subject = '', social } = options;
  if (social) return links.openURL(TARGETS[social]({ message, url, subject }));
  if (heldByTest({ kind: 'share', title, message, url })) return;
  const device = getWindow()?.navigator;
  if (!device?.share) throw new Error('This device has nothing to share with.');
  try {
    await device.share({ title, text: message, url: url || undefined });
  } catch (error) {
    if ((error as DOMException).name !== 'AbortError') throw error;
  }
}

const encode = encodeURIComponent;

const TARGETS: Record<
  NonNullable<ShareOptions['social']>,
  (parts: { message: string; url: string; subject: string }) => string
> = {
  twitter: ({ message, url }) =>
    `https://twitter.com/intent/tweet?text=${encode(message)}&url=${encode(url)}`,
  facebook: ({ message, url }) =>
    `https://www.facebook.com/sharer/sharer.php?u=${encode(url)}&quote=${encode(message)}`,
  email: ({ message, url, subject }) =>
    `mailto:?subject=${encode(subject)}&body=${encode([message, url].filter(Boolean).join('\n\n'))}`,
};
