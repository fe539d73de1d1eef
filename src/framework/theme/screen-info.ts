import { Dimensions } from 'react-native';

export interface ScreenInfo {
  /** The window in layout units. */
  width: number;
  height: number;
  /** The window in the device's own pixels. */
  physicalWidth: number;
  physicalHeight: number;
  /** The size of one device pixel in layout units. */
  pixelRatio: number;
}

export function getScreenInfo(): ScreenInfo {
  const { width, height, scale } = Dimensions.get('window');
  const info = {
    width,
    height,
    physicalWidth: width * scale,
    physicalHeight: height * scale,
    pixelRatio: 1 / scale,
  };
  // For a look from the console.
  Object.assign(globalThis, { _rarezeScreenDimensions: info });
  return info;
}
