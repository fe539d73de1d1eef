/*
 * Draws a tick box with a caption and turns a press into the opposite value. The press handler
 * writes through the inherited value method, and the change handler reports the choice to
 * analytics before the parent handles it. Rendering collects the state flags, builds box and
 * caption once, and hands both to one of two layouts, which differ in whether the caption lies
 * inside the pressable. Both layouts share one pressable, so focus, accessibility and the disabled
 * state work alike in them.
 */
import type { ReactNode } from 'react';
import { componentFactory, type StyleValue, TouchableOpacity } from '@/framework';
import { preventEventDefault, stopEventImmediatePropagation } from '@/platform';
import { getComponentTestID } from '@/utils';
import { ContainerView } from '../../container-view/container-view';
import { Icon } from '../../icon/icon';
import { Field } from '../field/field';
import { checkBoxFieldStyles } from './check-box-field-styles';

export interface CheckBoxFieldProps {
  /** A press on the caption counts, too. */
  captionInteractable?: boolean;
  /** Fills the ticked box with the main colour. */
  solid?: boolean;
  /** The caption is only as wide as its text. */
  disableFlex?: boolean;
  /**
   * Goes on top of the touch area's own styles: on the pressable itself, or on a plain container
   * within it when the caption can be pressed, too.
   */
  checkContainerStyle?: StyleValue;
  checkInternalContainerStyle?: StyleValue;
  checkIconStyle?: StyleValue;
  captionContainerStyle?: StyleValue;
  captionStyle?: StyleValue;
  type?: string;
}

/**
 * What render hands to a layout: the finished box and caption, and the lookup from an element's
 * name to its style names under the current flags.
 */
interface RenderOptions {
  box: ReactNode;
  caption: ReactNode;
  styleNames(element: string): readonly string[];
}

export const CheckBoxField = componentFactory(
  'CheckBoxField',
  ({ Parent }) =>
    class CheckBoxField extends Parent<CheckBoxFieldProps> {
      static override styleSheet = checkBoxFieldStyles;
      static override defaultProps: object = { type: 'checkbox' };

      /**
       * Goes by truthiness, so null, undefined, 0 and an empty text all show an empty box.
       */
      isChecked(): boolean {
        return Boolean(this.state.value);
      }

      /**
       * Toggles the box as a press does, for callers that hand over an action object; without one
       * the event is undefined.
       */
      onAction({ event }: { event?: unknown } = {}) {
        this.onPress(event);
      }

      /**
       * The event is stopped before the disabled check, so a press on a disabled box does not act
       * on what lies around it either. The new value is a plain boolean whatever was held before:
       * null becomes true, and a text such as "yes" becomes false.
       */
      onPress(event?: unknown): void {
        preventEventDefault(event);
        stopEventImmediatePropagation(event);
        if (!this.isFlagDisabled()) this.value(!this.isChecked(), { userInitiated: true, event });
      }

      override onChange(value: unknown, event?: unknown): void {
        this.triggerAnalyticsEvent({
          action: value === true ? 'selected' : 'deselected',
          actionTarget: this.props.eventID,
          targetType: 'checkbox',
        });
        super.onChange(value, event);
      }

      /** An empty box is no answer, so that "required" asks for the tick. */
      override validate(value: unknown, options?: object, silent?: boolean): Promise<unknown> {
        return super.validate(value ? true : null, options, silent);
      }

      /**
       * A disabled box keeps its press handler, which refuses the change itself; here it only
       * leaves the focus order and loses the fading on a press.
       */
      _renderPressable(children: ReactNode, style: StyleValue): ReactNode {
        const disabled = this.isFlagDisabled();
        return (
          <TouchableOpacity
            ref={this.setFieldReference as (element: HTMLElement | null) => void}
            accessibilityRole="checkbox"
            aria-checked={this.isChecked()}
            aria-disabled={disabled}
            focusable={!disabled}
            aria-label={this.getLabel()}
            {...this.getErrorProps()}
            activeOpacity={disabled ? 1 : this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            hitSlop={this.buildHitSlop(this.styleProp('DEFAULT_HIT_SLOP', 0) / 4)}
            onPress={this.onPress}
            onFocus={this.defaultOnFocusHandler}
            onBlur={this.defaultOnBlurHandler}
            testID={this.props.testID ?? getComponentTestID('checkbox', this.props)}
            style={style}
          >
            {children}
          </TouchableOpacity>
        );
      }

      /**
       * The caption stays outside the pressable, so the row's styles go to a plain container and a
       * press on the text does nothing here.
       */
      renderBoxInteractable({ box, caption, styleNames }: RenderOptions): ReactNode {
        const { checkContainerStyle } = this.props;
        return (
          <ContainerView style={this.getInputWrapperStyles(['row', this.props.style])}>
            {this._renderPressable(box, this.style(styleNames('checkContainer'), checkContainerStyle))}
            {caption}
          </ContainerView>
        );
      }

      /**
       * The whole row is the pressable and takes the row's styles. The touch area's styles move to
       * an inner container, so the box keeps the same place as in the other layout.
       */
      renderEntireInteractable({ box, caption, styleNames }: RenderOptions): ReactNode {
        const { style, checkContainerStyle } = this.props;
        return this._renderPressable(
          <>
            <ContainerView style={this.style(styleNames('checkContainer'), checkContainerStyle)}>
              {box}
            </ContainerView>
            {caption}
          </>,
          this.getInputWrapperStyles(['row', style]),
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { props } = this;
        const isChecked = this.isChecked();
        const disabled = this.isFlagDisabled();
        // Combined states need flags of their own because their looks are no sum of the single
        // ones: a ticked, disabled box has a grey tick, but if it is solid as well, the fill is
        // grey and the tick takes the contrast colour.
        const flags = {
          ...this.getComponentFlags(),
          checked: isChecked,
          checkedDisabled: isChecked && disabled,
          checkedSolid: isChecked && props.solid,
          checkedSolidDisabled: isChecked && props.solid && disabled,
        };
        const styleNames = (element: string) => this.generateStyleNames(props.theme, element, flags);
        // Children take precedence over the caption property. The "<no caption>" default is given
        // only if no accessibility label names the box.
        const options: RenderOptions = {
          styleNames,
          box: (
            <ContainerView
              style={this.style(styleNames('checkInternalContainer'), props.checkInternalContainerStyle)}
            >
              {isChecked && (
                <Icon
                  icon="fas-fa-check"
                  size={this.styleProp('FA_CHECKBOX_ICON_SIZE')}
                  style={this.style(styleNames('checkIcon'), props.checkIconStyle)}
                />
              )}
            </ContainerView>
          ),
          caption: (
            <ContainerView
              style={this.style(
                'captionContainer',
                props.disableFlex && 'captionContainerNoFlex',
                props.captionContainerStyle,
              )}
            >
              {this.getCaption({
                caption: children ?? props.caption,
                defaultValue: props.accessibilityLabel ? undefined : '<no caption>',
                style: this.style(styleNames('checkCaption'), props.captionStyle),
              })}
            </ContainerView>
          ),
        };
        return super.render(
          props.captionInteractable
            ? this.renderEntireInteractable(options)
            : this.renderBoxInteractable(options),
        );
      }
    },
  { parent: Field },
);
export type CheckBoxField = InstanceType<typeof CheckBoxField>;
