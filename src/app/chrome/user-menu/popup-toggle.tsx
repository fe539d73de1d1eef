/*
 * Provides the toggle for a popup as a mixin: it keeps popupVisible in the state and draws the
 * caption with its arrow. A press asks the onPress callback first and then flips the state, and
 * onMenuClose sets it back to closed. The popup itself is not drawn here, only its trigger.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Icon } from '@/app/kit';
import {
  type AnchorPosition,
  type Handler,
  mixinFactory,
  type ResolveContext,
  type StyleInput,
  TouchableOpacity,
  type Values,
} from '@/framework';
import { stopEventPropagation } from '@/platform';
import { popupToggleStyles } from './popup-toggle-styles';

export interface PopupToggleProps {
  /** Asked before the popup opens or closes; false leaves it as it is. */
  onPress?: Handler<[event: unknown]>;
}

/** Below the component, flush on its right. */
export const BELOW: AnchorPosition = { right: 'right', bottom: 'top' };

/** A caption with an arrow that opens a popup and closes it again. */
export const PopupToggle = mixinFactory(
  'PopupToggle',
  ({ Parent }) =>
    class PopupToggle extends Parent<PopupToggleProps, { popupVisible: boolean }> {
      static override styleSheet = popupToggleStyles;

      override resolveState(context: ResolveContext<PopupToggleProps>): Values {
        return this.own(super.resolveState(context), this.getState({ popupVisible: false }));
      }

      /**
       * With true or false it sets that value; with null or no argument it flips the current one.
       */
      togglePopup(isVisible?: boolean | null) {
        this.setState({ popupVisible: isVisible ?? !this.state.popupVisible });
      }

      onPress(event?: unknown) {
        // Only a strict false stops the toggle. The answer is not awaited, so a promise counts as
        // consent, whatever it resolves to later. After a refusal the event is left to travel on.
        if (this.callProvidedCallback('onPress', [event]) === false) return;
        stopEventPropagation(event);
        this.togglePopup();
      }

      /**
       * Passes false instead of flipping, so closing a popup that is already closed cannot open it
       * again.
       */
      onMenuClose() {
        this.togglePopup(false);
      }

      renderToggle({
        caption,
        captionStyle,
        disabled,
        testID,
      }: {
        caption: string;
        captionStyle?: StyleInput;
        disabled?: boolean;
        testID: string;
      }): ReactNode {
        // One flag drives the arrow's direction, its colour and aria-expanded, so what is seen and
        // what a screen reader announces stay in step.
        const { popupVisible } = this.state;
        return (
          <TouchableOpacity
            accessibilityRole="button"
            aria-haspopup="menu"
            aria-expanded={popupVisible}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            style={this.style('toggle')}
            disabled={disabled}
            onPress={this.onPress}
            testID={testID}
          >
            <AdvancedText numberOfLines={1} style={this.style('toggleCaption', captionStyle)}>
              {caption}
            </AdvancedText>
            <Icon
              icon={popupVisible ? 'fal-fa-angle-up' : 'fal-fa-angle-down'}
              style={this.style('toggleIcon', popupVisible && 'openToggleIcon')}
            />
          </TouchableOpacity>
        );
      }
    },
);
