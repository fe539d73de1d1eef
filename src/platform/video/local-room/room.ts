/*
 * Runs a call in which the service's socket carries only membership, notices and signals, while
 * sound, picture and messages go directly between browsers. After 'joined', the newcomer calls
 * each member already there, and those members wait for its offer. A timer then measures all
 * connections to find network quality and the dominant speaker. Leaving, a refusal, a lost line
 * and a failed call all finish in #end, which works once per socket.
 */
import type { LocalTrack, Room, RoomError, RoomEvents, StatsReport } from '../library';
import { Emitter } from './emitter';
import { OtherParticipant, OwnParticipant } from './participants';
import { Peer } from './peer';
import type { FromService, RoomMember, ToService } from './protocol';
import { describeReceived, describeSent, readAudioEnergy, readQuality } from './statistics';
import { slotOf } from './tracks';

/** The service speaks every five seconds. */
const LONGEST_SILENCE_MS = 15_000;
/**
 * SPEECH_ENERGY is compared with the growth over one interval, so a change here also changes what
 * counts as speech.
 */
const MEASURE_INTERVAL_MS = 1000;
/** Less audio energy than this in a second is the noise of a quiet room. */
const SPEECH_ENERGY = 0.001;

const roomError = (code: number, message: string): RoomError => Object.assign(new Error(message), { code });
const lineLost = () => roomError(53_001, 'The connection to the room was lost.');

/** A room in which every browser is connected with every other one. The service only introduces them. */
export class LocalRoom extends Emitter<RoomEvents> implements Room {
  readonly mediaRegion = 'local';
  readonly participants = new Map<string, OtherParticipant>();
  readonly localParticipant = new OwnParticipant({
    onTracksChanged: () => {
      // The peers already have their three slots, so a changed track needs no new offer; the
      // notices then tell the others what the slots hold.
      for (const { peer } of this.participants.values()) peer.sendTracks();
      this.#send({ type: 'tracks', tracks: this.localParticipant.notices });
    },
    onMessage: (text) => {
      for (const { peer } of this.participants.values()) peer.send(text);
    },
  });

  /**
   * Also the sign that the room is live: #end clears it, and #send, #judge and a second #end check
   * it.
   */
  #socket?: WebSocket;
  #onJoined?: () => void;
  #silence?: ReturnType<typeof setTimeout>;
  #measuring?: ReturnType<typeof setInterval>;
  #dominantSpeaker?: OtherParticipant;

  join(address: string, token: string, room: string, tracks: LocalTrack[]): Promise<Room> {
    return new Promise((resolve, reject) => {
      // Added without the hook, since the join message carries their notices.
      for (const track of tracks) this.localParticipant.add(track);
      this.#onJoined = () => resolve(this);
      // Rejects the join if the room ends before 'joined'. Once the promise is resolved, this has
      // no effect.
      this.on('disconnected', (_room, error) => reject(error));
      const socket = new WebSocket(address);
      // The notices are read when the socket opens, so a track published while it was connecting
      // is included.
      socket.onopen = () => this.#send({ type: 'join', token, room, tracks: this.localParticipant.notices });
      socket.onclose = () => this.#end(lineLost());
      socket.onmessage = ({ data }) => {
        // Comes before the handling, because a refusal clears this timer in #end and a later
        // restart would set it going again.
        this.#expectMessage();
        this.#receive(JSON.parse(data));
      };
      this.#socket = socket;
      // Started here too, so a socket that never opens ends the join after 15 seconds.
      this.#expectMessage();
    });
  }

  disconnect(): void {
    this.#end();
  }

  /** One report for all connections. What is sent is told as the longest-standing one has it. */
  async getStats(): Promise<StatsReport[]> {
    const measured = await this.#measure();
    const own = this.localParticipant;
    const sent = (kind: string) =>
      own.notices
        .filter((notice) => notice.kind === kind)
        .map((notice) => ({
          trackSid: own.trackSidOf(notice.id),
          trackId: notice.name,
          ...describeSent(measured[0]?.measurement, slotOf(notice)),
        }));
    const received = (kind: string) =>
      measured.flatMap(({ participant, measurement }) =>
        [...participant.tracks.values()]
          .filter((publication) => publication.kind === kind)
          .map(({ trackSid, track }) => ({
            trackSid,
            trackId: track.name,
            ...describeReceived(measurement, slotOf(track)),
          })),
      );
    return [
      {
        localAudioTrackStats: sent('audio'),
        localVideoTrackStats: sent('video'),
        remoteAudioTrackStats: received('audio'),
        remoteVideoTrackStats: received('video'),
      },
    ];
  }

  #send(message: ToService): void {
    // Anything sent while the socket isn't open is dropped, not queued.
    if (this.#socket?.readyState === WebSocket.OPEN) this.#socket.send(JSON.stringify(message));
  }

  #expectMessage(): void {
    clearTimeout(this.#silence);
    this.#silence = setTimeout(() => this.#end(lineLost()), LONGEST_SILENCE_MS);
  }

