/*
 * Builds the data that a trigger sends, as one object assembled from the visit, the patient and
 * the current user. `collectTriggerData` goes through the trigger's list of keys, has `readValue`
 * find each value and sets it at the path that the trigger names. A key is first translated if it
 * is an alias, then looked up among the named rules, and otherwise taken as a path into the
 * context, with credentials removed. Rules are functions of the context, many of them made by
 * small factories such as `at`. Chart entries are converted to their shown form before any rule
 * runs.
 */
import {
  type Address,
  calculateAge,
  formatCopayObject,
  getAttachmentLink,
  type HealthDocument,
  type Practice,
  type User,
  type Visit,
} from '@/store';
import { firstOf, get, isPlainObject, noe, selectFirst, set } from '@/utils';
import { toShownAnswer } from '../document/chart-document';
import { readHealthList } from '../health-history/health-list';
import { labelOf } from '../health-history/selectable-items-list/items';

/** A push of a visit's data to a system of the practice's choice. */
export interface TriggerDefinition {
  name: string;
  label?: string | null;
  /** Where it is offered. */
  kind?: string | null;
  url: string;
  method: string;
  content_type?: string | null;
  /** Of the encoding: 0, 1 or 2. */
  version?: number | string | null;
  /** Which value to send (`key`), and under which dotted path. */
  data?: readonly ({ key: string; foreign_key: string } | null)[] | null;
}

/** All that a trigger may draw on. */
export interface TriggerContext {
  /**
   * The member names here are also the first segments of the paths in `at` and in triggers' keys.
   * Renaming one breaks those strings without a type error.
   */
  config: { vozezaEndpoint: string | undefined };
  currentUser: User;
  patient: User;
  patientAddress: Address | undefined;
  patientPHI: HealthDocument;
  practice: Practice;
  prescriptions: readonly object[];
  /**
   * Part of the context too, so a key such as "trigger.name" can be read as a path.
   */
  trigger: TriggerDefinition;
  visit: Visit;
  visitPHI: HealthDocument;
}

/**
 * A lookup that has yet to run: the rules are built once when the module loads, and `readValue`
 * supplies the context.
 */
type Rule = (context: TriggerContext) => unknown;

/**
 * Takes a list, a single value or nothing, and gives a list in each case: `present('a')` is
 * `['a']` and `present(null)` is `[]`. Only one level is flattened.
 */
const present = <T>(list: readonly (T | null | undefined)[] | T | null | undefined) =>
  [list].flat().filter((item) => !noe(item)) as T[];

/** The first of the paths that has a value. */
const at =
  (...paths: string[]): Rule =>
  (context) =>
    selectFirst(...paths.map((path) => get(context, path)));

/** The holder's whole name at one of the paths, as older records have it, else first and last name. */
const namePolicyHolder =
  (...paths: string[]): Rule =>
  (context) => {
    const { policy_holder_first_name, policy_holder_last_name } = context.patientPHI.insurance ?? {};
    // Joining only the names that are present leaves no stray space when one is missing. If both
    // are, the empty string becomes undefined below, so that it counts as no value.
    const name = present([policy_holder_first_name, policy_holder_last_name]).join(' ');
    return at(...paths)(context) ?? (name || undefined);
  };

/**
 * Duplicates are removed by label after the lists are merged, so an allergy recorded under both
 * keys is sent once, at its first place.
 */
const healthList =
  (...keys: string[]): Rule =>
  ({ patientPHI }) =>
    present([...new Set(keys.flatMap((key) => readHealthList(patientPHI, key).map(labelOf)))]);

/**
 * Words count from one, paths from zero: `visit_chart_note_one` reads `visitPHI.chart.0.value`.
 * The list of words allows ten at the most.
 */
const numbered = (prefix: string, count: number, path: (index: number) => string) =>
  Object.fromEntries(
    ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine', 'ten']
      .slice(0, count)
      .map((number, index) => [`${prefix}_${number}`, at(path(index))]),
  );

/**
 * Works on copies, so the record itself keeps its fields. A matching name is dropped with
 * everything below it; anything that is neither an array nor a plain object is returned as it is.
 */
