/*
 * Builds the preferences and verbiages of one sample practice as lists of trait records. The
 * values are first written as plain maps from name to value, where names with a common value are
 * grouped through `all`. Then toTraits makes one record of each entry and joins the default to it
 * by name. The practice id goes into each record, and practices.ts uses the same id for the clinic
 * that receives these traits.
 */
import { HEALTH_LISTS, INSURANCE_FIELDS, question } from './choices';
import { all, toTraits, VERBIAGES } from './traits';

export const PRACTICE_ID = 253;

/**
 * The spreads apply in order, so a name listed twice would keep its later value. Names in one
 * group share the very same value: the six empty lists are one array, and a write into one would
 * show in the others.
 */
const PREFERENCES = {
  ...all(true, [
    ...['first_available_all_provider_observers', 'chat_enabled', 'sip_enabled', 'max_respond_time_enabled'],
    ...['eprescribe', 'family_accounts', 'quickvisits_enabled', 'reassign_provider_for_visit'],
    'requires_chart_confirmation',
  ]),
  ...all(false, [
    ...['accept_supported_insurance', 'accept_manual_insurance', 'require_validated_insurance'],
    ...['validate_insurance', 'custom_terms', 'tags', 'triggers', 'integration_enabled'],
    ...['accept_first_available', 'hide_unsupported_providers', 'eprescribe_include_mailorder_pharmacies'],
    ...['forbid_patient_cancelations', 'force_first_available', 'hide_copay_amount'],
    'app_practice_selection_enabled',
  ]),
  ...all(null, [
    ...['scheduled_visit_buffer_for_patients', 'visit_estimated_duration', 'max_respond_time'],
    ...['impending_visit_expiration_minutes', 'default_pharmacy', 'visit_min_wait_time', 'custom_styles'],
    ...['aggregate_org_providers', 'default_video_mode', 'reschedule_prompt_interval_seconds'],
    'waiting_room_max_capacity',
  ]),
  ...all(
    [],
    [
      ...['patient_notification_blacklist', 'physician_notification_blacklist', 'accessible_practices'],
      ...['medical_service_types', 'reasons_for_no_charge', 'visit_types'],
    ],
  ),
  ...all({}, ['analytics', 'notification_content']),
  default_visit_charge_amount: '100',
  no_insurance_price: '50.0',
  supported_insurance_price: 0,
  manual_insurance_price: 0,
  estimated_duration_in_minutes: 0,
  impending_buffer_minutes: 0,
  max_visit_duration_minutes: 15,
  require_credit_card: 'always',
  require_health_record: ['allergies', 'medications', 'conditions'],
  locations_served: { countries: [], states: ['ME', 'NH'] },
  vault_provider: 'vozeza',
  video_solution: { video_provider: 'TokBox', archive_mode: 'manual', media_mode: 'routed', legacy: false },
  supported_payers: Array.from({ length: 491 }, (_, index) => String(index + 1)),
  accept_insurance: [
    ...['policy_holder_name', 'policy_holder_dob', 'policy_holder_gender', 'company_name'],
    ...['identification_number', 'group_name'],
  ],
  groups: [''],
  branding: { favicon: '' },
  request_questions: {
    reason: { label: 'What brings you here?', required: true },
    description: [question(31, 'description-1', 'Tell us more', 'text', false)],
  },
  supported_insurance_fields: INSURANCE_FIELDS,
  manual_insurance_fields: INSURANCE_FIELDS,
  health_record_options: HEALTH_LISTS,
};

/**
 * Defaults stand beside the values and don't fill them in: max_visit_duration_minutes has the
 * value 15 and the default 180, and max_respond_time stays null with the default 20. A name that
 * PREFERENCES lacks would be ignored, since toTraits walks the values only.
 */
const DEFAULTS = {
  estimated_duration_in_minutes: 15,
  impending_buffer_minutes: 15,
  max_visit_duration_minutes: 180,
  scheduled_visit_buffer_for_patients: 30,
  visit_estimated_duration: 6,
  impending_visit_expiration_minutes: 90,
  max_respond_time: 20,
};

/**
 * The null for custom_tos must follow the spread to replace the common text. No defaults are
 * passed for the verbiages, so each of them has the default null.
 */
export const PRACTICE_TRAITS = {
  preferences: toTraits('Practice', PRACTICE_ID, PREFERENCES, DEFAULTS),
  verbiages: toTraits('Practice', PRACTICE_ID, {
    ...VERBIAGES,
    custom_tos: null,
    no_providers_available_warning: null,
  }),
};
