import type { ReactNode } from 'react';
import {
  type Component,
  componentFactory,
  findComponents,
  getGlobalEventActionHooks,
  type ModalElement,
  ModalManager,
  Overlay,
  type ResolveContext,
  SETTLING_MS,
  type Values,
} from '@/framework';
import {
  getNativeEvent,
  isElemOrDescendant,
  isHidden,
  keyboard,
  listenToPage,
  moveFocus,
  preventEventDefault,
  stopEventImmediatePropagation,
} from '@/platform';
import { lastOf, now } from '@/utils';
import { Tooltip } from '../tooltip/tooltip';
import { triggerGlobalEventActions } from './document-events';
import { type FocusableComponent, findMainAction, findNextComponent } from './focus-order';
import { LeaveQuestion } from './leave-question';
import { ModalStackHandler } from './modal-stack-handler';
import { TooltipStackHandler } from './tooltip-stack-handler';

export interface NavigationArguments {
  event: unknown;
  /** Backwards: Shift is held. */
  reverseOrder: boolean;
  focussedComponent?: FocusableComponent | null;
  keyCode?: 'Enter' | 'Space';
  ref?: unknown;
  /** Where the focus may go. Missing, it goes where Tab would lead. */
  components?: readonly Component[] | null;
}

interface ApplicationState {
  /** The language of the screens; none before it is known. */
  locale: string | null;
  _extraClasses: readonly string[];
}

/** The document events that components can register default actions for. */
const EVENTS = 'keydown keyup mouseover mouseout mousedown mouseup click';

const DOUBLE_PRESS_MS = 400;
/** Pixels between the two presses. */
const DOUBLE_PRESS_REACH = 25;

