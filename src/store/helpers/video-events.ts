type Payload = Record<string, unknown>;

const ABOUT_A_STREAM =
  /^video(SessionStream(Created|Destroyed|PropertyChanged)|PublisherStream(Created|Destroyed)|(Publisher|Subscriber)(Audio|Video)NetworkStats)$/;
const ABOUT_THE_SESSION = /^videoSession(Connected|Disconnected|Reconnected|Reconnecting)$/;
const ABOUT_A_LEVEL = /^video(Publisher|Subscriber)AudioLevel$/;

/**
 * Gives the payload of a video event the members that handlers read, whatever sent it, and answers it. `extra`
 * goes to the stream or session that the event is about.
 */
export function unifyTwilioEvent(eventName: string, payload: Payload = {}, extra?: Payload): Payload {
  let target: Payload | undefined;
  if (ABOUT_A_STREAM.test(eventName)) {
    target = (payload['participant'] as Payload | undefined) ?? payload;
    target['streamId'] = target['sid'];
    if (target['identity']) {
      const userID = Number.parseInt(String(target['identity']), 10);
      Object.assign(payload, { userID, id: userID });
      target['userID'] = userID;
    }
    for (const tracks of ['audioTracks', 'videoTracks', 'dataTracks']) target[tracks] ??= {};
    payload['stream'] = target;
  } else if (ABOUT_THE_SESSION.test(eventName)) {
    target = payload;
    payload['session'] = payload;
  } else if (ABOUT_A_LEVEL.test(eventName)) {
    target = payload;
    Object.assign(payload, { streamId: payload['trackSid'], stream: payload });
  }
  if (target) Object.assign(target, extra);
  return payload;
}
