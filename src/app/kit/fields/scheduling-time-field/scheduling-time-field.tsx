/*
 * Lets the user pick one of the offered times from a popup and shows the choice on the face of a
 * date field. Pressing the face opens the list, inline on mobile and in a menu elsewhere. A pick
 * travels from the time slots to `onSelectTime`, which stores it, closes the popup and tells the
 * owner.
 */
import type { Moment } from 'moment';
import type { ReactNode } from 'react';
import { componentFactory, type Handler, ScrollView } from '@/framework';
import { type TimeSlot, TimeSlots } from '../../time-slots/time-slots';
import { DateField } from '../date-field/date-field';
import { PopupField } from '../popup-field/popup-field';

export interface SchedulingTimeFieldProps {
  timeSlots?: readonly TimeSlot[];
  /** By default the field's own value. */
  selectedTimeSlots?: readonly TimeSlot[];
  /** Null when the field is cleared. */
  onSelectTime?: Handler<[time: Moment | null]>;
  /** Of the face; by default the language's time. */
  format?: string;
  displayFormat?: boolean;
}

/**
 * Serves both the scroll view and the menu around it, so that they stop at the same height;
 * without growth a short list stays short.
 */
const LIST_STYLE = { flexGrow: 0, maxHeight: 264 };

/** One of the times that its owner offers. */
export const SchedulingTimeField = componentFactory(
  'SchedulingTimeField',
  ({ Parent }) =>
    class SchedulingTimeField extends Parent<SchedulingTimeFieldProps, { value: TimeSlot | null }> {
      /**
       * `onSelectTime` of the owner is called last, after the value is set and the popup told to
       * close.
       */
      onSelectTime(time: Moment): void {
        this.value(time, { userInitiated: true });
        this.togglePopup(false);
        this.callProvidedCallback('onSelectTime', [time]);
      }

      /**
       * Here the owner hears of the null before the parent handles the clearing, the reverse of
       * the order for a pick.
       */
      override onClearIconPress(event?: unknown): void {
        this.callProvidedCallback('onSelectTime', [null]);
        super.onClearIconPress(event);
      }

      renderTimeSlots(): ReactNode {
        const { value } = this.state;
        // The field's own value stands in just when the prop is undefined; an empty list from the
        // owner means that nothing is marked, even if the field has a value.
        const { timeSlots, selectedTimeSlots = value ? [value] : [] } = this.props;
        return (
          <ScrollView style={LIST_STYLE}>
            <TimeSlots {...{ timeSlots, selectedTimeSlots }} onSelectTime={this.onSelectTime} />
          </ScrollView>
        );
      }

      renderPopup(): ReactNode {
        if (this.isMobileView) return this.renderInlinePopup(this.renderTimeSlots());
        return this.renderMenu(
          { anchorPosition: { centerH: 'center', bottom: 'top' }, containerStyle: LIST_STYLE },
          this.renderTimeSlots(),
        );
      }

      /**
       * The face takes its time from this field's state. An empty `format` falls back to the
       * language's time just as a missing one does.
       */
      override render(): ReactNode {
        return super.render(
          <>
            {this.renderPressableFace(
              <DateField
                {...this.getFixedFaceProps()}
                format={this.props.format || this.getLocaleTimeFormat()}
                displayFormat={this.props.displayFormat}
                value={this.state.value}
              />,
            )}
            {this.state.popupVisible && this.renderPopup()}
          </>,
        );
      }
    },
  { parent: PopupField },
);
export type SchedulingTimeField = InstanceType<typeof SchedulingTimeField>;
