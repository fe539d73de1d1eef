import type { ReactNode } from 'react';
import type { ChartCode } from '@/api';
import type { Handler, StyleInput } from '@/framework';
import type {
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
import type { Basis, ChartEdit } from '../document/chart-document';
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

/** A robust template that is being filled in. */
export interface TemplateView {
  is: 'template';
  basis: Basis;
  question: ChartQuestion;
  template: ChartTemplate;
  questions: readonly TemplateQuestion[];
  /** As they were saved. */
  answers: readonly TemplateResponse[];
  /** What has been entered since, by the index of its question. */
  entered: Map<number, unknown>;
}

export interface CodesView {
  is: 'codes';
  basis: Basis;
  mode: CodeKind;
  /** As they are picked so far. */
  codes: readonly ChartCode[];
}

export interface AddendumView {
  is: 'addendum';
  text: string;
  /** The times at which it was sent. */
  attempts: string[];
}

/** What stands in place of the chart's answers. It holds what was entered there, and stores nothing before its own Save. */
export type ChartView = TemplateView | CodesView | AddendumView;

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

  /** Null for the answers themselves. */
  view: ChartView | null;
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
  showDraft(): void;
  refreshDraft(): Promise<void>;
  followSignature(): Promise<void>;
  moveToTop(): void;
  openView(view: ChartView): void;
  renewView(view: ChartView | null): Promise<void>;
  closeView(view: ChartView | null): void;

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
