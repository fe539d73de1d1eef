/*
 * Holds the state of the room's own participant and of the others, and turns changes in it into
 * events. Own tracks are stored under numbers, and a change to them runs a hook through which the
 * room refills the slots and sends new notices. For the others, the latest notices are stored
 * first, then compared with the current subscriptions, so the comparison can be repeated whenever
 * the notices or the connection move on.
 */
import type {
  LocalParticipant,
  LocalTrack,
  Publication,
  RemoteParticipant,
  RemotePublication,
  RemoteTrack,
  RoomEvents,
} from '../library';
import { Emitter } from './emitter';
import type { Peer } from './peer';
import type { TrackNotice } from './protocol';
import { CapturedTrack, MessageTrack, PlayableTrack, slotOf } from './tracks';

class Member extends Emitter<{ networkQualityLevelChanged: [level: number] }> {
  sid = '';
  identity = '';
  /** Set by a test, in place of what is measured. */
  forcedQuality: number | null = null;
  /**
   * Undefined until the first report, so that one is emitted whatever its level.
   */
  #quality?: number;

  /** A track's id begins with its owner's, so a participant can't claim the id of another one's track. */
  trackSidOf(id: number): string {
    // Track 2 of the participant with sid "a" becomes "a.2" in every browser, as the number
    // travels in the notices.
    return `${this.sid}.${id}`;
  }

  tellQuality(measured: number): void {
    const level = this.forcedQuality ?? measured;
    if (level === this.#quality) return;
    this.#quality = level;
    this.emit('networkQualityLevelChanged', level);
  }
}

interface OwnHooks {
  onTracksChanged(): void;
  onMessage(text: string): void;
}

export class OwnParticipant extends Member implements LocalParticipant {
  readonly signalingRegion = 'local';
  /**
   * Keyed by the track object, so publishing the same one again finds its number instead of taking
   * a second slot.
   */
  readonly #published = new Map<LocalTrack, { id: number; stopFollowing(): void }>();
  readonly #hooks: OwnHooks;
  /**
   * Counts up and is not reused: a camera unpublished as 2 and published again becomes 3, which
   * the others see as a new track.
   */
  #lastID = 0;

  constructor(hooks: OwnHooks) {
    super();
    this.#hooks = hooks;
  }

  async publishTrack(track: LocalTrack): Promise<Publication> {
    const id = this.#published.get(track)?.id ?? this.add(track);
    this.#hooks.onTracksChanged();
    const isTrackEnabled = track.kind === 'data' || track.isEnabled;
    return { kind: track.kind, trackSid: this.trackSidOf(id), trackName: track.name, isTrackEnabled };
  }

  unpublishTrack(track: LocalTrack): void {
    // Has to come before the deletion, which drops the only reference to this function.
    this.#published.get(track)?.stopFollowing();
    if (this.#published.delete(track)) this.#hooks.onTracksChanged();
  }

  unpublishAll(): void {
    for (const track of [...this.#published.keys()]) this.unpublishTrack(track);
  }

  /** Publishes without telling anybody yet. Answers the track's id. */
  add(track: LocalTrack): number {
    let stopFollowing: () => void;
    if (track instanceof MessageTrack) stopFollowing = track.on('message', this.#hooks.onMessage);
    else if (track instanceof CapturedTrack && !this.trackIn(slotOf(track)))
      stopFollowing = track.on('changed', this.#hooks.onTracksChanged);
    else
      throw new Error('The local room takes one microphone, one camera and one screen of each participant.');
    // Reached only by an accepted track, so a refused one uses up no number and leaves nothing
    // stored.
    this.#lastID += 1;
    this.#published.set(track, { id: this.#lastID, stopFollowing });
    return this.#lastID;
  }

  trackIn(slot: number): MediaStreamTrack | null {
    for (const track of this.#published.keys()) {
      // Data has to be ruled out first, because slotOf would place it in a video slot.
      if (track.kind !== 'data' && slotOf(track) === slot) return track.mediaStreamTrack;
    }
    return null;
  }

  get notices(): TrackNotice[] {
    return [...this.#published].map(([track, { id }]) => ({
      id,
      kind: track.kind,
      name: track.name,
      enabled: track.kind === 'data' || track.isEnabled,
    }));
  }
}

type Subscription = RemotePublication & { track: RemoteTrack; isTrackEnabled: boolean };

export class OtherParticipant extends Member implements RemoteParticipant {
  readonly tracks = new Map<string, Subscription>();
  /** The audio energy that had been received at the last measurement. */
  energy = 0;
  notices: TrackNotice[] = [];

  constructor(
    readonly peer: Peer,
    private readonly room: Emitter<RoomEvents>,
  ) {
    super();
  }

  /** Makes `tracks` agree with what the participant has announced, as far as the connection carries it yet. */
  followNotices(): void {
    // An empty list of notices ends all subscriptions, which is how a leaving participant's tracks
    // are taken away.
    const announced = new Map(this.notices.map((notice) => [this.trackSidOf(notice.id), notice]));
    for (const [trackSid, publication] of this.tracks) {
      if (announced.has(trackSid)) continue;
      this.tracks.delete(trackSid);
      this.room.emit('trackUnsubscribed', publication.track, publication, this);
    }
    for (const [trackSid, notice] of announced) {
      const publication = this.tracks.get(trackSid);
      if (!publication) this.#subscribe(trackSid, notice);
      else if (publication.isTrackEnabled !== notice.enabled) {
        publication.isTrackEnabled = notice.enabled;
        if (publication.track instanceof PlayableTrack) publication.track.isEnabled = notice.enabled;
        this.room.emit(notice.enabled ? 'trackEnabled' : 'trackDisabled', publication, this);
      }
    }
  }

  #subscribe(trackSid: string, { kind, name, enabled }: TrackNotice): void {
    const received = this.peer.receivedIn(slotOf({ kind, name }));
    const track: RemoteTrack | undefined =
      kind === 'data'
        ? { kind, name }
        : received && Object.assign(new PlayableTrack(received, name), { isEnabled: enabled });
    // The slot doesn't exist before the connection is described. Nothing is stored then, so the
    // next followNotices tries again.
    if (!track) return;
    const publication = { kind, trackSid, trackName: name, isTrackEnabled: enabled, track };
    this.tracks.set(trackSid, publication);
    this.room.emit('trackSubscribed', track, publication, this);
  }
}
