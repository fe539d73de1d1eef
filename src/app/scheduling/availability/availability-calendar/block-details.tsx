/*
 * Draws the popup form for one calendar block and turns what was entered into a time span and a
 * set of flags. The fields start from the block's record, or from what the conflicting blocks
 * leave free. Saving reads the form, complains in a toast if something is missing, and otherwise
 * passes the result to the `onSave` prop. Nothing is written to a service here: saving, deleting
 * and closing are all handed to the owner through props.
 */
import type { ReactNode } from 'react';
import { Button, CheckBoxField, Form, Icon, IconButton, TextField } from '@/app/kit';
import { type Closer, componentFactory, type Handler, Text, View } from '@/framework';
import type { TermKey } from '@/language';
import {
  type Block,
  type BlockFlags,
  getBlockDisplayTime,
  getConflictTypesAggregate,
  readTimeRange,
  type Span,
} from '../blocks';
import { availabilityCalendarStyles } from './availability-calendar-styles';

interface BlockDetailsProps {
  block: Block;
  /**
   * Blocks that compete with this one. As soon as there is one, both purpose boxes are preset and
   * locked.
   */
  conflicts: readonly Block[];
  providerName?: string | null;
  /**
   * When false, the box for scheduled visits isn't drawn and the saved flags leave `schedulable`
   * undefined.
   */
  isSchedulingEnabled: boolean;
  /** An outside system decides when appointments can be booked. */
  athenaIntegration: boolean;
  onSave: Handler<[block: Block, span: Span, flags: BlockFlags]>;
  onDelete: Handler<[block: Block]>;
  onClose: Handler;
}

/**
 * The keys must match the field names given to `renderText` and `renderBox`, since the form's
 * values are read by them.
 */
interface DetailsForm {
  time: string;
  putOnCall?: boolean;
  allowScheduledVisits?: boolean;
  repeatWeekly?: boolean;
}

/** What the popup of a block holds: its time, what it is for, and whether it repeats. */
export const BlockDetails = componentFactory(
  'BlockDetails',
  ({ Parent }) =>
    class BlockDetails extends Parent<BlockDetailsProps> {
      static override styleSheet = availabilityCalendarStyles;

      /**
       * Closes the toast shown last, so that complaints don't pile up or outlive the popup.
       */
      declare _closeComplaint?: Closer;

      override componentUnmounting() {
        this._closeComplaint?.();
        super.componentUnmounting();
      }

      /** Shows a toast that goes with the popup. */
      complain(term: TermKey): false {
        this._closeComplaint?.();
        this._closeComplaint = this.showToastError(this.langTerm(term));
        // The false lets `_saveDetails` complain and answer in one statement.
        return false;
      }

      onSave(): Promise<unknown> {
        return this.save(this._saveDetails);
      }

      /**
       * The boxes are checked before the time, so with both wrong only the complaint about the
       * boxes shows. `onSave` is called only once both checks pass.
       */
      _saveDetails(form: DetailsForm): unknown {
        const { block, isSchedulingEnabled } = this.props;
        const span = readTimeRange(form.time, block);
        if (!form.putOnCall && !form.allowScheduledVisits)
          return this.complain('put_me_on_call_or_allow_scheduled_visits_required');
        if (!span) return this.complain('incorrect_time_range_please_use_xxxx_am__xxxx_pm_format');
        // An undefined `schedulable` differs from false: it says that the person was never asked.
        // With only the on-call box ticked, `schedulable` is false while scheduling is enabled and
        // undefined while it is not.
        const flags = {
          available: Boolean(form.putOnCall),
          schedulable: isSchedulingEnabled ? Boolean(form.allowScheduledVisits) : undefined,
          repeat: Boolean(form.repeatWeekly),
        };
        return this.callProvidedCallback('onSave', [block, span, flags]);
      }

      onDelete(): void {
        this.callProvidedCallback('onDelete', [this.props.block]);
      }

      /**
       * Only the time can be edited. The provider and the date are shown for information, in
       * disabled fields.
       */
      renderText(field: 'provider' | 'date' | 'time', icon: string, value?: string | null): ReactNode {
        return (
          <View style={this.style('detailsLine')}>
            <Icon icon={icon} style={this.style('detailsIcon')} />
            <TextField
              field={field}
              caption={this.langTerm(field, '{^term}')}
              testID={`${field}Field`}
              value={value}
              disabled={field !== 'time'}
              validate={field === 'time' ? 'required,timeRange' : 'required'}
              wrapperStyle={this.style('detailsField')}
            />
          </View>
        );
      }

      /**
       * `value` may be undefined, as in the empty record of a newly drawn block, and then shows as
       * an unticked box.
       */
      renderBox(
        field: string,
        caption: TermKey,
        testID: string,
        value: unknown,
        disabled: boolean,
      ): ReactNode {
        return (
          <CheckBoxField
            {...{ field, testID, disabled }}
            caption={this.langTerm(caption)}
            value={Boolean(value)}
            captionInteractable
          />
        );
      }

      override render(): ReactNode {
        const { block, conflicts, providerName, isSchedulingEnabled, athenaIntegration, onClose } =
          this.props;
        const { record } = block;
        const taken = getConflictTypesAggregate(conflicts);
        // Beside another block, this one can only take the half that is still free.
        const isForced = conflicts.length > 0;
        // If the neighbours are on call but take no scheduled visits, this block gets `available`
        // false and `schedulable` true. If they take both, both boxes are empty and locked, and
        // saving ends in a complaint.
        const { available, schedulable } = isForced
          ? { available: !taken.available, schedulable: !taken.schedulable }
          : record;
        // A block that already repeats has its weekly box ticked and locked, so repeating can be
        // turned on here but not off. The delete button needs a record with an id, which a block
        // that was never saved lacks.
        return (
          <View style={this.style('details')} role="dialog" aria-label={this.langTerm('availability')}>
            <View style={this.style('detailsHeader')}>
              <Text style={this.style('detailsTitle')}>{this.langTerm('availability')}</Text>
              <IconButton
                icon="fal-fa-times"
                size={this.styleProp<number>('ICON_SIZE_XSMALL')}
                accessibilityLabel={this.langTerm('close')}
                eventID="closeEvent"
                testID="closeEventWindow"
                onPress={onClose}
              />
            </View>
            <Form guarded ref={this.setFormReference} verticalFieldSpacing={6}>
              {this.renderText('provider', 'fal-fa-user-md', providerName)}
              {this.renderText('date', 'fal-fa-calendar-day', block.start.format('L'))}
              {this.renderText('time', 'fal-fa-clock', getBlockDisplayTime(block))}
              {this.renderBox('putOnCall', 'put_on_call', 'onCallCheckbox', available, isForced)}
              {isSchedulingEnabled &&
                this.renderBox(
                  'allowScheduledVisits',
                  'allow_scheduled_visits',
                  'allowSchedulingCheckbox',
                  schedulable,
                  isForced || athenaIntegration,
                )}
              {this.renderBox(
                'repeatWeekly',
                'repeat_weekly',
                'repeatWeeklyCheckbox',
                record.repeat,
                !!record.repeat,
              )}
            </Form>
            <View style={this.style('detailsButtons')}>
              {record.id != null && (
                <Button
                  theme="white"
                  caption={this.langTerm('delete')}
                  eventID="delete"
                  testID="eventWindowDelete"
                  onPress={this.onDelete}
                />
              )}
              <Button
                caption={this.langTerm('save')}
                eventID="save"
                testID="eventWindowSave"
                actionable
                onPress={this.onSave}
              />
            </View>
          </View>
        );
      }
    },
);
