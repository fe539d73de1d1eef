/*
 * Draws an icon that can be pressed, with an optional caption below and optional children over the
 * icon. The touchable reports the start and end of a press through the underlay handlers, which
 * flip isActive, and render picks the icon and background colours from it. A press, or a call of
 * onAction, ends in onPress, which reports the event and the interaction before it calls the
 * owner's handler. The root element is captured under "_rootView" while rendering, and the focus
 * code reads it back by that same key.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  Focusable,
  type Handler,
  PlainText,
  PlainView,
  type ResolveContext,
  type Style,
  type StyleValue,
  TouchableHighlight,
  type Values,
} from '@/framework';
import { stopEventImmediatePropagation } from '@/platform';
import { getComponentTestID } from '@/utils';
import { Icon } from '../icon/icon';
import { iconButtonStyles } from './icon-button-styles';

export interface IconButtonProps {
  icon: string;
  onPress?: Handler<{ event: unknown }>;
  /**
   * Blocks presses, the pressed look and the focus; for screen readers 'aria-disabled' takes
   * precedence over it.
   */
  disabled?: boolean;
  /** Tells screen readers that a press has no effect now, where the button itself still takes it. */
  'aria-disabled'?: boolean;
  /**
   * Falls back to MAIN_COLOR, not to inactiveColor: with only inactiveColor set, the icon turns to
   * the main colour while pressed.
   */
  activeColor?: string;
  inactiveColor?: string;
  activeBackgroundColor?: string;
  inactiveBackgroundColor?: string;
  activeOpacity?: number;
  /**
   * Font size of the glyph; the box round it is sized by radius instead.
   */
  size?: number;
  /** Width of the border round the icon. */
  border?: number;
  /** Makes the box round the icon a circle. */
  radius?: number;
  caption?: string;
  /** Its name for screen readers, where it has neither caption nor tooltip. */
  accessibilityLabel?: string;
  /** For screen readers: whether this is the one that is chosen. */
  pressed?: boolean;
  /**
   * Without it the caption takes inactiveColor, also while the button is pressed.
   */
  captionColor?: string;
  captionStyle?: StyleValue;
  containerStyle?: StyleValue;
  style?: StyleValue;
  iconContainerStyle?: StyleValue;
  /**
   * Comes after the computed colour and size, so it can replace both.
   */
  iconStyle?: StyleValue;
  tooltip?: string;
  tooltipSide?: string;
  tooltipType?: string;
  eventID?: string;
  /** Drawn over the icon: badges and the like. */
  children?: ReactNode;
}

export const IconButton = componentFactory(
  'IconButton',
  ({ Parent }) =>
    class IconButton extends Parent<IconButtonProps, { isActive: boolean }> {
      static override styleSheet = iconButtonStyles;

      override resolveState(context: ResolveContext<IconButtonProps>): Values {
        return this.own(super.resolveState(context), this.getState({ isActive: false }));
      }

      /**
       * The key must stay the same as the one given to captureReference in render.
       */
      override getFocusableReference() {
        return this.getReference<HTMLElement>('_rootView');
      }

      /**
       * Unwraps the event from its record; the default lets it be called without an argument.
       */
      onAction({ event }: { event?: unknown } = {}) {
        return this.onPress(event);
      }

      onPress(event?: unknown): unknown {
        // Returns before the event is stopped, so a press on a disabled button still reaches
        // handlers further out. 'aria-disabled' alone isn't looked at here, and such a press runs
        // in full.
        if (this.props.disabled) return undefined;
        // Keeps a press on the button from also counting as a press on what surrounds it.
        stopEventImmediatePropagation(event);
        this.triggerAnalyticsEvent({
          action: 'selected',
          actionTarget: this.props.eventID,
          targetType: 'button',
        });
        this.triggerUserInteraction();
        // The handler gets a record with the event in it, not the bare event; its result is
        // returned to the caller.
        return this.callProvidedCallback('onPress', { event });
      }

      onShowUnderlay() {
        if (!this.props.disabled) this.setState({ isActive: true });
      }

      /**
       * Has no check of disabled, unlike onShowUnderlay: a button that is disabled in the middle
       * of a press must still lose its pressed look.
       */
      onHideUnderlay() {
        this.setState({ isActive: false });
      }

      /**
       * With children the icon's box also gets the anchor style, whose relative position lets a
       * badge be placed against the icon rather than against an outer element.
       */
      override render(children?: ReactNode) {
        const { props } = this;
        const isActive = this.getState('isActive', false);
        const main = this.styleProp<string>('MAIN_COLOR');
        const { activeColor = main, inactiveColor = main, border = 0, radius = 0 } = props;
        const size = props.size ?? this.styleProp<number>('DEFAULT_ICON_SIZE');
        // A border or radius of 0 adds nothing to the box. A radius of 20 gives a box of 40 by 40
        // with rounded corners of 20, which is a circle. Each background falls back to transparent
        // by itself, so an inactive background doesn't carry over into the pressed state.
        const box: Style = {
          backgroundColor:
            (isActive ? props.activeBackgroundColor : props.inactiveBackgroundColor) ?? 'transparent',
          ...(border && { borderWidth: border, borderColor: inactiveColor }),
          ...(radius && { width: radius * 2, height: radius * 2, borderRadius: radius }),
        };
        // The spoken name is the first one given of label, caption and tooltip. The focus props
        // are spread after the button's own, so they win where names meet, while the ref stands
        // last and is kept.
        return (
          <TouchableHighlight
            accessibilityRole="button"
            accessibilityLabel={props.accessibilityLabel ?? props.caption ?? props.tooltip}
            {...{ 'aria-pressed': props.pressed }}
            aria-disabled={props['aria-disabled'] ?? props.disabled}
            focusable={!props.disabled}
            className={this.getRootClassName()}
            activeOpacity={props.activeOpacity ?? this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            underlayColor="transparent"
            onShowUnderlay={this.onShowUnderlay}
            onHideUnderlay={this.onHideUnderlay}
            onPress={this.onPress}
            testID={props.testID ?? getComponentTestID('button', props)}
            style={props.containerStyle}
            data-tooltip={props.tooltip}
            data-tooltip-side={props.tooltipSide ?? 'bottom'}
            data-tooltip-type={props.tooltipType ?? 'default'}
            {...this.getFocusProps()}
            ref={this.captureReference<HTMLElement>('_rootView')}
          >
            <PlainView
              className={this.getClassName(null, 'container')}
              style={this.style('iconButton', props.style)}
            >
              <PlainView
                style={this.style(
                  'iconContainerStyle',
                  Boolean(children) && 'anchor',
                  box,
                  props.iconContainerStyle,
                )}
              >
                <Icon
                  icon={props.icon}
                  style={[{ color: isActive ? activeColor : inactiveColor, fontSize: size }, props.iconStyle]}
                />
                {children}
              </PlainView>
              {props.caption && (
                <PlainText
                  style={[
                    this.style('captionText', props.captionStyle),
                    { color: props.captionColor ?? inactiveColor },
                  ]}
                >
                  {props.caption}
                </PlainText>
              )}
            </PlainView>
          </TouchableHighlight>
        );
      }
    },
  { mixins: [Focusable] },
);
/**
 * Shares its name with the constant, so that IconButton can also be used as the type of an
 * instance, for example for a reference.
 */
export type IconButton = InstanceType<typeof IconButton>;
