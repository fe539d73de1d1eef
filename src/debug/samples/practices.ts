/*
 * Builds sample practices from one template: a plain one, a specialty that holds it twice, and a
 * full clinic with traits, forms and surveys. The template fills the common fields from a name and
 * a handle, and each export spreads the result, then adds or replaces fields. These spreads copy
 * the top level only, so nested objects such as the address are shared between the records.
 */
import { HEALTH_HISTORY_TEMPLATE, question } from './choices';
import { PRACTICE_ID, PRACTICE_TRAITS } from './practice-traits';

/**
 * Also the id of the first sample provider, which makes that provider the owner and a member of
 * these practices.
 */
export const OWNER_ID = 171;

const FOUNDED_AT = '2019-02-11T10:15:30.000-05:00';

/**
 * Every practice built by describePractice carries this one object, and its address_id is read
 * from here, so the two can't drift apart.
 */
const ADDRESS = {
  id: 612,
  line1: '18 Larkspur Lane',
  line2: null,
  city: 'Portland',
  state: 'ME',
  zip: '04103',
  addressable_id: PRACTICE_ID,
  addressable_type: 'Practice',
  created_at: FOUNDED_AT,
  updated_at: FOUNDED_AT,
  name: null,
  primary: true,
  country_iso: 'US',
  latitude: null,
  longitude: null,
};

/**
 * Used both in the template's survey and at the head of the clinic's longer one, so that question
 * 11 is the same in both.
 */
const PROVIDER_RATING = question(11, 'provider', 'How was your provider?', 'rating', false);
const FIRST_VISIT = question(21, 'first_visit', 'Is this your first visit?', 'boolean', true);

/**
 * The name is also woven into the survey's message and the title of the misc questions, and the
 * handle into the app protocol: 'test' gives 'rareze.test'. Replacing the name on a finished
 * record doesn't reach those texts.
 */
function describePractice(name: string, handle: string) {
  // Both apps get the same protocol and differ only in the store part of their link.
  const app = (store: string) => ({
    protocol: `rareze.${handle}`,
    buy_url: `https://${store}.example.test/rareze`,
  });
  return {
    name,
    handle,
    kind: 'Demo',
    phone: '2075550100',
    office: '2075550100',
    fax: '207-555-0100',
    business_hours: '',
    hostname: '',
    env: 'devtest',
    contact_phone: null,
    url: null,
    facebook: null,
    twitter: null,
    youtube: null,
    logo: null,
    is_branded: false,
    branding: { favicon: null, logo: null },
    custom_styles: null,
    background_images: null,
    custom_terms: false,
    available_apps: { iOS: app('ios'), Android: app('android') },
    owner_id: OWNER_ID,
    organization_providers_ids: [],
    address_id: ADDRESS.id,
    address: ADDRESS,
    video_solution: 'TokBox',
    has_integration: null,
    visit_types: [],
    visit_survey: {
      id: 6,
      name: 'thanks',
      default: false,
      message: `<p>Thank you for choosing ${name}.</p>`,
      social: true,
      social_share_message: '',
      questions: [PROVIDER_RATING],
    },
    misc_questions: { id: 5, name: `${name} Misc Question`, default: false, questions: [FIRST_VISIT] },
  };
}

export const TEST_PRACTICE = {
  ...describePractice('Test Practice', 'test'),
  member_ids: [OWNER_ID],
  address_ids: [ADDRESS.id],
  default_phh_template: { phh: {} },
  chart_questions: [],
  intake_form: {
    id: 1,
    name: 'Default Intake Form',
    default: true,
    reason: question(1, 'reason', 'Reason for your visit', 'string', true),
    description: [question(2, 'description', 'Describe your symptoms', 'text', true)],
  },
  preferences: [],
};

/**
 * The second practice differs in its name alone; its survey still thanks for choosing Test
 * Practice, as the message was made before the copy.
 */
export const TEST_SPECIALTY = {
  label: 'Test Specialty',
  practices: [TEST_PRACTICE, { ...TEST_PRACTICE, name: 'Test Practice #2' }],
};

/**
 * Held in a constant because the clinic below needs it three times: once for the whole record, and
 * once each for visit_survey and misc_questions. Those two are spread again so that only their
 * questions change; without that, their id, name and other fields would be lost.
 */
const larkspur = describePractice('Larkspur Clinic', 'larkspur');

/** Where the sample providers work. */
export const ACCESSIBLE_PRACTICE = {
  ...larkspur,
  ...PRACTICE_TRAITS,
  id: PRACTICE_ID,
  is_fully_branded: true,
  member_ids: [OWNER_ID, 172, 173, 174],
  default_phh_template: { phh: HEALTH_HISTORY_TEMPLATE },
  chart_questions: [
    {
      id: 41,
      name: 'assessment',
      label: 'Assessment',
      links_to_patient_details: false,
      templates: [{ id: 42, kind: 'simple', label: 'Normal exam' }],
    },
  ],
  visit_survey: {
    ...larkspur.visit_survey,
    questions: [
      PROVIDER_RATING,
      question(12, 'overall', 'How was your visit?', 'rating', false),
      question(13, 'recommend', 'Would you recommend us?', 'rating', false),
      question(14, 'feedback', 'What can we do better?', 'string', false),
    ],
  },
  misc_questions: {
    ...larkspur.misc_questions,
    questions: [
      FIRST_VISIT,
      question(22, 'travel', 'Have you been abroad this month?', 'boolean', true),
      question(23, 'family_doctor', 'Who is your family doctor?', 'string', true),
    ],
  },
  intake_form: {
    id: 9,
    name: 'Larkspur Intake Form',
    default: false,
    reason: question(30, 'reason', 'What brings you here?', 'string', true, 'A cough'),
    description: [question(31, 'description-1', 'Tell us more', 'text', false)],
  },
};
