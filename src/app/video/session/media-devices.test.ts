import { afterEach, expect, it, vi } from 'vitest';
import { browserDevices, type MediaDevice, platformForTests, storage } from '@/platform';
import { chooseDefaultDevices, saveDeviceChoice } from './media-devices';

const list = (kind: MediaDeviceKind, ...ids: string[]): MediaDevice[] =>
  ids.map((deviceId) => ({ deviceId, label: deviceId, kind }));
const cameras = list('videoinput', 'camera', 'desk camera');
const speakers = list('audiooutput', 'speakers', 'headset');

afterEach(() => {
  vi.restoreAllMocks();
  platformForTests.reset();
  return storage.clear();
});

it('keeps the chosen devices for each visit to come, while they are plugged in', async () => {
  platformForTests.use({ address: 'https://clinic.test/?view=desktop' });
  const devices = vi.spyOn(browserDevices, 'list');
  const plugIn = (...ids: string[]) =>
    devices.mockResolvedValue([...cameras, ...speakers, ...list('audioinput', ...ids)]);

  plugIn('microphone', 'headset');
  const chosen = { audioDeviceId: 'headset', videoDeviceId: 'desk camera', audioSinkId: 'headset' };
  await saveDeviceChoice(chosen);
  expect(await chooseDefaultDevices({})).toEqual(chosen);
  plugIn('microphone');
  expect(await chooseDefaultDevices({})).toEqual({ ...chosen, audioDeviceId: 'microphone' });
  plugIn('microphone', 'headset');
  expect(await chooseDefaultDevices({})).toEqual(chosen);
  expect(await chooseDefaultDevices({ audioDeviceId: 'microphone' })).toMatchObject({
    audioDeviceId: 'microphone',
  });
});
