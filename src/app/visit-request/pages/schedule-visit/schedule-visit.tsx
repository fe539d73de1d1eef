/*
 * Lets a patient pick a day and a time, and keeps the choice in the current visit or makes a new
 * request with it. Mounting, a change of month, another provider and a moved visit all lead to
 * getAppointmentTimes, which loads one month and derives the highlighted days from it. Choosing a
 * day clears the time, and choosing a time enables the continue button. onSaveSchedule then
 * updates, creates or simply moves on. A failed save loads the month again, since the open times
 * may have changed.
 */
import moment, { type Moment, type MomentInput } from 'moment';
import type { ReactNode } from 'react';
import {
  AdvancedText,
  Button,
  ContainerView,
  MonthlyCalendar,
  NavigationButtons,
  TimeSlots,
} from '@/app/kit';
import { ProviderActions } from '@/app/scheduling';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory, type RouteDeclaration, type RouteHookArguments } from '@/navigation';
import {
  findOutsideAppointmentID,
  isVisitPendingSubmission,
  isVisitUnscheduled,
  type Store,
  type User,
  type Visit,
} from '@/store';
import { changeWishedTime } from '../../request/change-visit';
import { createRequest, getEstimatedDuration, loadMembership } from '../../request/create-visit';
import { HOME, loadNamedVisit, needVisitType, stay } from '../../request/routes';
import { NextButton } from '../next-button';
import { scheduleVisitPageStyles } from './schedule-visit-styles';

interface ScheduleVisitState {
  visit: Visit | undefined;
  /** The provider of the visit, or before there is one, the provider whom the patient has chosen. */
  provider: User | undefined;
  /** The time as it stands in the request. */
  scheduledAt: string | number | null | undefined;
  /** The first day of the month that shows. */
  startDate: Moment;
  /** The open times of that month. */
  appointmentTimes: readonly Moment[];
  /** The days of that month that have any. */
  highlightedDates: readonly number[];
  /**
   * The day whose times are listed below the calendar. Null lists none.
   */
  selectedDate: Moment | null;
  /**
   * Null disables the continue button. Choosing another day clears it, and so can a reload that no
   * longer lists the time.
   */
  selectedTime: Moment | null;
}

/**
 * Lets the page mount only with a provider, which is that of the current visit or else the one
 * chosen in the session. If the store has neither, the membership is loaded and the store is
 * searched again. Without a result the patient is sent to choose a provider.
 */
async function needProvider({ app, store, selectors }: RouteHookArguments) {
  const providerID = store.getState().data.session.currentlySelectedProviderID;
  // Reads the store anew at each call, since loading the membership may have changed it between
  // the two calls.
  const find = () =>
    selectors.getCurrentVisitProvider(store.getState()) ?? selectors.getUser(store.getState(), providerID);
  // A failed load is only logged, because the second search decides what happens next.
  if (!find() && app && providerID) await loadMembership(app, store, providerID).catch(console.warn);
  return find() ? true : ({ flow: 'requestVisit', page: 'SelectProviderPage' } as const);
}

/**
 * The requestVisit and confirmVisit flows keep this willMount hook, while scheduleVisit and
 * editVisit replace it with their own.
 */
const route: RouteDeclaration = {
  area: 'requestForm',
  pageType: 'visit-details',
  title: { term: 'schedule_visit' },
  willMount: needVisitType,
  next: { page: 'GeneralAllergiesQuestionPage' },
};

