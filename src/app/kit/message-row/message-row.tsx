/*
 * Shows a centred message with an optional icon above it. While `waiting` is set the message is
 * handed to LoadingSpinner, which draws it under its indicator; otherwise it is drawn here as
 * text. The icon doesn't depend on `waiting` and can stand above either.
 */
import { componentFactory, type StyleValue } from '@/framework';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { Icon } from '../icon/icon';
import { LoadingSpinner } from '../loading-spinner/loading-spinner';
import { messageRowStyles } from './message-row-styles';

export interface MessageRowProps {
  message?: string;
  icon?: string;
  /** A spinner with the message under it. */
  waiting?: boolean;
  style?: StyleValue;
  iconContainerStyle?: StyleValue;
  iconStyle?: StyleValue;
  /**
   * Reaches the plain text only: while `waiting`, the spinner styles the message by its own sheet.
   */
  textStyle?: StyleValue;
}

/** What an empty list, or a row without a record, has to say. */
export const MessageRow = componentFactory(
  'MessageRow',
  ({ Parent }) =>
    class MessageRow extends Parent<MessageRowProps> {
      static override styleSheet = messageRowStyles;

      override render() {
        const {
          message = '',
          icon,
          waiting,
          style,
          iconContainerStyle,
          iconStyle,
          textStyle,
          testID,
        } = this.props;
        return (
          <ContainerView style={this.style('container', style)} testID={testID}>
            {icon && (
              <Icon
                icon={icon}
                containerStyle={this.style('iconContainer', iconContainerStyle)}
                style={this.style('icon', iconStyle)}
              />
            )}
            {waiting ? (
              <LoadingSpinner message={message} />
            ) : (
              <AdvancedText style={this.style('messageText', textStyle)}>{message}</AdvancedText>
            )}
          </ContainerView>
        );
      }
    },
);
/**
 * Type and component share the name, so `MessageRow` can also type a ref to the instance.
 */
export type MessageRow = InstanceType<typeof MessageRow>;
