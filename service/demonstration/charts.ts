/*
 * Holds the forms of a practice's charts as constants and writes them into the world.
 * addChartForms stores the questions with their templates on the practice, along with the trigger
 * that sends a chart out; addCharting sets up cosigning and the patients' histories. Texts in two
 * languages stay Bilingual objects here, so the language is chosen when they are turned into a
 * string or JSON, not when the world is filled.
 */
import { both, type Wording } from '../core/language';
import { TRIGGER_PATH } from '../outside/trigger-receiver';
import type { Practice } from '../records';
import type { World } from '../world';
import type { People } from './people';
import type { VisitTypes } from './practice';

/**
 * A template that is nothing but text: it asks no questions, so its output has no names in braces
 * to fill.
 */
const plain = (label: Wording, output: Wording) => ({ label, kind: 'text', output, questions: [] });

/**
 * Spreading more last lets a question add members or override the default, as place does with
 * required: 'yes'.
 */
const ask = (kind: string, name: string, label: Wording, more: object = {}) => ({
  kind,
  config: { name, label, required: 'no', ...more },
});

/**
 * Each name in braces is the name of a question below, in both languages, so renaming a question
 * means changing both outputs. The answers are worded to fit the sentence: fever brings a whole
 * sentence because {fever} stands alone on its line, and the Spanish output is "moderada", not
 * "Moderado" as on the label, to agree with "Intensidad".
 */
const PAIN = {
  label: both('Pain', 'Dolor'),
  kind: 'robust',
  output: both(
    'Pain: {place}\nStrength: {strength}\nSince: {since}\n{fever}',
    'Dolor: {place}\nIntensidad: {strength}\nDesde: {since}\n{fever}',
  ),
  questions: [
    ask('string', 'place', both('Where does it hurt?', '¿Dónde le duele?'), { required: 'yes' }),
    ask('options', 'strength', both('How strong is it?', '¿Qué tan fuerte es?'), {
      options: [
        { label: both('Mild', 'Leve'), output: both('mild', 'leve') },
        { label: both('Moderate', 'Moderado'), output: both('moderate', 'moderada') },
        { label: both('Severe', 'Fuerte'), output: both('severe', 'fuerte') },
      ],
    }),
    ask('date', 'since', both('Since when?', '¿Desde cuándo?')),
    ask('boolean', 'fever', both('Fever', 'Fiebre'), {
      yes_label: both('Present', 'Presente'),
      no_label: both('Absent', 'Ausente'),
      yes_output: both('With fever.', 'Con fiebre.'),
      no_output: both('No fever.', 'Sin fiebre.'),
    }),
  ],
};

/**
 * Two kinds of placeholder are nested here: {esignature} in the template names the question, while
 * ~signature~ belongs to the output of the question itself.
 */
const E_SIGNATURE = {
  label: both('Electronic signature', 'Firma electrónica'),
  kind: 'robust',
  output: both(
    'I saw this patient by video. Signed electronically by {esignature}',
    'Atendí a este paciente por video. Firmado electrónicamente por {esignature}',
  ),
  questions: [
    ask('esignature', 'esignature', both('Your full name', 'Su nombre completo'), {
      output: both(
        'I, ~signature~, saw this patient by video.',
        'Yo, ~signature~, atendí a este paciente por video.',
      ),
    }),
  ],
};

/**
 * The order matters, since store derives each question's id and position from it. Members left out
 * here, such as required, get their defaults there. "Plan" is a plain string because it is the
 * same word in both languages.
 */
const CHART_QUESTIONS = [
  {
    name: 'history',
    label: both('History of present illness', 'Historia de la enfermedad actual'),
    templates: [],
  },
  {
    name: 'subjective',
    label: both('Subjective', 'Subjetivo'),
    required: true,
    templates: [
      plain(both('In their words', 'En sus palabras'), both('The patient reports', 'El paciente refiere')),
      PAIN,
    ],
  },
  {
    name: 'objective',
    label: both('Objective', 'Objetivo'),
    initial_value: both('Alert and in no distress.', 'Alerta y tranquilo.'),
    templates: [],
  },
  { name: 'assessment', label: both('Assessment', 'Evaluación'), required: true, templates: [] },
  {
    name: 'plan',
    label: 'Plan',
    required: true,
    links_to_patient_details: true,
    templates: [
      plain(
        both('Rest and fluids', 'Reposo y líquidos'),
        both(
          'Rest, plenty of fluids, and another visit if it is not better in three days.',
          'Reposo, muchos líquidos y otra visita si no mejora en tres días.',
        ),
      ),
      plain(both('Follow-up', 'Seguimiento'), both('Follow-up visit in', 'Visita de seguimiento en')),
    ],
  },
];

/**
 * These go through store as well, in a call of their own, so their ids start at 1 again and are
 * unique only within this list.
 */
const ATTESTATIONS = [
  {
    name: 'signature',
    label: both('Attestation', 'Declaración'),
    attestation_type: 'signature',
    templates: [
      plain(
        both('Seen by video', 'Atención por video'),
        both('I saw this patient by video.', 'Atendí a este paciente por video.'),
      ),
      E_SIGNATURE,
    ],
  },
  {
    name: 'cosignature',
    label: both('Review', 'Revisión'),
    attestation_type: 'cosignature',
    initial_value: both(
      'I have reviewed this chart and agree with it.',
      'Revisé este expediente y estoy de acuerdo con él.',
    ),
    templates: [],
  },
];

