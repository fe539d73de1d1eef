/*
 * Shows a field's value as an on/off switch and flips it when pressed. A press goes through
 * onPress to the field's value, and onChange reports it before the parent handles it. Drawing runs
 * from render through the underscore methods, which work out fresh render options and hand them to
 * a replaceable method or, for the knob and the caption, to a render prop if there is one.
 */
import type { ReactNode } from 'react';
import { componentFactory, type StyleValue, TouchableOpacity } from '@/framework';
import { getComponentTestID, noe } from '@/utils';
import { ContainerView } from '../../container-view/container-view';
import { Icon } from '../../icon/icon';
import { Field } from '../field/field';
import { switchFieldStyles } from './switch-field-styles';

/** What the parts of the switch are drawn from. */
export interface SwitchRenderOptions {
  theme: string;
  checked: boolean;
  /**
   * The component's own flags together with checked and unchecked, of which exactly one is true.
   */
  flags: Readonly<Record<string, boolean>>;
  /** The style names of an element for the theme and the flags. */
  styleNames(element: string): readonly string[];
}

export interface SwitchFieldProps {
  checkedIcon?: string;
  uncheckedIcon?: string;
  backgroundCheckedStyle?: StyleValue;
  backgroundUncheckedStyle?: StyleValue;
  iconCheckedStyle?: StyleValue;
  iconUncheckedStyle?: StyleValue;
  captionStyle?: StyleValue;
  /** The look of the caption's container. */
  captionContainer?: StyleValue;
  /**
   * Replaces the whole knob, icon included. It is called with the field as its this, which an
   * arrow function won't see.
   */
  renderKnob?(options: SwitchRenderOptions): ReactNode;
  /**
   * Takes precedence over renderCaption of the class, and is called even when the caption is
   * empty.
   */
  renderCaption?(options: SwitchRenderOptions): ReactNode;
  type?: string;
}

/** A second press within this time belongs to a double tap. Milliseconds. */
const DOUBLE_TAP_TIME = 150;

