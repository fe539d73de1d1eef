/*
 * Draws what stands around a calendar: the weekday names, the caption between its two arrows, and
 * the notice of a failed load. The three components keep no state and work from their props. The
 * owner therefore holds the date, the range and the failure, and has to pass new values after a
 * handler was called.
 */
import type { Moment } from 'moment';
import type { ReactNode } from 'react';
import { IconButton, Link } from '@/app/kit';
import { componentFactory, type Handler, Text, View } from '@/framework';
import { startOfWeek } from './week';
import { weekPartsStyles } from './week-parts-styles';

interface WeekdayHeaderProps {
  /** Any day of the week. */
  date: Moment;
  /** Without it the days have no numbers. */
  today?: Moment;
  /** Pixels that the time column takes. */
  inset?: number;
}

/** The names of the seven days, above their columns. */
export const WeekdayHeader = componentFactory(
  'WeekdayHeader',
  ({ Parent }) =>
    class WeekdayHeader extends Parent<WeekdayHeaderProps> {
      static override styleSheet = weekPartsStyles;

      /**
       * The weekday's number from 0 to 6 is enough as a key, because the seven days follow one
       * another and none comes twice.
       */
      renderDay(day: Moment): ReactNode {
        const { today } = this.props;
        // The day's bounds are taken in the column's zone, so a "today" from another zone is
        // placed by its instant and not by its own date. Without "today" no look is added.
        const look = today && day.isSame(today, 'day') && 'today';
        return (
          <View key={day.day()} style={this.style('weekday')}>
            <Text numberOfLines={1} style={this.style('weekdayName', look)}>
              {day.format(this.isMobileView ? 'ddd' : 'dddd').toUpperCase()}
            </Text>
            {today && <Text style={this.style('weekdayNumber', look)}>{day.format('D')}</Text>}
          </View>
        );
      }

      override render(): ReactNode {
        // For Wednesday, January 8, this is Sunday the 5th, and the columns run to Saturday the
        // 11th. Each column adds to a clone, since add changes the moment it is called on and the
        // offsets would otherwise pile up.
        const sunday = startOfWeek(this.props.date);
        return (
          <View style={this.style('weekdays', { paddingLeft: this.props.inset })}>
            {Array.from({ length: 7 }, (_, day) => this.renderDay(sunday.clone().add(day, 'days')))}
          </View>
        );
      }
    },
);

interface RangeStepperProps {
  /**
   * Ready to show: the stepper doesn't derive it from the unit.
   */
  caption: string;
  /**
   * Completes the keys of the button labels, 'week' giving previous_week and next_week. A further
   * unit needs both terms in the language.
   */
  unit: 'day' | 'week' | 'month';
  prevTestID: string;
  nextTestID: string;
  onPrev: Handler;
  onNext: Handler;
}

/** The range that a calendar shows, between the buttons that lead back and forth. */
export const RangeStepper = componentFactory(
  'RangeStepper',
  ({ Parent }) =>
    class RangeStepper extends Parent<RangeStepperProps> {
      static override styleSheet = weekPartsStyles;

      override render(): ReactNode {
        const { caption, unit, prevTestID, nextTestID, onPrev, onNext } = this.props;
        const button = { size: this.styleProp<number>('ICON_SIZE_XSMALL'), style: this.style('step') };
        // The focus stays on the pressed arrow, so the caption is a polite live region: a screen
        // reader then reads out the new range.
        return (
          <View style={this.style('stepper')}>
            <IconButton
              {...button}
              icon="fal-fa-chevron-left"
              accessibilityLabel={this.langTerm(`previous_${unit}`)}
              testID={prevTestID}
              onPress={onPrev}
            />
            <Text aria-live="polite" style={this.style('range')}>
              {caption}
            </Text>
            <IconButton
              {...button}
              icon="fal-fa-chevron-right"
              accessibilityLabel={this.langTerm(`next_${unit}`)}
              testID={nextTestID}
              onPress={onNext}
            />
          </View>
        );
      }
    },
);

interface LoadFailureProps {
  failure?: string;
  onRetry: Handler;
}

/** Says that a calendar couldn't load its entries: an empty week would look free. */
export const LoadFailure = componentFactory(
  'LoadFailure',
  ({ Parent }) =>
    class LoadFailure extends Parent<LoadFailureProps> {
      static override styleSheet = weekPartsStyles;

      override render(): ReactNode {
        const { failure, onRetry } = this.props;
        // Takes no room without a failure, so the owner can leave the component in place and clear
        // the text to hide it.
        if (!failure) return null;
        return (
          <View style={this.style('failure')}>
            <Text style={this.style('failureText')}>{failure}</Text>
            <Link caption={this.langTerm('try_again')} testID="reloadCalendar" onPress={onRetry} />
          </View>
        );
      }
    },
);
