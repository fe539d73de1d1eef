import { mixinFactory } from '@/framework';
import { CallCore } from '../call-core';
import { standsAlike } from '../call-rules';

const POLL_MS = 5000;

/** Reads the visit again and again, so that its end arrives even when the live connection is down. */
export const VisitPoll = mixinFactory(
  'VisitPoll',
  ({ Parent }) =>
    class VisitPoll extends Parent {
      _isPolling = false;

      override componentMounted() {
        this.startVisitTimer();
        super.componentMounted();
      }

      override componentUnmounting() {
        this.stopVisitTimer();
        super.componentUnmounting();
      }

      startVisitTimer(): void {
        this._isPolling = true;
        const tick = () => {
          this.startVisitTimer();
          // The next tick asks again.
          this.updateVisitState().catch(() => undefined);
        };
        this.delay(tick, POLL_MS, 'visitPoll');
      }

      stopVisitTimer() {
        this._isPolling = false;
        this.clearDelay('visitPoll');
      }

      async updateVisitState() {
        const { visitID } = this.props;
        const visit = this.getStore(({ state, selectors }) => selectors.getVisit(state, visitID));
        if (!visit || Reflect.get(globalThis, '_rarezeDisableVisitPolling') === true) return;
        const answer = await this.rarezeAPI('getVisit', { visitID, onlyVisit: true, visit });
        if (!this._isPolling || !answer?.visit || standsAlike(visit, answer.visit)) return;
        // The time marks the change as new, unlike an old state that a list brings.
        answer.visit.vtime = Date.now();
        void this.getStore()?.multiDispatchUpdate({ data: answer.data });
        this.triggerAnalyticsEvent({
          action: 'pollVisitStateChange',
          actionTarget: 'VideoChat',
          targetType: 'component',
          value: 'changed',
          trackEvent: true,
          extraData: [`from: ${visit.state} - to: ${answer.visit.state}`],
        });
      }
    },
  { parent: CallCore },
);
