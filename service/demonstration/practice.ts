/*
 * Builds a practice with its address, settings, texts and forms, and then the visit types that it
 * offers. The constants hold form fields and choices, which addPractice turns into records that
 * point back to the practice by its id. addVisitTypes needs that practice, and offer links a visit
 * type to providers through memberships. Texts made with both come in English and Spanish; a plain
 * string stands where one text does for the two.
 */
import { both, type Wording } from '../core/language';
import type { New } from '../core/tables';
import type { Address, Practice, Segment, Trait, User, VisitType } from '../records';
import type { World } from '../world';
import { addChartForms } from './charts';

/**
 * The keys become the question names of the health record form in addPractice. addPatients writes
 * confirmed_phh under two of them, allergies_medications and conditions, so a renamed key has to
 * be changed there too.
 */
const OPTIONS = {
  allergies_general: [
    both('Pollen', 'Polen'),
    both('Dust', 'Polvo'),
    both('Latex', 'Látex'),
    both('Peanuts', 'Cacahuates'),
    both('Shellfish', 'Mariscos'),
  ],
  allergies_medications: [
    both('Penicillin', 'Penicilina'),
    both('Sulfa drugs', 'Sulfas'),
    both('Aspirin', 'Aspirina'),
    both('Ibuprofen', 'Ibuprofeno'),
    both('Codeine', 'Codeína'),
  ],
  medications: [
    'Lisinopril',
    both('Metformin', 'Metformina'),
    both('Albuterol', 'Salbutamol'),
    both('Atorvastatin', 'Atorvastatina'),
    both('Levothyroxine', 'Levotiroxina'),
  ],
  conditions: [
    both('Asthma', 'Asma'),
    both('High blood pressure', 'Presión alta'),
    'Diabetes',
    both('Migraine', 'Migraña'),
    both('Eczema', 'Eccema'),
  ],
  procedures: [
    both('Appendectomy', 'Cirugía de apéndice'),
    both('Tonsillectomy', 'Cirugía de amígdalas'),
    both('Knee surgery', 'Cirugía de rodilla'),
    both('Cesarean section', 'Cesárea'),
  ],
  family_history: [
    both('Heart disease', 'Enfermedad del corazón'),
    'Diabetes',
    both('Stroke', 'Derrame cerebral'),
    both('Cancer', 'Cáncer'),
    both('High blood pressure', 'Presión alta'),
  ],
};

/**
 * Builds one form field that isn't filled in yet. Options that are left out become null rather
 * than undefined, so the key survives when the form is written as JSON. A caller that needs a
 * value or a mask spreads the result and sets it afterwards.
 */
const question = (name: string, label: Wording, kind: string, required: boolean, options?: unknown[]) => ({
  name,
  label,
  kind,
  required,
  value: null,
  mask: null,
  options: options ?? null,
});

const RELATIONSHIPS = [
  { value: 'self', label: both('Self', 'El paciente') },
  { value: 'spouse', label: both('Spouse', 'Cónyuge') },
  { value: 'father', label: both('Father', 'Padre') },
  { value: 'mother', label: both('Mother', 'Madre') },
  { value: 'son', label: both('Son', 'Hijo') },
  { value: 'daughter', label: both('Daughter', 'Hija') },
  { value: 'legal custodian/guardian', label: both('Legal custodian/guardian', 'Tutor legal') },
];

/** The mask 2 marks what is not asked of a patient who holds the policy. */
const ofPolicyHolder = (name: string, label: Wording, kind: string) => ({
  ...question(name, label, kind, true),
  mask: 2,
});

/**
 * The name and birth date of the policy holder are required but carry the mask, and group_number
 * is the one optional field. The manual form starts from this same list, so a change here reaches
 * both forms.
 */
const INSURANCE_FIELDS = [
  {
    ...question(
      'relationship_to_patient',
      both('Policy holder', 'Titular de la póliza'),
      'options',
      true,
      RELATIONSHIPS,
    ),
    value: 'Self',
  },
  ofPolicyHolder(
    'policy_holder_first_name',
    both('Policy holder first name', 'Nombre del titular'),
    'string',
  ),
  ofPolicyHolder(
    'policy_holder_last_name',
    both('Policy holder last name', 'Apellido del titular'),
    'string',
  ),
  ofPolicyHolder(
    'policy_holder_dob',
    both('Policy holder date of birth', 'Fecha de nacimiento del titular'),
    'date',
  ),
  question('policy_number', both('Policy number', 'Número de póliza'), 'string', true),
  question('group_number', both('Group number', 'Número de grupo'), 'string', false),
];

/** The practice has to call an insurer that it can't ask electronically. */
const MANUAL_INSURANCE_FIELDS = [
  ...INSURANCE_FIELDS,
  question('provider_phone', both('Phone of the insurer', 'Teléfono de la aseguradora'), 'phone', true),
];

