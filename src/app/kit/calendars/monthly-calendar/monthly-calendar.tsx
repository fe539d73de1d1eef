/*
 * Draws the month that `state.date` lies in, with optional controls to step by month or year. The
 * state is set on mounting and again when `date`, `startDate` or `highlightedDates` really change,
 * so turning the pages survives a redraw by the owner. Drawing goes from the weeks of the base
 * calendar to single days, whose facts decide look, label and whether a press counts. A press is
 * only reported to the owner; what is marked comes from the props.
 */
import moment, { type Moment, type MomentInput } from 'moment';
import type { ReactNode } from 'react';
import { componentFactory, type Handler, type StyleInput, Text, TouchableOpacity, View } from '@/framework';
import type { TermKey } from '@/language';
import { getOrMake } from '@/utils';
import { IconButton } from '../../icon-button/icon-button';
import { LoadingSpinner } from '../../loading-spinner/loading-spinner';
import { BaseCalendar } from '../base-calendar/base-calendar';
import { type DayMarks, getDayFacts } from './day-facts';
import { monthlyCalendarStyles } from './monthly-calendar-styles';

export interface MonthlyCalendarProps extends DayMarks {
  /** Its month shows first, and again after each change of `highlightedDates`. It wins over `date`. */
  startDate?: Moment | string | null;
  /** Without a `startDate`, the month of the first highlighted date shows. */
  firstHighlightedDate?: boolean;
  /**
   * Shown unless this is false, whereas the year controls have to be asked for.
   */
  showMonthControls?: boolean;
  showYearControls?: boolean;
  /**
   * Covers the calendar with a spinner and disables the days.
   */
  waiting?: boolean;
  /** The calendar itself changes nothing: its owner decides what the press means. */
  onSelectDate?: Handler<[day: Moment, isHighlighted: boolean, isSelected: boolean]>;
  style?: StyleInput;
}

/**
 * What one arrow button of a control needs; `label` is a term to translate, not the text itself.
 */
interface Step {
  eventID: string;
  testID: string;
  label: TermKey;
  onPress(): void;
}

/** An owner that makes equal dates anew with each drawing must not turn the month back. */
const isSameInput = (a: MomentInput, b: MomentInput) => a?.valueOf() === b?.valueOf();

