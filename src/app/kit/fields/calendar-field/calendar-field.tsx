import type { Moment } from 'moment';
import type { ReactNode } from 'react';
import { componentFactory, type Handler } from '@/framework';
import {
  MonthlyCalendar,
  type MonthlyCalendarProps,
} from '../../calendars/monthly-calendar/monthly-calendar';
import { DateField } from '../date-field/date-field';
import { readDate } from '../date-field/date-text';
import { PopupField } from '../popup-field/popup-field';

export interface CalendarFieldProps extends Omit<MonthlyCalendarProps, 'onSelectDate' | 'range' | 'style'> {
  /** Of the face; by default the language's short date. */
  format?: string;
  /** Only highlighted and selected days can be picked. */
  forceDateSelection?: boolean;
  /** Told in place of `onChange`; the day is null when the field is cleared. */
  onSelectDate?: Handler<[day: Moment | null, isHighlighted: boolean, isSelected: boolean]>;
  /** The calendar has gone to the date's month. */
  onRangeChange?: Handler<[date: Moment]>;
}

const POPUP_WIDTH = 350;

/** A day, picked on a calendar that opens from the field. */
export const CalendarField = componentFactory(
  'CalendarField',
  ({ Parent }) =>
    class CalendarField extends Parent<CalendarFieldProps> {
      onSelectDate(day: Moment, isHighlighted: boolean, isSelected: boolean): void {
        if (this.props.forceDateSelection && !isHighlighted && !isSelected) return;
        this.clearError();
        this.value(day.clone());
        this.togglePopup(false);
        this.callProvidedCallback('onSelectDate', [day, isHighlighted, isSelected]);
      }

      override onClearIconPress(event?: unknown): void {
        this.callProvidedCallback('onSelectDate', [null, false, false]);
        super.onClearIconPress(event);
      }

      renderCalendar(): ReactNode {
        const { props } = this;
        const { highlightedDates, firstHighlightedDate, recurringDates, selectedDates, startDate } = props;
        const { allowFutureDate, allowPastDate, showMonthControls, showYearControls, waiting } = props;
        const date = readDate(this.state.value, props.format || this.getLocaleDateFormat());
        return (
          <MonthlyCalendar
            {...{ highlightedDates, firstHighlightedDate, recurringDates, selectedDates, startDate, date }}
            {...{ allowFutureDate, allowPastDate, showMonthControls, showYearControls, waiting }}
            // Where the owner marks no day as selected, the field's own stands out.
            range={selectedDates ? undefined : { startDate: date }}
            onSelectDate={this.onSelectDate}
            onRangeChange={props.onRangeChange}
          />
        );
      }

      renderPopup(): ReactNode {
        if (this.isMobileView) return this.renderInlinePopup(this.renderCalendar());
        return this.renderMenu(
          {
            anchorPosition: { centerH: 'center', bottom: 'top' },
            containerStyle: { maxHeight: '100%' },
            popupInternalContainerStyle: { width: POPUP_WIDTH },
          },
          this.renderCalendar(),
        );
      }

      override render(): ReactNode {
        return super.render(
          <>
            {this.renderPressableFace(<DateField {...this.getFixedFaceProps()} value={this.state.value} />)}
            {this.state.popupVisible && this.renderPopup()}
          </>,
        );
      }
    },
  { parent: PopupField },
);
export type CalendarField = InstanceType<typeof CalendarField>;