/**
 * addPractice makes one trait of each entry, so a nested value such as video_solution remains a
 * single preference. The support phone number is added there, because it depends on the practice.
 */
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
  validate_insurance_visit_confirmation_flow: true,
  video_solution: { video_provider: 'twilio' },
};

/**
 * Spread whole into the practice record, so a property added here ends up there as well.
 */
interface Name {
  /**
   * Chosen by the caller. addPractice uses it as the owner of traits, segments and forms, so two
   * practices must not share one.
   */
  id: number;
  handle: string;
  name: string;
  has_single_sign_on: boolean;
  sign_on_host?: string;
}

const HARBOR_STREET = {
  line1: '14 Harbor Street',
  line2: null,
  city: 'Portland',
  state: 'ME',
  zip: '04101',
  country_iso: 'US',
  latitude: 43.6591,
  longitude: -70.2568,
};

/** What a practice has of its own; all others share the first one's. */
interface PracticeLook {
  /**
   * When left out, the practice still gets an address record of its own, with the content of
   * HARBOR_STREET.
   */
  address?: New<Address>;
  /**
   * A bare file name: 'logo' becomes /media/logo.svg, which serves as the favicon too.
   */
  logo?: string;
  /** As "(555) 010-0142". */
  phone?: string;
  /**
   * Further verbiages by name. The mere presence of custom_practice_terms also turns on
   * custom_terms. A key such as welcome doesn't replace the standard text but adds a second trait
   * with the same id.
   */
  texts?: Record<string, Wording>;
}

/**
 * The address is added first, because the practice record stores its id. Segments, the report, the
 * import and the forms follow and refer to the practice by id, and the chart forms come last,
 * since they are given the finished record. Nothing here checks whether the id is already taken.
 */
export function addPractice(
  world: World,
  names: Name,
  { address: place = HARBOR_STREET, logo = 'logo', phone = '(555) 010-0142', texts = {} }: PracticeLook = {},
): Practice {
  // Copied, so that practices at the default address don't hand the one HARBOR_STREET object to
  // the table.
  const address = world.addresses.add({ ...place });
  const { id, name } = names;
  // '(555) 010-0142' becomes 5550100142. The record holds the digits, while the help text and
  // support_phone_number keep the readable form.
  const digits = phone.replace(/\D/g, '');
  // Preferences and verbiages share this form of id, as in Practice:12:welcome, so a name used in
  // both would give two traits the same id.
  const trait = (key: string, value: unknown): Trait => ({
    id: `Practice:${id}:${key}`,
    owner_type: 'Practice',
    owner_id: id,
    name: key,
    value,
  });
  // Preferences and verbiages are kept as arrays on the record itself, which is why addPatients
  // can simply push one more preference onto the practice.
  const practice = world.practices.add({
    ...names,
    kind: 'Primary care',
    branding: { logo: `/media/${logo}.svg`, favicon: `/media/${logo}.svg` },
    current_version: '1.0',
    default_locale: 'en_US',
    phone: digits,
    contact_phone: digits,
    address_id: address.id,
    always_geoblock: false,
    allow_availability_provider_search: true,
    allow_scheduling_provider_search: true,
    locations_served: { asterisk: true, state: [] },
    cosignature_enabled: false,
    custom_terms: 'custom_practice_terms' in texts,
    payment_account_processor: 'stripe',
    express_enabled: true,
    enablement_configs: { feature_flag_enable_express_rooms: true },
    misc_questions: {
      id: 5,
      name: both('Practice questions', 'Preguntas del consultorio'),
      default: false,
      questions: [],
    },
    visit_survey: {
      id: 6,
      name: 'Thanks',
      default: true,
      message: both(`<p>Thank you for choosing ${name}.</p>`, `<p>Gracias por elegir ${name}.</p>`),
      social: false,
      questions: [
        question(
          'provider',
          both('How was your provider?', '¿Cómo le atendió su proveedor?'),
          'rating',
          false,
        ),
        question('overall', both('How was your visit?', '¿Qué le pareció la visita?'), 'rating', false),
        question('feedback', both('What could we do better?', '¿Qué podríamos mejorar?'), 'string', false),
      ],
    },
    preferences: Object.entries({ ...PREFERENCES, support_phone_number: phone }).map(([name, value]) =>
      trait(name, value),
    ),
    verbiages: [
      trait('welcome', both(`<h2>Welcome to ${name}.</h2>`, `<h2>Le damos la bienvenida a ${name}.</h2>`)),
      trait(
        'help',
        both(
          `Call us on ${phone}, every day from 8 am to 8 pm.`,
          `Llámenos al ${phone}, todos los días de 8 a. m. a 8 p. m.`,
        ),
      ),
      ...Object.entries(texts).map(([key, text]) => trait(key, text)),
    ],
  });

  const segment = (order: number, caption: Wording, collector: Segment['collector']) =>
    world.segments.add({ name: caption, order, collector, roles: '', owner_type: 'Practice', owner_id: id });
  // The first argument gives the position, not the sequence of these calls: the waiting room is 1,
  // upcoming is 2 and in visit is 3.
  segment(2, both('Upcoming', 'Próximas'), 'impending');
  segment(1, both('Waiting room', 'Sala de espera'), 'waiting');
  segment(3, both('In visit', 'En visita'), 'active');

  // The null fields stand for a report that hasn't run yet. The calls in practice-calls.ts expect
  // report 1 to be called Visits, so this one has to keep that id.
  world.own('reports').add({
    practice_id: id,
    name: both('Visits', 'Visitas'),
    last_run_output_updated_at: null,
    last_run_output_url: null,
  });
  // Left pending, so that there is an import to execute; practice-calls.ts reads and executes the
  // one with id 1.
  world
    .own('bulk_user_imports')
    .add({ practice_id: id, status: 'pending', file_name: 'patients.csv', rows: 25 });
  // Gives six questions in the order of the keys, the first being allergies_general with its five
  // options.
  const questions = Object.entries(OPTIONS).map(([key, options]) => ({ name: key, options }));
  world.own('health_record_forms').add({ practice_id: id, questions });
  world.own('manual_insurance_forms').add({ practice_id: id, fields: MANUAL_INSURANCE_FIELDS });
  world.own('supported_insurance_forms').add({ practice_id: id, fields: INSURANCE_FIELDS });
  addChartForms(world, practice);
  return practice;
}

