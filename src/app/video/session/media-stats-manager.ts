/*
 * Gathers telemetry records in memory, mirrors them to storage and sends them in batches. The log
 * operations meet in logEvent, which stamps and filters a record, adds it to the cache and has it
 * stored. sendStats moves the cache into inFlight until the upload is settled, and a failed batch
 * returns to the cache. Storage is not written until restoreCache has run, so
 * startMediaStatsManager has to be called before records can outlast a restart.
 */
import { device, storage } from '@/platform';
import type { ID, Store } from '@/store';
import { get, now } from '@/utils';

const CACHE_KEY = '_rarezeAppMediaStatsCache';
const UPLOAD_INTERVAL_MS = 5000;
const MOST_RECORDS = 5000;
const RECORDS_AFTER_CUT = 1000;

const MediaStatsType = { info: 0, control: 1, audio: 2, video: 3 } as const;
type MediaStatsType = (typeof MediaStatsType)[keyof typeof MediaStatsType];

/**
 * Names are compared exactly: trackSid is removed while trackSID passes.
 */
const NEVER_SENT = new Set([
  'trackId',
  'trackSid',
  'ssrc',
  'captureDimensions',
  'captureFrameRate',
  'visit_id',
  'status',
  'allowed_at',
]);

export type MediaStatsRecord = Record<string, unknown>;

interface LogOptions {
  /** The visit that the record is about, where it is not the current one. */
  visitId?: ID | null;
}

interface Application {
  getStore(): Store;
  getConfig(): Readonly<Record<string, unknown>>;
  upload(stats: MediaStatsRecord[]): Promise<unknown>;
}

/**
 * Collects what happens to calls, keeps it across restarts, and uploads it every five seconds. The answered
 * operations become the application's.
 */
