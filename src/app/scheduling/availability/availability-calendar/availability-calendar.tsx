/*
 * Shows one provider's week as a grid of time blocks, with controls for the week, the time zone
 * and the provider. Choosing a provider empties the grid, loads the schedule and then scrolls to
 * the earliest block. The loaded records stay in state as they came, and `getFilteredBlocks` lays
 * them out for the shown week and zones, which drawing, scrolling and the conflict checks all
 * build on. The selected block is kept apart in state and drawn in place of its listed twin.
 * Loading, dragging and saving are reached through `BaseCalendar` and the two mixins.
 */
import moment, { type Moment } from 'moment-timezone';
import type { ReactNode } from 'react';
import { getFilteredBlocks, type ScheduleBlock } from '@/api';
import { BaseCalendar, Form, Icon, Popup, SelectBoxField } from '@/app/kit';
import { SelectProviderField } from '@/app/people';
import { componentFactory, type ResolveContext, ScrollView, Text, type Values, View } from '@/framework';
import {
  getDisplayZone,
  getTZObjects,
  isOwnerUser,
  isSchedulerUser,
  type Practice,
  timezoneObjForEntity,
  type User,
} from '@/store';
import { EMPTY_GRID_START, glideTo } from '../../week/glide';
import {
  atMinute,
  columns,
  DAY_FORMAT,
  describeWeek,
  minuteOfDay,
  sameDayIn,
  startOfWeek,
} from '../../week/week';
import { LoadFailure, RangeStepper, WeekdayHeader } from '../../week/week-parts';
import {
  type Block,
  type BlockFlags,
  blockWithinSameDay,
  findBlockConflicts,
  getConflictTypesAggregate,
  getDayStart,
  getOccurrenceDate,
  listWeekBlocks,
  SLOT_MINUTES,
  type Span,
  updateBlock,
  type Zones,
} from '../blocks';
import { getClientPositionY, minutesToPixels, TIME_CELL_HEIGHT, TIME_CELL_WIDTH } from '../gestures';
import { TimeBlock } from '../time-block/time-block';
import { availabilityCalendarStyles } from './availability-calendar-styles';
import { BlockActions } from './block-actions';
import { BlockDetails } from './block-details';
import { BlockGestures } from './block-gestures';
import { GridRows, ROWS } from './grid-rows';

interface AvailabilityCalendarState {
  currentUser?: User;
  /**
   * Supplies the zone that blocks are kept in, and says whether colleagues may be looked up.
   */
  currentPractice?: Practice;
  /**
   * While this is off, the legend is gone, the clash check in `isInvalidBlockPlacement` refuses
   * nothing, and some blocks are not drawn.
   */
  isSchedulingEnabled: boolean;
  /** The name of the display zone. */
  selectedTimezone: string;
  /** The provider field has been emptied. It lists everybody, and gets a name again once it is left. */
  isProviderFieldEmpty?: boolean;
}

/**
 * Each kind is the key of a style and of a language term at once, so a new one needs both.
 */
const LEGEND = ['schedulable_and_available', 'schedulable_only', 'available_only'] as const;
/**
 * Every second row gets a caption, row 2 at 2 * SLOT_MINUTES. Row 0 has none: captions are
 * centered on their line, and that one would stick out above the grid.
 */
const HALF_HOURS = ROWS.filter((row) => row > 0 && row % 2 === 0).map((row) => row * SLOT_MINUTES);
/**
 * The wait before the grid glides. Each new request starts it over, so quick steps through the
 * weeks end in one glide.
 */
const SCROLL_DELAY = 250;

/**
 * A zone name that moment doesn't know counts as missing, so the `??` fallbacks of the callers
 * take over.
 */
const zoneOf = (entity: User | Practice | undefined) =>
  entity?.timezone && moment.tz.zone(entity.timezone) ? entity.timezone : undefined;
/**
 * A scheduler user has no week of their own to show, and so starts with no provider selected.
 */
const ownSchedule = (user: User | undefined) => (isSchedulerUser(user) ? undefined : user);

