/*
 * Joins one room through the library, translates its events into plain records for the handlers,
 * and publishes the user's own tracks. `connect` leads to `#enter`, which subscribes to the room's
 * events before it reports the room and the tracks already there; `#end` closes the stay, whether
 * it was asked for or came from the library. Own and remote tracks meet in `#tellOfTrack`, which
 * picks the handler by name. `#remoteTracks` keeps which remote tracks are sent, and the
 * `MediaFlow` goes by it to tell a break from a quiet room. `#isOver` never returns to false, so
 * another stay needs another instance.
 */
import type {
  ConnectOptions,
  LocalDataTrack,
  LocalMediaTrack,
  MediaTrack,
  Participant,
  Publication,
  RemoteParticipant,
  RemotePublication,
  Room,
  RoomError,
  StatsReport,
  TrackKind,
  VideoLibrary,
} from './library';
import { MediaFlow } from './media-flow';

export interface ParticipantRecord {
  sid: string;
  identity: string;
}

export interface RoomRecord {
  localParticipant: ParticipantRecord & { signalingRegion: string };
  /** The local one, too. */
  participants: ParticipantRecord[];
  mediaRegion: string;
}

export interface TrackRecord {
  readonly trackSid: string;
  readonly trackName: string;
  /**
   * Read live from the track for one's own, but a snapshot from the time of the event for a remote
   * one, whose later changes come as Enabled and Disabled events.
   */
  readonly enabled: boolean;
  /** What can be played; a data track has none. */
  readonly media?: MediaTrack;
}

export interface ParticipantEvent {
  participant: ParticipantRecord;
}

export interface TrackEvent extends ParticipantEvent {
  track: TrackRecord;
}

/**
 * Parts of the handler names: `Added` and `audio` make `onParticipantAddedAudioTrack`. The type
 * below and the lookup in `#tellOfTrack` both build on these words, so they can't change without
 * the handlers.
 */
const KIND_NAMES = { audio: 'Audio', video: 'Video', data: 'Data' } as const;

type TrackChange = 'Added' | 'Removed' | 'Enabled' | 'Disabled';

/** One's own tracks are told of like everybody else's. */
type TrackHandlers = Record<
  `onParticipant${TrackChange}${(typeof KIND_NAMES)[TrackKind]}Track`,
  (event: TrackEvent) => void
>;

export interface RoomHandlers extends Partial<TrackHandlers> {
  onRoomDidConnect(room: RoomRecord): void;
  onRoomDidFailToConnect(failure: RoomError): void;
  /** Without an error it was asked for. */
  onRoomDidDisconnect(event: { error?: RoomError }): void;
  /** True: nothing has arrived from anybody for seconds, or the library is trying to get the connection back. */
  onRoomInterrupted(isInterrupted: boolean): void;
  onRoomParticipantDidConnect(event: ParticipantEvent): void;
  onRoomParticipantDidDisconnect(event: ParticipantEvent): void;
  onDominantSpeakerDidChange(event: Partial<ParticipantEvent>): void;
  onParticipantVideoTrackSwitchedOff(event: ParticipantEvent): void;
  onParticipantVideoTrackSwitchedOn(event: ParticipantEvent): void;
  /** The participant is the sender as the room knows them, whatever the message says. */
  onDataTrackMessageReceived(event: ParticipantEvent & { message: string }): void;
  onNetworkQualityLevelsChanged(event: ParticipantEvent & { quality: number; isLocalUser: boolean }): void;
  onLocalParticipantTrackWarning(event: { publication: Publication; warningName: string }): void;
  onLocalParticipantTrackWarningsCleared(event: { publication: Publication }): void;
}

const recordOf = ({ sid, identity }: Participant): ParticipantRecord => ({ sid, identity });

/**
 * One stay in a room, told to its handlers as plain records. It sends no sound or picture until one is published,
 * and once it is over nothing more is heard of it.
 */
export class RoomConnection {
  readonly #handlers: RoomHandlers;
  /** A track whose publication is under way has no record yet. */
  readonly #published = new Map<LocalMediaTrack, { record?: TrackRecord }>();
  /**
   * Set from `#enter` until `#end`; `isConnected`, `publish` and `sendString` go by it.
   */
  #room?: Room;
  #messages?: LocalDataTrack;
  #isOver = false;
  /** By its id: whether the track is sent now. */
  readonly #remoteTracks = new Map<string, boolean>();
  #isReconnecting = false;
  /**
   * Its all-clear is held back while the library reconnects, since false || true still reports an
   * interruption. Media also counts as expected during that time, even when no remote track is
   * being sent.
   */
  readonly #flow = new MediaFlow(
    {
      getStats: async () => (await this.#room?.getStats()) ?? [],
      expectsMedia: () => this.#isReconnecting || [...this.#remoteTracks.values()].includes(true),
    },
    (isInterrupted) => this.#listener?.onRoomInterrupted(isInterrupted || this.#isReconnecting),
  );