/** The days of one month, to pick from. */
export const MonthlyCalendar = componentFactory(
  'MonthlyCalendar',
  ({ Parent }) =>
    class MonthlyCalendar extends Parent<MonthlyCalendarProps> {
      static override styleSheet = monthlyCalendarStyles;

      /**
       * Press handlers by day object, then by the two flags. The keys are weak, so handlers go
       * when their day is dropped, even though each handler refers to that day.
       */
      readonly _dayHandlers = new WeakMap<Moment, Map<string, () => unknown>>();

      override componentMounting() {
        super.componentMounting();
        this.resolveInitialDate();
      }

      onPropUpdated_date(date: MomentInput, previous: MomentInput) {
        // A date that is taken away leaves the shown month alone. `moment(date)` makes a copy, so
        // the state shares no mutable moment with the owner.
        if (date && !isSameInput(date, previous)) this.setState({ date: moment(date) });
      }

      onPropUpdated_startDate(date: MomentInput, previous: MomentInput) {
        if (date && !isSameInput(date, previous)) this.resolveInitialDate();
      }

      onPropUpdated_highlightedDates(dates: unknown, previous: unknown) {
        // Compares the lists as text: a new [3] equals the old [3], and the month stays. Going
        // from undefined to an empty list does count as a change.
        if (String(dates) !== String(previous)) this.resolveInitialDate();
      }

      resolveInitialDate(): void {
        // Only the first highlighted entry can name the month. A number has to be above 31, and is
        // then read as milliseconds since 1970: an entry of 3 gives false, and the choice falls
        // through to `date`.
        const { startDate, firstHighlightedDate, highlightedDates: [first] = [], date } = this.props;
        // The number of a day names no month.
        const highlighted = firstHighlightedDate && (typeof first !== 'number' || first > 31) && first;
        this.setState({ date: moment(startDate || highlighted || date || this.now()) });
      }

      /**
       * Makes the handler for a day rather than handling the press. For the same day object and
       * flags it returns the same function, so a redraw doesn't hand the button a new `onPress`; a
       * changed flag gets a handler of its own, under a key such as "true false". The owner
       * receives a clone, because changing the original would alter the day that is drawn and used
       * as key.
       */
      onSelectDate(day: Moment, isHighlighted: boolean, isSelected: boolean): () => unknown {
        const handlers = getOrMake(this._dayHandlers, day, () => new Map<string, () => unknown>());
        return getOrMake(
          handlers,
          `${isHighlighted} ${isSelected}`,
          () => () => this.callProvidedCallback('onSelectDate', [day.clone(), isHighlighted, isSelected]),
        );
      }

      // ---------------------------------------------------------------- drawing

      _renderControl(style: string, format: string, back: Step, on: Step): ReactNode {
        // `label` is taken out of the step because the button wants it translated; the rest is
        // spread onto the button as it is.
        const renderButton = ({ label, ...step }: Step, icon: string) => (
          <IconButton
            {...step}
            icon={icon}
            accessibilityLabel={this.langTerm(label)}
            size={this.styleProp<number>('ICON_SIZE_TINY')}
            style={this.style('stepButton')}
          />
        );
        return (
          <View style={this.style('control', style)}>
            {renderButton(back, 'fal-fa-chevron-left')}
            <Text style={this.style('controlCaption')} numberOfLines={1} aria-live="polite">
              {this.state.date.format(format)}
            </Text>
            {renderButton(on, 'fal-fa-chevron-right')}
          </View>
        );
      }

      renderControls(): ReactNode {
        const { showMonthControls = true, showYearControls } = this.props;
        if (!showMonthControls && !showYearControls) return null;
        const step = (eventID: string, testID: string, label: TermKey, onPress: () => void): Step => ({
          ...{ eventID, testID, label, onPress },
        });
        // With both controls the month drops its year, giving "July" beside "2026"; alone it reads
        // "July 2026".
        return (
          <View style={this.style('controls')}>
            {showMonthControls &&
              this._renderControl(
                'monthControl',
                showYearControls ? 'MMMM' : 'MMMM YYYY',
                step('prevMonth', 'calendarPreviousMonth', 'previous_month', this.onPrevMonth),
                step('nextMonth', 'calendarNextMonth', 'next_month', this.onNextMonth),
              )}
            {showYearControls &&
              this._renderControl(
                'yearControl',
                'YYYY',
                step('prevYear', 'calendarPreviousYear', 'previous_year', this.onPrevYear),
                step('nextYear', 'calendarNextYear', 'next_year', this.onNextYear),
              )}
          </View>
        );
      }

      /**
       * The name doubles as the key, so the short weekday names must differ from one another.
       */
      renderWeekday(name: string): ReactNode {
        return (
          <Text key={name} style={this.style('weekday')}>
            {name.toUpperCase()}
          </Text>
        );
      }

      _renderDay(day: Moment, now: Moment): ReactNode {
        // The props extend `DayMarks` and so serve as the marks directly. The month is that of the
        // state, which leaves days of the neighbouring months without `inMonth` and without a
        // highlight.
        const facts = getDayFacts(day, this.state.date, now, this.props);
        const { inMonth, today, rangeEdge, inRange, highlighted, selected, disabled } = facts;
        // Looks can add up: the last day of a range is both marked and an edge. A disabled day
        // gets none of them, nor any of the text looks, while `waiting` blocks the press and
        // leaves the looks.
        const looks = [
          (inRange || highlighted) && 'dayMarked',
          rangeEdge && 'dayRangeEdge',
          selected && 'daySelected',
        ];
        const textLooks = [
          inMonth && 'dayTextInMonth',
          rangeEdge && 'dayTextRangeEdge',
          today && 'dayTextToday',
        ];
        // Read out in place of the bare number, in English as "Sunday, February 1, 1925".
        const name = day.format('dddd, LL');
        // A number can occur twice in one grid: that of August 2026 holds August 1 and September
        // 1. The `testID` therefore has another prefix for days outside the month.
        return (
          <TouchableOpacity
            key={day.valueOf()}
            role="button"
            aria-label={highlighted && !disabled ? `${name}, ${this.langTerm('available')}` : name}
            {...{ 'aria-pressed': selected || rangeEdge, 'aria-current': today ? 'date' : undefined }}
            data-columns={7}
            disabled={disabled || this.props.waiting}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            onPress={this.onSelectDate(day, highlighted, selected)}
            style={this.style('day', !disabled && looks)}
            testID={`${inMonth ? 'calendarDay' : 'unselectedMonthCalendarDay'}${day.date()}`}
          >
            <Text style={this.style('dayText', !disabled && textLooks)}>{day.date()}</Text>
          </TouchableOpacity>
        );
      }

      renderCalendarRow(week: readonly Moment[]): ReactNode {
        // Taken once for the week, so its seven days are judged against the same moment.
        const now = this.now();
        return (
          <View key={week[0]?.valueOf()} style={this.style('week')}>
            {week.map((day) => this._renderDay(day, now))}
          </View>
        );
      }

      renderCalendar(): ReactNode {
        // The two drawing methods go to `map` as bare references, and both use `this`, so they
        // depend on being bound to the component.
        return (
          <>
            <View style={this.style('week')}>{this.getWeekdaysShort().map(this.renderWeekday)}</View>
            {this.getCalendar().map(this.renderCalendarRow)}
          </>
        );
      }

      override render(): ReactNode {
        const { style, testID, waiting } = this.props;
        return (
          <View className={this.getRootClassName()} style={this.style('container', style)} testID={testID}>
            {this.renderControls()}
            {this.renderCalendar()}
            {waiting && (
              <View style={this.style('waitingCover')} testID="calendarWaiting">
                <LoadingSpinner size="large" />
              </View>
            )}
          </View>
        );
      }
    },
  { parent: BaseCalendar },
);
/**
 * The factory yields a value, not a class declaration; this type of the same name lets an owner
 * write `createRef<MonthlyCalendar>()`.
 */
export type MonthlyCalendar = InstanceType<typeof MonthlyCalendar>;
