/*
 * Draws the calendar demos on sample dates. The page that the gallery passes as `this` supplies
 * their styles and padding; the scheduler needs neither, so it is an arrow function. The event and
 * availability calendars sit in a `Screen` for its minimum height. What the date selector and the
 * scheduler report goes to the console.
 */
import moment from 'moment-timezone';
import { ContainerView, MonthlyCalendar, ScrollableDateSelector } from '@/app/kit';
import { AvailabilityCalendar, EventCalendar, Scheduler } from '@/app/scheduling';
import { type DemoEntry, Screen, Stack } from './entry';

export const MonthlyCalendarDemo: DemoEntry = function () {
  // Fifteen days in a row, starting a month and a day from now: on 10 March they run from 11 to 25
  // April, and `slice(-1)` below selects the 25th.
  const highlightedDates = Array.from({ length: 15 }, (_, index) =>
    moment()
      .add(1, 'month')
      .add(index + 1, 'days')
      .format(),
  );
  return (
    <ContainerView style={{ maxWidth: 420 }}>
      <Stack page={this}>
        <MonthlyCalendar showMonthControls showYearControls />
        <MonthlyCalendar showMonthControls showYearControls={false} />
        <MonthlyCalendar showMonthControls={false} showYearControls={false} />
        <MonthlyCalendar
          highlightedDates={highlightedDates}
          firstHighlightedDate
          date={moment().add(3, 'months')}
          selectedDates={highlightedDates.slice(-1)}
        />
      </Stack>
    </ContainerView>
  );
};

export const EventCalendarDemo: DemoEntry = function () {
  return (
    <Screen page={this}>
      <EventCalendar />
    </Screen>
  );
};

export const AvailabilityCalendarDemo: DemoEntry = function () {
  return (
    <Screen page={this}>
      <AvailabilityCalendar />
    </Screen>
  );
};

const FIRST_DAY = moment('7/1/2017', 'MM/DD/YYYY');

export const ScrollableDateSelectorDemo: DemoEntry = function () {
  return (
    <ContainerView style={this.style('whiteBackground', { maxWidth: 420 })}>
      <ScrollableDateSelector
        date={FIRST_DAY}
        onChange={(date, isByUser) => {
          // Changes that the selector reports without a user action are not logged.
          if (isByUser) console.log('New Date: ', date.format('L'));
        }}
      />
    </ContainerView>
  );
};

export const SchedulerDemo: DemoEntry = () => (
  <Scheduler onChange={(change) => console.log('SCHEDULER CHANGE!', change)} />
);
