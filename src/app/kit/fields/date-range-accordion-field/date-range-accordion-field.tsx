/*
 * Draws a field whose popup first lists presets and, once the custom entry is pressed, shows two
 * calendar rows instead. A preset is done in one press: its dates go through value() and the popup
 * closes. A custom range grows in state.value one side at a time, and picking the end closes the
 * popup. The face is written from that same state, so a half-picked range can be read while it
 * grows.
 */
import moment, { type Moment } from 'moment';
import type { ReactNode } from 'react';
import { componentFactory, type ResolveContext, type Values, View } from '@/framework';
import type { TermKey } from '@/language';
import { getComponentTestID } from '@/utils';
import { CalendarRow } from '../../calendars/calendar-row/calendar-row';
import type { DateRange } from '../../calendars/monthly-calendar/day-facts';
import { writeRange } from '../date-range-field/date-ranges';
import type { FieldProps } from '../field/field-props';
import { PopupField } from '../popup-field/popup-field';
import { TextField } from '../text-field/text-field';

interface Preset {
  term: TermKey;
  /** Missing for the range that is picked on calendars. */
  getDates?(): [start: Moment, end: Moment];
}

/**
 * Moments change in place, so each side needs its own clone; otherwise start and end would be one
 * object. On 18 March 2026, last month comes out as 1 February 00:00 to 28 February 23:59:59.999.
 */
const whole = (date: Moment, unit: 'day' | 'month'): [Moment, Moment] => [
  date.clone().startOf(unit),
  date.clone().endOf(unit),
];

/**
 * The dates sit behind functions so that they are counted from the time of the press, not from
 * when the module was loaded. Ranges that reach today end at the present time, while yesterday and
 * last month run to the end of their last day.
 */
const PRESETS: readonly Preset[] = [
  { term: 'today', getDates: () => [moment().startOf('day'), moment()] },
  { term: 'yesterday', getDates: () => whole(moment().subtract(1, 'day'), 'day') },
  { term: 'last_seven_days', getDates: () => [moment().subtract(7, 'days'), moment()] },
  { term: 'last_thirty_days', getDates: () => [moment().subtract(30, 'days'), moment()] },
  { term: 'this_month', getDates: () => [moment().startOf('month'), moment()] },
  { term: 'last_month', getDates: () => whole(moment().subtract(1, 'month'), 'month') },
  { term: 'custom_range' },
];

const BLANK = '__________';

/** A span of past days: a preset, or a start and an end that are picked one after the other. */
export const DateRangeAccordionField = componentFactory(
  'DateRangeAccordionField',
  ({ Parent }) =>
    class DateRangeAccordionField extends Parent<
      { format?: string },
      { value: DateRange | null; isCalendarShown: boolean }
    > {
      override resolveState(context: ResolveContext<FieldProps>): Values {
        return this.own(super.resolveState(context), this.getState({ isCalendarShown: false }));
      }

      /**
       * Resetting the flag on closing makes the next opening begin with the presets again.
       */
      override togglePopup(open = !this.state.popupVisible, event?: unknown): void {
        super.togglePopup(open, event);
        if (!open) this.setState({ isCalendarShown: false });
      }

      onMenuItemClick(event: unknown, { getDates }: Preset): void {
        // The custom entry has no dates yet, so the popup stays open and swaps its list for the
        // calendars.
        if (!getDates) {
          this.setState({ isCalendarShown: true });
          return;
        }
        const [startDate, endDate] = getDates();
        this.value({ startDate, endDate }, { userInitiated: true, event });
        this.togglePopup(false, event);
      }

      onSelectStartDate(day: Moment): void {
        // A first start, with no end beside it, is stored without userInitiated; that opens the
        // end row and leaves the popup open.
        const { value } = this.state;
        // With an end there already the range is whole, and the owner has to know of it.
        this.value({ ...value, startDate: day.clone() }, { userInitiated: Boolean(value?.endDate) });
      }

      onSelectEndDate(day: Moment): void {
        // The end is moved to the last millisecond of its day, so that the day itself belongs to
        // the range. The clone keeps the calendar's own moment unchanged.
        this.value({ ...this.state.value, endDate: day.clone().endOf('day') }, { userInitiated: true });
        this.togglePopup(false);
      }

      _renderChoices(): ReactNode {
        const { isCalendarShown, value } = this.state;
        if (!isCalendarShown) {
          return PRESETS.map((preset) =>
            this.renderOptionRow({
              key: preset.term,
              content: this.langTerm(preset.term),
              onPress: (event) => this.onMenuItemClick(event, preset),
              testID: getComponentTestID('option', { id: preset.term }),
            }),
          );
        }
        // A null value gives two missing dates, which expands the start row. With a start alone
        // the end row expands, and with both neither does.
        const { startDate, endDate } = value ?? {};
        return (
          <>
            <CalendarRow
              testID="startDateRow"
              caption={this.langTerm('start_date')}
              date={startDate}
              range={value}
              expanded={!startDate}
              onSelectDate={this.onSelectStartDate}
            />
            <View style={this.style('listRowSeparator')} />
            <CalendarRow
              testID="endDateRow"
              caption={this.langTerm('end_date')}
              date={endDate}
              range={value}
              expanded={Boolean(startDate) && !endDate}
              onSelectDate={this.onSelectEndDate}
            />
          </>
        );
      }

      renderPopup(): ReactNode {
        if (this.isMobileView) return this.renderInlinePopup(this._renderChoices());
        return this.renderMenu({ containerStyle: { maxHeight: '100%' } }, this._renderChoices());
      }

      override render(): ReactNode {
        // Without a value the face reads "__________ - __________", and with a start alone
        // "03/10/2026 - __________" in a US format.
        const text = writeRange(this.state.value, this.props.format || this.getLocaleDateFormat(), BLANK);
        return super.render(
          <>
            {this.renderPressableFace(<TextField {...this.getFixedFaceProps()} value={text} />)}
            {this.state.popupVisible && this.renderPopup()}
          </>,
        );
      }
    },
  { parent: PopupField },
);
