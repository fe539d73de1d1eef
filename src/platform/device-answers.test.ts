/*
 * Drives sensors, prompts, pictures, network, keyboard, saved sessions and the update check
 * through `platformForTests` instead of real hardware. A test sets the answers it needs, calls the
 * public functions and compares what comes back. The device's state is shared by the whole module,
 * so the hook after each test resets it and restores the spies on the console.
 */
import { afterEach, expect, it, vi } from 'vitest';
import {
  biometrics,
  getDebugData,
  getGeolocation,
  keyboard,
  network,
  picturePicker,
  platformForTests,
  removeDebugData,
  requestPermissions,
  saveDebugData,
  type UpdateStatus,
  updates,
} from '.';

afterEach(() => {
  platformForTests.reset();
  vi.restoreAllMocks();
});

it('answers as a test wants it', async () => {
  platformForTests.use({
    permissions: { camera: 'authorized', microphone: 'denied' },
    position: { latitude: 33.4, longitude: -112 },
    pictures: [{ didCancel: true }, { error: 'broken' }],
    biometrics: { sensor: { available: true, biometryType: 'FaceID' }, prompt: false },
  });
  // One refusal among the permissions asked for is enough to make `all` false.
  expect(await requestPermissions(['camera', 'microphone'])).toEqual({
    camera: 'authorized',
    microphone: 'denied',
    all: false,
  });
  expect(await getGeolocation()).toEqual({ latitude: 33.4, longitude: -112 });
  // The pictures are handed out in order: the camera is called first and takes the first answer,
  // the library takes the second.
  expect([await picturePicker.launchCamera(), await picturePicker.launchImageLibrary()]).toEqual([
    { didCancel: true },
    { error: 'broken' },
  ]);
  // `createSignature` looks for the keys before it prompts. Without a pair it would reject, and
  // the declined prompt would never be reached.
  await biometrics.createKeys();
  const sign = () => biometrics.createSignature({ payload: 'x', promptMessage: 'Sign in' });
  expect(await sign()).toEqual({ success: false, error: 'User cancellation' });
  // The pair made above outlasts this second `use`, so the prompt's answer alone turns the
  // declined signature into a successful one.
  platformForTests.use({ position: null, biometrics: { sensor: { available: true }, prompt: true } });
  expect(await sign()).toMatchObject({ success: true });
  await expect(getGeolocation()).rejects.toThrow('not known');
});

it('tells listeners until they stop, and one that fails spoils nothing', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const heard: unknown[] = [];
  const stops = [
    network.onChange(() => {
      throw new Error('broken');
    }),
    network.onChange(({ type }) => heard.push(type)),
    keyboard.onHide(({ endCoordinates }) => heard.push(endCoordinates.height)),
  ];
  platformForTests.goOffline();
  platformForTests.showKeyboard();
  platformForTests.hideKeyboard();
  for (const stop of stops) stop();
  platformForTests.setNetwork({ isConnected: true, type: 'wifi' });
  // 'none' comes from `goOffline` and 0 from `hideKeyboard`. The later 'wifi' changes the state,
  // but no listener is left to hear it.
  expect([heard, network.getState().type]).toEqual([['none', 0], 'wifi']);
  expect(log).toHaveBeenCalledOnce();
});

it('keeps a developer session without its token and records', async () => {
  await saveDebugData({ sessionToken: 'secret', data: [{ type: 'users' }], environment: 'beta' });
  expect(await getDebugData()).toEqual({ environment: 'beta' });
  await removeDebugData();
  expect(await getDebugData()).toBeUndefined();
});

it.each<[string, () => Response, UpdateStatus]>([
  ['nothing new', () => Response.json({ is_available: false }), 'upToDate'],
  ['nonsense', () => Response.json({}), 'error'],
  ['a page in place of an answer', () => new Response('<html>'), 'error'],
  ['a refusal', () => new Response('', { status: 500 }), 'error'],
])('goes on when the update service answers with %s', async (_, answer, status) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  platformForTests.setFetch(async () => answer());
  const statuses: string[] = [];
  // Resolves even when the service fails; a rejection here would end the test before the statuses
  // are compared.
  await updates.sync({}, (each) => statuses.push(each));
  expect(statuses).toEqual(['checking', status]);
});