pageFactory(
  scheduleVisitPageStyles,
  'ScheduleVisitPage',
  ({ Parent }) =>
    class ScheduleVisitPage extends Parent<object, ScheduleVisitState> {
      /**
       * The container around the calendar scrolls instead of the scene, which keeps the buttons
       * below it in view.
       */
      static override defaultProps = { disableSceneScrolling: true };

      /** The provider whose times show. */
      declare _timesOf?: User['id'];

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const { session } = state.data;
        const visit = selectors.getCurrentVisit(state);
        // The session goes first, because a new time for a booked visit is kept only there until
        // it is submitted.
        const scheduledAt = session.visit.scheduledAt ?? visit?.scheduled_at;
        // A time on an earlier day can't be chosen any more, so the calendar begins with the present month.
        const time = scheduledAt && !moment().isAfter(scheduledAt, 'day') ? moment(scheduledAt) : null;
        // On 10 March at noon, a visit of 10 March 08:00 is still selected, since the comparison
        // goes by day. A visit of 9 March gives null, and the calendar begins at 1 March. The null
        // has to become undefined for that: moment(undefined) is now, while moment(null) is an
        // invalid date.
        return this.own(
          super.resolveState(context),
          {
            ...this.getState({
              startDate: moment(time ?? undefined).startOf('month'),
              appointmentTimes: [],
              highlightedDates: [],
            }),
            visit,
            provider: selectors.getUser(
              state,
              visit ? visit.preferred_physician_id : session.currentlySelectedProviderID,
            ),
            scheduledAt,
          },
          // Only at first: later these are the patient's own choice.
          context.initial && { selectedDate: time, selectedTime: time },
        );
      }

      override componentMounting() {
        super.componentMounting();
        void this.getAppointmentTimes(this.getState('startDate'));
      }

      override getPageHeaderProps() {
        return super.getPageHeaderProps({
          pageTitle: this.langTerm('schedule_visit'),
          pageDescription: this.langTerm('select_an_available_date'),
          pageDescriptionStyle: { textAlign: 'left' },
        });
      }

      /**
       * Going back is offered in the row of buttons at the bottom, where render decides whether it
       * shows.
       */
      override renderGoBackButton(): ReactNode {
        return null;
      }

      /** Shows the date's month, and loads its open times. */
      async getAppointmentTimes(date?: Moment): Promise<void> {
        const store = this.getStore();
        const { visit, provider } = this.getState();
        // Each call makes a new object, even for the same month. The check after the request
        // compares objects and not dates, so only the latest call can fill in its times. Without a
        // date this is the present month.
        const startDate = moment(date).startOf('month');
        // Empties the lists before the request, so that no time of the former month is offered
        // under the new one.
        this.setState({ startDate, appointmentTimes: [], highlightedDates: [] });
        const visitType = store?.selectors.getCurrentVisitType(store.getState());
        if (!store || !provider || !visitType) return;
        // Set before the request, so that a change of provider is noticed even while the times are
        // still loading.
        this._timesOf = provider.id;
        // The values of the visit go before those of the visit type. The span covers the whole
        // month, for example 30 days from 1 April. A failure becomes undefined, which leaves the
        // month empty.
        const texts = await this.runDataAction('getSchedule', {
          practiceID: visit?.practice_id ?? visitType.practice_id ?? '',
          provider,
          visitTypeID: visit?.visit_type_id ?? visitType.id,
          duration: getEstimatedDuration(store, provider),
          fromDate: startDate,
          dateSpan: startDate.daysInMonth(),
          rescheduleVisitID: visit?.id,
        }).catch(() => undefined);
        // The patient may have stepped on to another month meanwhile.
        if (!texts || startDate !== this.getState('startDate')) return;
        // Moment reads a text into local time, which can move a time near midnight into the
        // neighbouring month. Such times are left out, as the days are highlighted by their number
        // alone.
        const times = texts.map((text) => moment(text)).filter((time) => time.isSame(startDate, 'month'));
        // A selection in another month is left alone, since this list says nothing about it.
        const selected = this.getState('selectedTime');
        if (selected?.isSame(startDate, 'month') && !times.some((time) => time.isSame(selected))) {
          // A booked visit takes its own time, which can be kept. Any other time that isn't listed is no longer open.
          const isBooked = !isVisitPendingSubmission(visit) && selected.isSame(visit?.scheduled_at);
          if (isBooked) times.push(selected);
          else this.setState({ selectedTime: null });
        }
        // The time of a booked visit was added at the end: 09:00, 11:00 and then 10:00 become
        // 09:00, 10:00, 11:00.
        times.sort((one, other) => one.valueOf() - other.valueOf());
        // Several times on one day highlight it once, so times on the 3rd, the 3rd and the 7th
        // give 3 and 7.
        this.setState({
          appointmentTimes: times,
          highlightedDates: [...new Set(times.map((time) => time.date()))],
        });
      }

      /** The practice may give the visit to another provider meanwhile, who has other times. */
      onStateUpdated_provider(provider: User | undefined) {
        // Other changes to the same provider keep the list. Before the first request _timesOf is
        // undefined, and nothing is loaded here.
        if (provider && this._timesOf && provider.id !== this._timesOf)
          void this.getAppointmentTimes(this.getState('startDate'));
      }

      /** Selects the new time when the practice moves the visit, unless the patient has chosen another. */
      onStateUpdated_scheduledAt(scheduledAt: MomentInput, before: MomentInput): void {
        // If the visit moves from 10:00 to 14:00, a selection of 10:00 moves along, while one of
        // 11:00 stays as it is.
        if (!scheduledAt || !before || !this.getState('selectedTime')?.isSame(before)) return;
        const time = moment(scheduledAt);
        this.setState({ selectedDate: time, selectedTime: time });
        void this.getAppointmentTimes(time);
      }

      onSelectDate(day: Moment, isHighlighted: boolean, isSelected: boolean): void {
        // A day without open times can't be chosen. Pressing the selected day again does nothing,
        // since it would otherwise clear the chosen time.
        if (isHighlighted && !isSelected) this.setState({ selectedDate: day, selectedTime: null });
      }

      onSelectTime(selectedTime: Moment): void {
        this.setState({ selectedTime });
      }

      override onBack(): unknown {
        // A visit that already has its appointment leads back to the upcoming visits. Any other
        // case goes one page back.
        const isBooked = this.isCurrentFlow('editVisit') && !isVisitUnscheduled(this.getState('visit'));
        if (!isBooked) return this._leave();
        // Home is the target when switchToNuv returns nothing truthy.
        return (
          this.switchToNuv('patient/upcoming_visits', undefined, 'UpcomingVisitPage') || this.navigateTo(HOME)
        );
      }

      _leave(): unknown {
        // Without an earlier page to return to, the patient goes home.
        return this.canNavigateBack() ? this.navigateBack() : this.navigateTo(HOME);
      }

      async onSaveSchedule(): Promise<unknown> {
        const store = this.getStore();
        const { visit, selectedTime, scheduledAt } = this.getState();
        if (!store || !selectedTime) return undefined;
        // The time of a booked visit is unchanged, so there is nothing to save. The confirmation
        // goes on to its next page, and other flows leave the page.
        if (visit && !isVisitPendingSubmission(visit) && selectedTime.isSame(scheduledAt)) {
          return this.isCurrentFlow('confirmVisit') ? this.navigateNext() : this._leave();
        }
        try {
          // The text has the offset, since a clock time comes twice in the night when the clocks go back.
          const time = selectedTime.format('YYYY-MM-DDTHH:mm:ssZ');
          // Both run as transitions, so the continue button waits meanwhile. With a visit only its
          // time changes, and without one the request is made together with the time.
          if (visit) await this.runTransitionAction('updateVisitSchedule', store, visit, time);
          else await this.runTransitionAction('initializeVisit', store, time);
        } catch {
          // The action has shown the failure. Most often the time has just been taken.
          return this.getAppointmentTimes(this.getState('startDate'));
        }
        // Reached only when the action has succeeded, because the catch block returns.
        return this.navigateNext();
      }

      /** A booked visit keeps its time until the review submits the new one. */
      async updateVisitScheduleAction(store: Store, visit: Visit, time: string): Promise<void> {
        if (isVisitUnscheduled(visit))
          await changeWishedTime(this, store, visit, this.getState('provider'), time);
        // Comes last, so that a failed change leaves the former time in the session. From here
        // resolveState takes this time before that of the visit.
        await this.enterSession({ visit: { scheduledAt: time } });
      }

      async initializeVisitAction(store: Store, time: string): Promise<void> {
        const provider = this.getState('provider');
        // The error makes the transition fail, so onSaveSchedule loads the times again and stays
        // on the page.
        if (!provider) throw new Error(this.langTerm('no_providers_are_currently_available'));
        const estimatedDuration = getEstimatedDuration(store, provider);
        const athenaAppointmentID = findOutsideAppointmentID(provider, time);
        await createRequest(this, store, {
          provider,
          appointment: { time, estimatedDuration, athenaAppointmentID },
        });
      }

      _renderTimes(): ReactNode {
        const { appointmentTimes, selectedDate, selectedTime } = this.state;
        // Nothing is the same day as null for moment, so without a chosen day the list is empty
        // and nothing is drawn.
        const times = appointmentTimes.filter((time) => time.isSame(selectedDate, 'day'));
        if (times.length === 0) return null;
        return (
          <>
            {!this.isMobileView && (
              <AdvancedText style={this.style('note')}>
                {this.langTerm('select_an_available_time')}
              </AdvancedText>
            )}
            <TimeSlots
              timeSlots={times}
              selectedTimeSlots={selectedTime ? [selectedTime] : []}
              containerStyle={this.style('timeSlots')}
              buttonStyle={this.style('timeSlot')}
              onSelectTime={this.onSelectTime}
            />
          </>
        );
      }

      override render(): ReactNode {
        const { startDate, highlightedDates, selectedDate, selectedTime } = this.state;
        // On mobile the button shows only in the editVisit flow.
        const hasBack = !this.isMobileView || this.isCurrentFlow('editVisit');
        return super.render(
          <>
            <ContainerView
              enableScrolling
              style={this.style('scroll')}
              contentContainerStyle={this.style('column')}
            >
              <MonthlyCalendar
                startDate={startDate}
                highlightedDates={highlightedDates}
                selectedDates={selectedDate ? [selectedDate] : []}
                allowPastDate={false}
                showYearControls
                waiting={this.isWaiting('data')}
                onSelectDate={this.onSelectDate}
                onRangeChange={this.getAppointmentTimes}
              />
              {this._renderTimes()}
            </ContainerView>
            <NavigationButtons style={this.style('buttons')}>
              {hasBack && (
                <Button
                  theme="white"
                  caption={this.langTerm('back')}
                  eventID="visitDetailsBack"
                  testID="visitDetailsBack"
                  onPress={this.onBack}
                />
              )}
              <NextButton
                caption={this.langTerm('continue')}
                eventID="selectScheduleDate"
                disabled={!selectedTime}
                waiting={this.isWaiting('transition')}
                onPress={this.onSaveSchedule}
              />
            </NavigationButtons>
          </>,
        );
      }
    },
  () => ({
    scheduleVisit: {
      ...route,
      firstInFlow: true,
      willMount: needProvider,
      next: { page: 'VisitDetailsPage' },
    },
    requestVisit: route,
    confirmVisit: { ...route, title: { term: 'confirm_visit' } },
    editVisit: {
      ...route,
      title: { term: 'update_scheduled_visit' },
      // Loads the visit that the route names. The result of stay is used only when that gives
      // nothing truthy.
      willMount: async (args) => (await loadNamedVisit(args)) || stay(args),
    },
  }),
  { mixins: [ProviderActions] },
);
