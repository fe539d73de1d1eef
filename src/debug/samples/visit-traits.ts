/*
 * Builds the traits of a sample visit, which come from two owners, a user and a practice. Each
 * owner's values are written as a plain map and turned into trait records by toTraits. Then
 * withEditor adds to each record its type, its form type and, where one exists for the name, an
 * editor schema. The type is worked out from the value, or from a table of names where the value
 * is null.
 */
import { prettify } from '@/utils';
import { HEALTH_HISTORY_TEMPLATE, INSURANCE_FIELDS, insuranceField } from './choices';
import { EDITOR_SCHEMAS } from './editor-schemas';
import { all, type TraitValues, toTraits, VERBIAGES } from './traits';

/**
 * Differs from the clinic's id in practice-traits.ts, so the trait ids of the two don't collide:
 * here they begin with 'Practice:2:'.
 */
export const VISIT_PRACTICE_ID = 2;

/**
 * Named once because the list serves twice: the user's traits set these to null, and
 * TYPES_OF_UNSET then says that they are booleans.
 */
const CHARTING = ['charting_enabled', 'charting_icd_codes_enabled', 'charting_cpt_codes_enabled'];

/**
 * Made to be passed to map, which supplies the index: 'Visits' at 0 gets the identifier '7001' and
 * 'Charges' at 3 gets '7004'.
 */
const dashboard = (label: string, index: number) => ({
  identifier: String(7001 + index),
  label,
  config: { date_range: 'YTD', aggregation: 'monthly', set_filters: [], visible_filters: [] },
});

const OF_THE_USER = {
  ...all(true, [
    ...['express_enabled', 'audio_waiting_room', 'audio_auto_logout', 'audio_chat_messages'],
    'audio_multiparty_visit',
  ]),
  ...all(false, [
    ...['accept_supported_insurance', 'accept_manual_insurance', 'allow_card_change_override'],
    ...['allow_requests_when_unavailable', 'user_flag_specialist'],
  ]),
  ...all(null, [
    ...CHARTING,
    ...['scheduled_visit_buffer_for_patients', 'default_pharmacy', 'ip_whitelist', 'card_override'],
    'freshdesk',
  ]),
  ...all(
    [],
    ['patient_notification_blacklist', 'physician_notification_blacklist', 'groups', 'supported_payers'],
  ),
  visit_estimated_duration: 6,
  use_address: 'practice',
  business_intelligence: [
    {
      provider: 'sample',
      account: '',
      dashboards: ['Visits', 'Waiting', 'Ratings', 'Charges'].map(dashboard),
    },
  ],
};

/**
 * Seventeen keys, whose order carries over into the trigger's data below. There each key is paired
 * with its upper-case form, such as patient_dob with PATIENT_DOB.
 */
const TRIGGER_KEYS = [
  ...['patient_first_name', 'patient_last_name', 'patient_dob', 'patient_email'],
  ...['seven', 'eight', 'nine', 'ten', 'two', 'three', 'four', 'five'].map(
    (number) => `visit_intake_description_${number}`,
  ),
  ...['patient_phone', 'visit_attachments', 'visit_submitted_at', 'visit_paid', 'visit_copay'],
];

/**
 * A name known to INSURANCE_FIELDS reuses that very object, with its kind and other settings; a
 * name that isn't found there gets a new field with a label made from the name.
 */
const MANUAL_FIELDS = [
  ...['policy_holder_last_name', 'policy_holder_dob', 'relationship_to_patient', 'policy_type'],
  ...['company_name', 'policy_number', 'group_number', 'a', 'b', ''],
].map(
  (name) => INSURANCE_FIELDS.find((field) => field.name === name) ?? insuranceField(name, prettify(name)),
);

/**
 * Tags take their priority from their place, counted from 1: Urgent 1, Follow-up 2, New 3. Moving
 * a label in that list therefore changes its priority.
 */
