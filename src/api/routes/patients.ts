import moment from 'moment';
import type { Address, User } from '@/store';
import { answers, type ID, mainRoute, path } from '../engines';
import { mutateUserResponse, translateGetUserResponse } from '../normalise';
import { updateUserAddress } from './accounts';
import { type UserInput, withBirthDate } from './user-input';

interface SearchPatientsProps {
  id?: ID | null;
  /** In place of the current one. */
  practiceID?: ID;
  search?: string | null;
  /** "all", "enrolled" … */
  status?: string | null;
  activity?: unknown;
  offset?: number | null;
  limit?: number | null;
  /** Only these attributes are wanted. */
  fields?: readonly string[] | null;
  orderBy?: unknown;
}

export const searchPatients = mainRoute({
  request: ({ id, search, status, activity, offset, limit, fields, orderBy }: SearchPatientsProps) => ({
    method: 'PUT',
    url: path`/patients/search`,
    API_VERSION: 3,
    data: {
      id,
      search_term: search,
      status,
      activity,
      offset,
      limit,
      fields: fields ? { patient: fields } : undefined,
      order_by: orderBy,
    },
  }),
  mutator: mutateUserResponse,
});

interface ScheduableUser extends User {
  guarantor_email?: string | null;
}

/** A dependant is reached at the guarantor's e-mail address. */
export const getScheduableUsers = mainRoute({
  request: ({ search }: { search?: string | null }) => ({
    url: path`/scheduling/patients`,
    data: { search },
  }),
  mutator: (body) =>
    (body as { scheduling?: ScheduableUser[] }).scheduling?.map((user) => ({
      ...user,
      dob: user.dob && moment(user.dob, 'YYYY-MM-DD').local(true).toISOString(),
      email: user.is_dependent ? user.guarantor_email : user.email,
    })),
});

export const getUserVisitHistory = mainRoute({
  require: ['userID'],
  request: ({ userID }: { userID: ID }) => ({ url: path`/patients/${userID}/visit_history` }),
  mutator: (body) => (body as { visit_ids?: number[] }).visit_ids,
});

interface AddPatientProps {
  patient: UserInput;
  practiceID: ID;
  providerID: ID;
  skipWelcomeEmail?: boolean | null;
  isDependent?: boolean | null;
}

export const addPatient = mainRoute({
  require: ['patient', 'practiceID', 'providerID'],
  request: ({ patient, practiceID, providerID, skipWelcomeEmail, isDependent }: AddPatientProps) => ({
    method: 'POST',
    url: path`/practices/${practiceID}/new_patient`,
    data: {
      ...withBirthDate(patient),
      practice_id: practiceID,
      provider_id: providerID,
      skip_welcome_email: Boolean(skipWelcomeEmail),
      is_dependent: isDependent,
    },
  }),
  mutator: answers<{ user?: { patient_lite?: User } }>(),
});

interface CheckInProps {
  patient: UserInput & { ref?: string };
  practiceID: ID;
}

export const advocateCheckInPatient = mainRoute({
  require: ['patient', 'practiceID'],
  request: ({ patient, practiceID }: CheckInProps) => ({
    method: 'POST',
    url: path`/practices/${practiceID}/patients`,
    data: { ...withBirthDate(patient), practice_id: practiceID },
  }),
  mutator: answers<{ patient?: User; user?: { patient?: User } }>(),
});

/** Opens a session in which the front desk acts as the patient. */
export const advocateMimicPatient = mainRoute({
  require: ['patientID', 'practiceID'],
  request: ({ patientID, practiceID }: { patientID: ID; practiceID: ID }) => ({
    method: 'POST',
    url: path`/practices/${practiceID}/patients/${patientID}/mimic`,
  }),
  mutator: answers<{ secure_authentication_token?: string }>(),
});

interface CreatePatientProps {
  patient: UserInput & { practice_id: ID; address: object };
}

interface CreatedPatient {
  patient?: User;
  addresses?: Address[];
}

/** The new patient is the answer's `currentUser`. They exist even when their address could not be saved. */
export const advocateCreatePatient = mainRoute({
  require: ['practice_id', 'first_name', 'last_name', 'email', 'address'].map((name) => `patient.${name}`),
  request({ patient }: CreatePatientProps) {
    const { address, ...fields } = patient;
    return {
      method: 'POST',
      url: path`/practices/${patient.practice_id}/patients`,
      data: { patient: withBirthDate(fields) },
    };
  },
  mutator: answers<CreatedPatient>(),
  async beforeSuccess(body, route) {
    if (!body.patient) throw new Error('Error while updating user: Server returned an invalid response');
    const { address } = route.props.patient;
    const saved = await route
      .call(updateUserAddress, { userID: body.patient.id, address })
      .catch(() => undefined);
    const patient = { ...body.patient, address_id: saved?.address.id };
    const tables = translateGetUserResponse({
      ...body,
      patient,
      current_user: patient,
      addresses: [...(body.addresses ?? []), saved?.address],
    });
    return { ...tables, isAddressMissing: !saved };
  },
});
