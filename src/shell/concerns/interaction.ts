import { findMainAction } from '@/app/kit';
import { findComponents } from '@/framework';
import { listenToPage, preventEventDefault, stopEventImmediatePropagation } from '@/platform';
import { now } from '@/utils';
import { concernFactory } from '../concern';

/** The events that show that a person is at the device. */
const SIGNS_OF_LIFE = 'pointerdown touchmove keydown focusin wheel';

/** Notices that a person is at the device, and answers the Enter key where nothing has the focus. */
export const Interaction = concernFactory<object>(
  'Interaction',
  ({ Parent }) =>
    class Interaction extends Parent {
      declare _stopNoticing?: () => void;

      override componentMounting() {
        super.componentMounting();
        this._stopNoticing = listenToPage(SIGNS_OF_LIFE, this.onTouchOrMove);
      }

      override componentUnmounting() {
        this._stopNoticing?.();
        super.componentUnmounting();
      }

      onTouchOrMove(event?: Event) {
        // A dialog takes the focus by itself, also the one that asks whether anybody is there.
        if (event?.type === 'focusin' && (event.target as Element).matches('[role=dialog]')) return;
        this._lastUserInteraction = now();
        this.keepAliveHeartbeat(false);
      }

      /** False: the key has done its work. */
      override onKeyboardNavigation({
        event,
        keyCode,
      }: {
        event: unknown;
        keyCode?: string;
      }): false | undefined {
        if (keyCode !== 'Enter') return undefined;
        const first = findMainAction(findComponents());
        if (!first?.onAction) return undefined;
        preventEventDefault(event);
        stopEventImmediatePropagation(event);
        first.onAction({ event, ref: this });
        return false;
      }
    },
);
