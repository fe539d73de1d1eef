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
 * The versions of the document that an edit's author knows: first the one that the edit began with, then those that its
 * own writes have made. The draft adds them before each write, whose answer may get lost.
 */
export type Basis = HealthDocument[];

/** A change of the chart. It is made to the copy that the vault has when it is written. */
export interface ChartEdit {
  basis: Basis;
  /** The part of the document that the edit replaces or rests on. It is refused when somebody else has changed that. */
  read(document: HealthDocument): unknown;
  apply(document: HealthDocument): HealthDocumentChanges;
  /** The section of the signature, if the edit writes one. */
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

/** Attestations have an answer each. Other clients know only the first of a type, under the type's name. */
export const listAttestations = (practice: Practice | undefined, type: AttestationType): ChartQuestion[] =>
  sortQuestions(practice?.attestation_questions ?? [])
    .filter((question) => question.attestation_type === type)
    .map((question, index) => ({
      ...question,
      required: true,
      attestation_key: index > 0 ? `${type}_${index + 1}` : type,
    }));

/** The key of an attestation's answer; nothing for a question of the chart itself. */
export const getAttestationKey = ({ attestation_key, attestation_type }: ChartQuestion) =>
  attestation_key || attestation_type || undefined;

/** The attestations that were answered with a signature of that type. */
export const listAttested = (document: HealthDocument | undefined, type: AttestationType): ChartEntry[] =>
  Object.keys(document?.attestations ?? {})
    .filter((key) => key.startsWith(type))
    .sort()
    .flatMap((key) => document?.attestations?.[key] ?? [])
    .filter(({ value }) => value);

export const decodeQuotes = (text: string) => text.replaceAll('&quot;', '"').replaceAll('&#39;', "'");

/** A template's text is stored with HTML's brackets, and read as it was entered: "SpO2 &lt;90" as "SpO2 <90". */
export const toShownAnswer = (answer: ChartEntry | undefined): ChartEntry | undefined =>
  answer?.generated_from_dynamic_template_id == null
    ? answer
    : { ...answer, value: answer.value?.replaceAll('&lt;', '<').replaceAll('&gt;', '>') };

export const getHealthDocSignature = ({ full_name_with_prefix, npi }: User): ChartSignature => ({
  full_name_with_prefix,
  // Null, since the merge would keep the number of a former signature if this had none.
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

/** Unanswered questions have an entry, too, since other systems read an answer by its place in the list. */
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

/** An answer rests on the signature, too: what was typed before a colleague signed isn't added to the signed chart. */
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
  // Present even when undefined, or the merge would keep those of the attestation before it.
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

/** A signature stands for the whole chart as its signer saw it, and never replaces a colleague's. */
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
