/*
 * Checks which steps `planChanges` derives from edited entries, one changed detail per case.
 */
import { expect, test } from 'vitest';
import { type ChannelEntry, planChanges, toEntries } from './channel-entries';

const stored = { id: 4_000_001, kind: 'sms', target: '(207) 555-0142', is_active: true, default: false };

test.each<[string, Partial<ChannelEntry>, string[]]>([
  ['the same number, written without its signs', { target: '2075550142' }, []],
  ['switched off', { is_active: false }, ['updateChannels']],
  ['changed, then removed', { target: '2075550100', removed: true }, ['deleteChannels']],
  ['added', { saved: undefined }, ['createChannels']],
  ['added and removed again, or deleted already', { saved: undefined, removed: true }, []],
])('a save sends for a channel that is %s', (_, changes, expected) => {
  // The second channel, of kind `push`, gets the same changes but must add no step: each expected
  // list has at most one.
  const entries = toEntries([stored, { ...stored, id: 2, kind: 'push' }]).map((entry) => ({
    ...entry,
    ...changes,
  }));
  // Repeats a step's name once per entry, so steps without entries vanish.
  expect(planChanges(entries).flatMap(([step, list]) => list.map(() => step))).toEqual(expected);
});