/**
 * addVisits accepts exactly these keys as the type of a visit, through keyof VisitTypes, so a type
 * that it should use needs an entry here.
 */
export interface VisitTypes {
  general: VisitType;
  skin: VisitType;
  checkup: VisitType;
}

/**
 * Adds a published visit type, with the settings that don't differ between types written out here.
 * The price decides several fields: 4500 cents give a manual insurance price of 2250 and a card
 * as-required, while 0 gives 0 and never. Rounding keeps whole cents for an odd price, so 4501
 * becomes 2251. In the intake form the reason must be answered, and the longer description may be
 * skipped.
 */
export const addVisitType = (
  world: World,
  practice: Practice,
  name: Wording,
  description: Wording,
  cents: number,
  reason: Wording,
) =>
  world.visitTypes.add({
    practice_id: practice.id,
    name,
    description,
    status: 'published',
    main_provider: true,
    billing_default_price_cents: cents,
    billing_default_price_range: [cents],
    billing_reasons_for_no_charge: [
      both('Follow-up visit', 'Visita de seguimiento'),
      both('Technical problems', 'Problemas técnicos'),
      both('Billed another way', 'Se cobró de otra forma'),
    ],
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
      descriptions: [
        question('description-1', both('Tell us more about it', 'Cuéntenos más'), 'text', false),
      ],
    },
    preferences: [],
    verbiages: [],
  });

/**
 * Adds one membership for each provider, and none when no provider is given. It doesn't look for
 * an earlier membership, so repeating a call sends the same pair to the table again.
 */
export function offer(world: World, { id: visit_type_id }: VisitType, ...providers: User[]): void {
  for (const { id: user_id } of providers) {
    world.memberships.add({
      visit_type_id,
      user_id,
      main_provider: true,
      unschedulable_for_patients: false,
      locations_served: { asterisk: true, state: [] },
    });
  }
}

export function addVisitTypes(world: World, practice: Practice): VisitTypes {
  const add = (name: Wording, description: Wording, cents: number, reason: Wording) =>
    addVisitType(world, practice, name, description, cents, reason);
  // The types are added in the order written, general first, which matters wherever the table
  // numbers its records. Callers get them by key and need not know the ids.
  return {
    general: add(
      both('General visit', 'Visita general'),
      both('Colds, fevers, aches and questions', 'Resfriados, fiebre, dolores y preguntas'),
      0,
      both('What brings you in today?', '¿Cuál es el motivo de su visita?'),
    ),
    skin: add(
      both('Skin visit', 'Visita de la piel'),
      both('Rashes, moles and irritations', 'Erupciones, lunares e irritaciones'),
      4500,
      both('What is wrong with your skin?', '¿Qué problema tiene en la piel?'),
    ),
    // Offered only by a provider who is away, so a time must be chosen.
    checkup: add(
      both('Yearly checkup', 'Chequeo anual'),
      both('An unhurried look at your health', 'Una revisión de su salud, sin prisas'),
      0,
      both('What should we look at?', '¿Qué le gustaría que revisáramos?'),
    ),
  };
}
