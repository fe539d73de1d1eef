import type { ReactNode } from 'react';
import type { ChartCode } from '@/api';
import type { Handler, StyleInput } from '@/framework';
import type {
  AnswerOrigin,
  ChartEntry,
  ChartQuestion,
  ChartTemplate,
  HealthDocument,
  ID,
  PHIRecord,
  Practice,
  TemplateQuestion,
  TemplateResponse,
  User,
  Visit,
  VisitType,
} from '@/store';
import type { CodeKind } from '../codes/code-kinds';
import type { ChartEdit } from '../document/chart-document';
import type { ChartDraft } from '../document/chart-draft';

export interface ChartFragmentProps {
  /** By default the current visit. */
  visit?: Visit;
  viewOnly?: boolean;
  /** Offers "Add Addendum" in place of saving and signing. */
  showAddendum?: boolean;
  /** True unless it is false. */
  showChiefComplaint?: boolean;
  titleStyle?: StyleInput;
  /** The callbacks follow only what has reached the vault. */
  onSaveNow?: Handler;
  onSaveTemplate?: Handler;
  onSignNow?: Handler;
  onSignLater?: Handler;
  onCosignNow?: Handler;
}

/** The robust template that is being filled in. */
export interface OpenTemplate {
  question: ChartQuestion;
  template: ChartTemplate;
  questions: readonly TemplateQuestion[];
  /** As they were saved. */
  answers: readonly TemplateResponse[];
  /** What has been entered since, by the index of its question. */
  entered: Map<number, unknown>;
}

/** A view of the chart that stores nothing before its own Save, with what has been entered there. */
export type UnfinishedView =
  | { view: 'addendum'; text: string /** The times at which it was sent. */; attempts: string[] }
  | { view: 'template'; open: OpenTemplate }
  | { view: 'codes'; mode: CodeKind; codes: readonly ChartCode[]; basis: HealthDocument | undefined };

export interface ChartState {
  visit: Visit | undefined;
  visitID: number | undefined;
  visitType: VisitType | undefined;
  currentUser: User | undefined;
  currentPractice: Practice | undefined;
  signerProvider: User | null;
  icdCodesEnabled: boolean;
  ctpCodesEnabled: boolean;
  cosignatureEnabled: boolean;
  healthRecord: PHIRecord | undefined;

  draft: ChartDraft | undefined;
  /** The draft's document when the questions were last drawn: a keystroke leaves it as it is. */
  healthDocument: HealthDocument | undefined;
  hasLoadFailed: boolean;
  /** False once somebody else has written the document. */
  healthDocCurrent: boolean;

  openTemplate: OpenTemplate | null;
  eSignatureName: string | null;
  chartCodesTemplate: CodeKind | null;
  addendumMode: boolean;
  /** The provider's part in cosigning charts of this visit type. */
  visitMembership: { cosignature?: string | null } | null;
  /** Changes when the membership has to be asked for again. */
  membershipKey: string | undefined;
}

export interface AnswerEvent {
  question: ChartQuestion;
  template?: ChartTemplate;
  value: string;
}

/** What the chart's concerns call on each other. */
export interface Chart {
  canAnswer(question: ChartQuestion): boolean;
  getHealthDocumentQuestionResponse(question: ChartQuestion): {
    templateID: ID | undefined;
    templateResult: ChartEntry | undefined;
  };
  buildAnswerEdit(question: ChartQuestion, text: string, origin: AnswerOrigin): ChartEdit;
  showDraft(): void;
  moveToTop(): void;

  onEditChartText(change: AnswerEvent): void;
  onChartTextFocus(focus: AnswerEvent & { focussedFieldValue: unknown }): void;
  onTemplateSelected(pick: AnswerEvent): boolean;
  onEditTemplate(press: AnswerEvent): void;
  verifySafeToSave(): Promise<boolean>;
  writeChart(edit?: ChartEdit): Promise<boolean>;
  isFormValid(name: string): Promise<boolean>;

  loadRobustTemplate(question: ChartQuestion, templateID: ID): void;

  renderQuestions(formName: string, questions: readonly ChartQuestion[]): ReactNode;

  storeVisit(changes: Visit): unknown;
}
