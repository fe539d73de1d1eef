/*
 * Draws a bar with a knob between two step buttons and turns pointer, key and button input into a
 * number. Every input ends in updateValue, which limits the number and writes it to the field;
 * drawing reads it back through _getNumber, so the knob, the filled bar and the ARIA values agree.
 * Changes are passed on at once, while their analytics report is delayed.
 */
import type { KeyboardEvent, PointerEvent, ReactNode } from 'react';
import { clamp, componentFactory, type StyleInput, View } from '@/framework';
import { toNumber } from '@/utils';
import { IconButton } from '../../icon-button/icon-button';
import { Field } from '../field/field';
import { sliderFieldStyles } from './slider-field-styles';

export interface SliderFieldProps {
  min: number;
  /**
   * With a maximum that isn't above the minimum, the knob stays at the left end.
   */
  max: number;
  /** Of the buttons and the arrow keys; a drag gives any fraction. */
  step?: number;
  sliderInputWrapperStyle?: StyleInput;
}

/** Milliseconds of rest after which a change counts for the analytics. */
const REPORT_DELAY = 1000;

/** A number between two limits, set by dragging a knob or in steps. */
export const SliderField = componentFactory(
  'SliderField',
  ({ Parent }) =>
    class SliderField extends Parent<SliderFieldProps> {
      static override styleSheet = sliderFieldStyles;

      override canReceiveFocus() {
        return false;
      }

      /**
       * The number to draw and to step from, which can differ from the stored value: with limits
       * of 5 and 10, a stored 12 reads as 10. The stored value itself stays as it is until the
       * next change.
       */
      _getNumber(): number {
        return clamp(toNumber(this.state.value, 0), this.props.min, this.props.max);
      }

      /**
       * The pointer and key handlers don't check for a disabled field themselves, so the check
       * here has to stay. The comparison uses the stored value, not the limited one: with a
       * maximum of 10 and a stored 12, pressing plus writes 10.
       */
      updateValue(wanted: number): void {
        const value = clamp(wanted, this.props.min, this.props.max);
        if (!this.isFlagDisabled() && value !== this.state.value) this.value(value, { userInitiated: true });
      }

      /**
       * Only the report waits; the parent gets the change immediately.
       */
      override onChange(value: unknown, event?: unknown): void {
        const report = { action: 'changed', actionTarget: this.props.eventID, targetType: 'slider' };
        this.delay(() => this.triggerAnalyticsEvent(report), REPORT_DELAY, 'reportChange');
        super.onChange(value, event);
      }

      /**
       * A missing or zero step counts as 1. Rounding to ten decimals also means that a much finer
       * step would have no effect.
       */
      onZoom(up: boolean): void {
        const step = (this.props.step || 1) * (up ? 1 : -1);
        // 1.1 + 0.1 would be 1.2000000000000002.
        this.updateValue(Number((this._getNumber() + step).toFixed(10)));
      }

      onZoomOut(): void {
        this.onZoom(false);
      }

      onZoomIn(): void {
        this.onZoom(true);
      }

      /**
       * Pressing only captures the pointer; the value follows with the next move or the release,
       * so a plain click works too. Capture keeps a drag going outside the bar, and moves without
       * a press are ignored because nothing is captured.
       */
      _onPointer({ type, currentTarget: bar, pointerId, clientX }: PointerEvent): void {
        if (type === 'pointerdown') bar.setPointerCapture(pointerId);
        else if (bar.hasPointerCapture(pointerId)) {
          const { min, max } = this.props;
          // Measured at each event, as the bar may have moved or changed its width. On a bar from
          // 100 to 300 with limits of 0 and 10, a pointer at 150 gives 2.5; one beyond an end is
          // limited by updateValue.
          const { left, width } = bar.getBoundingClientRect();
          this.updateValue(min + ((max - min) * (clientX - left)) / width);
        }
      }

      _onKeyDown(event: KeyboardEvent): void {
        // Other keys keep their usual effect, so Tab still leaves the slider. For arrows the
        // default is prevented, or the page would scroll as well.
        if (!event.key.startsWith('Arrow')) return;
        event.preventDefault();
        this.onZoom(event.key === 'ArrowRight' || event.key === 'ArrowUp');
      }

      override render(): ReactNode {
        const { min, max, sliderInputWrapperStyle, testID } = this.props;
        const disabled = this.isFlagDisabled();
        const value = this._getNumber();
        // Serves as both the width of the filled bar and the left offset of the knob. A value of
        // 15 between 10 and 20 gives 50%; the condition avoids a division by zero when the limits
        // are equal.
        const share = `${max > min ? ((value - min) / (max - min)) * 100 : 0}%` as const;
        const color = this.styleProp<string>(disabled ? 'GREY_COLOR' : 'MAIN_COLOR');
        const button = {
          disabled,
          inactiveColor: color,
          size: this.styleProp<number>('KNOB_SIZE'),
          style: this.style('stepButton'),
        };
        const handlers = {
          onPointerDown: this._onPointer,
          onPointerMove: this._onPointer,
          onPointerUp: this._onPointer,
          onKeyDown: this._onKeyDown,
        };
        return super.render(
          <View style={this.style('sliderInputFieldWrapper', sliderInputWrapperStyle)} testID={testID}>
            <IconButton
              {...button}
              icon="fal-fa-minus"
              accessibilityLabel={this.langTerm('decrease')}
              onPress={this.onZoomOut}
            />
            <View
              {...(handlers as object)}
              role="slider"
              tabIndex={disabled ? -1 : 0}
              aria-label={this.getLabel()}
              aria-disabled={disabled}
              aria-valuemin={min}
              aria-valuemax={max}
              aria-valuenow={value}
              style={this.style('barArea')}
            >
              <View style={this.style('bar')}>
                <View style={[this.style('filledBar', disabled && 'disabled'), { width: share }]} />
              </View>
              <View style={[this.style('knob', disabled && 'disabled'), { left: share }]} />
            </View>
            <IconButton
              {...button}
              icon="fal-fa-plus"
              accessibilityLabel={this.langTerm('increase')}
              onPress={this.onZoomIn}
            />
          </View>,
        );
      }
    },
  { parent: Field },
);
