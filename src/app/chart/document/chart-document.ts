import type { ChartCode, HealthDocumentChanges } from '@/api';
import {
  type AnswerOrigin,
  type AttestationType,
  type ChartEntry,
  type ChartQuestion,
  type ChartSignature,
  type HealthDocument,
  type IntakeAnswer,
  type Practice,
  sortItemsByKey,
  type User,
} from '@/store';
import { firstOf } from '@/utils';
import type { CodeKind } from '../codes/code-kinds';

/**
 * The versions of the document that an edit's author knows: first the one that the edit began with, then those that
 * its own writes may have made without an answer, which the draft adds.
 */
export type Basis = HealthDocument[];

/** A change of the chart, made to whichever copy of the document it goes into. */
export interface ChartEdit {
  basis: Basis;
  /** What it replaces or rests on. When somebody else has changed that, the edit is refused. */
  read(document: HealthDocument): unknown;
  apply(document: HealthDocument): HealthDocumentChanges;
  /** The signature that it writes. */
  signs?: 'chartSigner' | 'chartCoSigner';
}

/** Whether somebody else has changed what the edit would replace. */
export function isOvertaken({ basis, read }: Omit<ChartEdit, 'apply'>, document: HealthDocument): boolean {
  const current = JSON.stringify(read(document));
  return !basis.some((known) => JSON.stringify(read(known)) === current);
}

/** Questions of the kind "message" only tell something, and have no answer. */
export const getChartQuestions = (practice: Practice | undefined): ChartQuestion[] =>
  (practice?.chart_questions ?? []).filter((question) => question && question.kind !== 'message');

export const sortQuestions = (questions: readonly ChartQuestion[]): ChartQuestion[] =>
  sortItemsByKey('position', questions).map((question) => ({
    ...question,
    templates: Array.isArray(question.templates) ? sortItemsByKey('position', question.templates) : [],
  }));

/** Each has an answer of its own. Other clients know only the first of a type, under the type's name. */
export const listAttestations = (practice: Practice | undefined, type: AttestationType): ChartQuestion[] =>
  sortQuestions(practice?.attestation_questions ?? [])
    .filter((question) => question.attestation_type === type)
    .map((question, index) => ({
      ...question,
      required: true,
      attestation_key: index > 0 ? `${type}_${index + 1}` : type,
    }));

/** Nothing for a question of the chart itself. */
export const getAttestationKey = ({ attestation_key, attestation_type }: ChartQuestion) =>
  attestation_key || attestation_type || undefined;

/** What was attested with a signature. */
export const listAttested = (document: HealthDocument | undefined, type: AttestationType): ChartEntry[] =>
  Object.keys(document?.attestations ?? {})
    .filter((key) => key.startsWith(type))
    .sort()
    .flatMap((key) => document?.attestations?.[key] ?? [])
    .filter(({ value }) => value);

export const decodeQuotes = (text: string) => text.replaceAll('&quot;', '"').replaceAll('&#39;', "'");

/** A template's text holds brackets as HTML writes them: "SpO2 &lt;90" is to be read as it was entered. */
export const toShownAnswer = (answer: ChartEntry | undefined): ChartEntry | undefined =>
  answer?.generated_from_dynamic_template_id == null
    ? answer
    : { ...answer, value: answer.value?.replaceAll('&lt;', '<').replaceAll('&gt;', '>') };

export const getHealthDocSignature = ({ full_name_with_prefix, npi }: User): ChartSignature => ({
  full_name_with_prefix,
  // Left out, the number of a signature that was stored before would stay.
  npi: npi ?? null,
});

export function findAnswer(
  document: HealthDocument | undefined,
  question: ChartQuestion,
): ChartEntry | undefined {
  const key = getAttestationKey(question);
  const answer = key
    ? document?.attestations?.[key]
    : document?.chart?.find((entry) => entry?.label === question.label);
  return answer ?? undefined;
}

/** Every question has its place in the chart, answered or not: others read an answer by its place. */
const toUnanswered = (
  { label, name, links_to_patient_details, own_summary_page, required, position }: ChartQuestion,
  index: number,
): ChartEntry => ({
  label,
  name,
  links_to_patient_details,
  value: null,
  own_summary_page,
  required,
  position: position ?? index,
});

/** Nothing written before a signature may slip in under it afterwards. */
const readAnswer = (question: ChartQuestion) => (document: HealthDocument) => [
  findAnswer(document, question)?.value || '',
  document.chartSigner,
];

export function answerEdit(
  basis: Basis,
  question: ChartQuestion,
  text: string,
  { template_id, generated_from_dynamic_template_id, concise_template_responses }: AnswerOrigin,
  allQuestions: readonly ChartQuestion[],
): ChartEdit {
  const { label, name, attestation_type, links_to_patient_details, own_summary_page } = question;
  const value = decodeQuotes(text);
  const key = getAttestationKey(question);
  // Named also when there are none: an attestation would keep those of the one before it.
  const generated = { generated_from_dynamic_template_id, concise_template_responses };
  return {
    basis,
    read: readAnswer(question),
    apply({ chart, attestations }) {
      const entries = chart ?? allQuestions.map(toUnanswered);
      if (key) {
        const attestation = { label, name, template_id, attestation_type, value, ...generated };
        return { chart: entries, attestations: { ...attestations, [key]: attestation } };
      }
      const entry = {
        label,
        name,
        template_id,
        links_to_patient_details,
        value,
        own_summary_page,
        ...generated,
      };
      const isListed = entries.some((other) => other?.label === label);
      return {
        chart: isListed
          ? entries.map((other) => (other?.label === label ? entry : other))
          : [...entries, entry],
        attestations: attestations ?? {},
      };
    },
  };
}

export function removalEdit(basis: Basis, question: ChartQuestion): ChartEdit {
  const key = getAttestationKey(question);
  return {
    basis,
    read: readAnswer(question),
    apply: ({ chart, attestations }) =>
      key
        ? { attestations: { ...attestations, [key]: undefined } }
        : {
            chart: (chart ?? []).map((entry, index) =>
              entry?.label === question.label ? toUnanswered(question, index) : entry,
            ),
          },
  };
}

export const getChiefComplaint = (document: HealthDocument | undefined): string =>
  String(firstOf(document?.reason)?.response ?? '');

export const complaintEdit = (basis: Basis, text: string, question: IntakeAnswer | undefined): ChartEdit => ({
  basis,
  read: (document) => [getChiefComplaint(document), document.chartSigner],
  apply({ reason }) {
    const [first, ...others] = [reason ?? []].flat();
    const changed = { ...first, ...question, response: text };
    return { reason: others.length > 0 ? [changed, ...others] : changed };
  },
});

export const codesEdit = (basis: Basis, kind: CodeKind, codes: readonly ChartCode[]): ChartEdit => ({
  basis,
  read: ({ chart_codes, chartSigner }) => [chart_codes?.[kind] ?? [], chartSigner],
  apply: () => ({ chart_codes: { [kind]: codes } }),
});

/** A signature stands for the whole chart as its signer saw it, and never in place of a colleague's. */
export const signatureEdit = (
  basis: Basis,
  section: NonNullable<ChartEdit['signs']>,
  user: User,
): ChartEdit => ({
  basis,
  signs: section,
  read: (document) => [
    document.chart,
    document.reason,
    document.chart_codes,
    document.notes,
    listAttested(document, 'signature').map(({ value }) => value),
    listAttested(document, 'cosignature').map(({ value }) => value),
    document[section],
  ],
  apply: () => ({ [section]: getHealthDocSignature(user) }),
});
