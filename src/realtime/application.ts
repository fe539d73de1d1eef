import type { RarezeAPIEngine, VozezaAPIEngine } from '../api';
import type { AnalyticsEvent, ApplicationServices } from '../framework';

/** What the channels' workers use of the application core. */
export interface ChannelApplication
  extends Pick<
    ApplicationServices,
    'getStore' | 'getNavigationService' | 'pushModal' | 'showAlertModal' | 'pushToast' | 'toggleSideBar'
  > {
  rarezeAPI(route: keyof RarezeAPIEngine & string, props: object): unknown;
  vozezaAPI(route: keyof VozezaAPIEngine & string, props: object): unknown;
  triggerAnalyticsEvent(event: AnalyticsEvent): unknown;
  isSideBarOpen(): boolean;
  playSound(assetName: string): unknown;
  logout(): Promise<unknown>;
  /** Notes an event among the statistics of a call. */
  mediaStatsManagerLogCtrlEvent?(event: { event: string; [detail: string]: unknown }): unknown;
}
