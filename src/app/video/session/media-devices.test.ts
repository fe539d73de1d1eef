/*
 * Follows the choice of devices through one sequence: defaults with stored speakers, a full
 * choice, and the same choice after a microphone is unplugged.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { browserDevices, type MediaDevice, platformForTests, storage } from '@/platform';
import { chooseDefaultDevices, saveAudioOutputId } from './media-devices';

const list = (kind: MediaDeviceKind, ...ids: string[]): MediaDevice[] =>
  ids.map((deviceId) => ({ deviceId, label: deviceId, kind }));
const cameras = list('videoinput', 'camera', 'desk camera');
const speakers = list('audiooutput', 'speakers', 'headset');

afterEach(() => {
  vi.restoreAllMocks();
  platformForTests.reset();
  return storage.clear();
});

it('keeps the speakers for each visit to come, and the rest for one, while they are plugged in', async () => {
  platformForTests.use({ address: 'https://clinic.test/?view=desktop' });
  const devices = vi.spyOn(browserDevices, 'list');
  const plugIn = (...ids: string[]) =>
    devices.mockResolvedValue([...cameras, ...speakers, ...list('audioinput', ...ids)]);

  plugIn('microphone', 'headset');
  saveAudioOutputId('headset');
  const first = { audioDeviceId: 'microphone', videoDeviceId: 'camera', audioSinkId: 'headset' };
  // Microphone and camera are the first of their kind, while the stored 'headset' wins over
  // 'speakers', which is listed before it.
  expect(await chooseDefaultDevices({})).toEqual(first);
  const chosen = { audioDeviceId: 'headset', videoDeviceId: 'desk camera', audioSinkId: 'headset' };
  expect(await chooseDefaultDevices(chosen)).toEqual(chosen);
  plugIn('microphone');
  // Only the input side of the headset has gone, so the microphone falls back to the first one
  // listed and the speakers stay.
  expect(await chooseDefaultDevices(chosen)).toEqual({ ...chosen, audioDeviceId: 'microphone' });
});
