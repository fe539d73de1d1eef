/*
 * Gallery examples for entering dates and times: a form with single days, a time and ranges, and a
 * month to press days in. The form's fields are given no handlers here, while the month calendar
 * is controlled by a small component that holds the chosen day.
 */
import moment, { type Moment } from 'moment-timezone';
import { useState } from 'react';
import {
  CalendarField,
  DateField,
  DateRangeAccordionField,
  DateRangeField,
  Form,
  MonthlyCalendar,
  SchedulingTimeField,
} from '@/app/kit';
import type { GallerySection } from '../catalogue';

const WEEKDAYS = [1, 2, 3, 4, 5];
/**
 * Whole hours in Chicago's time, so 14 is 2 PM there wherever the browser is. The date is the
 * current one when the module loads and doesn't move on while the gallery stays open.
 */
const TIMES = [9, 10, 11, 14, 15, 16].map((hour) => moment.tz({ hour }, 'America/Chicago'));

function OpenDays() {
  // Undefined until a day is chosen, so the calendar first receives a list holding undefined, not
  // an empty list.
  const [day, setDay] = useState<Moment>();
  return (
    <MonthlyCalendar
      showYearControls
      allowPastDate={false}
      recurringDates={WEEKDAYS}
      selectedDates={[day]}
      onSelectDate={setDay}
      style={{ width: '100%', maxWidth: 420 }}
    />
  );
}

export const dates: GallerySection = {
  title: 'Dates and times',
  examples: {
    'Typed, picked, and as ranges': () => (
      <Form columns={2} style={{ width: '100%' }}>
        <DateField caption="Date of birth" allowFutureDate={false} validate="required" />
        <DateField caption="Last dose" format="MM/DD/YYYY hh:mma" />
        <CalendarField caption="Day" testID="day" validate="required" allowPastDate={false} />
        <SchedulingTimeField
          caption="Time"
          testID="time"
          timeSlots={TIMES}
          validate="required"
          displayFormat={false}
        />
        <DateRangeField caption="Past visits" testID="pastVisits" hideAllTimeOption={false} noOptional />
        <DateRangeField caption="Coming visits" allowPastDate={false} range="Next 7 days" noOptional />
        <DateRangeAccordionField caption="Report" testID="report" noOptional />
      </Form>
    ),
  },
};

export const calendars: GallerySection = {
  title: 'Calendars',
  examples: {
    'A month with its open days': () => <OpenDays />,
  },
};
