/*
 * Describes the requests that create, read, change and steer visits, each as a route with its
 * required props, a request builder and, where the answer is used, a mutator. The reads pass
 * through `mutateVisitResponse` and then `addVisitTypes`, while creating and patching end in
 * `addVisitTypesIfPossible`. Both list reads build their data with `describeVisits`, so a filter
 * means the same in either. The other changes each have an endpoint of their own and start no
 * follow-up read.
 */
import type { MomentInput } from 'moment';
import type { User, Visit } from '@/store';
import { extend, get, noe } from '@/utils';
import { answers, getErrorsFromResponse, type ID, mainRoute, path } from '../engines';
import { mutateVisitResponse, translateGetVisitResponse } from '../normalise';
import { toServiceDay, toServiceTime } from './dates';
import {
  addVisitTypes,
  addVisitTypesIfPossible,
  type EnrichmentProps,
  gatherTables,
} from './visit-enrichment';

/**
 * `provider` is required as an object, yet its `id` may be missing; `preferred_physician_id` is
 * then sent without a value.
 */
interface CreateVisitProps {
  provider: { id?: ID | null; integration_schedulability?: unknown };
  patient: { id: ID };
  practiceID: ID;
  /** "unsubmitted", "unscheduled" or "submitted". */
  aasmState: string;
  /** "quick_entry" for a visit that is only written down. */
  kind?: string | null;
  prefersFirstAvailable?: boolean | null;
  attachments?: readonly unknown[] | null;
  visitTypeID?: ID | null;
  insurance?: unknown;
  requestQuestions?: unknown;
  patientLocation?: unknown;
  /** Of an appointment; without it the next three have no effect. */
  time?: MomentInput;
  estimatedDuration?: number | null;
  athenaAppointmentID?: ID | null;
  healthDocument?: { document_id?: ID | null } | null;
}

export const createVisit = mainRoute({
  require: ['provider', 'patient', 'practiceID', 'aasmState'],
  request(props: CreateVisitProps) {
    const { provider, patient, time, athenaAppointmentID, healthDocument } = props;
    // Without a time this stays falsy, and spreading it below adds no member at all, so a duration
    // or appointment id given alone is not sent. The appointment id also needs a provider with
    // `integration_schedulability`; if either is falsy, `|| undefined` keeps values such as false
    // or an empty text out of the request.
    const appointment = time && {
      time: toServiceTime(time),
      date: toServiceDay(time),
      estimated_duration_in_minutes: props.estimatedDuration,
      athena_appointment_to_schedule:
        (provider.integration_schedulability && athenaAppointmentID) || undefined,
    };
    // `prefers_first_available` is sent as false when the caller says nothing. A health document
    // without a `document_id` counts as none, so no half-filled reference is sent.
    return {
      method: 'POST',
      url: path`/visits.json`,
      data: {
        kind: props.kind,
        practice_id: props.practiceID,
        preferred_physician_id: provider.id,
        prefers_first_available: props.prefersFirstAvailable ?? false,
        patient_id: patient.id,
        attachments: props.attachments,
        visit_type_id: props.visitTypeID,
        insurance: props.insurance,
        aasm_state: props.aasmState,
        request_questions: props.requestQuestions,
        patient_location: props.patientLocation,
        ...appointment,
        health_doc: healthDocument?.document_id ? { document_id: healthDocument.document_id } : undefined,
      },
    };
  },
  // The visit lies under `visit` in this body and is taken out before it is translated. The later
  // routes that use `translateGetVisitResponse` hand it the whole body instead, so the two forms
  // can't be swapped.
  mutator: (body) => gatherTables(translateGetVisitResponse(get(body, 'visit'))),
  beforeSuccess: (answer, route) => addVisitTypesIfPossible(answer, route),
});

/**
 * The inherited props are there for the follow-up read: the request itself takes only `visitID`
 * and `patch`.
 */
interface UpdateVisitProps extends EnrichmentProps {
  visitID: ID;
  /** The changed fields. */
  patch: object;
}

