import type { StoreState } from '../state';
import { getCurrentPractice } from './people';

const ANDROID_LISTING = 'market://details?id=com.rareze.app';
const IOS_LISTING = 'https://apps.apple.com/search?term=rareze';

/** Where the application is found in the stores: the practice's own listing, else ours. */
export function getAppUrls(state: StoreState): { android: string; ios: string } {
  const apps = getCurrentPractice(state)?.available_apps;
  return { android: apps?.Android?.buy_url || ANDROID_LISTING, ios: apps?.iOS?.buy_url || IOS_LISTING };
}
