import { storage } from '@/platform';

/** Support staff switch the diagnostics on by hand, in the browser's storage. Anything but JSON's true is off. */
export const isInsightsOverlayEnabled = async () =>
  (await storage.getValue('enableVideoInsightsOverlay').catch(() => false)) === true;
