/*
 * Shows a count in a badge, cut off at the largest number with the allowed digits. resolveProps
 * first settles maxDigits, because getCount calculates with it and render builds style names from
 * it.
 */
import { componentFactory, type StyleInput } from '@/framework';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { badgesStyles } from './badges-styles';

export interface NotificationNumberBubbleProps {
  count?: number;
  /** Digits of the largest count that is shown in full. */
  maxDigits?: number;
  hideOnNone?: boolean;
  style?: StyleInput;
}

/** A count, such as that of the people who wait: "9+" when it has more digits than there is room for. */
export const NotificationNumberBubble = componentFactory(
  'NotificationNumberBubble',
  ({ Parent }) =>
    class NotificationNumberBubble extends Parent<NotificationNumberBubbleProps> {
      static override styleSheet = badgesStyles;
      static override defaultProps = { maxDigits: 1, hideOnNone: true };

      /**
       * Zero, undefined, NaN and Infinity all become 1. Number.isFinite doesn't convert its
       * argument, so the text '2' becomes 1 as well.
       */
      override resolveProps(
        ...args: [Readonly<NotificationNumberBubbleProps>?, Readonly<NotificationNumberBubbleProps>?]
      ) {
        const props = super.resolveProps(...args);
        const { maxDigits } = props;
        return { ...props, maxDigits: Number.isFinite(maxDigits) && maxDigits ? maxDigits : 1 };
      }

      getCount(): string {
        const { count = 0, maxDigits = 1 } = this.props;
        // With maxDigits 2 this is 10 ** 2 - 1 = 99, so 99 shows as "99" and 100 as "99+".
        const most = 10 ** maxDigits - 1;
        return count > most ? `${most}+` : String(count);
      }

      override render() {
        const { count, maxDigits, hideOnNone, style, testID } = this.props;
        // A missing count is hidden like 0. With hideOnNone false it shows as "0", through the
        // default in getCount.
        if (hideOnNone && !count) return null;
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('container', `size${maxDigits}`, style)}
            testID={testID}
          >
            <AdvancedText style={this.style('text', `textInSize${maxDigits}`)}>
              {this.getCount()}
            </AdvancedText>
          </ContainerView>
        );
      }
    },
);
export type NotificationNumberBubble = InstanceType<typeof NotificationNumberBubble>;
