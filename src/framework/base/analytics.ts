import type { AnalyticsEvent, NavigationServices, Store } from './services';

/** An event with where it happened and the role of the signed-in user. */
export function completeAnalyticsEvent(
  event: AnalyticsEvent,
  navigationService: NavigationServices | undefined,
  store: Store | undefined,
): AnalyticsEvent {
  const route = navigationService?.getCurrentRoute();
  const role = store?.selectors.getMasterUser(store.getState())?.role;
  return { area: route?.area, flow: route?.flow, page: route?.page, role, ...event };
}
