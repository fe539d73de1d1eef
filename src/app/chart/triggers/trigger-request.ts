/*
 * Turns a trigger's collected values into a request. The content type is settled first, from the
 * trigger or else from its version, and then decides the body: a form is flattened into pairs and
 * folded into one object, JSON is encoded by version, and other types carry the values as they
 * are.
 */
import { toFormData } from '@/store';
import { get, isPlainObject, noe, toNumber } from '@/utils';
import type { TriggerDefinition } from './trigger-data';

type Data = Record<string, unknown>;
type Pair = ReturnType<typeof toFormData>[number];

const FORM = 'application/x-www-form-urlencoded';
const JSON_TYPE = 'application/json';
const QUESTION_KEYS = ['phh_questions', 'visit_request_questions', 'visit_chart_questions'];

function describeAnswer(answer: unknown): string {
  const text = [get(answer, 'response'), get(answer, 'value')].find((value) => !noe(value));
  return `${get(answer, 'label', '')}:${text ?? ''}`;
}

/** Version 0 sends texts and lists only. */
function encodeTriggerPairs(trigger: TriggerDefinition, data: Data): Pair[] {
  return Object.entries(data).flatMap(([name, value]): Pair[] => {
    if (typeof value === 'string') return [{ name, value }];
    if (!Array.isArray(value)) return [];
    // The first item decides for the whole list; an empty list has none and becomes an empty text.
    if (!isPlainObject(value[0])) return [{ name, value: value.join(', ') }];
    const key = trigger.data?.find((entry) => entry?.foreign_key === name)?.key ?? '';
    if (QUESTION_KEYS.includes(key))
      return value.map((answer) => ({ name: `${name}[]`, value: describeAnswer(answer) }));
    // A row `{ x: 1 }` at index 0 of `rows` becomes `rows[0][x]` with 1. A null row adds no pair,
    // yet the rows after it keep their index.
    return value.flatMap((item, index) =>
      Object.entries(item ?? {}).map(([member, value]) => ({ name: `${name}[${index}][${member}]`, value })),
    );
  });
}

/**
 * Versions other than 1 and 2, such as 3, fall back to the encoding of version 0.
 */
function encodeTriggerData(trigger: TriggerDefinition, version: number, data: Data): Data | Pair[] {
  if (version === 2) return data;
  return version === 1 ? toFormData(data) : encodeTriggerPairs(trigger, data);
}

/** The values of "name[]" become a list, which a form's body spells as that name once for each. */
function fold(pairs: readonly Pair[]): Data {
  const folded: Data = {};
  for (const { name, value } of pairs) {
    const list = name.endsWith('[]') && name.slice(0, -2);
    // `flat` opens the list gathered so far, so `A:yes` and then `B:` under `asked[]` end as one
    // flat list under `asked`.
    if (list) folded[list] = [folded[list] ?? [], [value]].flat();
    else folded[name] = value;
  }
  return folded;
}

export function buildTriggerRequest(
  trigger: TriggerDefinition,
  values: Data,
  version = toNumber(trigger.version, 0),
) {
  const type = trigger.content_type || (version === 0 ? FORM : JSON_TYPE);
  // A negative version leaves the values unencoded only while the trigger names no content type
  // itself.
  const isEncoded = type === JSON_TYPE && (trigger.content_type ? version !== 0 : version > 0);
  let data: Data | Pair[] = values;
  if (type === FORM) data = fold(version === 0 ? encodeTriggerPairs(trigger, values) : toFormData(values));
  else if (isEncoded) data = encodeTriggerData(trigger, version, values);
  return { method: trigger.method, url: trigger.url, headers: { 'Content-Type': type }, data };
}