  constructor(handlers: RoomHandlers) {
    this.#handlers = handlers;
  }

  /** Never rejects: the handlers hear how it went. */
  async connect(loading: Promise<VideoLibrary>, token: string, options: ConnectOptions): Promise<void> {
    let room: Room;
    try {
      const library = await loading;
      // Left while the library was loading: `#end` has told the handlers already, and no room was
      // opened.
      if (this.#isOver) return;
      this.#messages = new library.LocalDataTrack();
      room = await library.connect(token, { ...options, tracks: [this.#messages] });
    } catch (error) {
      // Taken before `#isOver` is set, because the getter gives undefined from then on. After an
      // earlier `disconnect` it is undefined already, and the failure goes untold.
      const listener = this.#listener;
      this.#isOver = true;
      listener?.onRoomDidFailToConnect(error instanceof Error ? error : new Error(String(error)));
      return;
    }
    // Left while the library was connecting: `disconnect` had no room to close then, so the late
    // one is closed here, before any of its events is followed.
    if (this.#isOver) room.disconnect();
    else this.#enter(room);
  }

  disconnect(): void {
    const room = this.#room;
    // Ending first silences a `disconnected` event that follows from the call below, so the
    // handlers hear of the end once and without an error. It also clears `#room`, hence the copy.
    this.#end();
    room?.disconnect();
  }

  get isConnected(): boolean {
    return this.#room !== undefined;
  }

  sendString(text: string): void {
    if (this.#room) this.#messages?.send(text);
  }

  getStats(): Promise<StatsReport[]> {
    // Read through the flow, so that this also counts as its look at what arrives. Outside the
    // room the list is empty.
    return this.#flow.read();
  }

  /** Does nothing outside the room, or for a track that is published already. */
  async publish(track: LocalMediaTrack): Promise<void> {
    const own = this.#room?.localParticipant;
    if (!own || this.#published.has(track)) return;
    const entry: { record?: TrackRecord } = {};
    // Entered before the wait, so that a second call for the same track returns at once.
    this.#published.set(track, entry);
    // Compares the entry, not just the track: if the track is unpublished and published again
    // during the wait, it has a new entry, and the older call must stay quiet. Leaving the room
    // empties the map, to the same effect.
    const isWanted = () => this.#published.get(track) === entry;
    try {
      const { trackSid, trackName } = await own.publishTrack(track);
      if (!isWanted()) return;
      entry.record = {
        trackSid,
        trackName,
        media: track,
        get enabled() {
          return track.isEnabled;
        },
      };
      this.#tellOfTrack('Added', track.kind, own, entry.record);
    } catch (error) {
      // A failure matters only while the track is still wanted. Then its entry goes, so that it
      // can be published again, and the caller gets the error.
      if (!isWanted()) return;
      this.#published.delete(track);
      throw error;
    }
  }

  unpublish(track: LocalMediaTrack): void {
    const own = this.#room?.localParticipant;
    const entry = this.#published.get(track);
    if (!own || !entry) return;
    this.#published.delete(track);
    own.unpublishTrack(track);
    // Without a record `Added` was never told, so `Removed` isn't either; the pending `publish`
    // will find its entry gone.
    if (entry.record) this.#tellOfTrack('Removed', track.kind, own, entry.record);
  }

  /** The id that the room knows a published track by. */
  trackSidOf(track: LocalMediaTrack): string | undefined {
    return this.#published.get(track)?.record?.trackSid;
  }

  get #listener(): RoomHandlers | undefined {
    return this.#isOver ? undefined : this.#handlers;
  }

  /**
   * May run twice, for `disconnect` and for the library's event: the second time the listener is
   * undefined and nothing is told. The handlers are called last, when `isConnected` is already
   * false.
   */
  #end(error?: RoomError): void {
    const listener = this.#listener;
    this.#isOver = true;
    this.#room = undefined;
    this.#flow.stop();
    this.#published.clear();
    listener?.onRoomDidDisconnect({ error });
  }

  #enter(room: Room): void {
    // Set before the handlers are told, so that they can publish or send from within
    // `onRoomDidConnect`.
    this.#room = room;
    this.#follow(room);
    const { localParticipant: own, mediaRegion } = room;
    const others = [...room.participants.values()];
    this.#handlers.onRoomDidConnect({
      localParticipant: { ...recordOf(own), signalingRegion: own.signalingRegion },
      participants: [own, ...others].map(recordOf),
      mediaRegion,
    });
    this.#followQuality(own, true);
    // Comes after `onRoomDidConnect`, so that the handlers know the room before they hear of
    // tracks in it.
    for (const participant of others) this.#followParticipant(participant);
    this.#flow.start();
  }

  #follow(room: Room): void {
    const about = (participant: Participant) => ({ participant: recordOf(participant) });
    room.on('disconnected', (_room, error) => this.#end(error ?? undefined));
    const setReconnecting = (isReconnecting: boolean) => {
      this.#isReconnecting = isReconnecting;
      this.#listener?.onRoomInterrupted(isReconnecting);
    };
    room.on('reconnecting', () => setReconnecting(true));
    room.on('reconnected', () => setReconnecting(false));
    room.on('participantConnected', (participant) => {
      this.#listener?.onRoomParticipantDidConnect(about(participant));
      this.#followParticipant(participant);
    });
    room.on('participantDisconnected', (who) => this.#listener?.onRoomParticipantDidDisconnect(about(who)));
    room.on('dominantSpeakerChanged', (who) =>
      this.#listener?.onDominantSpeakerDidChange(who ? about(who) : {}),
    );
    room.on('trackSubscribed', (_track, publication, who) => this.#tellOfRemote('Added', publication, who));
    room.on('trackUnsubscribed', (_track, publication, who) =>
      this.#tellOfRemote('Removed', publication, who),
    );
    room.on('trackEnabled', (publication, who) => this.#tellOfRemote('Enabled', publication, who));
    room.on('trackDisabled', (publication, who) => this.#tellOfRemote('Disabled', publication, who));
    room.on('trackSwitchedOff', ({ kind }, { trackSid }, who) => {
      // Kept for sound as well, though only a picture's switch is told: the flow expects media as
      // long as one value is true.
      this.#remoteTracks.set(trackSid, false);
      if (kind === 'video') this.#listener?.onParticipantVideoTrackSwitchedOff(about(who));
    });
    room.on('trackSwitchedOn', ({ kind }, { trackSid }, who) => {
      this.#remoteTracks.set(trackSid, true);
      if (kind === 'video') this.#listener?.onParticipantVideoTrackSwitchedOn(about(who));
    });
    room.on('trackMessage', (message, _track, who) => {
      // Binary messages are dropped.
      if (typeof message === 'string') this.#listener?.onDataTrackMessageReceived({ ...about(who), message });
    });
    room.on('trackWarning', (warningName, publication) =>
      this.#listener?.onLocalParticipantTrackWarning({ publication, warningName }),
    );
    room.on('trackWarningsCleared', (publication) =>
      this.#listener?.onLocalParticipantTrackWarningsCleared({ publication }),
    );
  }

  #followParticipant(participant: RemoteParticipant): void {
    this.#followQuality(participant, false);
    // Publications without a track yet are passed over in `#tellOfRemote`, and told of on
    // `trackSubscribed`.
    for (const publication of participant.tracks.values())
      this.#tellOfRemote('Added', publication, participant);
  }

  #followQuality(participant: Participant, isLocalUser: boolean): void {
    participant.on('networkQualityLevelChanged', (quality) =>
      this.#listener?.onNetworkQualityLevelsChanged({
        participant: recordOf(participant),
        quality,
        isLocalUser,
      }),
    );
  }

  #tellOfRemote(change: TrackChange, publication: RemotePublication, participant: Participant): void {
    const { kind, track, trackSid, trackName, isTrackEnabled: enabled } = publication;
    // A track is told of once it can be played.
    if (!track && change !== 'Removed') return;
    // Data tracks have no media and so never enter `#remoteTracks`: the flow counts the bytes of
    // sound and pictures alone.
    const media = track && track.kind !== 'data' ? track : undefined;
    if (change === 'Removed') {
      this.#remoteTracks.delete(trackSid);
      // The last sender may have gone, which ends a break now instead of at the flow's next look.
      this.#flow.judge();
    } else if (media) this.#remoteTracks.set(trackSid, enabled);
    this.#tellOfTrack(change, kind, participant, { trackSid, trackName, enabled, media });
  }

  #tellOfTrack(change: TrackChange, kind: TrackKind, participant: Participant, track: TrackRecord): void {
    // Undefined once the stay is over, or when this handler was left out. It is called apart from
    // its object, so it can't rely on `this`.
    const handler = this.#listener?.[`onParticipant${change}${KIND_NAMES[kind]}Track`];
    handler?.({ participant: recordOf(participant), track });
  }
}
