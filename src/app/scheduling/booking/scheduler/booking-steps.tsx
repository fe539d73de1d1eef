import moment, { type Moment } from 'moment-timezone';
import type { Field } from '@/app/kit';
import type { SelectProviderField } from '@/app/people';
import { type Handler, mixinFactory, type ResolveContext, type Values } from '@/framework';
import { isFocusOutside } from '@/platform';
import {
  getNameWithPrefix,
  getVisitPatientLocation,
  type ID,
  isVisitActiveOrPending,
  isVisitSubmitted,
  type User,
  type Visit,
  type VisitType,
} from '@/store';
import { newestOnly } from '@/utils';
import { ProviderActions } from '../../provider-actions/provider-actions';
import { LocationOverrideModal } from '../location-override-modal/location-override-modal';
import { getLookupSpan, replaceMonth } from './open-times';

interface Choices {
  selectedPatient?: User;
  selectedProvider?: User;
  date?: Moment;
  time?: Moment;
}

export interface BookingStepsProps {
  /** The visit to move; without it a new one is booked. */
  visit?: Visit;
  /** By default the visit's. */
  patient?: User;
  /** A change of the location keeps provider, date and time. */
  editing?: boolean;
  hideVisitLocationOverrideField?: boolean;
  hideVisitLocationOverrideModal?: boolean;
  /** The time was chosen or emptied; `_values` are the choices before that. */
  onChange?: Handler<{ values: Choices; _values: Choices }>;
}

interface BookingStepsState extends Choices {
  practiceID?: ID | null;
  visitTypes: readonly VisitType[];
  currentVisitTypeID?: ID;
  allowVisitPatientLocationOverride: boolean;
  overrideChecked: boolean;
  /** A state's code, false for "no override", nothing while the question is open. */
  selectedLocationOverride?: string | false;
  /** The first day of the month that the calendar shows. */
  startDate?: Moment;
  appointmentTimes: readonly string[];
}

const schedulerFields = ['patient', 'visitType', 'location', 'provider', 'date', 'time'] as const;
/** Milliseconds until the next field is enabled, and the list of the one before it has closed. */
const FOCUS_DELAY = 60;

/** The state that a provider has set for the visit, if one has. */
export function getOverriddenState(visit: Visit | undefined): string | undefined {
  const { state, locationOrigin } = getVisitPatientLocation(visit);
  return locationOrigin === 'provider_override' ? state : undefined;
}

const isSameTime = (one: Partial<Visit> | undefined, other: Partial<Visit> | undefined) =>
  one?.preferred_physician_id === other?.preferred_physician_id &&
  (one?.scheduled_at && other?.scheduled_at
    ? moment(one.scheduled_at).isSame(other.scheduled_at)
    : !one?.scheduled_at && !other?.scheduled_at);

const pickChoices = (state: Choices): Choices => {
  const { selectedPatient, selectedProvider, date, time } = state;
  return { selectedPatient, selectedProvider, date, time };
};

/** The month to look for times in: that of the appointment, or the present one if it is past. */
const getMonthOf = (time: Moment | undefined) => (time?.isAfter() ? time : moment());

