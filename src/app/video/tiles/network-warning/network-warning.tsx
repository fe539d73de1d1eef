/*
 * Shows a warning icon over a tile and explains it in a tooltip. The button's own tooltip serves
 * the desktop view; in the mobile view a press pushes one to the app, which a timer or unmounting
 * takes away again. Pushing and popping use the component's ID, so each mark removes its own
 * tooltip.
 */
import type { ReactNode } from 'react';
import { IconButton } from '@/app/kit';
import { componentFactory, type StyleInput, View } from '@/framework';
import { networkWarningStyles } from './network-warning-styles';

interface NetworkWarningProps {
  message: string;
  size: number;
  /** Places the mark. */
  style: StyleInput;
  iconContainerStyle?: StyleInput;
}

/**
 * How long a pressed mark's tooltip stays, in milliseconds.
 */
const TOOLTIP_MS = 5000;

/** The mark of a poor connection. It explains itself under the mouse, and on a phone when it is pressed. */
export const NetworkWarning = componentFactory(
  'NetworkWarning',
  ({ Parent }) =>
    class NetworkWarning extends Parent<NetworkWarningProps> {
      static override styleSheet = networkWarningStyles;

      override componentUnmounting() {
        // The pushed tooltip belongs to the app and not to this component, so it would otherwise
        // stay on screen, anchored to a node that is gone.
        this.hideTooltip();
        super.componentUnmounting();
      }

      onNetworkWarningIconPress() {
        // Outside the mobile view the button's tooltip already gives the same message.
        if (!this.isMobileView) return;
        this.getApp()?.pushTooltip({
          id: this.getComponentID(),
          caption: this.props.message,
          containerStyle: this.style('tooltip'),
          anchor: this.getHostNode(),
          anchorPosition: { left: 'right', centerV: 'centerV' },
        });
        this.delay(this.hideTooltip, TOOLTIP_MS, 'tooltip');
      }

      hideTooltip() {
        this.getApp()?.popTooltip(this.getComponentID());
      }

      override render(): ReactNode {
        const { message, size, style, iconContainerStyle, testID } = this.props;
        // Used for both the active and the inactive state, so the icon keeps its colour when
        // pressed.
        const color = this.styleProp<string>('FONT_ASPHALT');
        return (
          <View style={this.style('networkWarningContainer', style)}>
            <IconButton
              icon="fas-fa-wifi-exclamation"
              testID={testID}
              size={size}
              activeColor={color}
              inactiveColor={color}
              tooltip={message}
              tooltipSide="left"
              style={this.style('networkWarningIconContainer', iconContainerStyle)}
              onPress={this.onNetworkWarningIconPress}
            />
          </View>
        );
      }
    },
);
