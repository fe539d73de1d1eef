import { Dimensions } from 'react-native';
import { keyboard } from '@/platform';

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

// While the on-screen keyboard is up, the window is said to be only as high as what is left above it. A theme
// built at that moment, such as that of the practice just signed in to, must not keep half a screen.
let heightBehindKeyboard: number | undefined;
let isWatching = false;

function watchKeyboard() {
  isWatching = true;
  keyboard.onShow(({ endCoordinates: { screenY, height } }) => {
    heightBehindKeyboard = screenY + height;
  });
  keyboard.onHide(() => {
    heightBehindKeyboard = undefined;
  });
}

export function getScreenInfo(): ScreenInfo {
  if (!isWatching) watchKeyboard();
  const { width, height: visibleHeight, scale } = Dimensions.get('window');
  const height = heightBehindKeyboard ?? visibleHeight;
  const info = {
    width,
    height,
    physicalWidth: width * scale,
    physicalHeight: height * scale,
    pixelRatio: 1 / scale,
  };
  // Developers read this global in the console.
  Object.assign(globalThis, { _rarezeScreenDimensions: info });
  return info;
}
