import { isAndroidChrome, isMobileSafari } from '@/platform';

/** The phone application and desktop browsers go straight to the call. */
export const hasLobby = () => isAndroidChrome() || isMobileSafari();
