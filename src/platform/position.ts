import { testDevice } from './test-device';
import { getWindow } from './window';

/** In decimal degrees. */
export interface Position {
  latitude: number;
  longitude: number;
}

/** How long a position once found may be used again, in milliseconds. */
export const GEOLOCATION_CACHE_TIMEOUT = 5 * 60_000;

/** Milliseconds. It also passes while the browser still asks the person, and suggestions of addresses wait for it. */
const PATIENCE = 3000;

/** Where the device is; rejects when it can't or may not tell. */
export function getGeolocation(): Promise<Position> {
  const { position, permissions } = testDevice;
  const locator = getWindow()?.navigator.geolocation;
  return new Promise((resolve, reject) => {
    if (permissions.location === 'denied' || position === null || !(position || locator))
      reject(new Error('The position of this device is not known.'));
    else if (position) resolve({ ...position });
    else {
      locator!.getCurrentPosition(
        ({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude }),
        (error) => reject(new Error(error.message || 'The position of this device is not known.')),
        { maximumAge: GEOLOCATION_CACHE_TIMEOUT, timeout: PATIENCE },
      );
    }
  });
}
