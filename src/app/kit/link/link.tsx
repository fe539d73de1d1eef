/*
 * Draws a pressable text link in one of two forms. The raw form is text that can flow within other
 * text, while the usual form is a touchable box that also takes the focus and the box styles. Both
 * send presses to onPress, which reports the event and then calls the owner's handler. The caption
 * is resolved once, before the forms part, from the children or the caption string.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  Focusable,
  type Handler,
  type StyleInput,
  type StyleValue,
  TouchableOpacity,
} from '@/framework';
import { AdvancedText } from '../advanced-text/advanced-text';
import { getCaption } from '../caption/caption';
import { linkStyles } from './link-styles';

export interface LinkProps {
  caption?: string;
  children?: ReactNode;
  disabled?: boolean;
  /**
   * Lifts the minimum height, so that the link adds no extra height to a line; the raw form
   * ignores it.
   */
  inline?: boolean;
  onPress?: Handler<[event?: unknown]>;
  /** Text that flows within the text around it; it can't take the focus. */
  raw?: boolean;
  textStyle?: StyleValue;
  /**
   * Picks the text style by name: "error" leads to "errorLinkText".
   */
  theme?: 'default' | 'white' | 'dark' | 'cancel' | 'error' | (string & {});
  /**
   * Styles the box, so it has no effect on a raw link; textStyle works for both forms.
   */
  style?: StyleValue;
  wrapperStyle?: StyleValue;
  eventID?: string;
}

export const Link = componentFactory(
  'Link',
  ({ Parent }) =>
    class Link extends Parent<LinkProps> {
      static override styleSheet = linkStyles;

      /**
       * Puts wrapperStyle last, after style, and builds a new list rather than changing the one it
       * was given.
       */
      getWrapperStyles(styles: StyleInput[]): StyleInput[] {
        return this.props.wrapperStyle ? [...styles, this.props.wrapperStyle] : styles;
      }

      getTextStyle() {
        return this.style('linkText', `${this.props.theme ?? 'default'}LinkText`, this.props.textStyle);
      }

      /**
       * Render captures this element in the usual form only; a raw link sets no such reference.
       */
      override getFocusableReference() {
        return this.getReference<HTMLElement>('_rootView');
      }

      /**
       * Passes the bare event on, so an action and a press share the same check and report.
       */
      onAction({ event }: { event?: unknown } = {}) {
        return this.onPress(event);
      }

      onPress(...args: unknown[]): unknown {
        // A disabled link neither reports nor calls the handler, also when the call comes through
        // onAction.
        if (this.props.disabled) return undefined;
        this.triggerAnalyticsEvent({
          action: 'selected',
          actionTarget: this.props.eventID,
          targetType: 'link',
        });
        // The arguments go on as a list, matching the tuple in the type of the onPress prop.
        return this.callProvidedCallback('onPress', args);
      }

      override render(children?: ReactNode) {
        const { caption = '', raw, disabled, inline, theme, style, testID } = this.props;
        const textStyle = this.getTextStyle();
        // Children take precedence, with the caption string as the default. A raw link asks for
        // content that isn't wrapped in an element, since AdvancedText below applies the text
        // style itself.
        const content = getCaption.call(this, {
          caption: children,
          defaultValue: caption,
          style: textStyle,
          asElement: !raw,
        });
        if (raw) {
          return (
            <AdvancedText
              className={this.getRootClassName()}
              accessibilityRole="link"
              onPress={this.onPress}
              disabled={disabled}
              style={textStyle}
              testID={testID}
              raw
            >
              {content}
            </AdvancedText>
          );
        }
        const names = this.generateStyleNames(
          theme ?? 'default',
          'container',
          this.getComponentFlagsAsArray(),
        );
        // Style order matters: the base comes first, then the names made from theme and flags, the
        // inline height, style and at last wrapperStyle.
        return (
          <TouchableOpacity
            className={this.getRootClassName()}
            accessibilityRole="link"
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            onPress={this.onPress}
            testID={testID}
            disabled={disabled}
            {...this.getFocusProps()}
            ref={this.captureReference<HTMLElement>('_rootView')}
            style={this.style(this.getWrapperStyles(['link', names, inline && { minHeight: 0 }, style]))}
          >
            {content}
          </TouchableOpacity>
        );
      }
    },
  { mixins: [Focusable] },
);
/**
 * Lets Link serve as the type of an instance as well as the component itself.
 */
export type Link = InstanceType<typeof Link>;
