import { isPlainObject } from '@/utils';
import type { SignalSender, VideoSignal } from './video-types';

/** An identity begins with the user's id; a telephone participant's goes on with ":sip:" and the number. */
export const readIdentity = (identity: string) => ({
  userID: Number.parseInt(identity, 10),
  sip: identity.includes(':sip:'),
});

const isID = (value: unknown) => typeof value === 'number' || (typeof value === 'string' && value !== '');

/** A signal as it came through the room, or why it is not to be acted on. */
export function readSignal(
  message: string,
  sender: SignalSender,
  providerID: number | null | undefined,
): { signal: VideoSignal } | { problem: string } {
  let envelope: unknown;
  try {
    envelope = JSON.parse(message);
  } catch {
    return { problem: 'parsing event data failed' };
  }
  if (!isPlainObject(envelope) || !isPlainObject(envelope.data)) return { problem: 'it has no data' };
  const { eventName, initiatorUser, data } = envelope;
  // Both fields are written by the sender, so only the room's word says who that is.
  if (
    initiatorUser !== data.initiatorUser ||
    (initiatorUser !== undefined && initiatorUser !== sender.userID)
  ) {
    return { problem: "sending user doesn't match data" };
  }
  const isFromProvider = providerID != null && sender.userID === providerID && !sender.sip;
  if (!isFromProvider && !(eventName === 'sipCallStopped' && sender.sip)) {
    return { problem: 'its sender does not lead the visit' };
  }
  if (eventName === 'moderatorUpdateAttendeeProperty' && typeof data.value === 'boolean') {
    const targetUsers = [data.targetUsers]
      .flat()
      .filter((target) => isPlainObject(target) && isID(target.userID));
    return { signal: { eventName, initiatorUser, data: { ...data, targetUsers } } as VideoSignal };
  }
  const isClosing = eventName === 'moderatorCloseAttendeeConnection' || eventName === 'sipCallStopped';
  return isClosing && isID(data.visitID) && isID(data.attendeeID)
    ? {
        signal: {
          eventName,
          initiatorUser,
          data: { ...data, visitID: data.visitID, attendeeID: data.attendeeID },
        } as VideoSignal,
      }
    : { problem: 'it is not understood' };
}
