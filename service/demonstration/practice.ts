import type { Practice, Segment, Trait, VisitType } from '../records';
import type { World } from '../world';
import { addChartForms } from './charts';

const OPTIONS = {
  allergies_general: ['Pollen', 'Dust', 'Latex', 'Peanuts', 'Shellfish'],
  allergies_medications: ['Penicillin', 'Sulfa drugs', 'Aspirin', 'Ibuprofen', 'Codeine'],
  medications: ['Lisinopril', 'Metformin', 'Albuterol', 'Atorvastatin', 'Levothyroxine'],
  conditions: ['Asthma', 'High blood pressure', 'Diabetes', 'Migraine', 'Eczema'],
  procedures: ['Appendectomy', 'Tonsillectomy', 'Knee surgery', 'Cesarean section'],
  family_history: ['Heart disease', 'Diabetes', 'Stroke', 'Cancer', 'High blood pressure'],
};

const question = (name: string, label: string, kind: string, required: boolean, options?: string[]) => ({
  name,
  label,
  kind,
  required,
  value: null,
  mask: null,
  options: options ?? null,
});

const RELATIONSHIPS = ['Self', 'Spouse', 'Father', 'Mother', 'Son', 'Daughter', 'Legal custodian/guardian'];

/** The mask 2 marks what is not asked of a patient who holds the policy. */
const ofPolicyHolder = (name: string, label: string, kind: string) => ({
  ...question(name, label, kind, true),
  mask: 2,
});

const INSURANCE_FIELDS = [
  { ...question('relationship_to_patient', 'Policy holder', 'options', true, RELATIONSHIPS), value: 'Self' },
  ofPolicyHolder('policy_holder_first_name', 'Policy holder first name', 'string'),
  ofPolicyHolder('policy_holder_last_name', 'Policy holder last name', 'string'),
  ofPolicyHolder('policy_holder_dob', 'Policy holder date of birth', 'date'),
  question('policy_number', 'Policy number', 'string', true),
  question('group_number', 'Group number', 'string', false),
];

/** The practice has to call an insurer that it can't ask electronically. */
const MANUAL_INSURANCE_FIELDS = [
  ...INSURANCE_FIELDS,
  question('provider_phone', 'Phone of the insurer', 'phone', true),
];

const PREFERENCES = {
  accept_manual_insurance: true,
  accept_supported_insurance: true,
  allow_visit_patient_location_override: true,
  audio_auto_logout: true,
  audio_chat_messages: true,
  audio_waiting_room: true,
  charting_cpt_codes_enabled: true,
  charting_enabled: true,
  charting_icd_codes_enabled: true,
  chat_enabled: true,
  default_pharmacy: 802,
  express_enabled: true,
  family_accounts: true,
  feature_flag_availability_filtering_in_reassign: true,
  feature_flag_create_patient: true,
  multiparty_visits_enabled: true,
  reassign_in_waiting_room: true,
  scheduling_enabled: true,
  sip_enabled: true,
  support_phone_number: '(555) 010-0142',
  validate_insurance_visit_confirmation_flow: true,
  video_solution: { video_provider: 'twilio' },
};

interface Name {
  id: number;
  handle: string;
  name: string;
  has_single_sign_on: boolean;
  sign_on_host?: string;
}

