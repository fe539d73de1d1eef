import { mixinFactory } from '@/framework';
import { keepAwake } from '@/platform';

const HEARTBEAT_MS = 60_000;

/** For a page on which people wait or talk without touching it: the screen stays lit, and the session doesn't end. */
export const StaysOn = mixinFactory(
  'StaysOn',
  ({ Parent }) =>
    class StaysOn extends Parent {
      declare _letSleep?: () => void;

      override componentMounted() {
        super.componentMounted();
        this._letSleep = keepAwake();
        this.keepAliveHeartbeat();
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._letSleep?.();
      }

      keepAliveHeartbeat(): void {
        void this.getApp()?.keepAliveHeartbeat(true);
        this.delay(this.keepAliveHeartbeat, HEARTBEAT_MS, 'heartbeat');
      }
    },
);