const OF_THE_PRACTICE = {
  ...all(true, [
    ...['custom_terms', 'family_accounts', 'patient_registration_avatar_page_enabled', 'quick_entry_visits'],
    ...[
      'multiparty_visits_enabled',
      'disallow_availability_toggling',
      'feature_flag_resend_flitvisit_invite',
    ],
  ]),
  ...all(false, [
    ...['require_validated_insurance', 'validate_insurance', 'integration_enabled', 'hide_email_footer_text'],
    ...['unlink_email_logo', 'auto_logout', 'reassign_in_waiting_room', 'feature_flag_create_patient'],
    ...['feature_flag_mobile_safari_refresh_nudge', 'feature_flag_provider_reconnect_patient_button'],
    ...['feature_flag_provider_specific_visits', 'feature_flag_visit_summary_patient_timezone'],
    ...['feature_flag_flitvisit_duration_times', 'feature_flag_hide_patient_end_call_button'],
  ]),
  ...all(null, ['aggregate_org_providers', 'branding']),
  ...all({}, ['analytics', 'notification_content']),
  accessible_practices: [],
  support_phone_number: '',
  mobile_web_enabled: 'all',
  vault_provider: 'vozeza',
  custom_styles: '.welcome { font-weight: bold; }',
  locations_served: { countries: [], states: ['ME'] },
  video_solution: { video_provider: 'Twilio', archive_mode: 'manual', media_mode: 'routed', legacy: false },
  supported_insurance_fields: INSURANCE_FIELDS,
  manual_insurance_fields: MANUAL_FIELDS,
  health_record_options: HEALTH_HISTORY_TEMPLATE,
  tags: ['Urgent', 'Follow-up', 'New'].map((label, index) => ({ label, priority: index + 1, display: true })),
  triggers: [
    {
      label: 'Send to the record system',
      url: 'https://records.example.test/visits',
      method: 'POST',
      kind: 'activevisit:chart',
      name: 'records',
      data: TRIGGER_KEYS.map((key) => ({ key, foreign_key: key.toUpperCase() })),
    },
  ],
};

/**
 * Both names get the same list as their default. The supported fields thus equal their default,
 * while the manual ones differ from it.
 */
const DEFAULTS = all(INSURANCE_FIELDS, ['supported_insurance_fields', 'manual_insurance_fields']);

/** The types of traits whose value is null. Those that aren't listed are records. */
const TYPES_OF_UNSET: TraitValues = {
  ...all('boolean', CHARTING),
  scheduled_visit_buffer_for_patients: 'integer',
  ip_whitelist: 'array',
};

/**
 * Types that aren't listed serve as their own form type, so 'boolean' and 'string' pass through
 * unchanged.
 */
const FORM_TYPES: Readonly<Record<string, string>> = { integer: 'number', array: 'text', hash: 'text' };

/**
 * The order of the tests matters, because typeof says 'object' of lists and of null as well as of
 * records.
 */
function typeOf(name: string, value: unknown): string {
  // Without this test first, an empty list such as groups would be taken for a record and called
  // 'hash'.
  if (Array.isArray(value)) return 'array';
  // Null and records both arrive here and are told apart by name only: charting_enabled gives
  // 'boolean', while freshdesk, which isn't listed, gives 'hash'.
  if (typeof value === 'object') return String(TYPES_OF_UNSET[name] ?? 'hash');
  return typeof value === 'number' ? 'integer' : typeof value;
}

/** A visit's traits come with all that an editor needs of them. */
const withEditor = (trait_type: string, traits: ReturnType<typeof toTraits>) =>
  traits.map((trait) => {
    // The type decides three more fields. For visit_estimated_duration with the value 6 it is
    // 'integer', so number is true, form_type is 'number' and allow_empty is true.
    const type = typeOf(trait.name, trait.value);
    // Undefined for names without a schema, in spite of the declared type, hence the test below.
    // No verbiage here has an entry, so their schema is null.
    const schema = EDITOR_SCHEMAS[trait.name];
    return {
      ...trait,
      type,
      trait_type,
      number: type === 'integer',
      form_type: FORM_TYPES[type] ?? type,
      allow_empty: type !== 'boolean',
      schema: schema ? { id: trait.name, title: trait.description, ...schema } : null,
    };
  });

/**
 * Only the practice's traits are given defaults; those of the user get null.
 */
export const VISIT_TRAITS = {
  preferences: withEditor('preference', [
    ...toTraits('User', 13, OF_THE_USER),
    ...toTraits('Practice', VISIT_PRACTICE_ID, OF_THE_PRACTICE, DEFAULTS),
  ]),
  verbiages: withEditor(
    'verbiage',
    toTraits('Practice', VISIT_PRACTICE_ID, {
      ...VERBIAGES,
      mobile_practice_alert: 'We are closed on Sundays.',
    }),
  ),
};