export const SwitchField = componentFactory(
  'SwitchField',
  ({ Parent }) =>
    class SwitchField extends Parent<SwitchFieldProps> {
      static override styleSheet = switchFieldStyles;
      static override defaultProps: object = {
        checkedIcon: 'fas-fa-check',
        uncheckedIcon: 'fal-fa-times',
        type: 'switch',
      };

      /**
       * Time of the last accepted press, unset before the first. With declare, no class field is
       * created that could overwrite a value set during the parent's construction.
       */
      declare _pressedAt?: number;

      /**
       * Goes by truthiness, so a non-empty string such as "false" counts as checked. The first
       * press replaces such a value with a real boolean.
       */
      isChecked(): boolean {
        return Boolean(this.state.value);
      }

      override canReceiveFocus() {
        return false;
      }

      /** Has its new value at once: the next press may be the one that saves it. */
      onPress(event?: unknown): false | undefined {
        // A monotonic clock: a change of the system time can't block presses or let a double tap
        // through.
        const now = performance.now();
        // The time runs from the last accepted press, as dropped ones don't renew it. Of presses
        // at 0, 100 and 200 ms, the second is dropped and the third flips the switch again. The
        // -Infinity lets the first press pass.
        if (this.isFlagDisabled() || now - (this._pressedAt ?? -Infinity) < DOUBLE_TAP_TIME) return false;
        this._pressedAt = now;
        this.value(!this.isChecked(), { userInitiated: true, event });
        return undefined;
      }

      /**
       * Runs for changes that reach the field by other ways than a press too, if the parent calls
       * it for them; the report goes out without delay.
       */
      override onChange(value: unknown, event?: unknown): void {
        this.triggerAnalyticsEvent({
          action: 'changed',
          actionTarget: this.props.eventID,
          targetType: 'switch',
        });
        super.onChange(value, event);
      }

      // ---------------------------------------------------------------- drawing

      // Subclasses replace the parts whose names have no underscore.

      _getRenderOptions(): SwitchRenderOptions {
        const theme = this.props.theme ?? 'default';
        const checked = this.isChecked();
        // The two states come last so that they win over component flags of the same name. Both
        // are given because each has style names of its own.
        const flags = { ...this.getComponentFlags(), checked, unchecked: !checked };
        return {
          theme,
          checked,
          flags,
          // Bound to this theme and these flags, so a part can ask for its styles by element name
          // alone. Options kept from an earlier drawing would give the styles of the former state.
          styleNames: (element) => this.generateStyleNames(theme, element, flags),
        };
      }

      _renderKnobContainer(): ReactNode {
        return this.renderKnobContainer(this._getRenderOptions());
      }

      /**
       * The pressable track. The caption is drawn outside it, so pressing the caption doesn't
       * reach this handler. The caller's background style comes after the named styles.
       */
      renderKnobContainer({ checked, styleNames }: SwitchRenderOptions): ReactNode {
        const { backgroundCheckedStyle, backgroundUncheckedStyle, testID } = this.props;
        return (
          <TouchableOpacity
            accessibilityRole="switch"
            aria-checked={checked}
            aria-disabled={this.isFlagDisabled()}
            focusable={!this.isFlagDisabled()}
            aria-label={this.getLabel()}
            activeOpacity={1}
            hitSlop={this.buildHitSlop(this.styleProp('DEFAULT_HIT_SLOP', 0))}
            onPress={this.onPress}
            testID={testID ?? getComponentTestID('switch', this.props)}
            style={this.style(
              styleNames('track'),
              checked ? backgroundCheckedStyle : backgroundUncheckedStyle,
            )}
          >
            {this._renderKnob()}
          </TouchableOpacity>
        );
      }

      /**
       * Works out its options anew instead of taking the container's, so a subclass that replaces
       * renderKnobContainer can call it without passing anything.
       */
      _renderKnob(): ReactNode {
        const options = this._getRenderOptions();
        return this.props.renderKnob ? this.props.renderKnob.call(this, options) : this.renderKnob(options);
      }

      /**
       * In the mobile view the knob stays empty, and renderKnobIcon isn't called.
       */
      renderKnob(options: SwitchRenderOptions): ReactNode {
        return (
          <ContainerView style={this.style(options.styleNames('knob'))}>
            {!this.isMobileView && this.renderKnobIcon(options)}
          </ContainerView>
        );
      }

      renderKnobIcon({ checked, styleNames }: SwitchRenderOptions): ReactNode {
        const { checkedIcon, uncheckedIcon, iconCheckedStyle, iconUncheckedStyle } = this.props;
        return (
          <Icon
            icon={checked ? checkedIcon : uncheckedIcon}
            style={this.style(styleNames('knobIcon'), checked ? iconCheckedStyle : iconUncheckedStyle)}
          />
        );
      }

      _renderCaption(): ReactNode {
        const options = this._getRenderOptions();
        return this.props.renderCaption
          ? this.props.renderCaption.call(this, options)
          : this.renderCaption(options);
      }

      /**
       * Without a caption the container is left out too, so its padding and flexible width take no
       * room.
       */
      renderCaption({ styleNames }: SwitchRenderOptions): ReactNode {
        const { caption, captionContainer, captionStyle } = this.props;
        return noe(caption) ? null : (
          <ContainerView style={this.style('captionContainer', captionContainer)}>
            {this.getCaption({ style: this.style(styleNames('switchCaption'), captionStyle) })}
          </ContainerView>
        );
      }

      _renderContent(): ReactNode {
        return this.renderContent(this._getRenderOptions());
      }

      /**
       * The options aren't needed here, but subclasses that replace the method receive them.
       */
      renderContent(_options: SwitchRenderOptions): ReactNode {
        return (
          <ContainerView style={this.style('row', this.props.style)}>
            {this._renderKnobContainer()}
            {this._renderCaption()}
          </ContainerView>
        );
      }

      override render() {
        return super.render(this._renderContent());
      }
    },
  { parent: Field },
);
export type SwitchField = InstanceType<typeof SwitchField>;
