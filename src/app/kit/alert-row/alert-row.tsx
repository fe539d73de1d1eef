/*
 * Draws an icon and a message side by side in a tinted row. The type drives the look: it picks the
 * icon from a table and, through generateStyleNames, the container and icon rules of the style
 * sheet. Styles from the owner are passed after the row's own.
 */
import { componentFactory, type StyleValue } from '@/framework';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { Icon } from '../icon/icon';
import { alertRowStyles } from './alert-row-styles';

export interface AlertRowProps {
  type?: 'error' | 'warning' | 'success';
  message?: string;
  /**
   * Goes on the outer view, while containerStyle goes on the tinted row inside it.
   */
  style?: StyleValue;
  containerStyle?: StyleValue;
  iconStyle?: StyleValue;
  captionStyle?: StyleValue;
}

/**
 * A type that isn't listed gets the success icon. A new type needs an entry here and style rules
 * whose names begin with it.
 */
const ICONS = { error: 'fas-fa-ban', warning: 'fal-fa-triangle-exclamation', success: 'fas-fa-check' };

/** A notice of one line. */
export const AlertRow = componentFactory(
  'AlertRow',
  ({ Parent }) =>
    class AlertRow extends Parent<AlertRowProps> {
      static override styleSheet = alertRowStyles;
      static override defaultProps = { type: 'error' };

      override render() {
        // The default repeats that of defaultProps because the declared prop type still allows
        // undefined.
        const { type = 'error', message, style, containerStyle, iconStyle, captionStyle } = this.props;
        return (
          <ContainerView style={style} testID="alertRowMainContainer">
            <ContainerView
              style={this.style(this.generateStyleNames(type, 'container'), containerStyle)}
              testID="alertRowContainer"
            >
              <Icon
                icon={ICONS[type] ?? ICONS.success}
                size={this.styleProp('ICON_SIZE_XSMALL')}
                style={this.style(this.generateStyleNames(type, 'icon'), iconStyle)}
                testID="alertRowIcon"
              />
              <AdvancedText
                style={this.style('message', type === 'error' && 'errorMessage', captionStyle)}
                testID="alertRowMessage"
              >
                {message}
              </AdvancedText>
            </ContainerView>
          </ContainerView>
        );
      }
    },
);
export type AlertRow = InstanceType<typeof AlertRow>;