/** The root of all screens: the page, and the modals and tooltips above it. */
export const ApplicationBase = componentFactory(
  'ApplicationBase',
  ({ Parent }) =>
    class ApplicationBase extends Parent<{ children?: ReactNode }, ApplicationState> {
      declare _stopListening?: () => void;
      declare _modalTypedOver?: ModalElement;
      declare _lastPress?: { x: number; y: number; time: number; modals: readonly unknown[] };

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), this.getState({ locale: null, _extraClasses: [] }));
      }

      override provideContext(): Values {
        return {
          ...super.provideContext(),
          application: this,
          locale: this.getLocale(),
          modalContext: this,
        };
      }

      getLocale(): string | null {
        return this.state.locale;
      }

      setLocale(locale: string) {
        this.setState({ locale });
      }

      addExtraClass(...names: (string | null | undefined)[]) {
        const classes = new Set([...this.state._extraClasses, ...names.filter((name) => name != null)]);
        classes.delete('');
        this.setState({ _extraClasses: [...classes] });
      }

      removeExtraClass(...names: string[]) {
        this.setState({ _extraClasses: this.state._extraClasses.filter((name) => !names.includes(name)) });
      }

      override onStateUpdated__modals(
        modals: readonly ModalElement[],
        before: readonly ModalElement[] = [],
        initial = false,
      ) {
        super.onStateUpdated__modals(modals, before, initial);
        const shown = lastOf(modals);
        if (!shown || shown === lastOf(before)) return;
        // The focus is taken away, or the next Enter would press the button behind the modal again.
        keyboard.dismiss();
        this._getFocussed()?.blur?.();
      }

      // ---------------------------------------------------------------- document events

      override componentMounting() {
        super.componentMounting();
        this._stopListening = listenToPage(EVENTS, (event) =>
          this.globalEventActionListener(event.type, event),
        );
        // Touch screens get no tooltips: one would come after the press, and stay.
        if (!this.isMobilePlatform) this.registerTooltipMouseOverHandler();
        this.registerKeyboardNavigationHandler();
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this.unregisterDefaultEventActions();
        this._stopListening?.();
        this.getTheme()?.invalidateCache();
      }

      globalEventActionListener(type: string, nativeEvent: Event) {
        if (type === 'click' && this._isSecondHalf(nativeEvent as MouseEvent)) {
          preventEventDefault(nativeEvent);
          stopEventImmediatePropagation(nativeEvent);
          return false;
        }
        return triggerGlobalEventActions(getGlobalEventActionHooks(), { nativeEvent });
      }

      /** Whether this is the second press of a double one whose first opened or closed a modal: it must be ignored. */
      _isSecondHalf(press: MouseEvent): boolean {
        // A key's click has no place, and counts as none.
        if (press.detail === 0) return false;
        const last = this._lastPress;
        const modals = this.getModals();
        const { clientX: x, clientY: y, timeStamp: time } = press;
        // Not the event itself: it would keep the page that was pressed, with all that stands in it.
        this._lastPress = { x, y, time, modals };
        if (!last || last.modals === modals || time - last.time > DOUBLE_PRESS_MS) return false;
        return Math.hypot(x - last.x, y - last.y) < DOUBLE_PRESS_REACH;
      }

      // ---------------------------------------------------------------- the keyboard's focus

      _getFocussed(): FocusableComponent | null {
        return this.getCurrentlyFocussedComponent() as FocusableComponent | null;
      }

      /** Sees Enter and Space while nothing has the focus; false consumes the key. */
      onKeyboardNavigation(_args: NavigationArguments): unknown {
        return undefined;
      }

      registerKeyboardNavigationHandler() {
        this.registerDefaultEventAction('keydown', this._onNavigationKey);
      }

      _onNavigationKey(args: unknown) {
        const event = getNativeEvent<KeyboardEvent>(args);
        const keyCode = event.code || event.key;
        const modal = lastOf(this.getModals());
        // What is typed into nothing was meant for a field behind the modal, and so is the Enter that follows.
        if (modal && event.key?.length === 1 && !this._isMeantElsewhere(event, null))
          this._modalTypedOver = modal;
        if (event.defaultPrevented || !isNavigationKey(keyCode)) return;
        // What had the focus may have been hidden since, as in a menu that has closed.
        if (isHidden(this._getFocussed())) {
          this._getFocussed()?.blur?.();
          this.setCurrentlyFocussedComponent(null);
        }
        const focussedComponent = this._getFocussed();
        const navigation = {
          event,
          reverseOrder: event.shiftKey,
          focussedComponent,
          keyCode,
          ref: this,
        };
        if (this._isMeantElsewhere(event, focussedComponent)) return;
        let pressed = focussedComponent;
        // While a modal is open, Enter presses its main button and nothing behind it.
        if (!pressed && keyCode === 'Enter' && modal) {
          const isRead = modal !== this._modalTypedOver && now() - this._modalShownAt > SETTLING_MS;
          if (isRead) pressed = findMainAction(this._getReachableComponents()) ?? null;
          if (!pressed) return;
        }
        const listener: Pick<FocusableComponent, 'onKeyboardNavigation'> = pressed ?? this;
        if (listener.onKeyboardNavigation?.(navigation) === false) return;
        if (!pressed?.onAction) return;
        preventEventDefault(event);
        stopEventImmediatePropagation(event);
        pressed.onAction({ event, ref: this });
      }

      /**
       * Enter and a blank belong to whatever has the browser's own focus, such as a text that is being typed. A modal
       * has it for screen readers only.
       */
      _isMeantElsewhere({ target }: Event, focussed: FocusableComponent | null): boolean {
        const isPage = (target as Element | null)?.matches?.('html, body, [aria-modal]') ?? true;
        return !isPage && !isElemOrDescendant(focussed?.getHostNode(), target);
      }

      focusNextComponent({ reverseOrder, focussedComponent, components }: NavigationArguments) {
        const candidates = components ?? focussedComponent?.getFocusableContext?.();
        if (!candidates) {
          moveFocus(reverseOrder, (focussedComponent?.context.modal as Component | undefined)?.getHostNode());
          return;
        }
        focussedComponent?.blur?.();
        findNextComponent(focussedComponent, reverseOrder, candidates)?.focus?.(reverseOrder);
      }

      /** Nothing behind a modal can be seen, so Enter presses nothing there. */
      _getReachableComponents(): Component[] {
        const top = lastOf(this.getModals());
        return findComponents(
          ({ context }) => !top || (context.modal as Component<{ id?: string }>)?.props.id === top.props.id,
        );
      }

      // ---------------------------------------------------------------- drawing

      override render(children?: ReactNode): ReactNode {
        return (
          <Overlay className={this.state._extraClasses.join(' ')}>
            {children}
            <ModalManager modals={this.getModals()} />
            {this.getTooltips().map((tooltip) => (
              <Tooltip {...tooltip} key={tooltip.id} />
            ))}
          </Overlay>
        );
      }
    },
  { mixins: [ModalStackHandler, TooltipStackHandler, LeaveQuestion] },
);
export type ApplicationBase = InstanceType<typeof ApplicationBase>;

const isNavigationKey = (key: string): key is 'Enter' | 'Space' => /^(Enter|Space)$/.test(key);