function omitDeeply(value: unknown, isOmitted: (name: string) => boolean): unknown {
  if (Array.isArray(value)) return value.map((item) => omitDeeply(item, isOmitted));
  if (!isPlainObject(value)) return value;
  const kept = Object.entries(value).filter(([name]) => !isOmitted(name));
  return Object.fromEntries(kept.map(([name, member]) => [name, omitDeeply(member, isOmitted)]));
}

/**
 * Matches anywhere in the name and in any case, so `vault_access_key` and `accessKey` both count.
 * `readValue` also applies it to a whole dotted path.
 */
const isCredential = (name: string) => /token|secret|password|(access|api|private)_?key/i.test(name);

/** The fields that mean something only to the prescribing service. */
const PRESCRIPTION_INTERNALS = new Set([
  'free_text_type',
  'rx_cui',
  'dispense_unit_id',
  'lexi_synonym_type_id',
  'lexi_drug_syn_id',
  'from_api',
  'pharmacy_id',
  'is_dme',
  'visit_id',
  'id',
  'dosespot_prescription_id',
]);

/**
 * An entry made by a dynamic template is replaced by its single answers, and its own label and
 * value are left out; without answers it adds nothing. Any other entry stays one item.
 */
const listChartAnswers: Rule = ({ visitPHI }) =>
  present(visitPHI.chart).flatMap<object>(
    ({ label, value, generated_from_dynamic_template_id, concise_template_responses }) =>
      generated_from_dynamic_template_id
        ? present(concise_template_responses).map(({ label, name, response, timestamp }) => ({
            label,
            value: response,
            ...(name === 'esignature' && { timestamp }),
          }))
        : { label, value },
  );

/**
 * Every part is needed to build a link, so if one is missing the result is an empty string instead
 * of incomplete links. The keys are those of the current user, not of the patient.
 */
const linkAttachments: Rule = ({ config, currentUser, visit }) => {
  const { vault_access_key: access_key, vault_secret_key } = currentUser;
  const { vault_id } = visit;
  const host = config.vozezaEndpoint;
  if (!host || !access_key || !vault_secret_key || !vault_id) return '';
  return present(visit.attachments)
    .map(({ blob_id }) =>
      getAttachmentLink(host, { access_key, blob_id: blob_id ?? '', vault_id, vault_secret_key }),
    )
    .join(',');
};

/**
 * `copayAmount` wins over `copay` when it is set. The result is text with two decimals: a price of
 * 25 gives "25.00", and no price gives "0.00".
 */
const describeCopay: Rule = ({ visit }) =>
  (formatCopayObject(get<Visit['copay']>(visit, 'copayAmount') ?? visit.copay).price ?? 0).toFixed(2);

/**
 * Triggers refer to these names in their `key`. A renamed one would no longer be found here and
 * would be tried as a path into the context instead.
 */
