/*
 * Stores one record as text and checks when it decides the state of the camera for visit 7 and
 * user 2.
 */
import { expect, it } from 'vitest';
import { storage } from '@/platform';
import { loadVisitHardwareState } from './hardware-state';

/**
 * The camera is off here, so an expected true means that the record was set aside.
 */
const record = (visitId: unknown, userId: number) =>
  JSON.stringify({ visitId, userId, videoEnabled: false, audioEnabled: true });

it.each([
  ['this visit and person', record(7, 2), false],
  ["this visit, by a link's text", record('7', 2), false],
  ['another visit', record(8, 2), true],
  ['another person at the same browser', record(7, 3), true],
  ['nothing that can be read', '{garbled', true],
])('the camera after a choice for %s', async (_name, stored, videoEnabled) => {
  await storage.setItem('VisitHardwareStates', stored, 'session');
  expect(await loadVisitHardwareState(7, 2)).toEqual({ videoEnabled, audioEnabled: true });
});
