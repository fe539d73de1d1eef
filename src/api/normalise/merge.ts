import {
  dateLike,
  getHealthRecordFormID,
  getManualInsuranceFormID,
  getSupportedInsuranceFormID,
  getTraitableID,
  mergeMeta,
  type Trait,
} from '@/store';
import { extend, isPlainObject, noe } from '@/utils';
import type { RecordTables } from './tables';

type Key = (record: never) => string | number | null | undefined;

const id = (record: { id: string | number }) => record.id;

/** By what the records of a table are known to be the same. The later list of any other table replaces the earlier. */
const KEYS: { [Table in keyof RecordTables]?: Key } = {
  users: id,
  addresses: id,
  pharmacies: id,
  practices: id,
  visit_types: id,
  visit_type_memberships: id,
  custom_verbiages: id,
  bulk_user_imports: id,
  channels: id,
  visits: id,
  preferences: getTraitableID,
  verbiages: getTraitableID,
  health_record_forms: getHealthRecordFormID,
  manual_insurance_forms: getManualInsuranceFormID,
  supported_insurance_forms: getSupportedInsuranceFormID,
  phi: (record: Record<string, string>) =>
    record.id || record.blob_id || record.document_id || record.blobID || record.documentID,
};

/** The first trait of each owner and name. */
export function duplicateTraitableFilter(traits: readonly (Trait | null)[] | null | undefined): Trait[] {
  const seen = new Set<string | undefined>();
  return (traits ?? []).filter((trait): trait is Trait => {
    const name = getTraitableID(trait);
    if (!trait || seen.has(name)) return false;
    seen.add(name);
    return true;
  });
}

/** Several answers' tables in one: records of the same key become one, the later answer's members winning. */
export function mergeResponseData(...answers: (RecordTables | null | undefined)[]): RecordTables | undefined {
  return answers.filter((tables) => tables != null).reduce<RecordTables | undefined>(mergeTables, undefined);
}

function mergeTables(earlier: RecordTables | undefined, later: RecordTables): RecordTables {
  if (!earlier || noe(earlier)) return later;
  if (noe(later)) return earlier;
  const merged: Record<string, unknown> = { ...earlier };
  for (const [table, value] of Object.entries(later)) {
    const before = merged[table];
    const key = KEYS[table as keyof RecordTables];
    if (key)
      merged[table] = mergeLists(before as object[], value as object[], key as (record: object) => string);
    else if (isPlainObject(before) && isPlainObject(value)) merged[table] = extend(true, {}, before, value);
    else merged[table] = value ?? before;
  }
  return merged as RecordTables;
}

/** Whole-number ids come first and in their order: that is how a record's members are ordered. */
function mergeLists(
  earlier: readonly object[] | undefined,
  later: readonly object[] | undefined,
  key: (record: object) => string,
): readonly object[] {
  if (!earlier?.length) return later ?? [];
  if (!later?.length) return earlier;
  const first = index(earlier, key);
  const second = index(later, key);
  return Object.keys({ ...first, ...second }).map((name) => {
    const [before, after] = [first[name], second[name]];
    return before && after ? mergeRecords(before, after) : (before ?? after!);
  });
}

/** Keeps whose health information a record holds, for the access audit, and when it was asked for. */
export function mergeRecords<T extends object>(earlier: T, later: T): T {
  const merged = extend<T>(true, {}, earlier, later);
  mergeMeta(earlier, merged);
  mergeMeta(later, merged);
  return dateLike(merged, earlier, later);
}

function index(records: readonly object[], key: (record: object) => string): Record<string, object> {
  return Object.fromEntries(records.filter(Boolean).map((record) => [key(record), record]));
}
