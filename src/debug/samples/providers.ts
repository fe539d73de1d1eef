/*
 * Builds two sample providers who work at the sample clinic. One function makes the whole record
 * from an id, a name and a portrait; the contact details, channel and token-like texts follow from
 * these, and the rest is fixed. The clinic supplies the practice ids and is itself embedded as the
 * one accessible practice, the same object in both records.
 */
import { drawPortrait, withPicture } from './portraits';
import { ACCESSIBLE_PRACTICE, OWNER_ID } from './practices';

/** In the place of keys and tokens: it has their form, and opens nothing. */
const zeros = (length: number) => '0'.repeat(length);

/**
 * The id should have three digits, since it completes the cell number: seven fixed digits and 171
 * make ten.
 */
function describeProvider(id: number, first_name: string, last_name: string, portrait: string) {
  const full_name = `${first_name} ${last_name}`;
  // For 171 this is '171-' and 40 zeros, 44 characters in all; the notification channel repeats it
  // whole.
  const obfuscated_id = `${id}-${zeros(40)}`;
  // The access token is three runs of zeros joined by dots, 36 + 127 + 43 + 2 = 208 characters.
  // The terms agreements are three equal texts, 'location_override-253'.
  return {
    id,
    obfuscated_id,
    prefix: '',
    suffix: '',
    first_name,
    middle_name: 'Lee',
    last_name,
    full_name,
    full_name_with_prefix: full_name,
    gender: 'male',
    role: 'physician',
    user_type: 'Self',
    has_avatar: true,
    ...withPicture(portrait),
    dob: '1975-09-23T12:00:00-04:00',
    email: `${first_name}.${last_name}@example.test`.toLowerCase(),
    unconfirmed_email: null,
    phone_home: null,
    phone_work: null,
    phone_cell: `2075550${id}`,
    pending_visits_count: 1,
    unsigned_visits_count: 1,
    available_last_confirmed_at: '2024-05-14T08:02:11.000-04:00',
    created_at: '2019-02-11T10:15:30.000-05:00',
    last_visited_at: null,
    notification_channel: `notifications_${obfuscated_id}`,
    vault_user_id: zeros(24),
    vault_vault_id: null,
    vault_health_doc_id: null,
    vault_access_token: [36, 127, 43].map(zeros).join('.'),
    vault_access_key: zeros(68),
    vault_secret_key: zeros(32),
    vault_provider: 'vozeza',
    practice_id: ACCESSIBLE_PRACTICE.id,
    primary_practice_id: ACCESSIBLE_PRACTICE.id,
    card: null,
    processor_mode: 'alt',
    profile_valid: false,
    ready_for_intake: true,
    missing_profile_requirements: ['confirmed?'],
    missing_intake_requirements: [],
    requires_chart_confirmation: false,
    needs_chart_confirmation: false,
    required_health_record_sections: ['allergies', 'medications', 'conditions'],
    secure_authentication_token: `${id}-${zeros(56)}`,
    current_visit_id: null,
    impending_visit_id: null,
    guarantor: null,
    provider_login_url: null,
    profile: null,
    is_dependent: false,
    is_family_accounts: false,
    terms_agreements: Array.from({ length: 3 }, () => `location_override-${ACCESSIBLE_PRACTICE.id}`),
    user_providers: [],
    dependents: [],
    accessible_practices: [ACCESSIBLE_PRACTICE],
    specialty: 'Family Medicine',
  };
}

/**
 * As a constant tuple, the list has a known length, so the compiler knows that element 0 exists.
 * Both ids also stand in the clinic's member_ids.
 */
export const TEST_PROVIDERS = [
  describeProvider(OWNER_ID, 'Tobias', 'Renwick', drawPortrait('#C98F6B', '#3B2417', '#FFFFFF')),
  describeProvider(172, 'Anselm', 'Okoro', drawPortrait('#7A4A2E', '#17110D', '#FFFFFF')),
] as const;

/**
 * The same object as the first in the list, not a copy, and the owner of the practice.
 */
export const TEST_PROVIDER = TEST_PROVIDERS[0];