/**
 * Unlike the chart questions, these go onto the practice as they stand, so their ids are written
 * out and have to be kept distinct by hand.
 */
const QUESTIONNAIRE = [
  { id: 1, name: 'smoking', label: both('Do you smoke?', '¿Fuma?'), kind: 'boolean', required: true },
  {
    id: 2,
    name: 'last_checkup',
    label: both('When was your last checkup?', '¿Cuándo fue su último chequeo?'),
    kind: 'date',
    required: false,
  },
  {
    id: 3,
    name: 'occupation',
    label: both('What is your work?', '¿En qué trabaja?'),
    kind: 'string',
    required: false,
  },
];

/**
 * The data is written as a short map and turned into a list of pairs: the first becomes { key:
 * 'patient_full_name', foreign_key: 'patient.name' }.
 */
const TRIGGER = {
  name: 'send-to-records',
  label: both('Send to Records System', 'Enviar al sistema de expedientes'),
  kind: 'activevisit:chart',
  url: TRIGGER_PATH,
  method: 'POST',
  version: 2,
  data: Object.entries({
    patient_full_name: 'patient.name',
    patient_dob: 'patient.born',
    phh_allergies: 'patient.allergies',
    obfuscated_id: 'visit',
    visit_chart_questions: 'chart',
  }).map(([key, foreign_key]) => ({ key, foreign_key })),
};

/** What the practice asks in its charts, and where it sends them. */
export function addChartForms(world: World, practice: Practice): void {
  const table = world.own('chart_question_templates');
  // Defaults come first, then the question's own members, and last the stored templates in place
  // of the bare ones. So "plan", fifth in its list, gets id 5 and position 4 but keeps its own
  // required: true. The inner position hides the outer one: a template is counted within its
  // question, and its practice_id ties it to the practice.
  const store = (questions: readonly { templates: object[] }[]) =>
    questions.map((question, position) => ({
      id: position + 1,
      position,
      kind: 'text',
      required: false,
      links_to_patient_details: false,
      ...question,
      templates: question.templates.map((template, position) =>
        table.add({ ...template, practice_id: practice.id, position }),
      ),
    }));
  Object.assign(practice, {
    chart_questions: store(CHART_QUESTIONS),
    attestation_questions: store(ATTESTATIONS),
  });
  // The id is made of owner and name, such as Practice:12:triggers for a practice with the id 12.
  // The value is a list, even with a single trigger in it.
  practice.preferences.push({
    id: `Practice:${practice.id}:triggers`,
    owner_type: 'Practice',
    owner_id: practice.id,
    name: 'triggers',
    value: [TRIGGER],
  });
}

/** Dr. Osei may ask Dr. Whitlock to cosign her general visits; the patients who are being seen have a history. */
export function addCharting(
  world: World,
  practice: Practice,
  { amara, daniel, george, hannah, marcus }: People,
  { general }: VisitTypes,
): void {
  practice['cosignature_enabled'] = true;
  practice['misc_questions'] = {
    id: 5,
    name: both('Practice questions', 'Preguntas del consultorio'),
    default: false,
    questions: QUESTIONNAIRE,
  };
  // This switch sits on the visit type, whereas each provider's part in cosigning is set on their
  // membership below.
  general['can_modify_cosign_request'] = true;
  // With as const each row keeps its exact types, so provider stays a user and cosignature a
  // string when the row is taken apart.
  for (const [provider, cosignature, npi] of [
    [amara, 'will_request_cosignature', '1000000012'],
    [daniel, 'is_cosigner', '1000000020'],
  ] as const) {
    provider['npi'] = npi;
    // A membership is found by visit type and user together, as a provider can have several. The !
    // needs both providers to be members of the general visit type already; otherwise this
    // assignment throws. That is why index.ts offers the visit type to them first.
    world.memberships.find(
      ({ visit_type_id, user_id }) => visit_type_id === general.id && user_id === provider.id,
    )!['cosignature'] = cosignature;
  }

  // A list that holds 'none' is not the same as a list left out: Marcus has 'none' for general
  // allergies, while George's record has no such member at all.
  for (const [patient, phh] of [
    [
      george,
      {
        allergies_medications: [both('Penicillin', 'Penicilina')],
        conditions: [both('High blood pressure', 'Presión alta')],
        medications: ['Lisinopril'],
      },
    ],
    [
      hannah,
      {
        allergies_general: [both('Pollen', 'Polen')],
        allergies_medications: ['none'],
        conditions: [both('Asthma', 'Asma')],
        medications: [both('Albuterol', 'Salbutamol')],
      },
    ],
    [
      marcus,
      {
        allergies_general: ['none'],
        procedures: [both('Knee surgery', 'Cirugía de rodilla')],
        family_history: ['Diabetes'],
      },
    ],
  ] as const) {
    const { vault_vault_id: vault, vault_health_doc_id: id } = patient;
    // Only phh is replaced. The rest of the document is read and written back, which keeps the
    // insurance that addBilling gave George.
    world.vault.write(vault, id, { ...world.vault.read(vault, id), phh });
  }
}
