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
  /** Each callback is called once the vault has what was saved or signed. */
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
  /** The draft's document as it was last drawn. Typing leaves it, or each keystroke would draw all questions. */
  healthDocument: HealthDocument | undefined;
  hasLoadFailed: boolean;
  /** False once another person has changed the document. */
  healthDocCurrent: boolean;

  /** Whether the draft's template or codes are shown in place of the answers. */
  isViewOpen: boolean;
  /** Whether the draft's addendum is shown there. */
  addendumMode: boolean;
  /** The provider's role in cosigning charts of this visit type. */
  visitMembership: { cosignature?: string | null } | null;
  /** The visit type and the user. When either changes, the membership is asked for again. */
  membershipKey: string | undefined;
}

export interface AnswerEvent {
  question: ChartQuestion;
  template?: ChartTemplate;
  value: string;
}

/** The methods that the chart's mixins call on each other. */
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
