import type { MomentInput } from 'moment';
import { extend, get } from '@/utils';
import { type ID, mainRoute, path } from '../engines';
import {
  mergeResponseData,
  type RecordTables,
  translateGetVisitResponse,
  translateScheduledVisitsResponse,
} from '../normalise';
import { toServiceDay, toServiceTime } from './dates';
import {
  addVisitTypes,
  addVisitTypesIfPossible,
  type EnrichmentProps,
  gatherTables,
  loadVisitTypeEnrichment,
} from './visit-enrichment';

interface ScheduleVisitProps {
  /** Moves this visit's appointment; without it a new one is booked. */
  visitID?: ID | null;
  practiceID?: ID | null;
  provider: { id: ID };
  patient: { id: ID };
  patient_location?: unknown;
  date: MomentInput;
  time: MomentInput;
  /** "Minutes" */
  duration_unit: string;
  duration_quantity: number;
  visitTypeID: ID;
  /** Where the vault keeps the visit's health document; needed for a new appointment. */
  health_record?: { document_id: ID } | null;
}

export const scheduleVisit = mainRoute({
  require: ['provider', 'patient', 'date', 'time', 'duration_unit', 'duration_quantity', 'visitTypeID'],
  request(props: ScheduleVisitProps, route) {
    const { visitID } = props;
    if (!visitID) route.require('practiceID', 'health_record.document_id');
    return {
      method: visitID ? 'PUT' : 'POST',
      url: visitID ? path`/scheduling/appointments/${visitID}` : path`/scheduling/make_appointment.json`,
      data: {
        practice_id: props.practiceID,
        patient_id: props.patient.id,
        patient_location: props.patient_location,
        provider_id: props.provider.id,
        time: toServiceTime(props.time),
        date: toServiceDay(props.date),
        health_record: { data: props.health_record ?? undefined },
        duration_unit: props.duration_unit,
        duration_quantity: props.duration_quantity,
        visit_type_id: props.visitTypeID,
      },
    };
  },
  mutator: (body) => gatherTables(translateGetVisitResponse(get(body, 'visit'))),
  beforeSuccess: (answer, route) => addVisitTypesIfPossible(answer, route),
});

interface NewTimeProps {
  visitID: ID;
  time: MomentInput;
  /** In minutes. */
  estimatedDuration: number;
}

const describeTime = ({ visitID, time, estimatedDuration }: NewTimeProps) => ({
  id: visitID,
  time: toServiceTime(time),
  date: toServiceDay(time),
  estimated_duration_in_minutes: estimatedDuration,
});

/** Changes the wished time of a visit that is still to be scheduled. */
export const updateVisitScheduledAt = mainRoute({
  require: ['visitID', 'time', 'estimatedDuration'],
  request: (props: NewTimeProps) => ({
    method: 'POST',
    url: path`/visits/${props.visitID}/update_unscheduled_visit_scheduled_at`,
    data: describeTime(props),
  }),
});

export const updateVisitScheduledDate = mainRoute({
  require: ['visitID', 'time', 'estimatedDuration'],
  request: (props: NewTimeProps & { athenaAppointmentID?: ID | null }) => ({
    method: 'POST',
    url: path`/visits/${props.visitID}/update_scheduled_visit_date`,
    data: { ...describeTime(props), external_appointment_id: props.athenaAppointmentID },
  }),
});

export const confirmScheduleVisit = mainRoute({
  require: ['visitID'],
  request: ({ visitID }: { visitID: ID }) => ({
    method: 'POST',
    url: path`/visits/${visitID}/confirm_scheduled_visit`,
  }),
});

/** The coming visits of the signed-in user and the dependants. */
export const getScheduledVisitsForPatients = mainRoute({
  request: (_props: Pick<EnrichmentProps, 'practiceID'>) => ({ url: path`/scheduling/visits_for_patient` }),
  mutator: (body) => gatherTables(translateScheduledVisitsResponse(body)),
  beforeSuccess: (answer, route) => addVisitTypes(answer, route),
});

interface GetScheduledVisitsProps {
  practiceID?: ID | null;
  /** How many visits to pass over; -1 reads all of the range. */
  page?: number | null;
  /** Members of the query as they are, such as `physician_id`, `status`, `beginning` and `through`. */
  filters?: object | null;
  /** Only these attributes are wanted. */
  fields?: readonly string[] | null;
}

/** Its tables are members of the answer itself. */
export const getScheduledVisits = mainRoute({
  request: ({ page, filters, fields }: GetScheduledVisitsProps) => ({
    url: path`/scheduling/visits`,
    data: extend({ offset: Math.max(page ?? 0, 0), limit: (page ?? 0) < 0 ? 9999 : undefined }, filters, {
      fields: fields ? { visits: fields } : undefined,
    }),
  }),
  mutator: translateScheduledVisitsResponse,
  async beforeSuccess({ meta, ...tables }, route): Promise<RecordTables & { meta: typeof meta }> {
    const more = route.props.fields ? undefined : await loadVisitTypeEnrichment(tables.visits, route);
    return { ...mergeResponseData(tables, more?.data), meta };
  },
});
