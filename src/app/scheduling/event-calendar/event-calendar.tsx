/*
 * Shows one provider's visits in a day, week or month view and loads them whenever the span or the
 * provider changes. A load writes its answer to the store, resolveState reads the visits back from
 * there, and getFilteredEvents picks those that a view draws. Date and mode are kept in the state
 * that BaseCalendar shares with it. While a load runs a spinner replaces the view, so the time
 * grid is mounted anew afterwards and scrolls to its earliest visit. A press leads from the week
 * or month to the day, and from the day to the owner's callback.
 */
import type { Moment } from 'moment';
import type { ReactNode } from 'react';
import { BaseCalendar, type CalendarMode, Icon, IconButton, LoadingSpinner, Popup } from '@/app/kit';
import { type ProviderRowDescription, SelectProviderField } from '@/app/people';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  ScrollView,
  type StyleInput,
  Text,
  TouchableOpacity,
  type Values,
  View,
} from '@/framework';
import type { Practice, User, VisitWithDetails } from '@/store';
import { capitalize, newestOnly } from '@/utils';
import { choosesAppointments } from '../provider-choice';
import { EMPTY_GRID_START, glideTo } from '../week/glide';
import { columns, describeWeek, minuteOfDay, toFilterDay } from '../week/week';
import { LoadFailure, RangeStepper, WeekdayHeader } from '../week/week-parts';
import { EVENT_HEIGHT, eventCalendarStyles, HOUR_PITCH, TIME_COLUMN_WIDTH } from './event-calendar-styles';
import { type Share, shareColumn } from './side-by-side';

/**
 * A caption replaces the visible text as well as the label for screen readers.
 */
interface CalendarEvent extends VisitWithDetails {
  /** Stands in place of the times. */
  caption?: string;
}

interface EventCalendarProps {
  /** Whose visits show first; by default the signed-in user's. */
  selectedProvider?: User;
  style?: StyleInput;
  /** A visit was pressed in the day view. In the others, a press opens its day. */
  onSelectEvent?: Handler<[event: VisitWithDetails]>;
  /**
   * Called when a press on a mode button changes the mode.
   */
  onModeChange?: Handler<[mode: CalendarMode]>;
}

/**
 * The methods also read date and mode, which belong to the parent's part of the state.
 */
interface EventCalendarState {
  currentUser?: User;
  currentPractice?: Practice;
  scheduledVisits: readonly CalendarEvent[];
  selectedProvider?: User;
  /** The day whose visits are listed in the popup. */
  selectedDate?: Moment;
  /** Why the visits of these days could not be read. */
  failure?: string;
}

/** The span of each mode. */
const UNITS = ['day', 'week', 'month'] as const;
/**
 * With five visits, a month cell shows two and a link that counts the other three. The cell's
 * height is fixed, so a higher number would need a higher cell.
 */
const EVENTS_IN_A_CELL = 2;

/**
 * An hour is 61 high with its line, so 90 minutes become 91.5. Positions and heights both go
 * through here, which keeps them on the grid's lines.
 */
const minutesToPixels = (minutes: number) => (minutes / 60) * HOUR_PITCH;

