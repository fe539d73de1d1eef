/*
 * Gives list rows their shared press handling, selected flag, focus and scrolling. A touch arrives
 * in onRowPress and an action in onAction; both wrap the event and end in onPress, which passes it
 * to the owner's callback. Outside the mobile view render captures the row's element, on which
 * focus and scrolling rely.
 */
import type { ReactNode } from 'react';
import {
  Animated,
  componentFactory,
  Focusable,
  type Handler,
  type StyleValue,
  TouchableOpacity,
  View,
} from '@/framework';
import { stopEventPropagation } from '@/platform';
import { genericRowStyles } from './generic-row-styles';

export interface RowPress {
  event?: unknown;
  [detail: string]: unknown;
}

export interface GenericRowProps {
  onPress?: Handler<RowPress>;
  disabled?: boolean;
  selected?: boolean;
  /** Names the press in the analytics. */
  eventID?: string;
  /** Position in its list. */
  index?: number;
  /** The opacity of the whole row while it is pressed. */
  activeOpacity?: number;
  /** False for a row that can't be pressed at all. */
  rowSelectable?: boolean;
  style?: StyleValue;
  children?: ReactNode;
}

/** The pressable row that the rows of all lists derive from. */
export const GenericRow = componentFactory(
  'GenericRow',
  ({ Parent }) =>
    class GenericRow extends Parent<GenericRowProps> {
      static override styleSheet = genericRowStyles;
      static override defaultProps: Partial<GenericRowProps> = { rowSelectable: true };

      override getFlags() {
        const flags = super.getFlags();
        // Takes the bit above the highest inherited flag: with 1, 2 and 4 the maximum is 4, so
        // SELECTED is 8. It needs at least one inherited flag, since the shift would otherwise
        // give 0.
        return { ...flags, SELECTED: Math.max(...Object.values(flags)) << 1 };
      }

      override getFocusableReference() {
        return this.getReference<HTMLElement>('_rowElement');
      }

      onAction({ event }: RowPress = {}): unknown {
        return this.onPress({ event });
      }

      onRowPress(event?: unknown): unknown {
        return this.onPress({ event });
      }

      onPress(press: RowPress): unknown {
        const { disabled, eventID } = this.props;
        // A disabled row sends no analytics and leaves the event alone, so it can still reach an
        // enclosing element.
        if (disabled) return undefined;
        if (eventID) {
          this.triggerAnalyticsEvent({ action: 'selected', actionTarget: eventID, targetType: 'button' });
        }
        // Keeps an enclosing pressable from reacting to the same press.
        stopEventPropagation(press.event);
        return this.callProvidedCallback('onPress', press);
      }

      /** Scrolls the list until the whole row shows; only wide views need it. */
      makeRowVisible(): void {
        // The row has to stand directly in an item, and the item directly in the scrolling list.
        // In the mobile view no element is captured, so the method ends early.
        const item = this.getReference<HTMLElement>('_rowElement')?.parentElement;
        const list = item?.parentElement;
        if (!item || !list) return;
        const top = item.offsetTop;
        const bottom = top + item.clientHeight + 1;
        const highest = bottom - list.clientHeight;
        // In a list 300 high and scrolled to 100, an item at 380 with height 50 ends at 431, so
        // the list goes to 131. An item at 40 lies above the view and gives 40; one at 200 already
        // shows and gives no target.
        const target = top < list.scrollTop ? top : highest > list.scrollTop ? highest : undefined;
        if (target === undefined) return;
        const position = new Animated.Value(list.scrollTop);
        // No view is bound to the animated value, so the listener copies it to the list.
        const listener = position.addListener(({ value }) => {
          list.scrollTop = value;
        });
        Animated.timing(position, {
          toValue: target,
          duration: 1000,
          easing: this.styleProp('DEFAULT_ANIMATION_EASING'),
          useNativeDriver: false,
        }).start(() => position.removeListener(listener));
      }

      /**
       * Takes the children as an argument, so a derived row can hand in its own content.
       */
      override render(children?: ReactNode): ReactNode {
        const flags = this.getComponentFlagsAsArray();
        const { disabled, activeOpacity, rowSelectable, index, style } = this.props;
        // An opacity of 0 is kept; a missing one or NaN falls back to the style's default.
        const opacity = Number.isFinite(activeOpacity)
          ? activeOpacity
          : this.styleProp('DEFAULT_ACTIVE_OPACITY', 1);
        const row = {
          className: this.getRootClassName(null, flags),
          testID: `rowClick${index ?? ''}`,
          style: this.style(this.generateStyleNames(null, 'rowContainer', flags), style),
          ref: this.isMobileView ? undefined : this.captureReference<HTMLElement>('_rowElement'),
        };
        // What can't be pressed must not say that it is out of order.
        if (!rowSelectable) return <View {...row}>{children}</View>;
        return (
          <TouchableOpacity
            {...row}
            {...this.getFocusProps()}
            activeOpacity={disabled ? 1 : opacity}
            onPress={this.onRowPress}
          >
            {children}
          </TouchableOpacity>
        );
      }
    },
  { mixins: [Focusable] },
);
export type GenericRow = InstanceType<typeof GenericRow>;
