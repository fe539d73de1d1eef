/*
 * Lets a user set a span of days by preset, by two presses on a calendar, or by typing in the
 * desktop view. Presses on presets and days, and the clear icon, meet in _choose(), which updates
 * the state, hands the range to value() and closes the popup once the choice is finished. Typed
 * text takes its own path: it waits in typedText until a pause or a blur, and is then read into a
 * range. Closing the popup can itself finish a choice, so togglePopup() and _choose() call each
 * other and depend on the state being updated first.
 */
import type { Moment } from 'moment';
import type { FocusEvent, ReactNode } from 'react';
import {
  componentFactory,
  type ResolveContext,
  Text,
  TouchableOpacity,
  type Values,
  View,
} from '@/framework';
import { getComponentTestID } from '@/utils';
import type { DateRange } from '../../calendars/monthly-calendar/day-facts';
import { MonthlyCalendar } from '../../calendars/monthly-calendar/monthly-calendar';
import type { FieldProps } from '../field/field-props';
import { PopupField } from '../popup-field/popup-field';
import { TextField } from '../text-field/text-field';
import { dateRangeFieldStyles } from './date-range-field-styles';
import {
  ALL_TIME,
  CUSTOM_RANGE,
  FUTURE_PRESETS,
  getPresetRange,
  PAST_PRESETS,
  type RangePreset,
  readRange,
  spanDays,
  writeRange,
} from './date-ranges';

export interface DateRangeFieldProps {
  /** True looks back, false looks ahead. */
  allowPastDate?: boolean;
  format?: string;
  /** The caption of the preset to begin with, in the present language. Counts while `value` is undefined. */
  range?: string;
  /** In the desktop view the range can be cleared. */
  canClearDate?: boolean;
  hideAllTimeOption?: boolean;
}

interface DateRangeFieldState {
  value: DateRange | null;
  /**
   * Kept apart from the value because different presets can mean the same days, and because a
   * custom choice may have no days yet.
   */
  preset: RangePreset | null;
  /** The first day of a custom range, until the second one is pressed. */
  selectedDate: Moment | null;
  /** Shows in place of the range until the face is left. */
  typedText: string | null;
}

/**
 * Milliseconds without a keystroke before the typed text is read. The name below lets a choice or
 * a blur cancel the waiting read.
 */
const TYPING_PAUSE = 1000;
const TYPING_DELAY = 'readTypedRange';

