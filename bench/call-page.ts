// The part of the call's benchmark that runs in a page: the local room alone, and a bare pair of connections.
import { loadVideoLibrary, RoomConnection, type RoomHandlers, type VideoLibrary } from '@/platform';

const openDevices = () => navigator.mediaDevices.getUserMedia({ audio: true, video: true });

const firstFrame = (video: HTMLVideoElement) =>
  new Promise((resolve) => video.requestVideoFrameCallback(resolve));

/**
 * The element joins the document so that its frames are really drawn. Sound gets a hidden element,
 * which still plays, and each visible video fills the whole window.
 */
function show(track: MediaStreamTrack): HTMLVideoElement {
  const video = Object.assign(document.createElement('video'), { autoplay: true });
  video.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%; object-fit: cover';
  video.hidden = track.kind === 'audio';
  video.srcObject = new MediaStream([track]);
  return document.body.appendChild(video);
}

/** One side of a bare pair, which sends sound and picture and plays the other's. */
function bareSide(stream: MediaStream) {
  const connection = new RTCPeerConnection({ bundlePolicy: 'max-bundle' });
  for (const track of stream.getTracks()) connection.addTrack(track);
  // The handler is set before any description is exchanged, so no track is missed. Resolving with
  // another promise makes `picture` wait for the first frame, not just for the track.
  const picture = new Promise((resolve) => {
    connection.ontrack = ({ track }) => {
      const video = show(track);
      if (track.kind === 'video') resolve(firstFrame(video));
    };
  });
  return { connection, picture };
}

async function timeBarePair(): Promise<number> {
  const stream = await openDevices();
  // The devices are open by now, so their start-up isn't part of the time.
  const start = performance.now();
  const sides = [bareSide(stream), bareSide(stream)] as const;
  const [{ connection: caller, picture }, { connection: called }] = sides;
  // Each side hands its candidates to the other as they are found. The end of the search is told
  // with a null candidate, which the check passes over.
  caller.onicecandidate = ({ candidate }) => candidate && called.addIceCandidate(candidate);
  called.onicecandidate = ({ candidate }) => candidate && caller.addIceCandidate(candidate);
  // Without an argument, the connection makes what its state calls for: an offer here, and an
  // answer on the called side once it has the caller's offer. The order of these four steps
  // therefore matters.
  await caller.setLocalDescription();
  await called.setRemoteDescription(caller.localDescription!);
  await called.setLocalDescription();
  await caller.setRemoteDescription(called.localDescription!);
  await picture;
  const time = performance.now() - start;
  // Each round opens its own devices and connections, so they are released here and the videos
  // removed before the next one begins.
  for (const { connection } of sides) connection.close();
  for (const track of stream.getTracks()) track.stop();
  document.body.replaceChildren();
  return time;
}

const ignore = () => undefined;

/** One participant, who sends sound and picture from the moment they are in, and plays the others'. */
async function roomSide(library: VideoLibrary) {
  const tracks = [await library.createLocalAudioTrack(), await library.createLocalVideoTrack()];
  let ownSid = '';
  // Does nothing until the resolver of `picture` takes its place, which happens before this
  // function returns.
  let onPicture: (shown: Promise<unknown>) => void = ignore;
  // Serves sound as well as picture, hence the check of the kind below. Tracks of this side itself
  // are passed over by their `sid`. Only the first picture counts, since a settled promise ignores
  // later calls.
  const play: RoomHandlers['onParticipantAddedVideoTrack'] = ({ participant, track: { media } }) => {
    if (participant.sid === ownSid || !media) return;
    const video = show(media.mediaStreamTrack);
    if (media.kind === 'video') onPicture(firstFrame(video));
  };
  const connection: RoomConnection = new RoomConnection({
    onRoomDidConnect({ localParticipant }) {
      ownSid = localParticipant.sid;
      for (const track of tracks) void connection.publish(track);
    },
    onRoomInterrupted() {},
    onRoomDidFailToConnect(failure) {
      throw failure;
    },
    onParticipantAddedAudioTrack: play,
    onParticipantAddedVideoTrack: play,
    // Leaving the room also releases this side's camera and microphone.
    onRoomDidDisconnect: () => tracks.map((track) => track.stop()),
    onRoomParticipantDidConnect: ignore,
    onRoomParticipantDidDisconnect: ignore,
    onDominantSpeakerDidChange: ignore,
    onParticipantVideoTrackSwitchedOff: ignore,
    onParticipantVideoTrackSwitchedOn: ignore,
    onDataTrackMessageReceived: ignore,
    onNetworkQualityLevelsChanged: ignore,
    onLocalParticipantTrackWarning: ignore,
    onLocalParticipantTrackWarningsCleared: ignore,
  });
  const picture = new Promise((resolve) => {
    onPicture = resolve;
  });
  return { connection, picture };
}

/** From `connect` to the first frame of somebody who is in the room already. */
async function timeRoom(name: string, tokens: string[]): Promise<number> {
  const loading = loadVideoLibrary({ localRoom: `wss://${location.host}/room` });
  // The library is loaded and all tracks are created before the clock starts. Only connecting,
  // publishing and drawing remain to be timed.
  const [waiting, coming] = [await roomSide(await loading), await roomSide(await loading)];
  // The first token belongs to the one who waits in the room, the second to the one whose arrival
  // is timed.
  await waiting.connection.connect(loading, tokens[0]!, { name });
  const start = performance.now();
  await coming.connection.connect(loading, tokens[1]!, { name });
  await coming.picture;
  const time = performance.now() - start;
  for (const { connection } of [waiting, coming]) connection.disconnect();
  document.body.replaceChildren();
  return time;
}

/**
 * Outlives a single call, because the offering page is called twice: once to make its offer and
 * once to take the answer.
 */
let barePeer: RTCPeerConnection | undefined;

/** One step of a bare pair between two pages: makes the offer, answers one, or takes the answer. */
async function describeBare(other?: RTCSessionDescriptionInit): Promise<RTCSessionDescriptionInit> {
  barePeer ??= bareSide(await openDevices()).connection;
  if (other) await barePeer.setRemoteDescription(other);
  // The first page comes here without a description and makes an offer; the second comes with that
  // offer and makes an answer. With an answer in hand the exchange is finished, and another local
  // description would begin a new one.
  if (other?.type !== 'answer') await barePeer.setLocalDescription();
  // Nothing carries single candidates between the two pages, so the description must hold all of
  // them before it is handed over.
  while (barePeer.iceGatheringState !== 'complete') await new Promise((resolve) => setTimeout(resolve, 20));
  // A plain object can travel between the page and the script that drives it, which the
  // description itself is not.
  return barePeer.localDescription!.toJSON();
}

const steps = { timeBarePair, timeRoom, describeBare };

declare global {
  var callBench: typeof steps;
}
// Set at the very end of the module, so whoever waits for this global finds all its steps ready.
globalThis.callBench = steps;
