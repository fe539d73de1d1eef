/*
 * Shows one appointment and switches in place between a summary and a booking form. `resolveState`
 * looks up the visit with its type, patient and provider in the store, and `editing` decides which
 * of the two views is drawn. The handlers for edit, cancel-edit and update set that flag before
 * they tell the owner. Canceling the appointment takes a path of its own: a confirmation, a modal
 * for the reason, then the `endVisit` action, which changes the visit's state and calls
 * `onEndVisit`.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { Button, LoadingSpinner } from '@/app/kit';
import { changeVisitState } from '@/app/visits';
import { componentFactory, type Handler, type ResolveContext, Text, type Values, View } from '@/framework';
import type { TermKey } from '@/language';
import { getNameWithPrefix, getVisitPatientLocation, type User, type Visit, type VisitType } from '@/store';
import { Scheduler } from '../scheduler/scheduler';
import { schedulerFragmentStyles } from './scheduler-fragment-styles';

interface VisitEvent {
  visit: Visit | undefined;
}

export interface SchedulerFragmentProps {
  /** By default the current visit. */
  visit?: Visit;
  patient?: User;
  /** Begins with the form. */
  isEditing?: boolean;
  hidePatientSelectField?: boolean;
  hideVisitLocationOverrideField?: boolean;
  hideVisitLocationOverrideModal?: boolean;
  /** Of the link under the form. */
  cancelCaption?: TermKey;
  onEdit?: Handler<VisitEvent>;
  onCancelEdit?: Handler<VisitEvent>;
  onUpdateVisit?: Handler<VisitEvent>;
  onEndVisit?: Handler;
}

/**
 * The handlers here set only `editing`; the other fields are derived in `resolveState`.
 */
interface SchedulerFragmentState {
  visit?: Visit;
  visitType?: VisitType;
  patient?: User;
  provider?: User;
  editing: boolean;
}