  #receive(message: FromService): void {
    const own = this.localParticipant;
    switch (message.type) {
      case 'joined':
        Object.assign(own, { sid: message.sid, identity: message.identity });
        // Only the newcomer calls. The others learn of it by 'arrived' and pass false, so two
        // browsers don't both make an offer.
        for (const member of message.members) this.#admit(member, true);
        this.#measuring = setInterval(() => void this.#judge(), MEASURE_INTERVAL_MS);
        // Comes after the members are admitted, so whoever awaits join finds them in participants.
        this.#onJoined?.();
        break;
      case 'arrived':
        this.#admit(message.member, false);
        break;
      case 'left':
        this.#dismiss(message.sid);
        break;
      case 'tracks': {
        const participant = this.participants.get(message.sid);
        if (participant) participant.notices = message.tracks;
        participant?.followNotices();
        break;
      }
      case 'signal':
        this.participants.get(message.from)?.peer.receive(message.signal);
        break;
      case 'quality': {
        const member = message.sid === own.sid ? own : this.participants.get(message.sid);
        // Takes effect at the next measurement, when tellQuality prefers it to the measured level.
        if (member) member.forcedQuality = message.level;
        break;
      }
      case 'refused':
        this.#end(roomError(message.code, message.message));
        break;
    }
  }

  #admit({ sid, identity, tracks }: RoomMember, isCaller: boolean): void {
    // The hooks may name `participant` before it is declared, because the constructor of Peer runs
    // none of them.
    const peer = new Peer({
      trackIn: (slot) => this.localParticipant.trackIn(slot),
      signal: (signal) => this.#send({ type: 'signal', to: sid, signal }),
      onReady: () => participant.followNotices(),
      onMessage: (text) => this.emit('trackMessage', text, { kind: 'data', name: 'messages' }, participant),
      // Of two who can't reach each other, the one who came later leaves and may try again.
      onFailure: () => {
        if (isCaller) this.#end(roomError(53_405, 'Sound and picture could not get through.'));
      },
    });
    const participant = Object.assign(new OtherParticipant(peer, this), { sid, identity, notices: tracks });
    this.participants.set(sid, participant);
    this.emit('participantConnected', participant);
    // Has to come last: call() runs onReady before it returns, which can emit 'trackSubscribed'.
    // Listeners hear of the participant first.
    if (isCaller) peer.call();
  }

  #dismiss(sid: string): void {
    const participant = this.participants.get(sid);
    if (!participant) return;
    this.participants.delete(sid);
    // With no notices left, followNotices emits 'trackUnsubscribed' for each track, ahead of
    // 'participantDisconnected'.
    participant.notices = [];
    participant.followNotices();
    participant.peer.close();
    if (this.#dominantSpeaker === participant) this.#setDominantSpeaker(undefined);
    this.emit('participantDisconnected', participant);
  }

  #end(error?: RoomError): void {
    const socket = this.#socket;
    if (!socket) return;
    this.#socket = undefined;
    // The handlers are removed so that late messages and the closing itself no longer reach the
    // room.
    Object.assign(socket, { onopen: null, onmessage: null, onclose: null }).close();
    clearTimeout(this.#silence);
    clearInterval(this.#measuring);
    for (const { peer } of this.participants.values()) peer.close();
    this.participants.clear();
    // By now the socket and the participants are gone, so the hook that runs for each track
    // reaches nobody.
    this.localParticipant.unpublishAll();
    this.emit('disconnected', this, error);
  }

  /** Measures the connection to each participant. Those who leave meanwhile are left out. */
  async #measure() {
    // One connection whose statistics fail doesn't cost the results of the others.
    const results = await Promise.allSettled(
      [...this.participants.values()].map(async (participant) => ({
        participant,
        measurement: await participant.peer.measure(),
      })),
    );
    return results
      .flatMap((result) => (result.status === 'fulfilled' ? result.value : []))
      .filter(({ participant }) => this.participants.has(participant.sid));
  }

  /** Finds everybody's network quality, and who was loudest since the last time. */
  async #judge(): Promise<void> {
    const qualities: number[] = [];
    // The current speaker starts at the threshold and so stays through a silence. If A is dominant
    // and gains 0.0004 while B gains 0.0007, A remains; with 0.004 and 0.006, B takes over.
    let loudest = { participant: this.#dominantSpeaker, energy: SPEECH_ENERGY };
    for (const { participant, measurement } of await this.#measure()) {
      const quality = readQuality(measurement);
      qualities.push(quality);
      participant.tellQuality(quality);
      const total = readAudioEnergy(measurement);
      // The total only accumulates, so loudness is its growth: from 2.5 to 2.503 gives 0.003,
      // which is above the threshold.
      const energy = total - participant.energy;
      participant.energy = total;
      if (energy > loudest.energy) loudest = { participant, energy };
    }
    // The room may have ended during the measurement, and no events should follow 'disconnected'.
    if (!this.#socket) return;
    // One good connection shows that one's own network is good.
    this.localParticipant.tellQuality(qualities.length > 0 ? Math.max(...qualities) : 5);
    // Looked up again because the speaker noted before the measurement may have left during it;
    // the result is then no speaker.
    this.#setDominantSpeaker(this.participants.get(loudest.participant?.sid ?? ''));
  }

  #setDominantSpeaker(participant: OtherParticipant | undefined): void {
    if (participant === this.#dominantSpeaker) return;
    this.#dominantSpeaker = participant;
    this.emit('dominantSpeakerChanged', participant ?? null);
  }
}
