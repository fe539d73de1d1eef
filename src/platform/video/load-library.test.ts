/*
 * Loads the library without a local room and checks that the caller's constraints reach
 * twilio-video with the manual capture mode added.
 */
import { expect, it, vi } from 'vitest';
import { loadVideoLibrary } from './load-library';

/**
 * Hoisted because vi.mock moves above the imports, and its factory needs this mock.
 */
const createLocalAudioTrack = vi.hoisted(() => vi.fn());
vi.mock('twilio-video', () => ({
  connect: vi.fn(),
  createLocalAudioTrack,
  createLocalVideoTrack: vi.fn(),
  LocalDataTrack: class {},
  LocalVideoTrack: class {},
}));

it('keeps the hosted library from opening a microphone by itself when the default one changes', async () => {
  const library = await loadVideoLibrary();
  await library.createLocalAudioTrack({ deviceId: 'headset' });
  expect(createLocalAudioTrack).toHaveBeenCalledWith({
    deviceId: 'headset',
    defaultDeviceCaptureMode: 'manual',
  });
});
