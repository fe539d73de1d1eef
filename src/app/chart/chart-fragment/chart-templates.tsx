import type { ReactNode } from 'react';
import {
  Button,
  type DynamicFieldDefinition,
  DynamicFieldList,
  type DynamicFieldProps,
  type FieldPropsBuilder,
  NavigationButtons,
  VerbiageView,
} from '@/app/kit';
import { mixinFactory, View } from '@/framework';
import type { ChartQuestion, ID } from '@/store';
import { guessBooleanFromString, noe, type Validator } from '@/utils';
import { removalEdit } from '../document/chart-document';
import { getShownValue, getSignedName } from '../templates/open-template';
import { getSignatureName, isOwnSignature, readTemplateForm } from '../templates/template-answers';
import { compileDustTemplate, fillSignatureLine, loadTemplateEngine } from '../templates/template-text';
import type { Chart, ChartFragmentProps, ChartState, OpenTemplate } from './chart-types';

/** Not the question's own name, which may repeat, hold dots, or make a browser fill in the provider's address. */
const fieldName = (index: number) => `answer-${index}`;

const SIGNATURE_RULES = { '.italic-text': { fontStyle: 'italic' } };

function toDefinitions(open: OpenTemplate): DynamicFieldDefinition[] {
  return open.questions.map((question, index) => ({
    kind: question.kind,
    name: fieldName(index),
    label: question.config?.label,
    required: guessBooleanFromString(question.config?.required),
    options: question.config?.options ?? undefined,
    initialValue: question.config?.initial_value,
    value: getShownValue(open, index),
  }));
}

