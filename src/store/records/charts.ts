import type { ChartCode } from '@/api';
import type { Fields } from '../record-table';
import type { ID } from '../template';

export type AttestationType = 'signature' | 'cosignature';

/** A question of a robust template. */
export type TemplateQuestion = Fields<{
  kind: string;
  config: Fields<{
    /** Of the answer, and of the variable that the template's text names. */
    name: string;
    label: string;
    /** "yes", "true", "1" and the like. */
    required: string | boolean;
    initial_value: string;
    /** Of an e-signature: its line, as HTML. */
    output: string;
    yes_label: string;
    no_label: string;
    yes_output: string;
    no_output: string;
    options: Fields<{ label: string; output: string }>[];
  }>;
}>;

/** A text to add to an answer, or a form whose answers are poured into a text ("robust"). */
export interface ChartTemplate
  extends Fields<{
    label: string;
    position: number;
    kind: string;
    template_type: string;
    output: string;
    questions: TemplateQuestion[];
    /** The older name of `questions`. */
    robusts: TemplateQuestion[];
  }> {
  id: ID;
}

/** What a practice asks in its charts, or has its providers attest. */
export type ChartQuestion = Fields<{
  kind: string;
  /** Answers are matched to their questions by it. */
  label: string;
  name: string;
  position: number;
  required: boolean;
  /** The patient reads the answer. */
  links_to_patient_details: boolean;
  own_summary_page: boolean;
  initial_value: string;
  templates: ChartTemplate[];
  attestation_type: AttestationType;
  /** The document's key for the answer, where it isn't the type. */
  attestation_key: string;
}>;

export type TemplateResponse = Fields<{ label: string; name: string; response: unknown; timestamp: string }>;

/** Where an answer's text came from. */
export type AnswerOrigin = Fields<{
  template_id: ID;
  generated_from_dynamic_template_id: ID;
  concise_template_responses: TemplateResponse[];
}>;

/** An answer, with the question as it was asked. */
export interface ChartEntry extends ChartQuestion, AnswerOrigin {
  value?: string | null;
}

export type ChartSignature = Fields<{ full_name_with_prefix: string; npi: string }>;

export type ChartAddendum = Fields<{
  user_id: number;
  visit_id: number;
  posted_at: string;
  text: string;
  signature: ChartSignature;
}>;

/** The chart, as parts of the visit's health document. */
export type ChartSections = Fields<{
  chart: ChartEntry[];
  /** The first of each type has the type as its key. */
  attestations: Fields<Record<string, ChartEntry>>;
  notes: ChartAddendum[];
  chart_codes: Fields<{ icd: ChartCode[]; cpt: ChartCode[] }>;
  chartSigner: ChartSignature;
  chartCoSigner: ChartSignature;
}>;