export function addPractice(world: World, names: Name): Practice {
  const address = world.addresses.add({
    line1: '14 Harbor Street',
    line2: null,
    city: 'Portland',
    state: 'ME',
    zip: '04101',
    country_iso: 'US',
    latitude: 43.6591,
    longitude: -70.2568,
  });
  const { id, name } = names;
  const trait = (key: string, value: unknown): Trait => ({
    id: `Practice:${id}:${key}`,
    owner_type: 'Practice',
    owner_id: id,
    name: key,
    value,
  });
  const practice = world.practices.add({
    ...names,
    kind: 'Primary care',
    branding: { logo: '/media/logo.svg', favicon: '/media/logo.svg' },
    current_version: '1.0',
    default_locale: 'en_US',
    phone: '5550100142',
    contact_phone: '5550100142',
    address_id: address.id,
    always_geoblock: false,
    allow_availability_provider_search: true,
    allow_scheduling_provider_search: true,
    locations_served: { asterisk: true, state: [] },
    cosignature_enabled: false,
    custom_terms: false,
    payment_account_processor: 'stripe',
    express_enabled: true,
    enablement_configs: { feature_flag_enable_express_rooms: true },
    misc_questions: { id: 5, name: 'Practice questions', default: false, questions: [] },
    visit_survey: {
      id: 6,
      name: 'Thanks',
      default: true,
      message: `<p>Thank you for choosing ${name}.</p>`,
      social: false,
      questions: [
        question('provider', 'How was your provider?', 'rating', false),
        question('overall', 'How was your visit?', 'rating', false),
        question('feedback', 'What could we do better?', 'string', false),
      ],
    },
    preferences: Object.entries(PREFERENCES).map(([name, value]) => trait(name, value)),
    verbiages: [
      trait('welcome', `Welcome to ${name}.`),
      trait('help', 'Call us on (555) 010-0142, every day from 8 am to 8 pm.'),
    ],
  });

  const segment = (order: number, caption: string, collector: Segment['collector']) =>
    world.segments.add({ name: caption, order, collector, roles: '', owner_type: 'Practice', owner_id: id });
  segment(2, 'Upcoming', 'impending');
  segment(1, 'Waiting room', 'waiting');
  segment(3, 'In visit', 'active');

  world.own('reports').add({
    practice_id: id,
    name: 'Visits',
    last_run_output_updated_at: null,
    last_run_output_url: null,
  });
  world
    .own('bulk_user_imports')
    .add({ practice_id: id, status: 'pending', file_name: 'patients.csv', rows: 25 });
  const questions = Object.entries(OPTIONS).map(([key, options]) => ({ name: key, options }));
  world.own('health_record_forms').add({ practice_id: id, questions });
  world.own('manual_insurance_forms').add({ practice_id: id, fields: MANUAL_INSURANCE_FIELDS });
  world.own('supported_insurance_forms').add({ practice_id: id, fields: INSURANCE_FIELDS });
  addChartForms(world, practice);
  return practice;
}

export interface VisitTypes {
  general: VisitType;
  skin: VisitType;
  checkup: VisitType;
}

export function addVisitTypes(world: World, practice: Practice): VisitTypes {
  const add = (name: string, description: string, cents: number, reason: string) =>
    world.visitTypes.add({
      practice_id: practice.id,
      name,
      description,
      status: 'published',
      main_provider: true,
      billing_default_price_cents: cents,
      billing_default_price_range: [cents],
      billing_reasons_for_no_charge: ['Follow-up visit', 'Technical problems', 'Billed another way'],
      billing_require_credit_card: cents > 0 ? 'as-required' : 'never',
      insurance_manual_price_cents: Math.round(cents / 2),
      insurance_manual_price_range: [Math.round(cents / 2)],
      insurance_supported_price_range: [],
      eprescribe_enabled: true,
      allow_visit_patient_location_override: true,
      chat_enabled: true,
      sip_enabled: true,
      phi_require_health_record: ['allergies', 'medications', 'conditions'],
      timing_impending_buffer_minutes: 15,
      timing_estimated_duration_minutes: 15,
      active_intake_form: {
        id: 1,
        name: 'Request',
        reasons: [question('reason', reason, 'string', true)],
        descriptions: [question('description-1', 'Tell us more about it', 'text', false)],
      },
      preferences: [],
      verbiages: [],
    });
  return {
    general: add('General visit', 'Colds, fevers, aches and questions', 0, 'What brings you in today?'),
    skin: add('Skin visit', 'Rashes, moles and irritations', 4500, 'What is wrong with your skin?'),
    // Offered only by a provider who is away, so a time must be chosen.
    checkup: add('Yearly checkup', 'An unhurried look at your health', 0, 'What should we look at?'),
  };
}