/** The screen of a robust template: a form whose answers make the text of one question. */
export const ChartTemplates = mixinFactory(
  'ChartTemplates',
  ({ Parent }) =>
    class ChartTemplates extends Parent<ChartFragmentProps, ChartState, Chart> {
      loadRobustTemplate(question: ChartQuestion, templateID: ID): void {
        const template = question.templates?.find(({ id }) => String(id) === String(templateID));
        // A template that the practice has withdrawn opens empty, so that its answer can still be deleted.
        const questions = (template?.questions ?? template?.robusts ?? []).filter(
          ({ kind }) => kind !== 'message' && DynamicFieldList.isSupportedType(kind),
        );
        const answers =
          this.host.getHealthDocumentQuestionResponse(question).templateResult?.concise_template_responses ??
          [];
        const openTemplate = {
          question,
          template: template ?? { id: templateID },
          questions,
          answers,
          entered: new Map(),
        };
        this.setState({ openTemplate, eSignatureName: getSignedName(openTemplate) });
        this.host.moveToTop();
        // It is there by the time the form is filled in; a failure shows at the save.
        loadTemplateEngine().catch(() => undefined);
      }

      onTemplateAnswer(index: number, value: unknown): void {
        const { draft, openTemplate: open } = this.state;
        if (!draft || !open) return;
        open.entered.set(index, value);
        draft.unfinished = { view: 'template', open };
        this.setState({ eSignatureName: getSignedName(open) });
      }

      onCloseTemplate(): void {
        const { draft } = this.state;
        if (draft) draft.unfinished = undefined;
        this.setState({ openTemplate: null, eSignatureName: null, chartCodesTemplate: null });
        this.host.moveToTop();
      }

      robustFieldPropsFormatter(
        definition: DynamicFieldDefinition,
        index: number,
        build: FieldPropsBuilder,
      ): DynamicFieldProps {
        const { openTemplate, currentUser } = this.state;
        const { kind, required, label } = definition;
        const config = openTemplate?.questions[index]?.config;
        const props = {
          ...build(definition, index),
          caption: `${label ?? ''}${required || kind === 'esignature' ? '*' : ''}`,
          autoFill: false,
          onChange: (value: unknown) => this.onTemplateAnswer(index, value),
        };
        const isChosen: Validator = (value) =>
          required && noe(value)
            ? { type: 'error', message: this.langTerm('enter_valid_answer_option', { question: label }) }
            : null;
        const isSigned: Validator = (value) =>
          isOwnSignature(value, currentUser)
            ? null
            : {
                type: 'error',
                message: this.langTerm('signature_must_match_current_users_name', {
                  name: getSignatureName(currentUser),
                }),
              };

        if (kind === 'options' || kind === 'radio-options') {
          const displayField = openTemplate?.question.attestation_type ? 'output' : 'label';
          return { ...props, valueField: 'output', displayField, validate: isChosen };
        }
        if (kind === 'boolean')
          return {
            ...props,
            yesCaption: config?.yes_label || undefined,
            noCaption: config?.no_label || undefined,
            validate: isChosen,
          };
        return kind === 'esignature' ? { ...props, validate: isSigned } : props;
      }

      async onSaveConfirmDialog(): Promise<void> {
        const { openTemplate } = this.state;
        if (!openTemplate || !(await this.host.isFormValid('robustForm'))) return;
        await this.saveRobustTemplate(openTemplate).catch(this.showToastError);
      }

      async saveRobustTemplate(open: OpenTemplate): Promise<void> {
        const { question, template, questions } = open;
        const values = await this.getFormData(false, 'robustForm');
        const { variables, responses } = readTemplateForm(
          questions,
          questions.map((_, index) => values[fieldName(index)]),
        );
        const text = await this.waitOn('data', () => compileDustTemplate(template.output, variables));
        if (text === undefined) throw new Error(this.langTerm('chart_template_not_rendered'));
        const origin = {
          template_id: template.id,
          generated_from_dynamic_template_id: template.id,
          concise_template_responses: responses,
        };
        if (open !== this.state.openTemplate) return;
        if (!(await this.host.writeChart(this.host.buildAnswerEdit(question, text, origin)))) return;
        this.onCloseTemplate();
        this.callProvidedCallback('onSaveTemplate');
      }

      onRemoveDialog(): void {
        const { openTemplate } = this.state;
        this.showConfirmModal({
          title: this.langTerm('delete_robust_template'),
          message: this.langTerm('you_want_remove_template'),
          defaultAction: 'yes',
          onConfirm: () => void this.removeTemplate(openTemplate),
        });
      }

      async removeTemplate(open: OpenTemplate | null): Promise<void> {
        if (!open || open !== this.state.openTemplate) return;
        if (await this.host.writeChart(removalEdit(open.question))) this.onCloseTemplate();
      }

      renderTemplate(open: OpenTemplate): ReactNode {
        const signature = open.questions.find(({ kind }) => kind === 'esignature');
        const saved = this.host.getHealthDocumentQuestionResponse(open.question).templateResult;
        const waiting = this.isWaiting();
        return (
          <>
            <DynamicFieldList
              noOptional
              fullWidth
              fields={this.memoize(toDefinitions, open)}
              formRef={this.captureReference('robustForm')}
              fieldPropsFormatter={this.robustFieldPropsFormatter}
            />
            {signature && (
              <View style={this.style('block')} testID="signatureLine">
                <VerbiageView
                  autoHeight
                  scrollEnabled={false}
                  webviewCSS={SIGNATURE_RULES}
                  verbiage={fillSignatureLine(signature.config?.output, this.state.eSignatureName)}
                />
              </View>
            )}
            <NavigationButtons vertical>
              {saved?.generated_from_dynamic_template_id != null && (
                <Button
                  theme="white"
                  eventID="removeChartTemplate"
                  testID="deleteChartTemplate"
                  caption={this.langTerm('delete')}
                  disabled={waiting}
                  waiting={waiting}
                  onPress={this.onRemoveDialog}
                />
              )}
              <Button
                actionable
                eventID="saveChartTemplate"
                testID="saveChartTemplate"
                caption={this.langTerm('save')}
                disabled={waiting}
                waiting={waiting}
                onPress={this.onSaveConfirmDialog}
              />
              <Button
                type="link"
                eventID="cancelChartTemplate"
                testID="cancelChartTemplate"
                caption={this.langTerm('cancel')}
                onPress={this.onCloseTemplate}
              />
            </NavigationButtons>
          </>
        );
      }
    },
);
