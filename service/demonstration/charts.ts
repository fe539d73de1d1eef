import { TRIGGER_PATH } from '../outside/trigger-receiver';
import type { Practice } from '../records';
import type { World } from '../world';
import type { People } from './people';
import type { VisitTypes } from './practice';

const plain = (label: string, output: string) => ({ label, kind: 'text', output, questions: [] });

const ask = (kind: string, name: string, label: string, more: object = {}) => ({
  kind,
  config: { name, label, required: 'no', ...more },
});

const PAIN = {
  label: 'Pain',
  kind: 'robust',
  output: 'Pain: {place}\nStrength: {strength}\nSince: {since}\n{fever}',
  questions: [
    ask('string', 'place', 'Where does it hurt?', { required: 'yes' }),
    ask('options', 'strength', 'How strong is it?', {
      options: ['Mild', 'Moderate', 'Severe'].map((label) => ({ label, output: label.toLowerCase() })),
    }),
    ask('date', 'since', 'Since when?'),
    ask('boolean', 'fever', 'Fever', {
      yes_label: 'Present',
      no_label: 'Absent',
      yes_output: 'With fever.',
      no_output: 'No fever.',
    }),
  ],
};

const E_SIGNATURE = {
  label: 'Electronic signature',
  kind: 'robust',
  output: 'I saw this patient by video. Signed electronically by {esignature}',
  questions: [
    ask('esignature', 'esignature', 'Your full name', {
      output: 'I, ~signature~, saw this patient by video.',
    }),
  ],
};

const CHART_QUESTIONS = [
  { name: 'history', label: 'History of present illness', templates: [] },
  {
    name: 'subjective',
    label: 'Subjective',
    required: true,
    templates: [plain('In their words', 'The patient reports'), PAIN],
  },
  { name: 'objective', label: 'Objective', initial_value: 'Alert and in no distress.', templates: [] },
  { name: 'assessment', label: 'Assessment', required: true, templates: [] },
  {
    name: 'plan',
    label: 'Plan',
    required: true,
    links_to_patient_details: true,
    templates: [
      plain(
        'Rest and fluids',
        'Rest, plenty of fluids, and another visit if it is not better in three days.',
      ),
      plain('Follow-up', 'Follow-up visit in'),
    ],
  },
];

const ATTESTATIONS = [
  {
    name: 'signature',
    label: 'Attestation',
    attestation_type: 'signature',
    templates: [plain('Seen by video', 'I saw this patient by video.'), E_SIGNATURE],
  },
  {
    name: 'cosignature',
    label: 'Review',
    attestation_type: 'cosignature',
    initial_value: 'I have reviewed this chart and agree with it.',
    templates: [],
  },
];

const QUESTIONNAIRE = [
  { id: 1, name: 'smoking', label: 'Do you smoke?', kind: 'boolean', required: true },
  { id: 2, name: 'last_checkup', label: 'When was your last checkup?', kind: 'date', required: false },
  { id: 3, name: 'occupation', label: 'What is your work?', kind: 'string', required: false },
];

const TRIGGER = {
  name: 'send-to-records',
  label: 'Send to Records System',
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
    name: 'Practice questions',
    default: false,
    questions: QUESTIONNAIRE,
  };
  general['can_modify_cosign_request'] = true;
  for (const [provider, cosignature, npi] of [
    [amara, 'will_request_cosignature', '1000000012'],
    [daniel, 'is_cosigner', '1000000020'],
  ] as const) {
    provider['npi'] = npi;
    world.memberships.find(
      ({ visit_type_id, user_id }) => visit_type_id === general.id && user_id === provider.id,
    )!['cosignature'] = cosignature;
  }

  for (const [patient, phh] of [
    [
      george,
      {
        allergies_medications: ['Penicillin'],
        conditions: ['High blood pressure'],
        medications: ['Lisinopril'],
      },
    ],
    [
      hannah,
      {
        allergies_general: ['Pollen'],
        allergies_medications: ['none'],
        conditions: ['Asthma'],
        medications: ['Albuterol'],
      },
    ],
    [marcus, { allergies_general: ['none'], procedures: ['Knee surgery'], family_history: ['Diabetes'] }],
  ] as const) {
    const { vault_vault_id: vault, vault_health_doc_id: id } = patient;
    world.vault.write(vault, id, { ...world.vault.read(vault, id), phh });
  }
}