/** A provider's week, on which the times for visits are drawn, moved and deleted. A phone only shows it. */
export const AvailabilityCalendar = componentFactory(
  'AvailabilityCalendar',
  ({ Parent }) =>
    class AvailabilityCalendar extends Parent<object, AvailabilityCalendarState> {
      static override styleSheet = availabilityCalendarStyles;

      /**
       * `declare` keeps this a mere type: no field is created that could overwrite a value while
       * the instance is being built.
       */
      declare _stopGlide?: () => void;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors, initial } = context;
        const currentUser = selectors.getCurrentUser(state);
        // User, practice and preference are read from the store on every run. The provider and the
        // zone are set on the first run alone, as a later one would undo what was picked in the
        // filters.
        return this.own(
          super.resolveState(context),
          {
            currentUser,
            currentPractice: selectors.getCurrentPractice(state),
            isSchedulingEnabled: Boolean(selectors.getPracticePreferenceValue(state, 'scheduling_enabled')),
          },
          initial && {
            selectedProvider: ownSchedule(currentUser),
            selectedTimezone: zoneOf(currentUser) ?? getDisplayZone() ?? moment.tz.guess(),
          },
        );
      }

      override componentMounting() {
        super.componentMounting();
        void this._loadAndScroll();
      }

      override componentUnmounting() {
        // A pending delay or a running glide would otherwise go on for a grid that is no longer
        // there.
        this.stopScrolling();
        super.componentUnmounting();
      }

      onStateUpdated_date(_date: Moment, _previous: unknown, initial: boolean) {
        // The first scroll belongs to `componentMounting`, which has to wait for the blocks to
        // load.
        if (initial) return;
        // The popup belongs to a block of the week that is being left.
        this.onClosePopup();
        this.doNiceScroll();
      }

      // ---------------------------------------------------------------- the week

      getZones(): Zones {
        // Three zones are kept apart: the one the grid is drawn in, the provider's, and the one
        // that blocks are stored by. With Denver selected, a provider without a zone and a
        // practice in New York, they are Denver, Denver and New York.
        const { selectedTimezone: display, selectedProvider, currentPractice } = this.state;
        const provider = zoneOf(selectedProvider) ?? display;
        return { display, provider, block: zoneOf(currentPractice) ?? provider };
      }

      getSunday(): Moment {
        // The week is cut in the display zone, so that its days are the columns that are drawn.
        return startOfWeek(sameDayIn(this.state.date, this.state.selectedTimezone));
      }

      /**
       * The blocks of the week, also those that are hidden while appointments are turned off: they keep their slots.
       */
      getFilteredBlocks(): Block[] {
        const { display, provider, block } = this.getZones();
        // As a text, the day is equal for two Moments of the same date, which makes it fit for a
        // cache key.
        const day = this.state.date.format(DAY_FORMAT);
        // `_listBlocks` reads the date and the zones from state by itself. They are passed along
        // so that a change of any of them leads to a new list, and whatever else the list comes to
        // depend on in state belongs here, too.
        return this.memoizeWithCacheID(
          'week',
          this._listBlocks,
          this.state.scheduledBlocks,
          day,
          display,
          provider,
          block,
        );
      }

      _listBlocks(records: readonly ScheduleBlock[], ..._keys: string[]): Block[] {
        return listWeekBlocks(records, this.getSunday(), this.getZones(), this.now());
      }

      /**
       * Without a provider there is nobody whose schedule could be changed.
       */
      canEdit(): boolean {
        return Boolean(this.state.selectedProvider) && !this.isMobileView;
      }

      /**
       * Returns the message to show, or undefined when the block may stay where it is.
       */
      isInvalidBlockPlacement(block: Block): string | undefined {
        const zones = this.getZones();
        // The day is that of the block zone, not of the grid. With Los Angeles shown and a
        // practice in New York, a block from 20:00 to 22:00 runs from 23:00 to 01:00 there and is
        // refused, though it looks like one day. The message therefore names the time at which the
        // day starts on the grid.
        if (!blockWithinSameDay(block, zones.block)) {
          return this.langTerm('error_scheduling_block_spanning_multiple_days', {
            fullName: this.state.selectedProvider?.full_name ?? this.langTerm('provider', '{^term}'),
            dayStart: getDayStart(block.start, zones).format('LT'),
            timezone: timezoneObjForEntity({ timezone: zones.display })?.label ?? zones.display,
          });
        }
        // The kinds of all overlapping blocks are taken together. If just one kind is taken, the
        // other is still free for this block, so it is refused when both are.
        const taken = getConflictTypesAggregate(findBlockConflicts(block, this.getFilteredBlocks()));
        return this.state.isSchedulingEnabled && taken.available && taken.schedulable
          ? this.langTerm('error_already_have_schedulability_or_availability_at_time')
          : undefined;
      }

      // ---------------------------------------------------------------- scrolling to the first block

      async _loadAndScroll(): Promise<void> {
        // When the load reports no success, the grid stays where it is.
        if (await this.loadProviderSchedule()) this.doNiceScroll();
      }

      doNiceScroll(): void {
        // Ends a glide that is under way, so that two never pull at the same area.
        this.stopScrolling();
        this.delay(this.scrollToBlock, SCROLL_DELAY, 'scroll');
      }

      scrollToBlock(): void {
        const area = this.getReference<HTMLElement>('scrollArea');
        const starts = this.getFilteredBlocks().map(({ start }) => minuteOfDay(start));
        // `Math.min` of nothing is Infinity, hence the fixed start for an empty week. With blocks
        // at 9:00 and 8:00, the minutes 540 and 480 give 480, and the grid glides to 8:00.
        const first = starts.length > 0 ? Math.min(...starts) : EMPTY_GRID_START;
        // Checked now and not when the delay began: a block that was selected in the meantime must
        // not slide away from under the pointer or its popup.
        if (area && !this.state.selectedBlock) this._stopGlide = glideTo(area, minutesToPixels(first));
      }

      stopScrolling(): void {
        this.clearDelay('scroll');
        // The function stays set once a glide is over, so it must bear being called again.
        this._stopGlide?.();
      }

      // ---------------------------------------------------------------- the controls

      /** Empties the grid until the provider's blocks have come, so that it shows no colleague's. */
      _showProvider(selectedProvider: User | undefined, isProviderFieldEmpty = false): void {
        this.onClosePopup();
        // The grid moves to the provider's zone. One without a known zone leaves the selected zone
        // alone.
        const selectedTimezone = zoneOf(selectedProvider) ?? this.state.selectedTimezone;
        this.setState({
          ...{ selectedProvider, selectedTimezone, isProviderFieldEmpty },
          scheduledBlocks: [],
          failure: undefined,
        });
        // Comes after the state change, which has put the new provider in place and cleared the
        // last failure.
        void this._loadAndScroll();
      }

      onSelectProvider({ user }: { user: User }): void {
        this._showProvider(user);
      }

      onProviderTextChange(text: string): void {
        // Typed text names nobody yet, so the selected provider goes, and with it the right to
        // edit, until a person is picked from the list.
        if (text) this._showProvider(undefined);
        else this.onClearSelectedProvider();
      }

      onClearSelectedProvider(): void {
        // The user's own week returns behind the field, while the flag keeps their name out of it
        // so that another can be typed.
        this._showProvider(ownSchedule(this.state.currentUser), true);
      }

      onProviderBlur(): void {
        // The field then names the provider whose week is on the grid.
        this.setState({ isProviderFieldEmpty: false });
      }

      onTimezoneChange(name: unknown): void {
        this.onClosePopup();
        // No new load is needed: the zone is part of the key in `getFilteredBlocks`, so the same
        // records are laid out anew.
        if (typeof name === 'string') this.setState({ selectedTimezone: name });
      }

      /** The popup still takes presses while it fades, and a double click must not save twice. */
      async onSave(block: Block, span: Span, flags: BlockFlags): Promise<void> {
        if (!this.state.showDetailsPopup) return;
        this.onClosePopup();
        // The flags and the span come from the popup, and the zones are needed to turn the span on
        // the grid back into the times of the record.
        await this.doUpdateBlock(updateBlock(block, span, this.getZones(), flags));
      }

      onDelete(block: Block): void {
        if (!this.state.showDetailsPopup) return;
        this.onClosePopup();
        // One record of a series stands for many days, so the date of the pressed occurrence is
        // handed on with it.
        this.askToDelete(block.record, getOccurrenceDate(block, this.getZones()));
      }

      // ---------------------------------------------------------------- drawing

      renderLegend(): ReactNode {
        return (
          <View style={this.style('legend')}>
            {LEGEND.map((kind) => (
              <View key={kind} style={this.style('legendEntry')}>
                <Icon icon="fas-fa-circle" style={this.style(kind)} />
                <Text style={this.style('legendText')}>{`= ${this.langTerm(kind)}`}</Text>
              </View>
            ))}
          </View>
        );
      }

      renderFilters(): ReactNode {
        // The provider can be changed by owners, and by others where the practice allows the
        // search. The time zone can't be cleared, as the whole grid is computed from it.
        const { currentUser, currentPractice, selectedProvider, selectedTimezone } = this.state;
        return (
          <Form columns={2} style={this.style('filters')}>
            <SelectBoxField
              testID="availabilityCalendarTimeZone"
              caption={this.langTerm('time_zone')}
              options={getTZObjects()}
              displayField="label"
              valueField="name"
              value={selectedTimezone}
              validate="required"
              canClear={false}
              onChange={this.onTimezoneChange}
            />
            <SelectProviderField
              testID="availabilityCalendarSelectProvider"
              source="practice"
              caption={this.langTerm('provider_filter')}
              value={this.state.isProviderFieldEmpty ? undefined : selectedProvider}
              popupPosition={{ right: 'right', bottom: 'top' }}
              hidePopupOnBlur
              hideProviderAvailability
              selectUnschedulableProviders
              noOptional
              disabled={!isOwnerUser(currentUser) && !currentPractice?.allow_availability_provider_search}
              onTextChange={this.onProviderTextChange}
              onSelectUser={this.onSelectProvider}
              onBlur={this.onProviderBlur}
            />
          </Form>
        );
      }

      renderBlocks(sunday: Moment): ReactNode {
        const { selectedBlock, isSchedulingEnabled } = this.state;
        // The anchor for the popup is captured by identity, which works because the selected
        // object itself is drawn and not its listed twin.
        const draw = (block: Block, index: number) => (
          <TimeBlock
            key={block.key}
            testID={`availabilityCalendarTimeBlock-${index}`}
            block={block}
            sunday={sunday}
            anchorRef={block === selectedBlock ? this.captureReference<HTMLElement>('anchor') : undefined}
            onSelect={this.onSelectBlock}
            onStartDrag={this.onStartDrag}
          />
        );
        // The hidden blocks are dropped here, after the list was made, so that they still count as
        // conflicts. A listed block with the key of the selected one gives way to it, which makes
        // changes in progress visible. A new block has no record id and is in no list, so it is
        // drawn last, with the index -1.
        return (
          <>
            {this.getFilteredBlocks()
              .filter(({ record }) => getFilteredBlocks([record], isSchedulingEnabled).length > 0)
              .map((block, index) => draw(block.key === selectedBlock?.key ? selectedBlock : block, index))}
            {selectedBlock && selectedBlock.record.id == null && draw(selectedBlock, -1)}
          </>
        );
      }

      renderWeek(): ReactNode {
        const zones = this.getZones();
        const sunday = this.getSunday();
        // The marker for the present and the highlighted weekday follow the display zone, where it
        // may already be tomorrow.
        const now = this.now().tz(zones.display);
        // The captions are written from a UTC clock, which has no change to summer time that could
        // skip or repeat an hour.
        const clock = moment.utc();
        // The header is child 0 and sticks while the grid scrolls. The start of the day is
        // measured on Wednesday, because on a Sunday the clocks may change and the offset would
        // not hold for the rest of the week. `day(3)` alters its Moment, hence the clone. The line
        // for the present is drawn just in the current week.
        return (
          <ScrollView
            ref={this.captureReference<HTMLElement>('scrollArea')}
            testID="availabilityCalendarWeek"
            focusable
            style={this.style('scrollArea')}
            stickyHeaderIndices={[0]}
            scrollEventThrottle={100}
            onScroll={this.onScroll}
          >
            <WeekdayHeader date={sunday} today={now} inset={TIME_CELL_WIDTH} />
            <View style={this.style('week')}>
              <View style={this.style('timeColumn')}>
                {HALF_HOURS.map((minutes) => (
                  <Text
                    key={minutes}
                    style={this.style('timeCaption', {
                      top: minutesToPixels(minutes) - TIME_CELL_HEIGHT / 2,
                    })}
                  >
                    {atMinute(clock, minutes).format('LT')}
                  </Text>
                ))}
              </View>
              <View
                ref={this.captureReference<HTMLElement>('grid')}
                aria-busy={this.isWaiting()}
                style={this.style('grid')}
                onMouseDown={this.onMouseDown}
              >
                <GridRows dayStart={minuteOfDay(getDayStart(sunday.clone().day(3), zones))} />
                {this.renderBlocks(sunday)}
                {startOfWeek(now).isSame(sunday) && (
                  <View
                    style={this.style('nowLine', { top: getClientPositionY(now), left: columns(now.day()) })}
                  />
                )}
              </View>
            </View>
          </ScrollView>
        );
      }

      renderDetailsPopup(block: Block): ReactNode {
        const { currentUser, selectedProvider, isSchedulingEnabled } = this.state;
        // The popup is held between the left and right edges of the calendar, so it can't be
        // placed before the calendar has a node to measure.
        const root = this.getHostNode()?.getBoundingClientRect();
        if (!root) return null;
        // Sunday to Tuesday, days 0 to 2, take one side of the block and the later days the other,
        // so that the popup has the wider part of the week to open into.
        const side = block.start.day() < 3 ? { right: 'left' } : { left: 'right' };
        return (
          <Popup
            anchor={this.getReference('anchor')}
            anchorPosition={{ ...side, centerV: 'center' }}
            constrainToArea={{ left: root.left, right: root.right }}
            onLeaving={this.onClosePopup}
          >
            <BlockDetails
              block={block}
              conflicts={findBlockConflicts(block, this.getFilteredBlocks())}
              providerName={selectedProvider?.full_name}
              isSchedulingEnabled={isSchedulingEnabled}
              athenaIntegration={currentUser?.integration?.external_type === 'athena'}
              onSave={this.onSave}
              onDelete={this.onDelete}
              onClose={this.onClosePopup}
            />
          </Popup>
        );
      }

      override render(): ReactNode {
        // A block can be selected without its popup, so both are asked for before the details are
        // drawn. A retry after a failed load goes through `_loadAndScroll` and so scrolls as the
        // first load does.
        const { date, isSchedulingEnabled, selectedBlock, showDetailsPopup } = this.state;
        return (
          <View className={this.getRootClassName()} style={this.style('container')}>
            <View style={this.style('controls')}>
              <RangeStepper
                caption={describeWeek(date)}
                unit="week"
                prevTestID="availabilityCalendarPrevWeek"
                nextTestID="availabilityCalendarNextWeek"
                onPrev={this.onPrev}
                onNext={this.onNext}
              />
              {isSchedulingEnabled && this.renderLegend()}
            </View>
            {this.renderFilters()}
            <LoadFailure failure={this.state.failure} onRetry={this._loadAndScroll} />
            {this.renderWeek()}
            {selectedBlock && showDetailsPopup && this.renderDetailsPopup(selectedBlock)}
          </View>
        );
      }
    },
  { parent: BaseCalendar, mixins: [BlockActions, BlockGestures] },
);