const TriggerKeyMap: Readonly<Record<string, Rule>> = {
  patient_id: at('patient.id'),
  patient_first_name: at('patient.first_name'),
  patient_last_name: at('patient.last_name'),
  patient_full_name: at('patient.full_name'),
  patient_email: at('patient.email'),
  patient_dob: at('patient.dob'),
  // Without a date of birth, that empty value is passed on and no age is calculated.
  patient_age: ({ patient }) => patient.dob && calculateAge(patient.dob),
  patient_phone: at('patient.phone_cell', 'patient.phone_home'),
  patient_phone_home: at('patient.phone_home'),
  patient_phone_cell: at('patient.phone_cell'),
  patient_gender: at('patient.gender'),
  // A missing second line leaves no trailing break, and a missing address gives an empty string.
  patient_address: ({ patientAddress }) =>
    present([patientAddress?.line1, patientAddress?.line2]).join('\r\n'),
  patient_city: at('patientAddress.city'),
  patient_state: at('patientAddress.state'),
  patient_zip: at('patientAddress.zip'),

  current_user_default_user_provider_uid: at('currentUser.user_providers.0.uid'),
  current_user_first_name: at('currentUser.first_name'),
  current_user_last_name: at('currentUser.last_name'),
  current_user_full_name: at('currentUser.full_name'),

  phh_allergies: healthList('allergies_general', 'allergies_medications'),
  phh_conditions: healthList('conditions'),
  phh_medications: healthList('medications'),
  phh_procedures: healthList('procedures'),
  phh_family_history: healthList('family_history'),
  phh_questions: ({ patientPHI }) =>
    present(patientPHI.phh?.['questions']).map((question) => ({
      label: get(question, 'label'),
      response: get(question, 'value'),
    })),

  insurance_provider: at('patientPHI.insurance.trading_partner_name', 'patientPHI.insurance.provider'),
  insurance_policy_holder: namePolicyHolder(
    'patientPHI.insurance.patient',
    'patientPHI.insurance.policy_holder',
  ),
  insurance_policy_holder_name: namePolicyHolder('patientPHI.insurance.policy_holder_name'),
  // The new name comes first: under the old one, a record may keep the number of a former insurance.
  insurance_policy_number: at(
    'patientPHI.insurance.policy_number',
    'patientPHI.insurance.identification_number',
  ),
  insurance_group_number: at('patientPHI.insurance.group_number'),
  insurance_group_name: at('patientPHI.insurance.group_name'),

  // Sent as text; without a preferred physician it is empty, not the word "undefined".
  physician_id: ({ visit }) => String(visit.preferred_physician_id ?? ''),
  visit_id: ({ visit }) => String(visit.id),
  obfuscated_id: at('visit.obfuscated_id'),
  // The reason always takes the first place, even if it has neither label nor response, so the
  // descriptions start at the second. Their answer lies one level deeper, in `response.response`.
  visit_request_questions: ({ visitPHI: { reason, description } }) => [
    { label: firstOf(reason)?.label, response: firstOf(reason)?.response },
    ...present(description).map(({ label, response }) => ({ label, response: get(response, 'response') })),
  ],
  visit_chart_questions: listChartAnswers,
  ...numbered('visit_chart_note', 5, (index) => `visitPHI.chart.${index}.value`),
  ...numbered('visit_intake_description', 10, (index) => `visitPHI.description.${index}.response.response`),
  visit_attachments: linkAttachments,
  visit_submitted_at: at('visit.submitted_at'),
  visit_started_at: at('visit.started_at'),
  visit_completed_at: at('visit.visit_completed_at', 'visit.completed_at'),
  visit_paid: ({ visit }) => visit.state === 'paid',
  visit_copay: describeCopay,
  // Names are compared whole, at every depth: `id` is removed, but a field such as `patient_id`
  // would stay.
  prescriptions: ({ prescriptions }) => omitDeeply(prescriptions, (name) => PRESCRIPTION_INTERNALS.has(name)),
};

/**
 * Dotted keys that would also work as paths, or nearly so, but need a rule's result: "visit.copay"
 * gives "25.00" and not the stored copay, and "patient.address.city" is read from
 * `patientAddress`.
 */
const TriggerKeyAliases: Readonly<Record<string, string>> = {
  'patient.phone': 'patient_phone',
  'patient.address': 'patient_address',
  'patient.address.city': 'patient_city',
  'patient.address.state': 'patient_state',
  'patient.address.zip': 'patient_zip',
  'visitPHI.chart': 'visit_chart_questions',
  'visit.attachments': 'visit_attachments',
  'visit.copay': 'visit_copay',
};

function readValue(context: TriggerContext, key: string): unknown {
  // `Object.hasOwn` keeps a key such as "constructor" from finding an inherited member of the map.
  const name = Object.hasOwn(TriggerKeyAliases, key) ? TriggerKeyAliases[key]! : key;
  if (Object.hasOwn(TriggerKeyMap, name)) return TriggerKeyMap[name]!(context);
  // Any other key is a path into the context, from which no credential may leave.
  return isCredential(key) ? undefined : omitDeeply(get(context, key), isCredential);
}

/** The values that the context's trigger asks for, each at the path that it gives. */
export function collectTriggerData({ visitPHI, ...others }: TriggerContext): Record<string, unknown> {
  // Done once and before any lookup, so rules and plain paths see the same chart. Entries without
  // a shown form stay as they are, which keeps the positions that the numbered notes rely on, and
  // the caller's `visitPHI` is not changed.
  const context = {
    ...others,
    visitPHI: { ...visitPHI, chart: visitPHI.chart?.map((entry) => toShownAnswer(entry) ?? entry) },
  };
  const data = {};
  // A trigger without data gives an empty object. Entries are written in order, so of two with the
  // same `foreign_key` the later one wins.
  for (const { key, foreign_key } of present(context.trigger.data)) {
    if (key && foreign_key) set(data, foreign_key, readValue(context, key));
  }
  return data;
}