/** The choices of a booking, in their order: each one empties those after it and leads on to the next. */
export const BookingSteps = mixinFactory(
  'BookingSteps',
  ({ Parent }) =>
    class BookingSteps extends Parent<BookingStepsProps, BookingStepsState> {
      /** Marks the newest lookup of open times: only its answer counts. */
      readonly _beginLookup = newestOnly();

      override resolveState(context: ResolveContext<BookingStepsProps>): Values {
        return this.own(
          super.resolveState(context),
          {
            practiceID: context.selectors.getCurrentPracticeID(context.state),
          },
          context.initial && this._getFirstChoices(context),
        );
      }

      _getFirstChoices({
        state,
        selectors,
        props,
      }: ResolveContext<BookingStepsProps>): BookingStepsState & { visit?: Visit } {
        const { visit, patient, hideVisitLocationOverrideModal } = props;
        const visitType = selectors.getVisitType(state, visit?.visit_type_id);
        const visitTypes = selectors.getCurrentPracticeVisitTypes(state);
        const time = visit?.scheduled_at ? moment(visit.scheduled_at) : undefined;
        const overridden = getOverriddenState(visit);
        return {
          visit,
          selectedPatient: patient ?? selectors.getVisitPatient(state, visit),
          visitTypes: !visitType || visitTypes.includes(visitType) ? visitTypes : [...visitTypes, visitType],
          currentVisitTypeID: visitType?.id,
          allowVisitPatientLocationOverride: Boolean(visitType?.allow_visit_patient_location_override),
          overrideChecked: Boolean(overridden),
          selectedLocationOverride:
            overridden ?? (hideVisitLocationOverrideModal || visit ? false : undefined),
          selectedProvider: selectors.getVisitProvider(state, visit),
          appointmentTimes: [],
          date: time,
          time,
        };
      }

      override componentMounting() {
        super.componentMounting();
        const { selectedPatient, selectedProvider, currentVisitTypeID, date } = this.state;
        if (selectedPatient) void this._loadVisitTypes(selectedPatient);
        // The type of a booked visit may have been deleted. Another one must be chosen first.
        if (selectedProvider && currentVisitTypeID) void this.updateProviderSchedule(getMonthOf(date));
      }

      // ---------------------------------------------------------------- a visit that a colleague moves

      /** Follows a colleague who moves the visit, unless another time has been chosen in this form. */
      onPropUpdated_visit(visit: Visit | undefined, previous: Visit | undefined) {
        if (!visit || visit.id !== previous?.id) return;
        const tell = () => this.showToast({ type: 'info', message: this.describeChange(visit, previous) });
        const { time, selectedProvider, currentVisitTypeID } = this.state;
        const { visit_type_id: typeID } = visit;
        if (typeID && typeID !== previous.visit_type_id && typeID !== currentVisitTypeID) {
          this._takeVisitType(typeID);
          return void tell();
        }
        const chosen = { scheduled_at: time?.toISOString(), preferred_physician_id: selectedProvider?.id };
        const isMovedByThisForm = isSameTime(visit, chosen);
        if (isSameTime(visit, previous) || isMovedByThisForm) return;
        if (isSameTime(previous, chosen)) this._takeTime(visit);
        else tell();
      }

      _takeTime(visit: Visit): void {
        const time = visit.scheduled_at ? moment(visit.scheduled_at) : undefined;
        this._change({ selectedProvider: this._findProvider(visit), date: time, time });
        void this.updateProviderSchedule(getMonthOf(time));
      }

      _findProvider({ preferred_physician_id: id }: Visit): User | undefined {
        return this.getStore(({ state, selectors }) => selectors.getUser(state, id));
      }

      describeChange(visit: Visit, before: Visit): string {
        if (visit.visit_type_id === before.visit_type_id)
          return this.langTerm('visit_was_moved', {
            time: moment(visit.scheduled_at).format('lll'),
            name: getNameWithPrefix(this._findProvider(visit)) || this.langTerm('provider'),
          });
        const type = this.getStore(({ state, selectors }) =>
          selectors.getVisitType(state, visit.visit_type_id),
        );
        return this.langTerm('visit_type_was_changed', { type: type?.name });
      }

      /** Asks the service whether the visit is still as it was shown, since a live update may be late. */
      async assertUnchanged(visit: Visit): Promise<void> {
        const answer = await this.rarezeAPI('getVisit', { visitID: visit.id });
        const now = answer?.visit;
        // This visit isn't put into the store: that would close the form, and its notice would replace this one.
        if (isVisitSubmitted(now) || isVisitActiveOrPending(now))
          throw new Error(this.langTerm('visit_has_begun'));
        if (!now || (isSameTime(now, visit) && now.visit_type_id === visit.visit_type_id)) return;
        await this.getStore()?.multiDispatchUpdate({ data: answer.data });
        throw new Error(this.describeChange(now, visit));
      }

      /** Leads on to a field. After a slow lookup the person may be typing elsewhere, and keeps the focus there. */
      moveFocusTo(name: (typeof schedulerFields)[number]): void {
        const move = () => {
          if (isFocusOutside(this)) return;
          for (const other of schedulerFields) if (other !== name) this.getReference<Field>(other)?.blur();
          this.getReference<Field>(name)?.focus();
        };
        this.delay(move, FOCUS_DELAY, 'focus');
      }

      _change(changes: Partial<BookingStepsState>): void {
        const _values = pickChoices(this.state);
        this.setState(changes);
        const values = pickChoices(this.state);
        if (values.time?.valueOf() !== _values.time?.valueOf())
          this.callProvidedCallback('onChange', { values, _values });
      }

      /** Takes the changes, and empties provider, date and time. */
      _restartAtProvider(changes: Partial<BookingStepsState> = {}): void {
        this._beginLookup();
        this._change({
          selectedProvider: undefined,
          date: undefined,
          time: undefined,
          appointmentTimes: [],
          ...changes,
        });
      }

      // ---------------------------------------------------------------- patient and visit type

      resetVisitType(changes: Partial<BookingStepsState> = {}): void {
        this._restartAtProvider({
          currentVisitTypeID: undefined,
          allowVisitPatientLocationOverride: false,
          selectedLocationOverride: undefined,
          ...changes,
        });
      }

      resetForm(): void {
        this.resetVisitType({ selectedPatient: undefined, visitTypes: [] });
      }

      async onSelectedPatient(selectedPatient: User): Promise<void> {
        this.resetVisitType({ selectedPatient, visitTypes: [] });
        if (await this._loadVisitTypes(selectedPatient)) this.moveFocusTo('visitType');
      }

      /** Answers whether the form has got the patient's visit types. */
      async _loadVisitTypes(patient: User): Promise<boolean> {
        const found = await this.runDataAction('getVisitTypes', patient).catch(() => undefined);
        const { selectedPatient, visitTypes, currentVisitTypeID } = this.state;
        if (!found || selectedPatient?.id !== patient.id) return false;
        // A visit that is being moved keeps its type, also when that isn't offered any more.
        const kept = visitTypes.filter(
          ({ id }) => id === currentVisitTypeID && !found.some((type) => type.id === id),
        );
        this.setState({ visitTypes: [...found, ...kept] });
        return true;
      }

      async getVisitTypesAction(patient: User): Promise<VisitType[]> {
        const answer = await this.rarezeAPI('getVisitTypes', { userID: patient.id });
        if (answer) await this.getStore()?.multiDispatchUpdate({ data: answer.data });
        return answer?.data.visit_types ?? [];
      }

      doesVisitTypeAllowPatientLocationOverride(visitTypeID: ID): boolean {
        const name = 'allow_visit_patient_location_override';
        return Boolean(
          this.getStore(({ state, selectors }) =>
            selectors.getVisitTypePreference(state, name, false, undefined, visitTypeID),
          ),
        );
      }

      onVisitTypeChange(id: unknown): void {
        const currentVisitTypeID = this.state.visitTypes.find((type) => type.id === id)?.id;
        if (!currentVisitTypeID) return;
        const isAllowed = this.doesVisitTypeAllowPatientLocationOverride(currentVisitTypeID);
        if (id === this.state.currentVisitTypeID && !isAllowed) return;
        this._takeVisitType(currentVisitTypeID);
        if (isAllowed && !this.props.hideVisitLocationOverrideModal) this.renderLocationOverridePopup();
        else this.moveFocusTo(this.state.overrideChecked ? 'location' : 'provider');
      }

      _takeVisitType(currentVisitTypeID: ID): void {
        const isAllowed = this.doesVisitTypeAllowPatientLocationOverride(currentVisitTypeID);
        const { visit, hideVisitLocationOverrideModal } = this.props;
        const overridden = isAllowed ? getOverriddenState(visit) : undefined;
        const asks = isAllowed && !hideVisitLocationOverrideModal;
        this._restartAtProvider({
          currentVisitTypeID,
          allowVisitPatientLocationOverride: isAllowed,
          overrideChecked: Boolean(overridden),
          selectedLocationOverride: overridden ?? (asks ? undefined : false),
        });
      }

      // ---------------------------------------------------------------- the patient's location

      renderLocationOverridePopup(): void {
        this.pushModal(
          <LocationOverrideModal
            setLocationOverride={this.onLocationOverride}
            onClose={this.handleCloseLocationOverrideModal}
          />,
        );
      }

      onLocationOverride(selectedLocationOverride: string | false): void {
        this._restartAtProvider({ selectedLocationOverride });
      }

      handleCloseLocationOverrideModal(): void {
        const isAnswered = this.state.selectedLocationOverride !== undefined;
        if (!isAnswered) this.resetVisitType();
        this.moveFocusTo(isAnswered ? 'provider' : 'visitType');
      }

      handleSidebarLocationOverrideCheck(isChecked: unknown): void {
        this.setState({ overrideChecked: Boolean(isChecked) });
        this.onPatientLocationChange(isChecked ? getOverriddenState(this.props.visit) : false);
      }

      onPatientLocationChange(value: unknown): void {
        const selectedLocationOverride = typeof value === 'string' || value === false ? value : undefined;
        if (this.props.editing) {
          this.setState({ selectedLocationOverride });
          return;
        }
        this._restartAtProvider({ selectedLocationOverride });
        if (selectedLocationOverride !== undefined) this.moveFocusTo('provider');
      }

      // ---------------------------------------------------------------- provider, date and time

      getDuration(provider: User): number {
        const name = 'timing_estimated_duration_minutes';
        const minutes = this.getStore(({ state, selectors }) =>
          selectors.getVisitTypePreference(state, name, 15, provider, this.state.currentVisitTypeID),
        );
        return Number(minutes) || 15;
      }

      /**
       * The open times from that instant to the end of its month: null after a failure, undefined when a newer lookup
       * has begun.
       */
      async getProviderSchedule(provider: User, base: Moment): Promise<string[] | null | undefined> {
        const request = {
          ...getLookupSpan(base, provider),
          provider,
          practiceID: this.state.practiceID!,
          duration: this.getDuration(provider),
          visitTypeID: this.state.currentVisitTypeID!,
          rescheduleVisitID: this.props.visit?.id,
        };
        const isNewest = this._beginLookup();
        const times = await this.runNamedAction('getSchedule', request).catch(() => null);
        return isNewest() ? times : undefined;
      }

      onProviderTextChange(): void {
        this._restartAtProvider();
      }

      async onSelectedProvider({ user }: { user: User }): Promise<void> {
        const startDate = moment();
        const times = await this.getProviderSchedule(user, startDate);
        if (times) {
          const appointmentTimes = replaceMonth([], startDate, times);
          this._restartAtProvider({ selectedProvider: user, startDate, appointmentTimes });
          this.moveFocusTo('date');
        } else if (times === null) {
          // The field must never name another provider than the one who would be booked.
          const field = this.getReference<SelectProviderField>('provider');
          field?.setRecord(this.state.selectedProvider, { userInitiated: false });
        }
      }

      async updateProviderSchedule(month: Moment): Promise<void> {
        const { selectedProvider } = this.state;
        const startDate = month.clone().startOf('month');
        const times = selectedProvider && (await this.getProviderSchedule(selectedProvider, startDate));
        if (times === undefined) return;
        // After a failure the month shows the times that are known of it.
        const known = this.state.appointmentTimes;
        const appointmentTimes = times ? replaceMonth(known, startDate, times) : known;
        this.setState({ startDate, appointmentTimes });
      }

      onSelectDate(day: Moment | null): void {
        this._change({ date: day ?? undefined, time: undefined });
        if (day) this.moveFocusTo('time');
      }

      onSelectTime(time: Moment | null): void {
        this._change({ time: time ?? undefined });
      }
    },
  { mixins: [ProviderActions] },
);