export const updateVisit = mainRoute({
  require: ['patch', 'visitID'],
  // The patch becomes the request's data as it is, so its members must already have the service's
  // names, such as `visit_type_id`, not the camel-case names of the props here.
  request: ({ visitID, patch }: UpdateVisitProps) => ({
    method: 'PUT',
    url: path`/visits/${visitID}`,
    API_VERSION: 3,
    data: patch,
  }),
  mayBeEmpty: true,
  mutator: answers<{ success?: boolean; visit?: Visit }>(),
  beforeSuccess: (answer, route) => addVisitTypesIfPossible(answer, route),
});

export const getVisit = mainRoute({
  require: ['visitID'],
  // Only the id goes into the request. The enrichment props stay in the route's props for
  // `addVisitTypes`.
  request: ({ visitID }: EnrichmentProps & { visitID: ID }) => ({
    url: path`/visits/${visitID}`,
    API_VERSION: 3,
  }),
  mutator: mutateVisitResponse,
  beforeSuccess: (answer, route) => addVisitTypes(answer, route),
});

interface GetVisitsProps {
  practiceID?: ID | null;
  offset?: number | null;
  limit?: number | null;
  /** Members of the request as they are, such as `status`, `patient_id`, `segment_id` or `search`. */
  filters?: object | null;
  providerID?: ID | null;
  filterByProvider?: unknown;
  /** Only these attributes are wanted. */
  fields?: readonly string[] | null;
}

/** The waiting visits, unless the filters say otherwise. */
const describeVisits = (props: GetVisitsProps) => {
  // The order of the arguments matters: the defaults come first so that filters can replace them,
  // as `{ status: 'ended' }` does with 'waiting'. The named props come last and stand apart from
  // the filters, under the service's names: `providerID` goes out as `provider`, not
  // `provider_id`.
  const { offset, limit, filters, providerID, fields, filterByProvider } = props;
  return extend({ offset, limit, status: 'waiting' }, filters, {
    provider: providerID,
    fields: fields ? { visit: fields } : undefined,
    filter_by_provider: filterByProvider,
  });
};

export const getVisits = mainRoute({
  // Takes the same props as `searchVisits` and builds the same data, so a change in
  // `describeVisits` reaches both.
  request: (props: GetVisitsProps) => ({ url: path`/visits`, API_VERSION: 3, data: describeVisits(props) }),
  mutator: mutateVisitResponse,
  beforeSuccess: (answer, route) => addVisitTypes(answer, route),
});

/** As `getVisits`, and counts the visits of each segment in `meta.segment_visit_counts`. */
export const searchVisits = mainRoute({
  request: (props: GetVisitsProps) => ({
    method: 'POST',
    url: path`/visits/search`,
    API_VERSION: 3,
    data: describeVisits(props),
  }),
  mutator: mutateVisitResponse,
  beforeSuccess: (answer, route) => addVisitTypes(answer, route),
});

/** Moves the visit to a dependant who is made for it. */
export const transferVisit = mainRoute({
  require: ['visitID'],
  request: ({ visitID }: { visitID: ID }) => ({
    method: 'POST',
    url: path`/visits/${visitID}/transfer_to_new_dependent`,
  }),
  mutator: answers<{ dependent?: User }>(),
});

export const createVisitTermsAgreement = mainRoute({
  require: ['visitID', 'terms'],
  // No mutator is given, since nothing is read from the answer here.
  request: ({ visitID, terms }: { visitID: ID; terms: unknown }) => ({
    method: 'POST',
    url: path`/visits/${visitID}/create_terms_agreement`,
    data: { terms },
  }),
});

/**
 * Leaving `firstAvailable` out doesn't mean "unchanged": the request then says false. A caller who
 * wants to keep the patient's preference has to pass it along.
 */
interface ChangeProviderProps {
  visitID: ID;
  providerID: ID;
  firstAvailable?: boolean | null;
  insurance?: unknown;
}

