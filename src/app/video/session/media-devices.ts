import { browserDevices, isDesktop, type MediaDevice, requestPermissions, storage } from '@/platform';
import { get } from '@/utils';

// On the phone the camera and the microphone belong to the native view, so these answer with fixed values there.

export interface DeviceLists {
  audioSources: MediaDevice[];
  videoSources: MediaDevice[];
  audioOutputs: MediaDevice[];
}

export interface DeviceChoice {
  audioDeviceId: string | null;
  videoDeviceId: string | null;
  audioSinkId: string | null;
}

const AUDIO_OUTPUT_KEY = '_rarezeAudioOutputId';
const PHONE_CAMERA: MediaDevice = { deviceId: 'camera', label: 'Default', kind: 'videoinput' };

/** Asks the person where their word is still needed. */
export async function hasAccessToMedia(): Promise<{ audio: boolean; video: boolean }> {
  const { camera, microphone } = await requestPermissions(['camera', 'microphone']);
  return { audio: microphone === 'authorized', video: camera === 'authorized' };
}

export const getMediaStream = async (constraints: MediaStreamConstraints) =>
  isDesktop() ? browserDevices.open(constraints) : undefined;

export function destroyStream(stream: MediaStream | undefined): void {
  for (const track of stream?.getTracks() ?? []) track.stop();
}

export async function enumerateDevices(): Promise<DeviceLists> {
  const devices = isDesktop() ? await browserDevices.list() : [PHONE_CAMERA];
  const ofKind = (wanted: MediaDeviceKind) => devices.filter(({ kind }) => kind === wanted);
  return {
    audioSources: ofKind('audioinput'),
    videoSources: ofKind('videoinput'),
    audioOutputs: ofKind('audiooutput'),
  };
}

export const isAudioOutputSelectAvailable = () => isDesktop() && browserDevices.canChooseOutput();

export const loadAudioOutputId = () => storage.getItem(AUDIO_OUTPUT_KEY).catch(() => undefined);

/** The speakers are chosen for this device, microphone and camera for one visit. */
export function saveAudioOutputId(id: string | null): void {
  const saving = id ? storage.setItem(AUDIO_OUTPUT_KEY, id) : storage.removeItem(AUDIO_OUTPUT_KEY);
  saving.catch((error) => console.error('The choice of speakers could not be kept:', error));
}

/** The id, if that device is still among the listed ones. */
export const keepIfListed = (id: string | null | undefined, devices: MediaDevice[]) =>
  devices.find(({ deviceId }) => deviceId === id)?.deviceId ?? null;

/** The chosen devices as far as they are still there, and the first of its kind for each other one. */
export async function chooseDefaultDevices(
  chosen: Partial<DeviceChoice>,
  { frontCamera = false } = {},
): Promise<DeviceChoice> {
  const speakers = (await loadAudioOutputId()) ?? chosen.audioSinkId;
  const camera = chosen.videoDeviceId ?? (frontCamera ? await findFrontCamera() : undefined);
  const { audioSources, videoSources, audioOutputs } = await enumerateDevices();
  const pick = (id: string | null | undefined, devices: MediaDevice[]) =>
    keepIfListed(id, devices) ?? devices.at(0)?.deviceId ?? null;
  const audioSinkId = pick(speakers, audioOutputs);
  if (audioSinkId !== speakers) saveAudioOutputId(audioSinkId);
  return {
    audioDeviceId: pick(chosen.audioDeviceId, audioSources),
    videoDeviceId: pick(camera, videoSources),
    audioSinkId,
  };
}

/** A camera that is busy must not keep the microphone from being chosen. */
async function findFrontCamera(): Promise<string | undefined> {
  const stream = await getMediaStream({ video: { facingMode: 'user' } }).catch(() => undefined);
  const id = stream?.getVideoTracks()[0]?.getSettings().deviceId;
  destroyStream(stream);
  return id;
}

/** What a person is told when a camera or microphone can't be opened. */
export function getMediaErrorTerm(error: unknown) {
  const name = get(error, 'name');
  if (name === 'NotAllowedError') return 'video_error_denied';
  return name === 'NotFoundError' ? 'video_error_not_found' : 'video_error_generic';
}
