import { isAndroid } from '@/platform';
import type { Store } from '@/store';

/** The application's page in the app store of this device. */
export const getAppListing = ({ selectors, getState }: Pick<Store, 'selectors' | 'getState'>): string =>
  selectors.getAppUrls(getState())[isAndroid() ? 'android' : 'ios'];
