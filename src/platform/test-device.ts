import type { BiometricAnswers } from './biometrics';
import type { DeviceFacts } from './device';
import type { NetworkState } from './network';
import type { PermissionName, PermissionStatus } from './permissions';
import type { PickedPicture } from './pictures';
import type { Position } from './position';

/** Something that would leave the application. Under test it is noted and not done. */
export type OutsideAct =
  | { kind: 'open'; url: string }
  | { kind: 'share'; title?: string; message?: string; url?: string }
  | { kind: 'view'; fileName: string; contentType: string; blob: Blob }
  | { kind: 'save'; fileName: string }
  | { kind: 'sound'; uri: string }
  | { kind: 'alert'; title: string; message: string }
  | { kind: 'restart' };

/** What a test has put in the place of the device. Nothing is set outside tests. */
export interface TestDevice {
  active: boolean;
  address?: string;
  debug?: boolean;
  device: Partial<DeviceFacts>;
  permissions: Partial<Record<PermissionName, PermissionStatus>>;
  network?: NetworkState;
  /** null: no position can be had. */
  position?: Position | null;
  /** What the next picks give, in order. */
  pictures: PickedPicture[];
  biometrics?: BiometricAnswers;
  clipboard: string;
  /** Content types for which no viewer is installed. */
  missingViewers: string[];
  acts: OutsideAct[];
}

const untouched = (): TestDevice => ({
  active: false,
  device: {},
  permissions: {},
  pictures: [],
  clipboard: '',
  missingViewers: [],
  acts: [],
});

export const testDevice: TestDevice = untouched();

export function resetTestDevice(): void {
  for (const key of Object.keys(testDevice)) Reflect.deleteProperty(testDevice, key);
  Object.assign(testDevice, untouched());
}

/** True when the act was noted for a test instead of being done. */
export function heldByTest(act: OutsideAct): boolean {
  if (testDevice.active) testDevice.acts.push(act);
  return testDevice.active;
}
