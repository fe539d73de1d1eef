/*
 * Switches between the booking form with its list and the calendar, and handles visits selected in
 * the calendar. The chosen view lives in the panel's state, while the selected visit comes from
 * the store. Steps that would discard entries first ask mayLeave or mayLeaveSideBar, and a refusal
 * stops them. Only after the side bar has closed is the visit reset.
 */
import type { ReactNode } from 'react';
import { BaseCalendar, ButtonBar, type CalendarMode, PanelBase } from '@/app/kit';
import { VideoChatActions } from '@/app/visits';
import { componentFactory, type ResolveContext, type Values, View } from '@/framework';
import { type ID, selectVisit, type Visit } from '@/store';
import { Scheduler } from '../../booking/scheduler/scheduler';
import { EventCalendar } from '../../event-calendar/event-calendar';
import { ScheduleListPanel } from '../schedule-list-panel/schedule-list-panel';
import { scheduleVisitPanelStyles } from './schedule-visit-panel-styles';

/**
 * The order matters: the buttons are built from this array, and onSwitchButton finds the view by
 * the pressed button's index, so index 1 is the calendar.
 */
const VIEWS = [
  { viewID: 'listView', icon: 'fal-fa-list', term: 'list_view' },
  { viewID: 'calView', icon: 'fal-fa-calendar-alt', term: 'calendar_view' },
] as const;

interface ScheduleVisitPanelState {
  selectedVisitID?: ID | null;
  selectedViewID: (typeof VIEWS)[number]['viewID'];
}

/** The scheduling tab of the provider's home: the booking form above the list of visits, or their calendar. */
export const ScheduleVisitPanel = componentFactory(
  'ScheduleVisitPanel',
  ({ Parent }) =>
    class ScheduleVisitPanel extends Parent<object, ScheduleVisitPanelState> {
      static override styleSheet = scheduleVisitPanelStyles;

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({ selectedViewID: 'listView' }),
          selectedVisitID: context.selectors.getCurrentVisitID(context.state),
        });
      }

      /**
       * Takes the view as an argument instead of reading the state because render memoizes the
       * result by it.
       */
      getButtonBarButtons(selectedViewID: string) {
        return VIEWS.map(({ viewID, icon, term }) => ({
          icon,
          group: 'calview',
          toggled: viewID === selectedViewID,
          testID: viewID,
          tooltip: this.langTerm(term),
        }));
      }

      /** Answers false when the person stays with what they are writing. */
      async onSwitchButton({ buttonIndex }: { buttonIndex: number }): Promise<false | undefined> {
        const selectedViewID = VIEWS[buttonIndex]?.viewID;
        // An unknown index or the view already shown ends here without a question, and gives
        // undefined because false means that the person stays.
        if (!selectedViewID || selectedViewID === this.state.selectedViewID) return undefined;
        // The calendar takes the place of the booking form.
        if (!(await this.mayLeave())) return false;
        // The view changes before the side bar is asked about. Someone who stays with an entry
        // there still gets the new view, but keeps the side bar and its visit.
        this.setState({ selectedViewID });
        if (await this.closeSideBar()) void this.resetVisit();
        return undefined;
      }

      /** Answers false when the person stays with what they are writing in the side bar. */
      async closeSideBar(): Promise<boolean> {
        // Callers use the answer to decide whether to reset the visit, since a side bar that stays
        // open still needs it.
        if (!(await this.mayLeaveSideBar())) return false;
        this.toggleSideBar(false, false);
        return true;
      }

      async onSelectVisit(visit: Visit): Promise<void> {
        if (!(await this.mayLeaveSideBar())) return;
        // Taken before resetVisit, after which the state may no longer tell whether this visit was
        // the selected one. A second press on a visit thus doesn't select it again.
        const wasSelected = visit.id === this.state.selectedVisitID;
        await this.resetVisit();
        // The list may have pinned the side bar, and only a call that pins it moves a pinned one.
        this.toggleSideBar(wasSelected ? undefined : true, true, {
          visitID: visit.id,
          patientID: visit.patient_id,
        });
        // The imported selectVisit works on the panel as its this, hence the call. It isn't
        // awaited, so the handler ends while the visit may still be loading.
        if (!wasSelected) void this.attempt('selectVisit', () => selectVisit.call(this, visit));
      }

      onCalendarModeChange(mode: CalendarMode): void {
        // Going to the day mode keeps the side bar, and a change to another mode closes it if the
        // person agrees. The visit isn't reset here.
        if (mode !== BaseCalendar.MODE.DAY) void this.closeSideBar();
      }

      async onSchedulerChange(): Promise<void> {
        if (await this.closeSideBar()) void this.resetVisit();
      }

      override shouldShowWaitingSpinner(): boolean {
        // The spinner is held back in the calendar view, whatever the parent class would answer.
        return this.state.selectedViewID === 'listView' && super.shouldShowWaitingSpinner();
      }

      override render(): ReactNode {
        const { selectedViewID } = this.state;
        const isList = selectedViewID === 'listView';
        return super.render(
          <>
            <View style={this.style('header')}>
              {isList && <Scheduler onChange={this.onSchedulerChange} />}
              <ButtonBar
                buttons={this.memoize(this.getButtonBarButtons, selectedViewID)}
                showIcons
                showCaptions={false}
                style={this.style('views')}
                onButtonPress={this.onSwitchButton}
              />
            </View>
            {isList ? (
              <ScheduleListPanel />
            ) : (
              <EventCalendar
                style={this.style('calendar')}
                onSelectEvent={this.onSelectVisit}
                onModeChange={this.onCalendarModeChange}
                onRangeChange={this.closeSideBar}
              />
            )}
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [VideoChatActions] },
);
