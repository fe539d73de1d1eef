import type { ReactNode } from 'react';
import type { Handler, StyleInput } from '@/framework';
import type {
  ChartEntry,
  ChartQuestion,
  ChartTemplate,
  HealthDocument,
  ID,
  PHIRecord,
  Practice,
  User,
  Visit,
  VisitType,
} from '@/store';
import type { ChartEdit } from '../document/chart-document';
import type { ChartDraft } from '../document/chart-draft';
import type { ChartView } from '../document/chart-views';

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

  /** The draft's view stands in place of the answers. */
  isViewOpen: boolean;
  /** The draft's addendum stands there. */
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
  showDraft(): void;
  refreshDraft(): Promise<void>;
  followSignature(): Promise<void>;
  moveToTop(): void;
  openView(view: ChartView): void;
  renewView(): Promise<void>;
  closeView(view: ChartView | undefined): void;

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
