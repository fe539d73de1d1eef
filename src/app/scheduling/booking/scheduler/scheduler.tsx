/*
 * Draws the form that books or moves a visit, and sends what was chosen. The choices live in the
 * component's state, which it shares with the BookingSteps mixin, and each opens the next field:
 * patient, visit type, provider, date, time. A press on the button runs onScheduleVisit, which has
 * the entries checked and sent by scheduleVisitAction, then resets the form and hands the visit to
 * the owner. If the time turns out to be taken, the provider's times are read again.
 */
import type { ReactNode } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { APIError, writeOnce } from '@/api';
import {
  Button,
  CalendarField,
  CheckBoxField,
  Form,
  SchedulingTimeField,
  SelectBoxField,
  TextField,
} from '@/app/kit';
import { SelectPatientField, SelectProviderField } from '@/app/people';
import { findVisit } from '@/app/visits';
import { componentFactory, type Handler, Text, View } from '@/framework';
import type { TermKey } from '@/language';
import { getVisitPatientLocation, stateList, type User, type Visit } from '@/store';
import { BookingSteps, getOverriddenState } from './booking-steps';
import { listOpenDays, listTimesIn } from './open-times';
import { schedulerStyles } from './scheduler-styles';

interface SchedulerProps {
  /** "horizontal" lays the fields side by side. */
  direction?: 'horizontal' | 'vertical';
  /** Once a patient is chosen. */
  hidePatientSelectField?: boolean;
  /**
   * Called after a successful save, when the form has been reset already. The visit is undefined
   * if the answer held none.
   */
  onUpdate?: Handler<{ visit: Visit | undefined }>;
}

/** The width that six fields in a row need. Beside the side bar there is less, and they take two rows. */
const MIN_ONE_ROW_WIDTH = 900;

/** Also reports the type that is chosen already, which asks for the patient's location again. */
const VisitTypeBox = componentFactory(
  'VisitTypeBox',
  ({ Parent }) =>
    class VisitTypeBox extends Parent {
      /**
       * The item is compared with the state before the parent handles the click. Picking type 3
       * while 3 is chosen calls onChange here; picking 4 is left to the parent alone.
       */
      override onMenuItemClick(...[event, item]: Parameters<SelectBoxField['onMenuItemClick']>): unknown {
        if (item.value === this.state.value) this.onChange(item.value, event);
        return super.onMenuItemClick(event, item);
      }
    },
  { parent: SelectBoxField },
);

