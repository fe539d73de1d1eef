/*
 * Draws one radio button that holds its own on or off state, with a caption or, when the type asks
 * for it, a text field beside it. A press goes through `onPress`, which sets the value; the render
 * then reads the state and decides between caption and text. The text field is there just while
 * the button is on, so the focus has to wait for a later render.
 */
import type { ReactNode } from 'react';
import { componentFactory, type StyleValue, TouchableOpacity, View } from '@/framework';
import { get, type ValidatorSpec } from '@/utils';
import { Field } from '../field/field';
import { TextField } from '../text-field/text-field';
import { radioButtonFieldStyles } from './radio-button-field-styles';

export interface RadioButtonFieldProps {
  /** In a group a button goes off only when another one goes on. */
  groupName?: string;
  /** "textField" asks for a text while the button is on. */
  type?: 'string' | 'textField';
  /** What the button stands for; its `validate` is that of the text. */
  option?: unknown;
  /**
   * Goes to the container around the caption, not to the caption's own text.
   */
  captionStyle?: StyleValue;
}

/** Milliseconds until the text of a button that was pressed is there to take the focus. */
const FOCUS_DELAY = 100;

export const RadioButtonField = componentFactory(
  'RadioButtonField',
  ({ Parent }) =>
    class RadioButtonField extends Parent<RadioButtonFieldProps> {
      static override styleSheet = radioButtonFieldStyles;
      static override defaultProps: object = { type: 'string' };

      override canReceiveFocus() {
        return false;
      }

      /**
       * Goes the same way as a press by hand, so a disabled or view-only button ignores it too.
       * The event may be missing.
       */
      onAction({ event }: { event?: unknown } = {}) {
        this.onPress(event);
      }

      /** A button that is off is no answer. */
      override validate(value: unknown, options?: object, silent?: boolean): Promise<unknown> {
        // The parent sees just two values: true for whatever is truthy, and null for false, 0 or
        // an empty string.
        return super.validate(value ? true : null, options, silent);
      }

      onPress(event?: unknown): void {
        if (this.isFlagDisabled() || this.props.viewOnly) return;
        const isOn = Boolean(this.state.value);
        // A lone button toggles. In a group a press on a button that is on leaves the value alone,
        // yet still moves the focus to its text below.
        if (!isOn || !this.props.groupName) this.value(!isOn, { userInitiated: true, event });
        // The press may have switched the button off, in which case there may be no text to focus;
        // hence the optional call after the delay.
        if (this.props.type === 'textField')
          this.delay(() => this.getReference<TextField>('textField')?.focus(), FOCUS_DELAY);
      }

      /**
       * Children take the place of the caption, but just when they are neither null nor undefined.
       */
      renderCaption(children: ReactNode, styleNames: readonly string[]): ReactNode {
        return (
          <View style={this.style('captionContainer', this.props.captionStyle)}>
            {this.getCaption({
              caption: children ?? this.props.caption,
              defaultValue: '<no caption>',
              style: this.style(styleNames),
            })}
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { caption, option, testID, theme, type, viewOnly } = this.props;
        const checked = Boolean(this.state.value);
        const disabled = this.isFlagDisabled();
        // `checkedDisabled` is a flag of its own because the style sheet has separate colours for
        // a button that is both on and disabled, such as `dotCheckedDisabled`.
        const flags = { checked, ...this.getComponentFlags(), checkedDisabled: checked && disabled };
        const styleNames = (element: string) => this.generateStyleNames(theme, element, flags);
        // Once this is true the caption moves from the button into the text field, and children
        // are no longer drawn.
        const asksForText = checked && type === 'textField';
        return super.render(
          <>
            <TouchableOpacity
              {...this.getFocusProps()}
              role="radio"
              aria-checked={checked}
              aria-label={this.getLabel()}
              disabled={disabled || viewOnly}
              activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
              hitSlop={this.buildHitSlop(this.styleProp('DEFAULT_HIT_SLOP', 0) / 4)}
              onPress={this.onPress}
              style={this.style('radio', asksForText && 'radioBesideText')}
              testID={testID}
            >
              <View style={this.style(styleNames('ring'))}>
                {checked && <View style={this.style(styleNames('dot'))} />}
              </View>
              {!asksForText && this.renderCaption(children, styleNames('radioCaption'))}
            </TouchableOpacity>
            {asksForText && (
              <TextField
                ref={this.captureReference<TextField>('textField')}
                caption={caption}
                validate={get<ValidatorSpec>(option, 'validate')}
                disabled={disabled}
                viewOnly={viewOnly}
                wrapperStyle={this.style('answer')}
              />
            )}
          </>,
        );
      }
    },
  { parent: Field },
);
export type RadioButtonField = InstanceType<typeof RadioButtonField>;
