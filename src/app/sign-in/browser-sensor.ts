import { Dimensions } from 'react-native';
import { getBrowserDetails, isMobileSafari, type Sensor, WebAuthnHelper } from '@/platform';

/** Of the devices that recognise faces: the shorter and the longer side in device pixels. */
const FACE_ID_SCREENS = new Set([
  ...['2048x2732', '1668x2388', '1290x2796', '1179x2556', '1284x2778', '1170x2532', '1125x2436'],
  ...['1242x2688', '828x1792'],
]);

let known: Sensor['biometryType'];

/** A phone's browser doesn't name its sensor, but its make does. */
export function getBrowserSensor(): Partial<Sensor> {
  if (!WebAuthnHelper.isSupported()) return { available: false };
  known ??= findSensor();
  return known ? { available: true, biometryType: known, locked: false } : { available: false };
}

function findSensor(): Sensor['biometryType'] {
  const { name = '', os = '' } = getBrowserDetails() ?? {};
  if (/chrome/i.test(name) && /android/i.test(os)) return 'TouchID';
  if (!isMobileSafari()) return undefined;
  const { width, height, scale } = Dimensions.get('screen');
  const sides = [width, height].map((side) => side * (scale || 1)).sort((a, b) => a - b);
  return FACE_ID_SCREENS.has(sides.join('x')) ? 'FaceID' : 'TouchID';
}
