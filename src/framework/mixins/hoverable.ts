/*
 * Turns the pointer's coming and going into the component flag `hovered`. The props from
 * `getHoverableProps` wrap the browser's event into arguments for `onMouseEnter` and
 * `onMouseLeave`, which ask the owner's callback first and leave the flag alone when it answers
 * false. Leaving clears the flag through a delay, which a new entry cancels.
 */
import { mixinFactory } from '../base';
import type { Delay, Handler } from '../core';

export interface HoverArguments {
  event?: unknown;
  /** Flags to change with `hovered`, in the same drawing. */
  extraState?: Record<string, boolean>;
}

/** Keeps the flag `hovered` in step with the pointer. */
export const Hoverable = mixinFactory(
  'Hoverable',
  ({ Parent }) =>
    class Hoverable extends Parent<{
      onMouseEnter?: Handler<HoverArguments>;
      onMouseLeave?: Handler<HoverArguments>;
    }> {
      declare _hoverClearTime?: number;
      declare _hoverClearTimeout?: Delay;

      getHoverableProps() {
        return { onMouseEnter: this._onMouseEnter, onMouseLeave: this._onMouseLeave };
      }

      /** Milliseconds from the pointer's leaving to the end of `hovered`. */
      _hoverableSetClearTime(milliseconds?: number) {
        this._hoverClearTime = milliseconds || 0;
      }

      _onMouseEnter(event: unknown) {
        this.onMouseEnter({ event });
      }

      _onMouseLeave(event: unknown) {
        this.onMouseLeave({ event });
      }

      onMouseEnter(args: HoverArguments = {}) {
        // Has to come before the flag check: while the delay runs `hovered` is still set, so a
        // quick return ends at that check without a second callback.
        this._hoverClearTimeout?.cancel();
        if (this.isComponentFlag('hovered')) return;
        if (this.callProvidedCallback('onMouseEnter', args) === false) return;
        this.setComponentFlagsFromObject({ hovered: true, ...args.extraState });
      }

      onMouseLeave(args: HoverArguments = {}) {
        if (!this.isComponentFlag('hovered')) return;
        if (this.callProvidedCallback('onMouseLeave', args) === false) return;
        // Even 0 milliseconds goes through a delay, so the flag is still set when this method
        // returns.
        this._hoverClearTimeout = this.delay(
          () => this.setComponentFlagsFromObject({ hovered: false, ...args.extraState }),
          this._hoverClearTime ?? 0,
        );
      }
    },
);
