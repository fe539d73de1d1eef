import { calculateObjectDifferences } from '@/utils';
import { actionTime } from '../action-time';
import { getCurrentUser } from '../core/people';
import { getCurrentVisit } from '../core/visits';
import { NONE } from '../group-records';
import { mergeMeta } from '../helpers/trackable-records';
import { getModelID, type Reference, recordAt } from '../read-table';
import type { Fields, Table } from '../record-table';
import type { StoreState } from '../state';
import { _actionNameAlias, createReducer, type ID } from '../template';
import { visitOf } from '../visit-of';
import type { IntakeAnswer } from '../visits/intake-form';
import { getSelectedUser } from './accounts';
import type { ChartSections } from './charts';
import type { PrescriptionSummary } from './prescriptions';
import type { User } from './users';
import type { Visit } from './visits';

export interface Insurance
  extends Fields<{
    no_insurance: boolean;
    /** Null for a company that the patient typed. */
    trading_partner_id: ID;
    trading_partner_handle: string;
    trading_partner_name: string;
    trading_partner_label: string;
    /** The insurer's. */
    provider_phone: string;
    policy_number: string;
    policy_holder_first_name: string;
    policy_holder_last_name: string;
    policy_holder_dob: string;
    patient_first_name: string;
    patient_last_name: string;
    patient_dob: string;
    patient_gender: string;
    gender: string;
    patient_id: number;
    patient_practice_id: number;
    relationship_to_patient: string;
    old_insurance: Record<string, unknown>;
    last_migrated_at: number;
    needs_patient_review: boolean;
  }> {
  [field: string]: unknown;
}

/** Height and weight, each in the unit that it was entered in. */
export type Vitals = Fields<{
  height: number;
  heightUnit: 'in' | 'cm';
  weight: number;
  weightUnit: 'lb' | 'kg';
}>;

/** The decoded vault document of a user or visit. */
export interface HealthDocument
  extends ChartSections,
    Fields<{
      /** The personal health history. */
      phh: Record<string, unknown>;
      /** The history as a provider last acknowledged it, when (ISO 8601, UTC) and who. */
      confirmed_phh: Record<string, unknown>;
      confirmed_at: string;
      confirmed_by_physician_id: ID;
      insurance: Insurance;
      prescriptions: PrescriptionSummary[];
      vitals: Vitals;
      cancel_details: Record<string, unknown>;
      /** What the patient answered before the visit. */
      reason: IntakeAnswer | IntakeAnswer[];
      description: IntakeAnswer | IntakeAnswer[];
    }> {
  [part: string]: unknown;
}

/** A vault document or blob and the state of its loading. */
export interface PHIRecord {
  /** Time of the last write, in milliseconds since the epoch. */
  ts: number;
  id: ID;
  documentID: ID;
  vaultID?: string | null;
  blob: boolean;
  /** True while nothing is loaded, or the load in progress: a second reader waits for it. */
  awaitingData: boolean | Promise<unknown>;
  document?: HealthDocument | null;
  fileName?: string | null;
  /** Changed here and not yet written to the vault. */
  dirty?: boolean | null;
}

export interface PHIInput extends Fields<Omit<PHIRecord, 'ts' | 'blob'>> {
  blob_id?: ID | null;
  filename?: string | null;
}

function updatePHI(this: Table<PHIRecord>, items?: PHIInput | readonly PHIInput[] | null): Table<PHIRecord> {
  const table = { ...this };
  for (const item of [items ?? []].flat() as PHIInput[]) {
    const key = item?.id || item?.documentID || item?.blob_id;
    if (!key) continue;
    const entry: PHIRecord = {
      ...(table[key] ?? { blob: false, awaitingData: !item.document }),
      ts: actionTime(),
      id: key,
      documentID: key,
      vaultID: item.vaultID,
    };
    if (item.document) {
      const known = table[key]?.document;
      // Read again without a change, it stays the same object: a chart draws all its questions for a new one.
      const isKnown = known && !calculateObjectDifferences(known, item.document);
      Object.assign(entry, { awaitingData: false, document: isKnown ? known : item.document });
    }
    if (item.awaitingData) entry.awaitingData = item.awaitingData;
    if ('fileName' in item || 'filename' in item) entry.fileName = item.fileName || item.filename;
    if ('dirty' in item) entry.dirty = item.dirty;
    if (table[key]) mergeMeta(table[key], entry);
    mergeMeta(item, entry);
    table[key] = entry;
  }
  return table;
}

export const template = {
  phi: _actionNameAlias('PHI', createReducer(updatePHI, {} as Table<PHIRecord>)),
};

/** The entry under a key, whether or not it can be loaded. */
export const getPHIDocument = (state: StoreState, key: ID | null | undefined) =>
  key == null ? undefined : state.data.phi[key];

/** Without its vault an entry can't be loaded, and counts as missing. */
function usable(entry: PHIRecord | undefined): PHIRecord | undefined {
  return entry?.vaultID && entry.id ? entry : undefined;
}

/** Also of a patient without an e-mail address, who would else seem to have no allergies. */
export const getUserHealthRecord = (state: StoreState, user: Reference<User>) =>
  getPHIDocument(state, recordAt(state.data.users, getModelID(user))?.vault_health_doc_id);

export const getCurrentUserHealthRecord = (state: StoreState) =>
  usable(getPHIDocument(state, getCurrentUser(state)?.vault_health_doc_id));

export const getSelectedUserHealthRecord = (state: StoreState) =>
  usable(getPHIDocument(state, getSelectedUser(state)?.vault_health_doc_id));

export const getVisitHealthRecord = (state: StoreState, visit: Reference<Visit>) =>
  usable(getPHIDocument(state, visitOf(state, visit)?.health_doc_id));

export const getCurrentVisitHealthRecord = (state: StoreState) =>
  getVisitHealthRecord(state, getCurrentVisit(state));

const isAwaiting = (entry: PHIRecord | undefined) => entry && Boolean(entry.awaitingData);

export const awaitingUserHealthRecord = (state: StoreState, user: Reference<User>) =>
  isAwaiting(getUserHealthRecord(state, user));
export const awaitingCurrentUserHealthRecord = (state: StoreState) =>
  isAwaiting(getCurrentUserHealthRecord(state));

/** The personal health history. */
export const getUserPHH = (state: StoreState, user: Reference<User>) =>
  getUserHealthRecord(state, user)?.document?.phh;
export const getCurrentUserPHH = (state: StoreState) => getCurrentUserHealthRecord(state)?.document?.phh;

export const getUserInsurance = (state: StoreState, user: Reference<User>) =>
  getUserHealthRecord(state, user)?.document?.insurance;
export const getCurrentUserInsurance = (state: StoreState) =>
  getCurrentUserHealthRecord(state)?.document?.insurance;

export const getCurrentVisitPrescriptions = (state: StoreState) =>
  getCurrentVisitHealthRecord(state)?.document?.prescriptions ?? NONE;

export const getPrescriptionData = (state: StoreState, id: ID | null | undefined) =>
  getCurrentVisitPrescriptions(state).find((item) => item.id === Number.parseInt(String(id), 10));