export const updateVisitPreferredPhysician = mainRoute({
  require: ['visitID', 'providerID'],
  // The insurance is sent as `insurance_data`, whereas `createVisit` sends it as `insurance`. The
  // two names belong to different endpoints.
  request: ({ visitID, providerID, firstAvailable, insurance }: ChangeProviderProps) => ({
    method: 'POST',
    url: path`/visits/${visitID}/update_preferred_physician`,
    data: {
      preferred_physician_id: providerID,
      prefers_first_available: firstAvailable ?? false,
      insurance_data: insurance,
    },
  }),
  mutator: translateGetVisitResponse,
});

interface ChangeVisitTypeProps {
  visitID: ID;
  visitTypeID: ID;
  insurance?: unknown;
}

export const updateVisitVisitType = mainRoute({
  require: ['visitID', 'visitTypeID'],
  // Changes the type through its own endpoint, which takes the insurance in the same request,
  // rather than through the free-form patch of `updateVisit`.
  request: ({ visitID, visitTypeID, insurance }: ChangeVisitTypeProps) => ({
    method: 'PUT',
    url: path`/visits/${visitID}/update_visit_type`,
    data: { visit_type_id: visitTypeID, insurance_data: insurance },
  }),
  mutator: translateGetVisitResponse,
});

export const updateVisitPatient = mainRoute({
  require: ['visitID', 'patientID'],
  // The answer is translated as a whole visit, as after a change of provider or type, so callers
  // can treat the three alike.
  request: ({ visitID, patientID, insurance }: { visitID: ID; patientID: ID; insurance?: unknown }) => ({
    method: 'PUT',
    url: path`/visits/${visitID}/update_patient`,
    data: { patient_id: patientID, insurance_data: insurance },
  }),
  mutator: translateGetVisitResponse,
});

/** Answers the visit's new state. */
export const updateVisitState = mainRoute({
  require: ['visitID', 'state'],
  /** `state` names the transition: "initiate", "submit", "schedule", "requeue", "end", "cancel" … */
  request: ({ visitID, state }: { visitID: ID; state: string }) => ({
    method: 'PUT',
    url: path`/visits/${visitID}/transition/${state.toLowerCase()}`,
  }),
  // The body is the visit itself, without a `visit` member around it. Only its state is passed on,
  // so nothing else of the changed visit reaches the caller.
  mutator: (body) => (body as Visit).state,
  beforeError(failure, route) {
    // Steps in only where no codes came and the text looks like one: "card-missing" matches, while
    // "Card missing" and "declined" don't. A list with one such entry matches too, because
    // `String` gives the bare entry; two entries are joined by a comma and fail the test.
    const { errors, errorCodes } = getErrorsFromResponse(failure);
    // That a card is missing or was refused is told by a code in the place of a text.
    if (noe(errorCodes) && /^[a-z]+(-[a-z]+)+$/.test(String(errors)))
      route.throwError(failure, errors, [errors].flat());
  },
});

export const cancelVisit = mainRoute({
  require: ['visitID'],
  // Has an endpoint of its own and doesn't go through the transitions of `updateVisitState`, so it
  // doesn't answer the new state either.
  request: ({ visitID }: { visitID: ID }) => ({
    method: 'POST',
    url: path`/visits/${visitID}/cancel_visit`,
  }),
});

export const startVisit = mainRoute({
  require: ['visitID'],
  // Differs from the other visit routes in its path, `visits_room`, and in its version, 4.
  request: ({ visitID, clientURL }: { visitID: ID; clientURL?: string | null }) => ({
    method: 'POST',
    url: path`/visits_room/${visitID}/start_visit`,
    API_VERSION: 4,
    data: { client_url: clientURL },
  }),
});

/** Has another provider take the visit over. */
export const updatePreferedPhysician = mainRoute({
  require: ['visitID', 'providerID'],
  // `overriddenStateCode` is sent as the patient's location. Unlike
  // `updateVisitPreferredPhysician`, this request carries neither insurance nor a first-available
  // preference, and its answer isn't translated to a visit.
  request: (props: { visitID: ID; providerID: ID; overriddenStateCode?: string | null }) => ({
    method: 'PUT',
    url: path`/visits/${props.visitID}/reassign_visit_preferred_physician`,
    data: { preferred_physician_id: props.providerID, patient_location: props.overriddenStateCode },
  }),
});