/** A provider's scheduled visits by day, week or month. They are drawn from the store, so they follow every change. */
export const EventCalendar = componentFactory(
  'EventCalendar',
  ({ Parent }) =>
    class EventCalendar extends Parent<EventCalendarProps, EventCalendarState> {
      static override styleSheet = eventCalendarStyles;

      /**
       * Ends the scroll that is under way. It is set by scrollToEvent and undefined until a time
       * grid has been drawn.
       */
      declare _stopGlide?: () => void;
      /**
       * Each call marks the start of a load and returns a test for whether it is still the latest
       * one.
       */
      readonly _beginLoad = newestOnly();

      override resolveState(context: ResolveContext<EventCalendarProps>): Values {
        const { state, selectors, props, initial } = context;
        // The signed-in user, the practice and the visits follow the store, but the provider is
        // set just on the first run. Otherwise a later change in the store would undo the choice
        // made in the field.
        const currentUser = selectors.getCurrentUser(state);
        return this.own(
          super.resolveState(context),
          {
            currentUser,
            currentPractice: selectors.getCurrentPractice(state),
            scheduledVisits: selectors.getScheduledVisitsWithDetails(state),
          },
          initial && { selectedProvider: props.selectedProvider ?? currentUser },
        );
      }

      override componentMounting() {
        super.componentMounting();
        // Does the first load, which is why onStateUpdated_date skips its initial call.
        this.updateDateRange();
      }

      override componentUnmounting() {
        // The scroll must end before the element it moves is gone.
        this._stopGlide?.();
        super.componentUnmounting();
      }

      onStateUpdated_date(_date: Moment, _previous: unknown, initial: boolean) {
        // Covers the changes that come through the date, such as stepping on or opening a day. A
        // new mode or provider leaves the date alone, so their handlers start the load themselves.
        if (!initial) this.updateDateRange();
      }

      // ---------------------------------------------------------------- the visits

      updateDateRange(): void {
        // If somebody steps on twice quickly, the outcome of the first load is ignored, and its
        // late failure can't appear above the second span.
        const isNewest = this._beginLoad();
        // After a failure the calendar draws what the store holds, and says that this may not be all.
        const take = (failure?: string) => isNewest() && this.setState({ failure });
        // Success passes no text, which clears the failure of an earlier load. Both outcomes are
        // handled here, so callers needn't await anything.
        this.runNamedAction('updateVisitEvents').then(
          () => take(),
          (error) => take(this.getErrorMessage(error)),
        );
      }

      async updateVisitEventsAction(): Promise<void> {
        const { selectedProvider, currentPractice, date, mode } = this.state;
        // While a name is being typed no provider is chosen, and there is nobody to ask for.
        if (!selectedProvider) return;
        // Moment changes its objects in place, so both ends are cut from clones of their own and
        // the date in the state stays as it is.
        const [first, last] = [date.clone().startOf(UNITS[mode]), date.clone().endOf(UNITS[mode])];
        // The view also shows days of the neighbouring months, which would otherwise look free.
        const isMonth = mode === this.MODE.MONTH;
        // In month mode the ends are widened to whole weeks: for May 28, 2031, the request runs
        // from 04/27/2031 to 05/31/2031.
        const data = await this.rarezeAPI('getScheduledVisits', {
          page: -1,
          practiceID: currentPractice?.id,
          filters: {
            physician_id: selectedProvider.id,
            beginning: toFilterDay(isMonth ? first.startOf('week') : first),
            through: toFilterDay(isMonth ? last.endOf('week') : last),
          },
        });
        // The visits aren't kept here. The store's update brings them back through resolveState.
        if (data) await this.getStore()?.multiDispatchUpdate({ data });
      }

      /** The provider's visits in the day or the week of the date. */
      getFilteredEvents(date: Moment, unit: (typeof UNITS)[number]): CalendarEvent[] {
        const { scheduledVisits, selectedProvider } = this.state;
        // The store may hold visits of other providers and other days, so both are checked. The
        // practice isn't, which lets a provider's visits in another practice show as well.
        return scheduledVisits.filter(
          (event) => event.preferred_physician_id === selectedProvider?.id && date.isSame(event.start, unit),
        );
      }

      /** Scrolls a new time grid, which each fetch brings, to its first event. */
      scrollToEvent(area: HTMLElement | null): void {
        // This is a ref callback: it gets the element when a grid appears and null when it goes.
        // The earlier scroll is stopped in both cases.
        this._stopGlide?.();
        if (!area) return;
        const { date, mode } = this.state;
        // In the week view this is the earliest time of day, not the first visit: with Monday
        // 14:00 and Friday 09:00, the grid scrolls to 09:00.
        const starts = this.getFilteredEvents(date, UNITS[mode]).map(({ start }) => minuteOfDay(start));
        // The smallest of an empty list would be Infinity, so a grid without visits has a fixed
        // start. Visits at minutes 540 and 615 give 540, which is 549 pixels down.
        const first = starts.length > 0 ? Math.min(...starts) : EMPTY_GRID_START;
        this._stopGlide = glideTo(area, minutesToPixels(first));
      }

      // ---------------------------------------------------------------- what a person does

      onSelectMode(mode: CalendarMode): void {
        // Pressing the active mode neither loads again nor tells the owner.
        if (mode === this.state.mode) return;
        // Set before the load is started, since the action takes its span from the mode in the
        // state.
        this.setState({ mode });
        this.updateDateRange();
        this.callProvidedCallback('onModeChange', [mode]);
      }

      onSelectProvider({ user }: { user: User }): void {
        // The load reads the provider from the state, so this comes first.
        this.setState({ selectedProvider: user });
        this.updateDateRange();
      }

      onProviderTextChange(): void {
        // The half-typed name no longer stands for the provider, so the previous one's visits must
        // not remain below it.
        this.setState({ selectedProvider: undefined });
      }

      onSelectDay(day: Moment): void {
        // Sets all three at once: the popup closes in the same step that opens the day, and the
        // new date starts the load. The clone keeps the state apart from the visit's or the grid's
        // own moment.
        this.setState({ mode: this.MODE.DAY, date: day.clone(), selectedDate: undefined });
      }

      onCloseEventstPopup(): void {
        this.setState({ selectedDate: undefined });
      }

      selectEvent(event: CalendarEvent): void {
        // Visits in the month's popup come here too, and as the mode is still month, they open
        // their day.
        if (this.state.mode === this.MODE.DAY) this.callProvidedCallback('onSelectEvent', [event]);
        else this.onSelectDay(event.start);
      }

      // ---------------------------------------------------------------- the control row

      renderModeControls(): ReactNode {
        // A mode is a number that serves as an index into UNITS: 0 is day, 1 week and 2 month.
        return Object.values(this.MODE).map((mode) => {
          // The button shows just the first letter of this name, so the whole of it goes into the
          // label for screen readers.
          const name = this.langTerm(UNITS[mode], '{^term}');
          const eventID = `calendarMode${capitalize(UNITS[mode])}`;
          const isActive = mode === this.state.mode;
          return (
            <TouchableOpacity
              key={mode}
              role="button"
              aria-label={name}
              {...{ 'aria-pressed': isActive }}
              testID={eventID}
              style={this.style('mode', isActive && 'modeActive')}
              onPress={() => {
                // Reported for a press on the active mode as well, because onSelectMode returns
                // early only after this.
                this.triggerAnalyticsEvent({
                  action: 'selected',
                  actionTarget: eventID,
                  targetType: 'button',
                });
                this.onSelectMode(mode);
              }}
            >
              <Text style={this.style('modeCaption', isActive && 'modeCaptionActive')}>{name[0]}</Text>
            </TouchableOpacity>
          );
        });
      }

      renderProviderRow({ user }: ProviderRowDescription): ReactNode {
        return (
          <Text numberOfLines={1} style={this.style('providerRow')}>
            {user.full_name}
          </Text>
        );
      }

      renderControls(): ReactNode {
        // The mode also picks the caption of the stepper: the full date for 0, the week for 1 and
        // the name of the month for 2. The provider field is locked for a user who may not choose
        // whose appointments to see.
        const { mode, date, currentUser, currentPractice, selectedProvider } = this.state;
        return (
          <View style={this.style('controls')}>
            <View style={this.style('modes')}>{this.renderModeControls()}</View>
            <RangeStepper
              caption={[date.format('LL'), describeWeek(date), date.format('MMMM')][mode] ?? ''}
              unit={UNITS[mode]}
              prevTestID="eventCalendarPrev"
              nextTestID="eventCalendarNext"
              onPrev={this.onPrev}
              onNext={this.onNext}
            />
            <View style={this.style('provider')}>
              <SelectProviderField
                source="practice"
                practiceID={currentPractice?.id}
                caption={this.langTerm('provider')}
                value={selectedProvider}
                popupPosition={{ right: 'right', bottom: 'top' }}
                hidePopupOnBlur
                hideProviderAvailability
                selectUnschedulableProviders
                noOptional
                disabled={!choosesAppointments(currentUser, currentPractice)}
                renderProviderRow={this.renderProviderRow}
                onSelectUser={this.onSelectProvider}
                onTextChange={this.onProviderTextChange}
              />
            </View>
          </View>
        );
      }

      // ---------------------------------------------------------------- the views

      renderEvent(event: CalendarEvent, position?: StyleInput): ReactNode {
        const { id, start, end, patient, completed, caption } = event;
        // The day view has room for this text, while the others show the start alone. Screen
        // readers get it in each view unless the visit has a caption. Without a patient the name
        // stays blank.
        const details = `${start.format('LT')} - ${end.format('LT')}   ${patient?.full_name ?? ''}`;
        return (
          <TouchableOpacity
            key={id}
            role="button"
            aria-label={caption ?? details}
            testID={`event${id}`}
            style={this.style('event', completed && 'eventCompleted', position)}
            onPress={() => this.selectEvent(event)}
          >
            <Text numberOfLines={1} style={this.style('eventText', completed && 'eventTextCompleted')}>
              {caption ?? (this.state.mode === this.MODE.DAY ? details : start.format('LT'))}
            </Text>
            <Icon icon="fal-fa-ellipsis" style={this.style('eventIcon')} />
          </TouchableOpacity>
        );
      }

      renderTimeCaption({ h, text }: { h: number; text: string }): ReactNode {
        // Midnight gets an empty box, as its caption would stand above the grid. The box still
        // takes its 61, so the caption for hour 1 lines up with the second line.
        return (
          <View key={h} style={this.style('timeCaption')}>
            {h > 0 && <Text style={this.style('timeCaptionText')}>{text}</Text>}
          </View>
        );
      }

      /** The day view and the week view. */
      renderTimeGrid(unit: 'day' | 'week'): ReactNode {
        const { date } = this.state;
        // Read once for each drawing, so the marked weekday and the line for the present time
        // agree.
        const now = this.now();
        const isWeek = unit === 'week';
        // Horizontal positions are counted in sevenths of the grid. A day takes one of them in the
        // week view and all seven in the day view.
        const dayWidth = isWeek ? 1 : 7;
        // A share is the part of a day's width that a visit gets beside others. The right half of
        // a Tuesday starts at column 2 + 0.5 = 2.5 and is 0.5 wide; in the day view the same half
        // starts at 3.5 and is 3.5 wide. Without a share, as for the line of the present time, the
        // whole day is taken.
        const place = (time: Moment, { left, width }: Share = { left: 0, width: 1 }) => ({
          position: 'absolute' as const,
          top: minutesToPixels(minuteOfDay(time)),
          left: columns((isWeek ? time.day() : 0) + left * dayWidth),
          width: columns(width * dayWidth),
        });
        // The filter has made a new array, so sorting in place leaves the store's list alone.
        const events = this.getFilteredEvents(date, unit).sort((a, b) => a.start.diff(b.start));
        // Shares belong to the visits by index, so the sorted list must not be reordered between
        // here and the drawing.
        const shares = shareColumn(events);
        // The key differs between day and week, so switching builds a new grid, and the ref
        // callback scrolls it.
        return (
          <ScrollView
            key={unit}
            ref={this.scrollToEvent}
            focusable
            style={this.style('scrollArea')}
            stickyHeaderIndices={isWeek ? [0] : undefined}
          >
            {isWeek && <WeekdayHeader date={date} today={now} inset={TIME_COLUMN_WIDTH} />}
            <View style={this.style('hours')}>
              <View>{this.twentyFourHours.map(this.renderTimeCaption)}</View>
              <View style={this.style('grid')}>
                {this.twentyFourHours.map(({ h }) => (
                  <View key={h} style={this.style('hour')}>
                    {isWeek && this.sevenDays.map((day) => <View key={day} style={this.style('hourCell')} />)}
                  </View>
                ))}
                {events.map((event, index) => {
                  // A visit of 15 minutes would be 15.25 high, too little for its text, and is
                  // drawn with 25. One of 45 minutes keeps its 45.75.
                  const height = Math.max(
                    EVENT_HEIGHT,
                    minutesToPixels(event.end.diff(event.start, 'minutes')),
                  );
                  return this.renderEvent(event, { ...place(event.start, shares[index]), height });
                })}
                {date.isSame(now, unit) && <View style={this.style('nowLine', place(now))} />}
              </View>
            </View>
          </ScrollView>
        );
      }

      renderMonthDay(day: Moment): ReactNode {
        // Names the cell's reference. renderEventsPopup builds the same name from the day to find
        // its anchor, so both formats must stay equal.
        const name = day.format('YYMMDD');
        const events = this.getFilteredEvents(day, 'day');
        // Five visits leave 3 for the link. With two or fewer the result is 0 or negative, and no
        // link is drawn.
        const count = events.length - EVENTS_IN_A_CELL;
        const isToday = day.isSame(this.now(), 'day');
        // The rows are whole weeks, so some cells belong to neighbouring months and keep the paler
        // number.
        const isInMonth = day.isSame(this.state.date, 'month');
        return (
          <View key={name} ref={this.captureReference<HTMLElement>(name)} style={this.style('day')}>
            <TouchableOpacity
              role="button"
              aria-label={day.format('dddd, LL')}
              style={this.style('dayButton')}
              onPress={() => this.onSelectDay(day)}
            >
              <View style={this.style('dayNumber', isToday && 'dayNumberToday')}>
                <Text style={this.style('dayText', isInMonth && 'dayTextInMonth', isToday && 'dayTextToday')}>
                  {day.date()}
                </Text>
              </View>
            </TouchableOpacity>
            <View style={this.style('dayEvents')}>
              {events.slice(0, EVENTS_IN_A_CELL).map((event) => this.renderEvent(event))}
              {count > 0 && (
                <TouchableOpacity
                  role="button"
                  // A phone has no room for the popup.
                  onPress={() =>
                    this.isMobileView ? this.onSelectDay(day) : this.setState({ selectedDate: day })
                  }
                >
                  <Text numberOfLines={1} style={this.style('moreItems')}>
                    {this.langTerm('more_items', { count })}
                  </Text>
                </TouchableOpacity>
              )}
            </View>
          </View>
        );
      }

      renderEventsPopup(day: Moment): ReactNode {
        // Lists all visits of the day, including those that the cell shows already. Its height is
        // limited to ten of them, and the rest are reached by scrolling.
        return (
          <Popup
            anchor={this.getReference(day.format('YYMMDD'))}
            anchorPosition={{ centerH: 'center', centerV: 'center' }}
            onLeaving={this.onCloseEventstPopup}
          >
            <View style={this.style('popup')}>
              <View style={this.style('popupHeader')}>
                <Text style={this.style('popupWeekday')}>{day.format('dddd').toUpperCase()}</Text>
                <IconButton
                  icon="fal-fa-times"
                  size={this.styleProp<number>('ICON_SIZE_XSMALL')}
                  accessibilityLabel={this.langTerm('close')}
                  eventID="closeEvent"
                  onPress={this.onCloseEventstPopup}
                />
              </View>
              <Text style={this.style('popupDay')}>{day.date()}</Text>
              <ScrollView style={this.style('popupEvents')}>
                {this.getFilteredEvents(day, 'day').map((event) => this.renderEvent(event))}
              </ScrollView>
            </View>
          </Popup>
        );
      }

      renderMonthView(): ReactNode {
        // The popup depends on selectedDate alone, so clearing that closes it.
        const { date, selectedDate } = this.state;
        return (
          <ScrollView key="month" style={this.style('scrollArea')} stickyHeaderIndices={[0]}>
            <WeekdayHeader date={date} />
            {this.getCalendar().map((week) => (
              <View key={week[0]?.valueOf()} style={this.style('line')}>
                {week.map(this.renderMonthDay)}
              </View>
            ))}
            {selectedDate && this.renderEventsPopup(selectedDate)}
          </ScrollView>
        );
      }

      renderCalendarView(): ReactNode {
        // Taking the view away during a load is what makes the time grid mount again afterwards,
        // and with it scroll to the visits just read.
        if (this.isWaiting('updateVisitEvents')) {
          return (
            <View style={this.style('waiting')}>
              <LoadingSpinner size="large" />
            </View>
          );
        }
        // Once month is ruled out, the type is narrowed to day or week, which is what
        // renderTimeGrid takes.
        const unit = UNITS[this.state.mode];
        return unit === 'month' ? this.renderMonthView() : this.renderTimeGrid(unit);
      }

      override render(): ReactNode {
        // The controls stay usable during a load. A failure is shown above the view instead of
        // replacing it, and its retry repeats the load for the present span.
        return (
          <View className={this.getRootClassName()} style={this.style('container', this.props.style)}>
            {this.renderControls()}
            <LoadFailure failure={this.state.failure} onRetry={this.updateDateRange} />
            {this.renderCalendarView()}
          </View>
        );
      }
    },
  { parent: BaseCalendar },
);
