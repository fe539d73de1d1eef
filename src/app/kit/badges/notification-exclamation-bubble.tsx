/*
 * Draws a fixed "!" in a round badge. It has no state and no condition of its own, so whoever
 * renders it decides when it shows. The owner's style is passed after the badge's, and the root
 * class name and testID go on the outer view.
 */
import { componentFactory, type StyleInput } from '@/framework';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { badgesStyles } from './badges-styles';

/** Marks something that needs attention. */
export const NotificationExclamationBubble = componentFactory(
  'NotificationExclamationBubble',
  ({ Parent }) =>
    class NotificationExclamationBubble extends Parent<{ style?: StyleInput }> {
      static override styleSheet = badgesStyles;

      override render() {
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('exclamation', this.props.style)}
            testID={this.props.testID}
          >
            <AdvancedText style={this.style('exclamationText')}>!</AdvancedText>
          </ContainerView>
        );
      }
    },
);
export type NotificationExclamationBubble = InstanceType<typeof NotificationExclamationBubble>;
