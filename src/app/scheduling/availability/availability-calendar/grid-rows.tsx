import type { ReactNode } from 'react';
import { componentFactory, View } from '@/framework';
import { SLOT_MINUTES } from '../blocks';
import { availabilityCalendarStyles } from './availability-calendar-styles';

export const ROWS = Array.from({ length: 1440 / SLOT_MINUTES }, (_, row) => row);
const DAYS = [1, 2, 3, 4, 5, 6, 7];

interface GridRowsProps {
  /** When the block zone's day begins, in minutes of the grid's day. */
  dayStart: number;
}

/** The empty cells of the week. A component of its own, so that a drag doesn't draw them again. */
export const GridRows = componentFactory(
  'GridRows',
  ({ Parent }) =>
    class GridRows extends Parent<GridRowsProps> {
      static override styleSheet = availabilityCalendarStyles;

      override render(): ReactNode {
        const cell = this.style('cell');
        return ROWS.map((row) => (
          <View
            key={row}
            style={this.style(
              'row',
              row % 2 === 0 && 'quarterRow',
              row === ROWS.length - 1 && 'lastRow',
              row > 0 && (row + 1) * SLOT_MINUTES === this.props.dayStart && 'dayStartRow',
            )}
          >
            {DAYS.map((day) => (
              <View key={day} testID={`day${day}Block${row + 1}`} style={cell} />
            ))}
          </View>
        ));
      }
    },
);
