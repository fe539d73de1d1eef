/*
 * Gathers what the application needs for calls into one object: the session manager, the media
 * statistics, the preflight check and a way to ask whether a call is running.
 */
import type { ComponentBase, Emitter } from '@/framework';
import type { Store } from '@/store';
import { createMediaStatsManager, type MediaStatsManager } from './media-stats-manager';
import { runTwilioPreflight } from './preflight-checks';
import { createVideoSessionManager, type VideoSessionManager } from './session-manager';
import { TwilioSession } from './twilio-session';

/** What the application can do for calls. It comes with the pages, so the sign-in page has none of it. */
export interface CallServices extends VideoSessionManager, MediaStatsManager {
  runTwilioPreflight: typeof runTwilioPreflight;
  isInCall(): boolean;
}

interface Application extends Pick<Emitter, 'emit'>, Pick<ComponentBase, 'rarezeAPI'> {
  getStore(): Store;
  getConfig(): Readonly<Record<string, unknown>>;
}

export const createCallServices = (app: Application): CallServices => ({
  ...createVideoSessionManager(app),
  ...createMediaStatsManager({
    // Wrapped in functions so that store and configuration are fetched when needed, not when the
    // services are created.
    getStore: () => app.getStore(),
    getConfig: () => app.getConfig(),
    upload: (stats) => app.rarezeAPI('recordMediaStats', { stats }),
  }),
  runTwilioPreflight,
  isInCall: () => TwilioSession.session !== undefined,
});
