/*
 * Opens a question's template as the draft's view, and writes its text as the answer to that
 * question or removes that answer. Both edits start from the view's `basis`, the document as it
 * was when the template was opened. After either, the view closes only if `writeChart` succeeded,
 * so a failed write leaves it open.
 */
import type { ReactNode } from 'react';
import { DynamicFieldList } from '@/app/kit';
import { mixinFactory } from '@/framework';
import type { AnswerOrigin, ChartQuestion, ID } from '@/store';
import {
  answerEdit,
  findAnswer,
  getAttestationKey,
  getChartQuestions,
  removalEdit,
} from '../document/chart-document';
import type { ChartView, TemplateView } from '../document/chart-views';
import { RobustTemplate } from '../templates/robust-template/robust-template';
import type { Chart, ChartFragmentProps, ChartState } from './chart-types';

/**
 * Tells one opened template from another. Without an attestation key, the label 'Plan' and
 * template 12 give '/Plan/12'. As the React key in `renderTemplate`, a changed value mounts the
 * form anew, so its inner state can't pass to another template.
 */
const keyOf = ({ question, template }: Pick<TemplateView, 'question' | 'template'>) =>
  [getAttestationKey(question) ?? '', question.label, template.id].join('/');

/** The unsaved entries of that template. */
const findEntries = (view: ChartView | undefined, key: string) =>
  view?.is === 'template' && keyOf(view) === key ? view.entered : undefined;

/** Robust templates: forms whose answers make the text of one question. */
export const ChartTemplates = mixinFactory(
  'ChartTemplates',
  ({ Parent }) =>
    class ChartTemplates extends Parent<ChartFragmentProps, ChartState, Chart> {
      loadRobustTemplate(question: ChartQuestion, templateID: ID): void {
        const { draft } = this.state;
        if (!draft?.document) return;
        // A template that the practice has withdrawn opens empty, so that its answer can still be deleted.
        const template = question.templates?.find(({ id }) => String(id) === String(templateID)) ?? {
          id: templateID,
        };
        // `answers` come from the saved document, `entered` from the view that is still in the
        // draft. Those entries are taken over only if question and template are the same;
        // otherwise the map starts empty.
        this.host.openView({
          is: 'template',
          basis: [draft.document],
          question,
          template,
          questions: (template.questions ?? template.robusts ?? []).filter(
            ({ kind }) => kind !== 'message' && DynamicFieldList.isSupportedType(kind),
          ),
          answers: findAnswer(draft.document, question)?.concise_template_responses ?? [],
          entered: findEntries(draft.view, keyOf({ question, template })) ?? new Map(),
        });
      }

      onCloseTemplate(): void {
        this.host.closeView(this.state.draft?.view);
      }

      async saveTemplate(view: TemplateView, text: string, origin: AnswerOrigin): Promise<void> {
        const asked = getChartQuestions(this.state.currentPractice);
        if (!(await this.host.writeChart(answerEdit(view.basis, view.question, text, origin, asked)))) return;
        this.host.closeView(view);
        this.callProvidedCallback('onSaveTemplate');
      }

      /**
       * Unlike saving, a removal doesn't call `onSaveTemplate`.
       */
      async removeTemplate(view: TemplateView): Promise<void> {
        if (await this.host.writeChart(removalEdit(view.basis, view.question))) this.host.closeView(view);
      }

      renderTemplate(view: TemplateView): ReactNode {
        // Read from the draft's present document and not from `view.basis`, so it follows what has
        // been saved since the view opened.
        const saved = findAnswer(this.state.draft?.document, view.question);
        return (
          <RobustTemplate
            key={keyOf(view)}
            view={view}
            isAnswered={saved?.generated_from_dynamic_template_id != null}
            waiting={this.isWaiting()}
            onSave={({ text, origin }) => this.saveTemplate(view, text, origin)}
            onRemove={() => this.removeTemplate(view)}
            onCancel={this.onCloseTemplate}
          />
        );
      }
    },
);
