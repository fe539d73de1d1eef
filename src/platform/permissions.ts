import { testDevice } from './test-device';
import { getWindow } from './window';

export type PermissionName = 'camera' | 'microphone' | 'location' | 'photo' | 'storage';
/** "unavailable": the device has no such thing, or the page may not ask for it. */
export type PermissionStatus = 'authorized' | 'denied' | 'unavailable';
export type PermissionAnswers<N extends PermissionName = PermissionName> = Record<N, PermissionStatus> & {
  /** Every one asked for was granted. */
  all: boolean;
};

/** Asks the person where the device still needs their word. Never rejects. */
export async function requestPermissions<N extends PermissionName>(
  wanted: N | readonly N[],
): Promise<PermissionAnswers<N>> {
  const names = [wanted].flat() as N[];
  // One question for both, as every call needs them together.
  const unset = (name: string) => names.includes(name as N) && !testDevice.permissions[name as N];
  if (unset('camera') && unset('microphone')) {
    await askForMedia({ video: true, audio: true });
  }
  const answers = {} as Record<N, PermissionStatus>;
  for (const name of names) answers[name] = testDevice.permissions[name] ?? (await ASK[name]());
  return { ...answers, all: names.every((name) => answers[name] === 'authorized') };
}

const ASK: Record<PermissionName, () => Promise<PermissionStatus>> = {
  camera: () => askForMedia({ video: true }),
  microphone: () => askForMedia({ audio: true }),
  location: askForLocation,
  // A browser lets the person choose each picture and each place to save.
  photo: async () => 'authorized',
  storage: async () => 'authorized',
};

async function stateOf(name: string): Promise<PermissionState> {
  try {
    return (await getWindow()!.navigator.permissions.query({ name: name as never })).state;
  } catch {
    return 'prompt';
  }
}

async function askForMedia(wanted: MediaStreamConstraints): Promise<PermissionStatus> {
  const devices = getWindow()?.navigator.mediaDevices;
  if (!devices) return 'unavailable';
  const names = [wanted.video && 'camera', wanted.audio && 'microphone'].filter((name) => !!name) as string[];
  const states = await Promise.all(names.map(stateOf));
  if (states.includes('denied')) return 'denied';
  if (states.every((state) => state === 'granted')) return 'authorized';
  try {
    for (const track of (await devices.getUserMedia(wanted)).getTracks()) track.stop();
    return 'authorized';
  } catch (error) {
    const { name } = error as DOMException;
    // Taken by another application: the person did agree.
    if (name === 'NotReadableError') return 'authorized';
    return name === 'NotFoundError' ? 'unavailable' : 'denied';
  }
}

async function askForLocation(): Promise<PermissionStatus> {
  const locator = getWindow()?.navigator.geolocation;
  if (!locator) return 'unavailable';
  const state = await stateOf('geolocation');
  if (state !== 'prompt') return state === 'granted' ? 'authorized' : 'denied';
  return new Promise((resolve) => {
    locator.getCurrentPosition(
      () => resolve('authorized'),
      (error) => resolve(error.code === error.PERMISSION_DENIED ? 'denied' : 'authorized'),
      { maximumAge: Number.POSITIVE_INFINITY },
    );
  });
}
