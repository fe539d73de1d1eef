import type { AnalyticsEvent } from '@/framework';
import type { Store } from '@/store';

/** What the API client needs of the application that it serves. The application core is one as it stands. */
export interface APIHost {
  getConfigManager(): { getConfig(): object } | undefined;
  getStore(): Store | undefined;
  triggerAnalyticsEvent(event: AnalyticsEvent): unknown;
}
