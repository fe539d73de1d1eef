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
  const forBoth = await askForCameraAndMicrophone(names);
  const answers = {} as Record<N, PermissionStatus>;
  for (const name of names) {
    const isMedia = name === 'camera' || name === 'microphone';
    answers[name] = testDevice.permissions[name] ?? ((isMedia && forBoth) || (await ASK[name]()));
  }
  return { ...answers, all: names.every((name) => answers[name] === 'authorized') };
}

const ASK: Record<PermissionName, () => Promise<PermissionStatus>> = {
  camera: () => askForMedia('camera', { video: true }),
  microphone: () => askForMedia('microphone', { audio: true }),
  location: askForLocation,
  // A browser lets the person choose each picture and each place to save.
  photo: async () => 'authorized',
  storage: async () => 'authorized',
};

const STATES: Record<PermissionState, PermissionStatus | undefined> = {
  granted: 'authorized',
  denied: 'denied',
  prompt: undefined,
};

/** The answer that the person gave before, if any. */
async function recall(name: string): Promise<PermissionStatus | undefined> {
  try {
    return STATES[(await getWindow()!.navigator.permissions.query({ name } as PermissionDescriptor)).state];
  } catch {
    return undefined;
  }
}

/** A call needs both, and one question is enough. No answer when they must be asked for one by one. */
async function askForCameraAndMicrophone(
  wanted: readonly PermissionName[],
): Promise<PermissionStatus | undefined> {
  for (const name of ['camera', 'microphone'] as const) {
    if (!wanted.includes(name) || testDevice.permissions[name] || (await recall(name))) return undefined;
  }
  const answer = await openMedia({ video: true, audio: true });
  return answer === 'unavailable' ? undefined : answer;
}

const askForMedia = async (name: string, constraints: MediaStreamConstraints) =>
  (await recall(name)) ?? openMedia(constraints);

async function openMedia(constraints: MediaStreamConstraints): Promise<PermissionStatus> {
  const devices = getWindow()?.navigator.mediaDevices;
  if (!devices) return 'unavailable';
  try {
    for (const track of (await devices.getUserMedia(constraints)).getTracks()) track.stop();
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
  const before = await recall('geolocation');
  if (before) return before;
  return new Promise((resolve) => {
    locator.getCurrentPosition(
      () => resolve('authorized'),
      (error) => resolve(error.code === error.PERMISSION_DENIED ? 'denied' : 'authorized'),
      { maximumAge: Number.POSITIVE_INFINITY },
    );
  });
}
