/*
 * Checks which room messages are acted on and how a mute's targets come out. Each case parses the
 * sender's identity, then reads the JSON text against provider id 1; the result holds either a
 * signal or a problem.
 */
import { expect, it } from 'vitest';
import { readIdentity, readSignal } from './signals';

/**
 * The leading digits become the user ids 1, 3 and 2, and ":sip:" marks the last one as a
 * telephone.
 */
const [PROVIDER, GUEST, TELEPHONE] = ['1_a', '3_b', '2:sip:2075550142'];
const MUTE = { property: 'muteAudio', value: true, targetUsers: [{ userID: 2, identity: '2_c' }] };
const CLOSE = { visitID: 7, attendeeID: 2, connectionID: 'PA1' };

/**
 * Writes the initiator twice because the reader compares the two. Data is spread last, so a case
 * can make them differ, and JSON.stringify leaves an undefined initiator out of both places.
 */
const signal = (eventName: string, initiatorUser: number | undefined, data: object) =>
  JSON.stringify({ eventName, initiatorUser, data: { initiatorUser, ...data } });

it.each<[string, string, string, boolean]>([
  ['a mute by the provider', PROVIDER, signal('moderatorUpdateAttendeeProperty', 1, MUTE), true],
  ['a removal by the provider', PROVIDER, signal('moderatorCloseAttendeeConnection', 1, CLOSE), true],
  ['a telephone that hangs up', TELEPHONE, signal('sipCallStopped', undefined, CLOSE), true],
  ["a guest's mute in the provider's name", GUEST, signal('moderatorUpdateAttendeeProperty', 1, MUTE), false],
  ["a guest's mute in their own name", GUEST, signal('moderatorUpdateAttendeeProperty', 3, MUTE), false],
  [
    "a guest's removal in nobody's name",
    GUEST,
    signal('moderatorCloseAttendeeConnection', undefined, CLOSE),
    false,
  ],
  ['a guest who plays the telephone', GUEST, signal('sipCallStopped', 3, CLOSE), false],
  ['a removal by a telephone', TELEPHONE, signal('moderatorCloseAttendeeConnection', 2, CLOSE), false],
  ["the provider in somebody else's name", PROVIDER, signal('sipCallStopped', 3, CLOSE), false],
  [
    'two initiators that differ',
    PROVIDER,
    signal('sipCallStopped', 1, { ...CLOSE, initiatorUser: 3 }),
    false,
  ],
  ['a removal of nobody', PROVIDER, signal('moderatorCloseAttendeeConnection', 1, { visitID: 7 }), false],
  ['a text that is no JSON', PROVIDER, '{"eventName', false],
  ['JSON that is no record', PROVIDER, 'null', false],
])('%s', (_name, sender, message, isTaken) => {
  expect('signal' in readSignal(message, readIdentity(sender), 1)).toBe(isTaken);
});

it('gives a mute its targets as a list without holes', () => {
  const read = (targetUsers: unknown) =>
    readSignal(
      signal('moderatorUpdateAttendeeProperty', 1, { ...MUTE, targetUsers }),
      readIdentity(PROVIDER),
      1,
    );
  // A lone object is wrapped into a list and a null entry is dropped, so both inputs must give the
  // same single target.
  for (const targets of [MUTE.targetUsers[0], [null, ...MUTE.targetUsers]]) {
    expect(read(targets)).toMatchObject({ signal: { data: { targetUsers: MUTE.targetUsers } } });
  }
});