/** One appointment: its summary, and in its place the form that moves it. */
export const SchedulerFragment = componentFactory(
  'SchedulerFragment',
  ({ Parent }) =>
    class SchedulerFragment extends Parent<SchedulerFragmentProps, SchedulerFragmentState> {
      static override styleSheet = schedulerFragmentStyles;
      /**
       * The location field stays hidden unless an owner passes false.
       */
      static override defaultProps: SchedulerFragmentProps = { hideVisitLocationOverrideField: true };

      /**
       * The store's copy of the visit wins over the given object, so updates show even if the
       * owner holds an old one; the given object serves until the store has the visit. When the
       * visit's id goes from 7 to 8, `editing` returns to what `isEditing` says, while a new copy
       * of visit 7 leaves an open form open.
       */
      override resolveState(context: ResolveContext<SchedulerFragmentProps>): Values {
        const { state, selectors, props, initial } = context;
        const given = this.findVisit(context);
        const visit = given && (selectors.getVisit(state, given) ?? given);
        return this.own(
          super.resolveState(context),
          {
            visit,
            visitType: selectors.getVisitType(state, visit?.visit_type_id),
            patient: props.patient ?? selectors.getVisitPatient(state, visit),
            provider: selectors.getVisitProvider(state, visit),
          },
          // A form that was opened for one visit must not stay for the next.
          (initial || visit?.id !== this.getState('visit')?.id) && {
            editing: Boolean(props.isEditing),
          },
        );
      }

      findVisit({ state, selectors, props }: ResolveContext<SchedulerFragmentProps>): Visit | undefined {
        return props.visit ?? selectors.getCurrentVisit(state);
      }

      /**
       * Asked once the visit has been ended: false makes the cancel path close the sidebar.
       */
      keepsSidebarOpen(): boolean {
        return false;
      }

      onEdit(): void {
        this.setState({ editing: true });
        this.callProvidedCallback('onEdit', { visit: this.state.visit });
      }

      /**
       * Drawing the summary again unmounts the Scheduler, so choices held in its state are
       * dropped.
       */
      onCancelEdit(): void {
        this.setState({ editing: false });
        this.callProvidedCallback('onCancelEdit', { visit: this.state.visit });
      }

      /**
       * Passes on the event it was given, whereas the two handlers above send the visit from this
       * component's state.
       */
      onUpdate(booking: VisitEvent): void {
        this.setState({ editing: false });
        this.callProvidedCallback('onUpdateVisit', booking);
      }

      // ---------------------------------------------------------------- canceling

      onCancel(): void {
        // The visit is caught at the press, so both dialogs stay with it even if the fragment is
        // given another one meanwhile.
        const { visit } = this.state;
        if (!visit) return;
        this.showConfirmModal({
          title: this.langTerm('cancel_appointment'),
          message: this.langTerm('you_want_cancel_appointment'),
          onConfirm: () => this.showCancelReasonModal(visit),
        });
      }

      showCancelReasonModal(visit: Visit): void {
        // Without an app no modal opens. The callback below can use `app` unguarded, since its
        // creation is skipped along with the call.
        const app = this.getApp();
        app?.pushModal('VisitCancelReasonModal', {
          visit,
          layoutMode: 'sidebar-avoiding',
          autoClose: false,
          beforeSubmit: async () => {
            // Awaited before the sidebar is touched; a rejection here would skip the closing.
            await this.runAction('endVisit', visit);
            if (!this.keepsSidebarOpen()) app.toggleSideBar(false, false);
          },
        });
      }

      /**
       * The owner is told only after the state change has succeeded, and its callback is awaited
       * as part of the action.
       */
      async endVisitAction(visit: Visit): Promise<void> {
        await changeVisitState(this, visit, 'cancel');
        await this.callProvidedCallback('onEndVisit');
      }

      // ---------------------------------------------------------------- drawing

      renderLine(caption: string, value: string | null | undefined): ReactNode {
        return (
          <View>
            <Text style={this.style('caption')}>{caption}</Text>
            <Text numberOfLines={1} style={this.style('value')}>
              {value}
            </Text>
          </View>
        );
      }

      renderSummaryActions(): ReactNode {
        return (
          <View style={this.style('actions')}>
            <Button
              caption={this.langTerm('edit')}
              eventID="editAppointment"
              testID="editAppointment"
              actionable
              onPress={this.onEdit}
            />
            <Button
              type="link"
              caption={this.langTerm('cancel_appointment')}
              eventID="cancelAppointment"
              testID="cancelAppointment"
              onPress={this.onCancel}
            />
          </View>
        );
      }

      renderSummary(): ReactNode {
        const { visit, visitType, provider } = this.state;
        if (!visit) return null;
        // A visit without a time must give undefined here, because `moment(undefined)` is the
        // present moment and would show today's date. The two lines then keep their captions and
        // have no value. In the US English locale, 10:00 on 6 May 2031 reads 05/06/2031 and 10:00
        // AM.
        const time = visit.scheduled_at ? moment(visit.scheduled_at) : undefined;
        return (
          <>
            {this.renderLine(this.langTerm('visit_type'), visitType?.name)}
            {this.renderLine(
              this.langTerm('patient_location', '{^^term}'),
              getVisitPatientLocation(visit).caption,
            )}
            {this.renderLine(this.langTerm('provider'), getNameWithPrefix(provider))}
            {this.renderLine(this.langTerm('date', '{^term}'), time?.format('L'))}
            {this.renderLine(this.langTerm('time', '{^term}'), time?.format('LT'))}
            {this.renderSummaryActions()}
          </>
        );
      }

      /**
       * `renderForm` asks this method rather than the prop, so a subclass can decide otherwise.
       */
      hidesLocationField(): boolean | undefined {
        return this.props.hideVisitLocationOverrideField;
      }

      /**
       * The key joins the ids of visit and patient, so React mounts a fresh Scheduler when either
       * changes, and choices made for one don't carry over to the next. A patient found late turns
       * "7 undefined" into "7 12" and restarts the form. A new time for the same visit leaves the
       * key alone and reaches the Scheduler as a changed prop.
       */
      renderForm(): ReactNode {
        const { visit, patient } = this.state;
        const {
          hidePatientSelectField,
          hideVisitLocationOverrideModal,
          cancelCaption = 'cancel',
        } = this.props;
        return (
          <>
            <Scheduler
              key={`${visit?.id} ${patient?.id}`}
              {...{ visit, patient, hidePatientSelectField, hideVisitLocationOverrideModal }}
              hideVisitLocationOverrideField={this.hidesLocationField()}
              direction="vertical"
              editing
              onUpdate={this.onUpdate}
            />
            <Button
              type="link"
              caption={this.langTerm(cancelCaption)}
              eventID="cancelAppointmentEdit"
              testID="cancelAppointmentEdit"
              onPress={this.onCancelEdit}
            />
          </>
        );
      }

      override render(): ReactNode {
        // The spinner replaces the whole container, so neither the summary nor the form is mounted
        // while this component waits.
        if (this.isWaiting()) return <LoadingSpinner size="large" containerStyle={this.style('waiting')} />;
        return (
          <View className={this.getRootClassName()} style={this.style('container')}>
            {this.state.editing ? this.renderForm() : this.renderSummary()}
          </View>
        );
      }
    },
);
