import type { HealthDocumentChanges } from '@/api';
import {
  type AnswerOrigin,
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

/** A change of the chart, made to whichever copy of the document it goes into. */
export interface ChartEdit {
  /** What it replaces or rests on. When somebody else has changed that, the edit is refused. */
  read(document: HealthDocument): unknown;
  apply(document: HealthDocument): HealthDocumentChanges;
}

/** Questions of the kind "message" only tell something, and have no answer. */
export const getChartQuestions = (practice: Practice | undefined): ChartQuestion[] =>
  (practice?.chart_questions ?? []).filter((question) => question && question.kind !== 'message');

export const sortQuestions = (questions: readonly ChartQuestion[]): ChartQuestion[] =>
  sortItemsByKey('position', questions).map((question) => ({
    ...question,
    templates: Array.isArray(question.templates) ? sortItemsByKey('position', question.templates) : [],
  }));

export const decodeQuotes = (text: string) => text.replaceAll('&quot;', '"').replaceAll('&#39;', "'");

export const getHealthDocSignature = ({ full_name_with_prefix, npi }: User): ChartSignature => ({
  full_name_with_prefix,
  // Left out, the number of a signature that was stored before would stay.
  npi: npi ?? null,
});

export function findAnswer(
  document: HealthDocument | undefined,
  question: ChartQuestion,
): ChartEntry | undefined {
  const { attestation_type: type, label } = question;
  return (
    (type ? document?.attestations?.[type] : document?.chart?.find((entry) => entry?.label === label)) ??
    undefined
  );
}

/** The first save lists every question, so that the chart keeps the practice's order. */
const listUnanswered = (questions: readonly ChartQuestion[]): ChartEntry[] =>
  questions.map(({ label, name, links_to_patient_details, own_summary_page, required, position }, index) => ({
    label,
    name,
    links_to_patient_details,
    value: null,
    own_summary_page,
    required,
    position: position ?? index,
  }));

export function answerEdit(
  question: ChartQuestion,
  text: string,
  { template_id, generated_from_dynamic_template_id, concise_template_responses }: AnswerOrigin,
  allQuestions: readonly ChartQuestion[],
): ChartEdit {
  const { label, name, attestation_type, links_to_patient_details, own_summary_page } = question;
  const value = decodeQuotes(text);
  // Named also when there are none: an attestation would keep those of the one before it.
  const generated = { generated_from_dynamic_template_id, concise_template_responses };
  return {
    read: (document) => findAnswer(document, question)?.value || '',
    apply({ chart, attestations }) {
      const entries = chart ?? listUnanswered(allQuestions);
      if (attestation_type) {
        const attestation = { label, name, template_id, attestation_type, value, ...generated };
        return { chart: entries, attestations: { ...attestations, [attestation_type]: attestation } };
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

export const removalEdit = (question: ChartQuestion): ChartEdit => ({
  read: (document) => findAnswer(document, question)?.value || '',
  apply: ({ chart, attestations }) =>
    question.attestation_type
      ? { attestations: { ...attestations, [question.attestation_type]: undefined } }
      : { chart: (chart ?? []).filter((entry) => entry?.label !== question.label) },
});

export const getChiefComplaint = (document: HealthDocument | undefined): string =>
  String(firstOf(document?.reason)?.response ?? '');

export const complaintEdit = (text: string, question: IntakeAnswer | undefined): ChartEdit => ({
  read: getChiefComplaint,
  apply({ reason }) {
    const [first, ...others] = [reason ?? []].flat();
    const changed = { ...first, ...question, response: text };
    return { reason: others.length > 0 ? [changed, ...others] : changed };
  },
});

/** A signature stands for the whole chart as its signer saw it. */
export const signatureEdit = (section: 'chartSigner' | 'chartCoSigner', user: User): ChartEdit => ({
  read: ({ chart, reason, chart_codes, notes }) => [chart, reason, chart_codes, notes],
  apply: () => ({ [section]: getHealthDocSignature(user) }),
});
