import type { ReactNode } from 'react';
import { TextField } from '@/app/kit';
import { describeReason } from '@/app/visits';
import { mixinFactory } from '@/framework';
import { type ChartQuestion, type ID, type IntakeAnswer, listIntakeAnswers } from '@/store';
import {
  answerEdit,
  type Basis,
  type ChartEdit,
  complaintEdit,
  getAttestationKey,
  getChartQuestions,
  getChiefComplaint,
} from '../document/chart-document';
import type { ChartDraft, SaveOutcome } from '../document/chart-draft';
import type { AnswerEvent, Chart, ChartFragmentProps, ChartState } from './chart-types';

/** Hands what is typed to the draft, and saves on request. */
export const ChartEditing = mixinFactory(
  'ChartEditing',
  ({ Parent }) =>
    class ChartEditing extends Parent<ChartFragmentProps, ChartState, Chart> {
      /** The field's text with the blanks at its end, which the saved text lacks. */
      _typedComplaint = '';

      async verifySafeToSave(): Promise<boolean> {
        const { draft } = this.state;
        if (!draft) return false;
        await this.waitOn('data', () => this.host.refreshDraft());
        if (draft.isStale) this.host.moveToTop();
        return !draft.isStale && draft === this.state.draft;
      }

      flushChartDataUpdates(): void {
        void this.state.draft?.flush();
      }

      /** Saves what was typed, and the edit. Answers false when that isn't saved; the person has been shown why. */
      async writeChart(edit?: ChartEdit): Promise<boolean> {
        const { draft } = this.state;
        if (!draft) return false;
        try {
          const isSaved = (await this.runDataAction('writeChart', draft, edit)) === 'saved';
          if (!isSaved) this.host.moveToTop();
          if (!isSaved && edit) await this.host.renewView();
          return isSaved && draft === this.state.draft;
        } catch {
          return false;
        }
      }

      writeChartAction(draft: ChartDraft, edit?: ChartEdit): Promise<SaveOutcome> {
        return draft.save(edit);
      }

      /** Validates that form, and shows what is wrong. A form that isn't there, for want of questions, is valid. */
      async isFormValid(name: string): Promise<boolean> {
        if (!this.getReference(name)) return true;
        return this.validateFormData(name).then(
          () => true,
          () => false,
        );
      }

      /** Holds the edit. At the first one, it also reads what others have written. */
      _hold(key: string, makeEdit: (basis: Basis) => ChartEdit): void {
        const { draft } = this.state;
        if (!draft?.document) return;
        const isFirst = draft.state.is === 'saved';
        draft.hold(key, makeEdit([draft.document]));
        if (isFirst) void this.waitOn('data', () => this.host.refreshDraft());
      }

      /** Answers false when the question can't be answered here. */
      saveChartData(question: ChartQuestion, template_id: ID | undefined, text: string): boolean {
        if (!this.host.canAnswer(question)) return false;
        const key = getAttestationKey(question) ?? `answer ${question.label}`;
        const asked = getChartQuestions(this.state.currentPractice);
        this._hold(key, (basis) => answerEdit(basis, question, text, { template_id }, asked));
        return true;
      }

      // ---------------------------------------------------------------- the answers

      onEditChartText({ question, template, value }: AnswerEvent): void {
        this.saveChartData(question, template?.id, value);
      }

      onChartTextFocus({
        question,
        value,
        focussedFieldValue,
      }: AnswerEvent & { focussedFieldValue: unknown }): void {
        if (!question.initial_value || focussedFieldValue != null || value) return;
        if (this.saveChartData(question, undefined, question.initial_value)) this.host.showDraft();
      }

      /** Answers false to leave the field's text as it is. */
      onTemplateSelected(pick: AnswerEvent): boolean {
        const { question, template, value } = pick;
        if (template?.kind === 'robust' || template?.template_type === 'robust') {
          this.onEditTemplate(pick);
          return false;
        }
        const isTaken = this.saveChartData(question, template?.id, value);
        this.host.showDraft();
        return isTaken;
      }

      onEditTemplate({ question, template }: AnswerEvent): void {
        const templateID = template?.id ?? this.host.getHealthDocumentQuestionResponse(question).templateID;
        if (templateID === undefined || !this.host.canAnswer(question)) return;
        this.flushChartDataUpdates();
        this.host.loadRobustTemplate(question, templateID);
      }

      // ---------------------------------------------------------------- the chief complaint

      _getIntakeForm() {
        return this.getStore(({ state, selectors }) => selectors.getVisitIntakeForm(state, this.state.visit));
      }

      getIntakeFormFieldByName(name: string): IntakeAnswer | undefined {
        const question = this._getIntakeForm()?.find((other) => other.name === name);
        return question && { name, label: question.label ?? 'label' };
      }

      /** Holds each keystroke, since the session may end while the field still has the focus. */
      onChangeComplaintReason(typed: unknown): void {
        this._typedComplaint = String(typed ?? '');
        const text = this._typedComplaint.trim();
        if (this.props.viewOnly || text === getChiefComplaint(this.state.draft?.document).trim()) return;
        const question = this.getIntakeFormFieldByName('reason');
        this._hold('reason', (basis) => complaintEdit(basis, text, question));
      }

      /** Updates the session's questions of the visit, which the rest of the application reads. */
      onBlurComplaintReason(): void {
        const { draft, visitID } = this.state;
        const document = draft?.isStale ? draft.stored : draft?.document;
        const currentID = this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state));
        if (document && currentID === visitID)
          void this.enterSession({ visit: { questions: listIntakeAnswers(document) } });
      }

      renderChiefComplaint(): ReactNode {
        const { viewOnly } = this.props;
        const { draft } = this.state;
        const text = getChiefComplaint(viewOnly ? draft?.stored : draft?.document);
        return (
          <TextField
            field="chiefComplaint"
            testID="chiefComplaint"
            caption={this.langTerm('chief_complaint')}
            value={
              this._typedComplaint.trim() === text
                ? this._typedComplaint
                : describeReason(text, this._getIntakeForm())
            }
            viewOnly={viewOnly}
            autoExpand
            autoFill={false}
            canClear={false}
            wrapperStyle={this.style('chiefComplaint')}
            inputStyle={this.style('answerInput')}
            onChange={this.onChangeComplaintReason}
            onBlur={this.onBlurComplaintReason}
          />
        );
      }
    },
);
