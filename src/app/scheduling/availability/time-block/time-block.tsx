/*
 * Draws one availability block at its place in the week's grid and reports presses on it with the
 * pointer's position. The render method decides whether the block shows as one part or is split at
 * midnight, and renderBlock turns each part's minutes into pixels and columns. Presses on the body
 * and on the resize handle both go through _report.
 */
import type { Moment } from 'moment';
import type { MouseEvent, ReactNode } from 'react';
import { componentFactory, type Handler, Text, View } from '@/framework';
import { columns, minuteOfDay } from '../../week/week';
import { type Block, formatBlockEnd, getBlockDisplayTime, SLOT_MINUTES } from '../blocks';
import { minutesToPixels, type Point, ROW_PITCH } from '../gestures';
import { timeBlockStyles } from './time-block-styles';

export interface BlockPress extends Point {
  block: Block;
}

interface TimeBlockProps {
  block: Block;
  /** Begins the week that shows; what lies outside that week isn't drawn. */
  sunday: Moment;
  /** Gets the view that the block's details open beside. */
  anchorRef?(view: HTMLElement | null): void;
  onSelect?: Handler<BlockPress>;
  /**
   * Comes only from blocks whose record has an id, because a block that is still being drawn has
   * no handle.
   */
  onStartDrag?: Handler<BlockPress>;
}

/** A block in its day's column: on call on the left, appointments on the right. Past midnight it has two parts. */
export const TimeBlock = componentFactory(
  'TimeBlock',
  ({ Parent }) =>
    class TimeBlock extends Parent<TimeBlockProps> {
      static override styleSheet = timeBlockStyles;

      _report(name: 'onSelect' | 'onStartDrag', event: MouseEvent): void {
        // The handle lies inside the block, so without this a press on it would also reach the
        // block's onSelect. It runs before the button check, which keeps presses of other buttons
        // from the grid too.
        event.stopPropagation();
        if (event.button !== 0) return;
        event.preventDefault();
        const { clientX, clientY } = event;
        this.callProvidedCallback(name, { block: this.props.block, clientX, clientY });
      }

      onSelect(event: MouseEvent): void {
        this._report('onSelect', event);
      }

      onStartDrag(event: MouseEvent): void {
        this._report('onStartDrag', event);
      }

      /**
       * Draws the part of the block from one minute to another of the given day. The day is
       * compared with block.start by identity, so the first part must be given that very object;
       * any other moment adds the note that the block continues.
       */
      renderBlock(day: Moment, from: number, to: number, isAnchor: boolean): ReactNode {
        const { block, testID, anchorRef } = this.props;
        const { id, available, schedulable } = block.record;
        // True when exactly one flag is set; a missing flag counts as false. Such a block takes
        // half the column, and a block with both or neither takes all of it.
        const isHalf = !available !== !schedulable;
        const isCramped = isHalf && block.end.diff(block.start, 'minutes') <= SLOT_MINUTES;
        // With neither flag this is the base name again, so the block keeps the base color.
        const look = `blockContainer${available ? 'Available' : ''}${schedulable ? 'Schedulable' : ''}`;
        return (
          <View
            key={day.day()}
            ref={isAnchor ? anchorRef : undefined}
            role="group"
            aria-label={`${day.format('dddd')}, ${getBlockDisplayTime(block)}`}
            testID={testID}
            onMouseDown={this.onSelect}
            style={this.style('blockContainer', look, {
              top: minutesToPixels(from),
              height: Math.max(ROW_PITCH, minutesToPixels(to - from)),
              left: columns(day.day() + (isHalf && schedulable ? 0.5 : 0)),
              width: columns(isHalf ? 0.5 : 1),
            })}
          >
            <View style={this.style('texts')}>
              <Text numberOfLines={to - from > SLOT_MINUTES ? undefined : 1} style={this.style('blockText')}>
                {isCramped ? `${block.start.format('LT')} - ...` : getBlockDisplayTime(block)}
              </Text>
              {day !== block.start && (
                <Text style={this.style('blockText')}>{this.langTerm('scheduled_block_continued')}</Text>
              )}
            </View>
            {id != null && (
              <View testID="dragHandle" style={this.style('dragHandle')} onMouseDown={this.onStartDrag} />
            )}
          </View>
        );
      }

      override render(): ReactNode {
        const { block, sunday } = this.props;
        const { start, end } = block;
        const last = formatBlockEnd(end);
        // An end at midnight reads as minute 0 and has to count as 1440. For 22:00 to midnight,
        // last still falls on the starting day, so one part from 1320 to 1440 is drawn.
        const to = minuteOfDay(end) || 1440;
        if (last.isSame(start, 'day')) return this.renderBlock(start, minuteOfDay(start), to, true);
        // Exactly one part carries the anchor. A block from Saturday 22:00 to Sunday 01:00 ends 7
        // days after this week's Sunday, so only its first part is drawn and takes it; in the
        // following week only the second part is.
        const endsInWeek = last.diff(sunday, 'days') < 7;
        return (
          <>
            {!start.isBefore(sunday) && this.renderBlock(start, minuteOfDay(start), 1440, !endsInWeek)}
            {endsInWeek && this.renderBlock(last, 0, to, true)}
          </>
        );
      }
    },
);
