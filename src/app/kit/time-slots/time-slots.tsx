/*
 * Draws a button for each offered time and reports the one that is pressed. A slot becomes a
 * moment, and the moment a caption, which also decides whether the button counts as selected. No
 * selection is kept here: it changes when the owner passes new `selectedTimeSlots`.
 */
import moment, { type Moment } from 'moment-timezone';
import type { ReactNode } from 'react';
import { componentFactory, type Handler, type StyleInput, View } from '@/framework';
import { Button } from '../button/button';
import { timeSlotsStyles } from './time-slots-styles';

/** A moment, which keeps its time zone, or an ISO text. */
export type TimeSlot = Moment | string;

export interface TimeSlotsProps {
  timeSlots?: readonly TimeSlot[];
  selectedTimeSlots?: readonly TimeSlot[];
  /** Of a button's caption; by default the language's time, and the zone. */
  format?: string;
  /** Not told of a time that is selected already. */
  onSelectTime?: Handler<[time: Moment]>;
  containerStyle?: StyleInput;
  buttonStyle?: StyleInput;
}

/** A button for each time that is on offer. */
export const TimeSlots = componentFactory(
  'TimeSlots',
  ({ Parent }) =>
    class TimeSlots extends Parent<TimeSlotsProps> {
      static override styleSheet = timeSlotsStyles;

      /**
       * The promise lasts until the callback is done, and `onPress` hands it on to the button.
       */
      async onTimeButtonPress(time: Moment, selected: boolean): Promise<void> {
        if (!selected) await this.callProvidedCallback('onSelectTime', [time]);
      }

      /**
       * `render` gives this method to `map` by itself, so it relies on `this` being bound to the
       * component.
       */
      renderTimeSlotButton(slot: TimeSlot, index: number): ReactNode {
        const {
          format = `${this.getLocaleTimeFormat()} z`,
          selectedTimeSlots = [],
          buttonStyle,
        } = this.props;
        // Makes a copy of a moment, so the owner's object isn't the one that `onSelectTime`
        // receives.
        const time = moment(slot);
        const caption = time.format(format);
        // Times are equal when they read the same: with the format 'HH:mm', 09:00:10 and 09:00:50
        // both give '09:00' and match. The selected times therefore need the same format as the
        // caption.
        const selected = selectedTimeSlots.some((other) => moment(other).format(format) === caption);
        return (
          <Button
            key={`slot-${index}`}
            eventID="timeSlot"
            testID={`timeSlot${caption}`}
            caption={caption}
            aria-pressed={selected}
            theme={selected ? 'default' : 'white'}
            style={this.style('button', buttonStyle)}
            internalContainerStyle={this.style(selected && 'selectedContainer')}
            captionStyle={this.style(selected && 'selectedCaption')}
            onPress={() => this.onTimeButtonPress(time, selected)}
          />
        );
      }

      override render(): ReactNode {
        const { containerStyle, testID, timeSlots = [] } = this.props;
        return (
          <View style={this.style('container', containerStyle)} testID={testID}>
            {timeSlots.map(this.renderTimeSlotButton)}
          </View>
        );
      }
    },
);
