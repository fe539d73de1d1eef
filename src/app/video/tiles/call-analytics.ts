import { type AnalyticsEvent, mixinFactory } from '@/framework';

/** Adds the user and the visit to every analytics event, in the third and fourth place of its extra data. */
export const CallAnalytics = mixinFactory(
  'CallAnalytics',
  ({ Parent }) =>
    class CallAnalytics extends Parent {
      override triggerAnalyticsEvent(event: AnalyticsEvent): unknown {
        const [first, second] = Array.isArray(event.extraData) ? event.extraData : [];
        const ids = this.getStore(({ state, selectors }) => [
          selectors.getCurrentUserID(state),
          selectors.getCurrentVisitID(state),
        ]);
        return super.triggerAnalyticsEvent({ ...event, extraData: [first, second, ...(ids ?? [])] });
      }
    },
);
