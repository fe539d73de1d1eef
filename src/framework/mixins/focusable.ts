import { mixinFactory } from '../base';
import type { Component, Delay } from '../core';

export interface FocusRequest {
  reverse: boolean;
  blur: boolean;
  focus: boolean;
}

interface FocusTarget {
  focus?(options: FocusOptions): void;
  blur?(): void;
}

/** What the browser tells of an element's focus. */
interface ElementFocus {
  target: unknown;
  currentTarget: unknown;
}

/** The enclosing form, as far as focus goes. */
interface ParentForm {
  getFocusableContext?(argument?: unknown): Component[] | undefined;
}

/** Lets a component take the focus, give it up, and be found by the next one. */
export const Focusable = mixinFactory(
  'Focusable',
  ({ Parent }) =>
    class Focusable extends Parent<{
      onFocus?(...args: never[]): unknown;
      onBlur?(...args: never[]): unknown;
      onRequestFocus?(target: unknown, component: unknown, reverse?: boolean): unknown;
      onRequestBlur?(target: unknown, component: unknown): unknown;
    }> {
      declare _zoBlurDelay?: Delay | null;

      getParentForm<T = ParentForm>(): T | undefined {
        return this.context.parentForm as T | undefined;
      }

      /** The components among which the focus moves on from here; nothing for all on the screen. */
      getFocusableContext(_argument?: unknown): Component[] | undefined {
        return undefined;
      }

      /** The element that really takes the focus. */
      getFocusableReference(_request: FocusRequest): FocusTarget | null | undefined {
        return undefined;
      }

      defaultOnFocusHandler(event?: unknown, fromRequest?: boolean, args?: unknown[]): false | undefined {
        if (this.callProvidedCallback('onFocus', args ?? [event, this]) === false) return false;
        this.setCurrentlyFocussedComponent(this, fromRequest);
        this.setComponentFlagsFromObject({ focussed: true });
        return undefined;
      }

      defaultOnBlurHandler(event?: unknown, args?: unknown[], milliseconds?: number): false | undefined {
        if (this.callProvidedCallback('onBlur', args ?? [event, this]) === false) return false;
        if (this.getCurrentlyFocussedComponent() === this) this.setCurrentlyFocussedComponent(null);
        const clear = () => {
          this._zoBlurDelay = null;
          this.setComponentFlagsFromObject({ focussed: false });
        };
        if (milliseconds) this._zoBlurDelay = this.delay(clear, milliseconds);
        else clear();
        return undefined;
      }

      /**
       * For a component that is one touchable, and answers it in `getFocusableReference`: the browser's own focus
       * goes with the component's, so that screen readers follow.
       */
      getFocusProps() {
        return { onFocus: this._onElementFocus, onBlur: this._onElementBlur };
      }

      _onElementFocus(event: ElementFocus) {
        if (event.target !== event.currentTarget || this.isFlagFocussed()) return;
        const isAsked = this.getCurrentlyFocussedComponent() === this;
        // A press with a finger or a mouse needs no mark, but the next page has to take the focus away.
        if (isAsked || (event.target as Element).matches(':focus-visible')) this.defaultOnFocusHandler(event);
        else this.setCurrentlyFocussedComponent(this);
      }

      _onElementBlur(event: ElementFocus) {
        if (event.target !== event.currentTarget) return;
        if (this.isFlagFocussed()) this.defaultOnBlurHandler(event);
        else if (this.getCurrentlyFocussedComponent() === this) this.setCurrentlyFocussedComponent(null);
      }

      focus(reverse = false): false | undefined {
        if (this.isFlagFocussed()) return undefined;
        const target = this.getFocusableReference({ reverse, blur: false, focus: true });
        if (this.callProvidedCallback('onRequestFocus', [target, this, reverse]) === false) return false;
        this._zoBlurDelay?.cancel();
        this._zoBlurDelay = null;
        this.setCurrentlyFocussedComponent(this, true);
        // The component may stand below the edge of the screen, or the on-screen keyboard may lie over it.
        this.getHostNode()?.scrollIntoView?.({ block: 'nearest', behavior: 'smooth' });
        // The element's own focus event reaches `defaultOnFocusHandler`.
        if (target?.focus) target.focus({ preventScroll: true });
        else return this.defaultOnFocusHandler();
        return undefined;
      }

      blur(): false | undefined {
        if (!this.isFlagFocussed() && this.getCurrentlyFocussedComponent() !== this) return undefined;
        const target = this.getFocusableReference({ reverse: false, blur: true, focus: false });
        if (this.callProvidedCallback('onRequestBlur', [target, this]) === false) return false;
        if (target?.blur) target.blur();
        else return this.defaultOnBlurHandler();
        return undefined;
      }
    },
);
