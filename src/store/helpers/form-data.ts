import { flattenObject } from './lists';

export interface FormDataField {
  name: string;
  value: unknown;
}

/** The fields of a multipart body: { a: { b: [1] } } gives "a[b][0]". Absent values are left out. */
export function toFormData(object: unknown, skipAbsent = true): FormDataField[] {
  const fields: FormDataField[] = [];
  const add = (value: unknown, name: string) => {
    if (value == null && skipAbsent) return;
    if (value === null || typeof value !== 'object') fields.push({ name, value });
    else for (const [key, member] of Object.entries(value)) add(member, name ? `${name}[${key}]` : key);
  };
  add(object, '');
  return fields;
}

/** Whether any value of a form differs; with a mapper, what it answers for each that does. */
export function formDataHasChanged(before: unknown, after: unknown): boolean;
export function formDataHasChanged<T>(
  before: unknown,
  after: unknown,
  mapper: (key: string, before: unknown, after: unknown) => T,
): T[];
export function formDataHasChanged(
  before: unknown,
  after: unknown,
  mapper?: (key: string, before: unknown, after: unknown) => unknown,
): unknown {
  const [old, now] = [flattenObject(before), flattenObject(after)];
  const changed = Object.keys({ ...old, ...now }).filter((key) => old[key] !== now[key]);
  return mapper ? changed.map((key) => mapper(key, old[key], now[key])) : changed.length > 0;
}

const CARD_FIELDS = ['cardHolder', 'number', 'expiryYear', 'expiryMonth', 'expiryDate', 'cvc', 'cvv'];

/** Takes a card's details out of records that have served their purpose. */
export function purgeCCInfoFromMemory(...records: unknown[]): void {
  for (const record of records) {
    if (record === null || typeof record !== 'object') continue;
    for (const field of CARD_FIELDS) delete (record as Record<string, unknown>)[field];
  }
}