/** A span of days: a preset, two days on a calendar, or in the desktop view a typed text. */
export const DateRangeField = componentFactory(
  'DateRangeField',
  ({ Parent }) =>
    class DateRangeField extends Parent<DateRangeFieldProps, DateRangeFieldState> {
      static override styleSheet = dateRangeFieldStyles;
      static override defaultProps: object = {
        allowPastDate: true,
        range: 'Last 7 Days',
        canClearDate: true,
        hideAllTimeOption: true,
      };

      override resolveState(context: ResolveContext<FieldProps>): Values {
        const state = super.resolveState(context);
        // The starting preset is worked out once; later updates must not replace what the user has
        // chosen since.
        if (!context.initial) return state;
        const { range, value } = this.props;
        const isNamed = ({ term }: RangePreset) => range === this.langTerm(term);
        // Null counts as a given value and blocks the preset. A name that matches no term in the
        // present language leaves the field without one too.
        const preset = (value === undefined && this.getRangeOptions().find(isNamed)) || null;
        // The range goes straight into the state, not through value(), so the owner isn't told of
        // it as a change. A custom preset brings no range.
        const first = preset && !preset.custom && { value: getPresetRange(preset) };
        return { ...state, ...first, preset, selectedDate: null, typedText: null };
      }

      override hasTypedFace() {
        return !this.isMobileView;
      }

      getRangeOptions(): readonly RangePreset[] {
        const presets = this.props.allowPastDate ? PAST_PRESETS : FUTURE_PRESETS;
        return this.props.hideAllTimeOption ? presets : [...presets, ALL_TIME];
      }

      _getFormat(): string {
        return this.props.format || this.getLocaleDateFormat();
      }

      /** The preset that shows as the current one: the last one chosen, or the one that a given range stems from. */
      _getCurrentPreset(): RangePreset | undefined {
        // Ranges are compared as written days, since a preset computed now may differ in its time
        // from an earlier one. The last choice goes first because presets can coincide: on 7
        // March, the last seven days and this month are both 1 to 7 March. Otherwise the first
        // fitting preset wins, and the custom one, which fits everything, catches the ranges that
        // none before it matches.
        const { preset, value } = this.state;
        const text = writeRange(value, 'L');
        const fits = (other: RangePreset) => other.custom || writeRange(getPresetRange(other), 'L') === text;
        return preset && fits(preset) ? preset : text ? this.getRangeOptions().find(fits) : undefined;
      }

      // ---------------------------------------------------------------- choosing

      _choose(range: DateRange | null, preset: RangePreset | null, isFinished: boolean, event?: unknown) {
        // A read still waiting from earlier typing would otherwise replace this choice.
        this.clearDelay(TYPING_DELAY);
        // Has to come before the popup closes: togglePopup() looks at selectedDate and preset, and
        // would take the range for unfinished and complete it again.
        this.setState({
          preset,
          selectedDate: isFinished ? null : (range?.startDate ?? null),
          typedText: null,
        });
        // An unfinished range is shown but not reported as the user's change.
        this.value(range, { userInitiated: isFinished, event });
        if (isFinished) this.togglePopup(false, event);
      }

      setRangeOption(event: unknown, preset: RangePreset): void {
        // The custom entry empties the range and leaves the popup open for the calendar; any other
        // preset is finished at once.
        this._choose(preset.custom ? null : getPresetRange(preset), preset, !preset.custom, event);
      }

      onSelectDate(day: Moment): void {
        // The first press stores its day with no end. The second spans both in either order: 10
        // March and then 3 March give 3 March 00:00 to 10 March 23:59.
        const first = this.state.selectedDate;
        this._choose(first ? spanDays(first, day) : { startDate: day, endDate: null }, CUSTOM_RANGE, !!first);
      }

      /** Closing completes a custom range: with one day pressed it is that day, without a day it is empty. */
      override togglePopup(open = !this.state.popupVisible, event?: unknown): void {
        const { selectedDate, preset, value } = this.state;
        // Passing the same day again makes it both start and end. That goes through _choose(),
        // which clears selectedDate and calls back here, and this second call reaches the parent
        // and really closes.
        if (!open && selectedDate) this.onSelectDate(selectedDate);
        else if (!open && preset?.custom && !value) this._choose(null, null, true, event);
        else super.togglePopup(open, event);
      }

      // ---------------------------------------------------------------- typing

      onTextChange(text: unknown, event?: unknown): void {
        // Null comes from the clear icon.
        if (text === null) {
          this._choose(null, null, true, event);
          return;
        }
        // A day already pressed is dropped, so that closing the popup doesn't complete it over the
        // typed text.
        this.setState({ typedText: String(text), selectedDate: null });
        this.delay(this._takeTypedRange, TYPING_PAUSE, TYPING_DELAY);
      }

      _takeTypedRange(): void {
        this.clearDelay(TYPING_DELAY);
        const { typedText, value } = this.state;
        // An empty or unreadable text changes nothing: "01/05/2021 - " has an empty second half,
        // which is no valid date.
        const range = typedText && readRange(typedText, this._getFormat());
        if (!range) return;
        // The pause and the blur may both read the same text; comparing the days keeps the second
        // read from reporting it again.
        if (writeRange(range, 'L') !== writeRange(value, 'L')) this.value(range, { userInitiated: true });
        this.togglePopup(false);
      }

      /** False: the focus is this field's, and the face is told of it by its flag. */
      onTextFocus(event?: unknown): false {
        this.defaultOnFocusHandler(event);
        // Focus that comes back from inside the popup must not open it again.
        if (!this.isInPopup((event as FocusEvent | undefined)?.relatedTarget)) this.togglePopup(true, event);
        return false;
      }

      onTextBlur(event?: unknown): void {
        // The text has to be read before it is cleared. After that the face shows the stored range
        // in the field's format, and a text that couldn't be read is gone.
        this._takeTypedRange();
        this.setState({ typedText: null });
        this.defaultOnBlurHandler(event);
      }

      // ---------------------------------------------------------------- drawing

      _renderPicker(): ReactNode {
        const { allowPastDate } = this.props;
        // The rows below compare by identity, which works because the presets are shared
        // constants, not built anew for each drawing.
        const current = this._getCurrentPreset();
        return (
          <View style={this.style('rangePicker')}>
            <View style={this.style('presets')}>
              {this.getRangeOptions().map((preset) => (
                <TouchableOpacity
                  key={preset.testID}
                  role="button"
                  {...{ 'aria-pressed': preset === current }}
                  activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
                  onPress={(event) => this.setRangeOption(event, preset)}
                  style={this.style('preset', preset === current && 'presetCurrent')}
                  testID={preset.testID}
                >
                  <Text style={this.style('presetCaption', preset === current && 'presetCaptionCurrent')}>
                    {this.langTerm(preset.term)}
                  </Text>
                </TouchableOpacity>
              ))}
            </View>
            <MonthlyCalendar
              range={this.state.value}
              allowPastDate={allowPastDate}
              allowFutureDate={!allowPastDate}
              onSelectDate={this.onSelectDate}
              style={this.style('calendar')}
            />
          </View>
        );
      }

      renderPopup(): ReactNode {
        if (this.isMobileView) return this.renderInlinePopup(this._renderPicker());
        return this.renderMenu(
          { containerStyle: this.style('popupMenu'), menuRole: 'group' },
          this._renderPicker(),
        );
      }

      _renderFace(): ReactNode {
        const { typedText, value } = this.state;
        // All time is stored as dates 99,999 days either way, so the face shows its name in place
        // of them.
        const text = value?.allTime ? this.langTerm('all_time') : writeRange(value, this._getFormat());
        // On a phone the face is just pressed and never typed in, so it needs neither the typed
        // text nor the handlers for focus and blur.
        if (!this.hasTypedFace())
          return this.renderPressableFace(<TextField {...this.getFixedFaceProps()} value={text} />);
        return (
          // A press on a text that has the focus already opens the popup too.
          <View
            {...{ onClick: this.onTogglePopup }}
            testID={this.props.testID ?? getComponentTestID('selectbox', this.props)}
          >
            <TextField
              {...this.getFaceProps()}
              {...this.getArrowProps()}
              testID={undefined}
              value={typedText ?? text}
              autoFill={false}
              canClear={this.props.canClearDate}
              onFocus={this.onTextFocus}
              onBlur={this.onTextBlur}
              onChange={this.onTextChange}
            />
          </View>
        );
      }

      override render(): ReactNode {
        return super.render(
          <>
            {this._renderFace()}
            {this.state.popupVisible && this.renderPopup()}
          </>,
        );
      }
    },
  { parent: PopupField },
);
export type DateRangeField = InstanceType<typeof DateRangeField>;