export function createMediaStatsManager(app: Application) {
  let cache: MediaStatsRecord[] = [];
  /** Batches that the service has not confirmed yet, oldest first. */
  const inFlight = new Set<MediaStatsRecord[]>();
  const visitInfo = new Map<string, MediaStatsRecord>();
  /** Writing before the stored records are read would destroy them. */
  let isRestored = false;
  let timer: ReturnType<typeof setInterval> | undefined;

  function logEvent(fields: object, type: MediaStatsType, { visitId }: LogOptions = {}): void {
    if (get(globalThis, '_rarezeDisableMediaStats')) return;
    const { selectors, getState } = app.getStore();
    const state = getState();
    const visitID = visitId ?? selectors.getCurrentVisitID(state);
    const userID = selectors.getCurrentUserID(state);
    if (!visitID || !userID) return;
    const stamp = { visitID, userID, deviceInstanceID: selectors.getDeviceInstanceID(state) };
    // Later parts win: the fields may replace the stamp, but not the timestamp or the type.
    const entries = Object.entries({ ...stamp, ...fields, timestamp: now(), type });
    const record: MediaStatsRecord = Object.fromEntries(entries.filter(([name]) => !NEVER_SENT.has(name)));
    // An info record does not go this way again, which ends the mutual calls of logEvent and
    // noteVisitInfo.
    if (type !== MediaStatsType.info) noteVisitInfo(record, visitID, userID);
    cache.push(record);
    persistCache();
  }

  /** The codecs and the time zone are told once, and again when one of them changes. */
  function noteVisitInfo({ type, codec }: MediaStatsRecord, visitId: ID, userID: ID): void {
    const key = `${visitId}-${userID}`;
    const known = visitInfo.get(key) ?? {};
    // getTimezoneOffset counts the minutes from local time to UTC, so a place two hours ahead of
    // UTC gives -120 and is told as 120.
    const info: MediaStatsRecord = { ...known, tzOffset: 0 - new Date().getTimezoneOffset() };
    if (codec && type === MediaStatsType.video) info.videoCodec = codec;
    if (codec && type === MediaStatsType.audio) info.audioCodec = codec;
    if (Object.keys(info).every((name) => info[name] === known[name])) return;
    visitInfo.set(key, info);
    logEvent(info, MediaStatsType.info, { visitId });
  }

  function persistCache(): void {
    if (cache.length > MOST_RECORDS) {
      // The oldest go first: at 5001 records, 4001 are removed and 1000 stay. logAbout leads back
      // into persistCache, but the cache is short by then, so it is not cut again.
      const dropped = cache.splice(0, cache.length - RECORDS_AFTER_CUT);
      logAbout(dropped[0]!, { event: 'dropped-telemetry', count: dropped.length });
    }
    if (!isRestored) return;
    // Batches on their way are written too, ahead of the cache, so a restart during an upload does
    // not lose them; they may then be sent a second time.
    storage
      .setValue(CACHE_KEY, [...inFlight, cache].flat())
      .catch((error) => console.error('ERROR: Failed to keep media stats', error));
  }

  function logAbout({ visitID, userID }: MediaStatsRecord, fields: object): void {
    logEvent({ ...fields, visitID, userID }, MediaStatsType.control);
  }

  async function sendStats(): Promise<void> {
    const { selectors, getState } = app.getStore();
    // The service takes records only within a session.
    if (cache.length === 0 || !selectors.getCurrentUserID(getState())) return;
    // Records logged during the upload go into the new array and leave the batch as it is.
    const batch = cache;
    cache = [];
    inFlight.add(batch);
    try {
      await app.upload(batch);
    } catch (error) {
      // An earlier batch may have failed first, and be back already.
      cache = [...batch, ...cache].sort((a, b) => Number(a.timestamp) - Number(b.timestamp));
      console.error('ERROR: Failed to send media stats', error);
    }
    // No await lies between the return to the cache and this line, so a failed batch can't be
    // stored twice. After a success the batch is in neither place, and persistCache takes it out
    // of storage.
    inFlight.delete(batch);
    persistCache();
  }

  async function restoreCache(): Promise<void> {
    let stored: MediaStatsRecord[] = [];
    try {
      const parsed: unknown = JSON.parse((await storage.getItem(CACHE_KEY)) ?? '[]');
      if (Array.isArray(parsed)) stored = parsed.filter(Boolean);
    } catch (error) {
      console.error('ERROR: Failed to restore stats', error);
    }
    cache = [...stored, ...cache];
    isRestored = true;
    if (stored.length > 0) logAbout(stored.at(-1)!, { event: 'recovered-media-stats' });
    // With nothing stored logAbout is not called, and this is what writes the records that were
    // logged during the reading.
    if (cache.length > 0) persistCache();
  }

  return {
    mediaStatsManagerLogAudioStats: (fields: object) => logEvent(fields, MediaStatsType.audio),
    mediaStatsManagerLogVideoStats: (fields: object) => logEvent(fields, MediaStatsType.video),
    mediaStatsManagerLogInfoEvent: (fields: object) => logEvent(fields, MediaStatsType.info),
    /** Notes a step of a call. Without a visit and a signed-in person nothing is noted. */
    mediaStatsManagerLogCtrlEvent: (
      fields: { event: string; [detail: string]: unknown },
      options?: LogOptions,
    ) => logEvent(fields, MediaStatsType.control, options),

    async mediaStatsManagerLogClientInfo(extra?: object): Promise<void> {
      const [model, system, systemVersion] = await Promise.all([
        device.getModel(),
        device.getSystemName(),
        device.getSystemVersion(),
      ]);
      const { selectors, getState } = app.getStore();
      const config = app.getConfig();
      const client = {
        version: 1,
        appPackageID: get(config, 'app.packageID'),
        appVersion: get(config, 'app.version'),
        buildTag: get(config, 'build.tag'),
        buildVersion: get(config, 'build.version'),
        videoProvider: 'twilio',
        videoSessionID: selectors.getCurrentVisitVideoSessionID(getState()),
        platform: get(config, 'device.platform'),
        client: `${model} (${system} ${systemVersion})`,
      };
      // The caller's extra fields come last and can replace the ones gathered here.
      logEvent({ ...client, ...extra }, MediaStatsType.info);
    },

    async startMediaStatsManager(): Promise<void> {
      // A second start while the timer runs adds no second one.
      timer ??= setInterval(sendStats, UPLOAD_INTERVAL_MS);
      await restoreCache();
      await sendStats();
    },

    stopMediaStatsManager(): void {
      clearInterval(timer);
      timer = undefined;
      // What is left goes out at once instead of waiting for a timer that no longer runs. The
      // outcome is not awaited, and a failed batch returns to the cache.
      void sendStats();
    },
  };
}

export type MediaStatsManager = ReturnType<typeof createMediaStatsManager>;
