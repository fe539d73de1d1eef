/*
 * Shows a caption with the chosen day and, while the `expanded` flag is set, a monthly calendar
 * under it. The day lives in the row's own state: the `date` prop seeds it, a press in the
 * calendar replaces it, and the new value goes both into the text and back down to the calendar.
 * The owner hears of each choice through `onSelectDate`.
 */
import type { Moment } from 'moment';
import type { ReactNode } from 'react';
import { componentFactory, type Handler, type ResolveContext, type Values, View } from '@/framework';
import { AdvancedText } from '../../advanced-text/advanced-text';
import { ExpandableRow } from '../../expandable-row/expandable-row';
import type { DateRange } from '../monthly-calendar/day-facts';
import { MonthlyCalendar } from '../monthly-calendar/monthly-calendar';
import { calendarRowStyles } from './calendar-row-styles';

export interface CalendarRowProps {
  caption: string;
  /** The day to begin with. */
  date?: Moment | null;
  /**
   * Goes straight to the calendar for marking; the row's own text shows just the single day.
   */
  range?: DateRange | null;
  showMonthControls?: boolean;
  showYearControls?: boolean;
  onSelectDate?: Handler<[day: Moment]>;
}

/** A row that names a day, and opens to a calendar to choose it in. */
export const CalendarRow = componentFactory(
  'CalendarRow',
  ({ Parent }) =>
    class CalendarRow extends Parent<CalendarRowProps, { date: Moment | null | undefined }> {
      static override styleSheet = calendarRowStyles;

      override resolveState(context: ResolveContext<CalendarRowProps>): Values {
        // The `date` prop is read here on the initial resolve alone, so a later resolve doesn't
        // put it over the day chosen since.
        return this.own(super.resolveState(context), context.initial && { date: this.props.date });
      }

      /**
       * The calendar also passes whether the day is highlighted and selected; the row takes the
       * first argument and reports the day alone.
       */
      onSelectDate(date: Moment): void {
        this.setState({ date });
        this.callProvidedCallback('onSelectDate', [date]);
      }

      /** The calendar stands below the row, so that a press beside its days doesn't close it. */
      override render(): ReactNode {
        const { caption, range, showMonthControls, showYearControls, testID } = this.props;
        const { date } = this.state;
        return (
          <View testID={testID}>
            {super.render(
              <View style={this.style('dateLine')}>
                <AdvancedText style={this.style('dateText', !date && 'dateTextNoValue')}>
                  {date ? `${caption}: ${date.format('L')}` : caption}
                </AdvancedText>
              </View>,
            )}
            {this.isComponentFlag('expanded') && (
              <MonthlyCalendar
                {...{ date, range, showMonthControls, showYearControls }}
                onSelectDate={this.onSelectDate}
              />
            )}
          </View>
        );
      }
    },
  { parent: ExpandableRow },
);
