import type { PeerSignal } from './protocol';
import { SLOTS } from './tracks';

interface PeerHooks {
  /** What is to be sent in a slot now. */
  trackIn(slot: number): MediaStreamTrack | null;
  signal(signal: PeerSignal): void;
  /** The slots can be listened to from now on. */
  onReady(): void;
  onMessage(text: string): void;
  onFailure(): void;
}

/**
 * The connection to one other browser. It is negotiated once, by the one that joined later; after that,
 * tracks only take and leave their slots. So offers never cross, and muting needs no round trip.
 */
export class Peer {
  readonly #connection = new RTCPeerConnection({ bundlePolicy: 'max-bundle' });
  readonly #channel = this.#connection.createDataChannel('messages', { negotiated: true, id: 0 });
  readonly #hooks: PeerHooks;
  #slots: RTCRtpTransceiver[] = [];
  #unsent: string[] = [];

  constructor(hooks: PeerHooks) {
    this.#hooks = hooks;
    this.#connection.onicecandidate = ({ candidate }) => {
      if (candidate) hooks.signal({ candidate: candidate.toJSON() });
    };
    this.#connection.onconnectionstatechange = () => {
      if (this.#connection.connectionState === 'failed') hooks.onFailure();
    };
    this.#channel.onopen = () => {
      for (const text of this.#unsent.splice(0)) this.send(text);
    };
    this.#channel.onmessage = ({ data }) => {
      if (typeof data === 'string') hooks.onMessage(data);
    };
  }

  call(): void {
    for (const kind of SLOTS) this.#connection.addTransceiver(kind);
    this.#watch(this.#describe());
  }

  receive(signal: PeerSignal): void {
    this.#watch(this.#take(signal));
  }

  /** Brings the slots up to date with what is published. */
  sendTracks(): void {
    for (const [slot, { sender }] of this.#slots.entries()) {
      this.#watch(sender.replaceTrack(this.#hooks.trackIn(slot)));
    }
  }

  send(text: string): void {
    if (this.#channel.readyState === 'open') this.#channel.send(text);
    else if (this.#channel.readyState === 'connecting') this.#unsent.push(text);
  }

  receivedIn(slot: number): MediaStreamTrack | undefined {
    return this.#slots[slot]?.receiver.track;
  }

  /** The connection's statistics, with the names that they give to the slots. */
  async measure(): Promise<{ stats: RTCStatsReport; mids: (string | null)[] }> {
    return { stats: await this.#connection.getStats(), mids: this.#slots.map(({ mid }) => mid) };
  }

  close(): void {
    this.#connection.close();
  }

  async #take(signal: PeerSignal): Promise<void> {
    if ('candidate' in signal) {
      // Where one of the addresses can't be used, the others may do.
      return this.#connection.addIceCandidate(signal.candidate).catch(() => undefined);
    }
    await this.#connection.setRemoteDescription(signal.description);
    if (signal.description.type === 'offer') await this.#describe();
  }

  async #describe(): Promise<void> {
    this.#slots = this.#connection.getTransceivers();
    for (const slot of this.#slots) slot.direction = 'sendrecv';
    this.sendTracks();
    this.#hooks.onReady();
    await this.#connection.setLocalDescription();
    this.#hooks.signal({ description: this.#connection.localDescription!.toJSON() });
  }

  #watch(work: Promise<void>): void {
    work.catch((error) => {
      if (this.#connection.signalingState === 'closed') return;
      console.error('The connection to a participant failed:', error);
      this.#hooks.onFailure();
    });
  }
}
