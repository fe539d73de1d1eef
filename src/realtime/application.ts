import type { ApplicationServices, ComponentBase } from '@/framework';
import type { DataStore } from '@/store';

/** What the channels' workers use of the application core. */
export interface ChannelApplication
  extends Pick<
      ApplicationServices,
      'emit' | 'getNavigationService' | 'pushModal' | 'showAlertModal' | 'pushToast'
    >,
    Pick<ComponentBase, 'rarezeAPI' | 'vozezaAPI' | 'triggerAnalyticsEvent'> {
  readonly store: DataStore;
  isModalActive(): boolean;
  playSound(assetName: string): unknown;
  logout(): Promise<unknown>;
  /** Notes an event among the statistics of a call. */
  mediaStatsManagerLogCtrlEvent?(event: { event: string; [detail: string]: unknown }): unknown;
}