/** Books a visit at one of a provider's open times, or moves one. */
export const Scheduler = componentFactory(
  'Scheduler',
  ({ Parent }) =>
    class Scheduler extends Parent<SchedulerProps, { isNarrow?: boolean }> {
      static override styleSheet = schedulerStyles;
      /**
       * The location and its checkbox stay out of the form unless the owner passes false for
       * hideVisitLocationOverrideField.
       */
      static override defaultProps = { direction: 'horizontal', hideVisitLocationOverrideField: true };

      onLayout({ nativeEvent }: LayoutChangeEvent): void {
        // A width of 899 gives three columns and 900 gives six. Until the first layout isNarrow is
        // undefined, which counts as wide.
        this.setState({ isNarrow: nativeEvent.layout.width < MIN_ONE_ROW_WIDTH });
      }

      // ---------------------------------------------------------------- booking

      async onScheduleVisit(): Promise<void> {
        try {
          // The waiting state of this name is what render reads to disable the button, so a second
          // press can't start another booking meanwhile.
          await this.waitOn('scheduleVisit', async () => {
            const visit = await this.save(() => this.runDataAction('scheduleVisit'));
            // A visit in the props means that it was moved; without one, a new visit was booked.
            const success = this.props.visit ? 'scheduled_visit_updated' : 'visit_successfully_scheduled';
            // The reset comes before the callback, so an owner that reacts to onUpdate finds the
            // form cleared for the next booking.
            this.resetForm();
            this.showToastSuccess(this.langTerm(success));
            await this.callProvidedCallback('onUpdate', { visit });
          });
        } catch (error) {
          // The failure has been shown, and the entries stay. A time that is taken is no longer offered.
          const { date } = this.state;
          // Other failures leave the offered times as they are, because they say nothing about
          // whether the time is still open.
          const isTaken =
            error instanceof APIError && error.error_codes?.includes('visit-schedule-already-taken');
          // Reads the times around the chosen date anew, which needs a date to start from.
          if (isTaken && date) await this.updateProviderSchedule(date);
        }
      }

      /**
       * Rejects or resolves for onScheduleVisit, which turns the outcome into messages. The
       * entries are taken from the state once, at the start, so edits made while the request runs
       * don't change what is sent or compared.
       */
      async scheduleVisitAction(): Promise<Visit | undefined> {
        const { selectedPatient: patient, selectedProvider: provider, date, time, practiceID } = this.state;
        const { currentVisitTypeID: visitTypeID } = this.state;
        // Checked before anything is written, so an incomplete form leaves neither a document nor
        // a request behind.
        if (!patient || !provider || !visitTypeID || !time) {
          throw new Error(this.langTerm('required_information_is_missing'));
        }
        const { visit } = this.props;
        // Worked out once, since the request and the comparison in isBooked must use the same
        // state.
        const override = this.getOverride();
        // Awaited before the request is built: if this rejects, the move ends here and nothing is
        // sent.
        if (visit) await this.assertUnchanged(visit);
        // Built outside send, so that calling send again would reuse the same health record
        // instead of adding another document. A move passes the visit's id and adds no record; a
        // new booking has no id and gets one. Without an override, the location is sent as null.
        const request = {
          visitID: visit?.id,
          practiceID,
          patient,
          provider,
          date,
          time,
          visitTypeID,
          patient_location: override ?? null,
          duration_quantity: this.getDuration(provider),
          duration_unit: 'Minutes',
          health_record: visit ? undefined : await this._addHealthRecord(patient),
        };
        // The store takes in the answer before the visit is returned, so whoever receives the
        // visit finds the store up to date.
        const send = async () => {
          const answer = await this.rarezeAPI('scheduleVisit', request);
          await this.getStore()?.multiDispatchUpdate({ data: answer?.data });
          return answer?.visit;
        };
        // A colleague's booking for the same time is another one, unless it is the same in all that was chosen.
        const isBooked = (one: Visit) =>
          one.preferred_physician_id === provider.id &&
          one.visit_type_id === visitTypeID &&
          time.isSame(one.scheduled_at) &&
          getOverriddenState(one) === override;
        // The look-up can't tell whether a request that changes none of this has come through.
        if (visit && isBooked(visit)) return send();
        // When the service refuses the request but find comes up with a matching visit, the
        // booking counts as done. With no match the refusal reaches the caller.
        return writeOnce(this.getStore(), {
          subject: `appointment of ${patient.id}`,
          send,
          // Searches this patient's scheduled visits. For a move the id must match as well, or
          // another appointment with the same choices would pass for the moved one.
          find: () =>
            findVisit(
              this,
              { patient_id: patient.id, status: 'scheduled' },
              (one) => isBooked(one) && (!visit || one.id === visit.id),
            ),
          // The time may be refused because this very patient has it already.
          isShared: true,
        });
      }

      /** Makes the document that will hold what the visit is about. */
      _addHealthRecord(patient: User) {
        // The vault is the patient's, but the token that opens it is the signed-in user's.
        const user = this.getStore(({ state, selectors }) => selectors.getCurrentUser(state));
        return this.vozezaAPI('addDocument', {
          vaultID: patient.vault_vault_id ?? '',
          vaultAccessToken: user?.vault_access_token,
          document: { reason: '' },
        });
      }

      getOverride(): string | undefined {
        // A chosen state counts only while overriding is allowed: NH left in the state gives
        // undefined once it isn't. An unanswered choice gives undefined too, so callers have one
        // value to test for.
        const { allowVisitPatientLocationOverride, selectedLocationOverride } = this.state;
        return (allowVisitPatientLocationOverride && selectedLocationOverride) || undefined;
      }

      // ---------------------------------------------------------------- drawing

      renderNotFound(title: TermKey, advice: TermKey, ways: readonly TermKey[]): ReactNode {
        // Each way is drawn as a bullet and is also the key of its line, so a list must not name
        // the same term twice.
        return (
          <View style={this.style('notFound')}>
            <Text style={this.style('notFoundTitle')}>{this.langTerm(title)}</Text>
            <Text style={this.style('notFoundText')}>{this.langTerm(advice)}</Text>
            {ways.map((way) => (
              <Text key={way} style={this.style('notFoundText')}>
                {this.langTerm(way, '• {term}')}
              </Text>
            ))}
          </View>
        );
      }

      renderPatientField(): ReactNode {
        const { visit, hidePatientSelectField } = this.props;
        const { selectedPatient } = this.state;
        // A visit that is moved keeps its patient, so there is nothing to choose. When booking,
        // the field may go once a patient is set.
        if (visit || (hidePatientSelectField && selectedPatient)) return null;
        // The constant type keeps these as exact term keys; as plain strings they wouldn't fit
        // renderNotFound.
        const ways = ['date_of_birth', 'email_address', 'first_last_name'] as const;
        // Typing in the search runs resetForm, the step that a finished booking also ends with,
        // because the later choices belong to the previous patient.
        return (
          <SelectPatientField
            ref={this.captureReference('patient')}
            field="patient"
            testID="scheduleAppointmentPatient"
            caption={this.langTerm('patient', '{^^term}')}
            validate="required"
            pageSize={10}
            value={selectedPatient}
            emptyMessage={() => this.renderNotFound('no_patient_found', 'you_may_also_enter', ways)}
            onTextChange={this.resetForm}
            onSelectUser={({ user }) => void this.onSelectedPatient(user)}
          />
        );
      }

      listOverrideOptions(override: string) {
        // The translated word comes in as an argument, so the memoized list is tied to it and
        // follows a change of language.
        return stateList.map(({ name, state }) => ({ value: state, caption: `${name} (${override})` }));
      }

      renderLocationField(): ReactNode {
        const { allowVisitPatientLocationOverride, overrideChecked } = this.state;
        const { visit } = this.props;
        const caption = this.langTerm('patient_location', '{^^term}');
        // The list of states needs both flags. In the other cases the location is shown as text
        // that can't be edited.
        if (allowVisitPatientLocationOverride && overrideChecked) {
          return (
            <SelectBoxField
              ref={this.captureReference('location')}
              field="location"
              caption={caption}
              description={this.getOverride() ? undefined : this.langTerm('select_a_state')}
              validate="required"
              options={this.memoize(this.listOverrideOptions, this.langTerm('override'))}
              value={this.getOverride()}
              onChange={this.onPatientLocationChange}
            />
          );
        }
        // An overridden state isn't presented as the patient's known location. That case, and a
        // visit without a location, show the term for no location in brackets.
        const known = getOverriddenState(visit) ? undefined : getVisitPatientLocation(visit).caption;
        return (
          <TextField
            testID="scheduleAppointmentLocationNoOverride"
            caption={caption}
            value={known ?? `(${this.langTerm('no_location_set')})`}
            viewOnly
            noOptional
          />
        );
      }

      renderProviderField(): ReactNode {
        const { selectedPatient, selectedProvider, currentVisitTypeID } = this.state;
        const { allowVisitPatientLocationOverride, selectedLocationOverride } = this.state;
        // Compared with undefined on purpose: another empty value counts as an answer, and
        // getOverride then turns it into no filter by state.
        const isUnanswered = allowVisitPatientLocationOverride && selectedLocationOverride === undefined;
        // The search is narrowed by visit type and state, so the field stays disabled until these
        // are settled. A provider picked earlier might not be able to take the visit.
        return (
          <SelectProviderField
            ref={this.captureReference('provider')}
            field="provider"
            testID="scheduleAppointmentProvider"
            caption={this.langTerm('provider')}
            validate="required"
            visitTypeID={currentVisitTypeID}
            filters={{ availability: 'schedulable', state: this.getOverride() }}
            hidePopupOnBlur
            value={selectedProvider}
            disabled={!selectedPatient || !currentVisitTypeID || isUnanswered}
            emptyMessage={() =>
              this.renderNotFound('no_provider_found', 'please_search_by', ['first_last_name'])
            }
            onTextChange={this.onProviderTextChange}
            onSelectUser={this.onSelectedProvider}
          />
        );
      }

      override render(): ReactNode {
        const { direction, hideVisitLocationOverrideField: hidesLocation } = this.props;
        const { selectedPatient, selectedProvider, visitTypes, currentVisitTypeID } = this.state;
        const { appointmentTimes, startDate, date, time } = this.state;
        // Waiting for the booking both disables the button and shows its progress, while waiting
        // for the schedule just disables it.
        const isBooking = this.isWaiting('scheduleVisit');
        // With the location hidden, a new booking has five fields and the button, which fill one
        // row of six or two rows of three. The vertical direction ignores this and uses one
        // column.
        const inRow = this.state.isNarrow ? 3 : 6;
        // The calendar marks the open days of the month at startDate, and the time field lists the
        // open times of the chosen date. Both are filtered from the same appointmentTimes, and
        // turning the calendar's page has updateProviderSchedule fetch more. The filtered lists
        // are memoized, so a redraw with the same times doesn't build them again.
        return (
          <View
            className={this.getRootClassName()}
            style={this.style('container', direction)}
            onLayout={this.onLayout}
          >
            <Form guarded ref={this.setFormReference} columns={direction === 'horizontal' ? inRow : 1}>
              {this.renderPatientField()}
              <VisitTypeBox
                ref={this.captureReference('visitType')}
                field="visitType"
                testID="scheduleAppointmentVisitType"
                caption={this.langTerm('visit_type')}
                validate="required"
                options={visitTypes}
                displayField="name"
                valueField="id"
                value={currentVisitTypeID}
                disabled={!selectedPatient}
                lowerDisabledCaption
                onChange={this.onVisitTypeChange}
              />
              {!hidesLocation && this.state.allowVisitPatientLocationOverride && (
                <CheckBoxField
                  field="override"
                  testID="scheduleAppointmentOverrideLocationCheckbox"
                  caption={this.langTerm('override')}
                  solid
                  value={this.state.overrideChecked}
                  onChange={this.handleSidebarLocationOverrideCheck}
                />
              )}
              {!hidesLocation && this.renderLocationField()}
              {this.renderProviderField()}
              <CalendarField
                ref={this.captureReference('date')}
                field="date"
                testID="scheduleAppointmentDate"
                caption={this.langTerm('date', '{^term}')}
                validate="required"
                value={date}
                startDate={startDate}
                highlightedDates={this.memoize(listOpenDays, appointmentTimes, startDate)}
                selectedDates={[date]}
                allowPastDate={false}
                forceDateSelection
                waiting={this.isWaiting('getSchedule')}
                disabled={!selectedProvider}
                lowerDisabledCaption
                onRangeChange={this.updateProviderSchedule}
                onSelectDate={this.onSelectDate}
              />
              <SchedulingTimeField
                ref={this.captureReference('time')}
                field="time"
                testID="scheduleAppointmentTime"
                caption={this.langTerm('time', '{^term}')}
                validate="required"
                value={time}
                timeSlots={this.memoize(listTimesIn, appointmentTimes, date, 'day')}
                displayFormat={false}
                disabled={!selectedProvider || !date}
                lowerDisabledCaption
                onSelectTime={this.onSelectTime}
              />
              <Button
                caption={this.langTerm('schedule_visit')}
                eventID="scheduleVisit"
                testID="scheduleAppointment"
                actionable
                // While a lookup runs, the times of the provider in the field may not be known yet.
                disabled={isBooking || this.isWaiting('getSchedule')}
                waiting={isBooking}
                style={this.style('button')}
                internalContainerStyle={this.style('buttonInside')}
                {...{ formFieldWrapperStyle: this.style('buttonCell') }}
                onPress={this.onScheduleVisit}
              />
            </Form>
          </View>
        );
      }
    },
  { mixins: [BookingSteps] },
);
