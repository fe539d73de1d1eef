/*
 * Keeps a component's state in step with the on-screen keyboard. Mounting subscribes to the
 * platform's show and hide events. Each event goes through _onKeyboardEvent, which updates the
 * state first and then hands the same position to the open or close hook. Unmounting ends both
 * subscriptions.
 */
import { type KeyboardChange, keyboard } from '@/platform';
import { mixinFactory, type ResolveContext, type Values } from '../base';

/** Where the on-screen keyboard stands once it has moved, in layout units, and how many milliseconds that takes. */
export interface KeyboardPosition {
  height: number;
  screenX: number;
  screenY: number;
  duration: number;
}

/**
 * One object serves as the starting state and as the state after each hide, for all components
 * with this mixin, so it is frozen.
 */
const HIDDEN: KeyboardPosition = Object.freeze({ height: 0, screenX: 0, screenY: 0, duration: 0 });

/** Follows the on-screen keyboard. */
export const KeyboardState = mixinFactory(
  'KeyboardState',
  ({ Parent }) =>
    class KeyboardState extends Parent<{}, { keyboardState: KeyboardPosition }> {
      declare _keyboardSubscriptions?: (() => void)[];

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), this.getState({ keyboardState: HIDDEN }));
      }

      override componentMounting() {
        super.componentMounting();
        this._keyboardSubscriptions = [
          keyboard.onShow((change) => this._onKeyboardEvent(true, change)),
          keyboard.onHide((change) => this._onKeyboardEvent(false, change)),
        ];
      }

      override componentUnmounting() {
        super.componentUnmounting();
        for (const unsubscribe of this._keyboardSubscriptions ?? []) unsubscribe();
      }

      /**
       * Empty hooks for a component to replace. They should read the position from the argument,
       * as the state may not have caught up yet.
       */
      onKeyboardOpen(_change: { keyboardState: KeyboardPosition }): void {}
      onKeyboardClose(_change: { keyboardState: KeyboardPosition }): void {}

      _updateKeyboardState(keyboardState: KeyboardPosition): void {
        this.setState({ keyboardState });
      }

      _onKeyboardEvent(open: boolean, { endCoordinates, duration }: KeyboardChange): void {
        const { height, screenX, screenY } = endCoordinates;
        // What a hide event reports is dropped: even with a duration of 250, the stored duration
        // is 0.
        const keyboardState = open ? { height, screenX, screenY, duration } : HIDDEN;
        this._updateKeyboardState(keyboardState);
        if (open) this.onKeyboardOpen({ keyboardState });
        else this.onKeyboardClose({ keyboardState });
      }
    },
);
