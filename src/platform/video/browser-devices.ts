import { listen } from '../signal';
import { getWindow } from '../window';

export interface MediaDevice {
  deviceId: string;
  label: string;
  kind: MediaDeviceKind;
}

/** The cameras, microphones, speakers and screens that a browser offers to a page. */
export interface BrowserDevices {
  /** Devices have ids and names only once the person has allowed their use. */
  list(): Promise<MediaDevice[]>;
  open(constraints: MediaStreamConstraints): Promise<MediaStream>;
  /** Lets the person choose a screen or a window. */
  captureScreen(): Promise<MediaStreamTrack>;
  canChooseOutput(): boolean;
  /** Something was plugged in or out. Answers the function that ends the listening. */
  onChange(listener: () => void): () => void;
}

const getDevices = () => getWindow()?.navigator.mediaDevices;

/** A browser keeps camera and microphone from a page that came without HTTPS. */
export const isMediaDevicesAvailable = () => Boolean(getDevices());

function needDevices(): MediaDevices {
  const devices = getDevices();
  if (!devices) throw new DOMException('This page has no access to media devices.', 'NotFoundError');
  return devices;
}

export const browserDevices: BrowserDevices = {
  async list() {
    const devices = (await getDevices()?.enumerateDevices()) ?? [];
    return devices
      .filter(({ deviceId }) => deviceId)
      .map(({ deviceId, label, kind }) => ({ deviceId, label, kind }));
  },
  open: async (constraints) => needDevices().getUserMedia(constraints),
  captureScreen: async () => (await needDevices().getDisplayMedia()).getVideoTracks()[0]!,
  canChooseOutput: () => typeof getWindow()?.HTMLMediaElement.prototype.setSinkId === 'function',
  onChange: (listener) => listen(getDevices(), 'devicechange', listener),
};
