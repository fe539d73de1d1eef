/*
 * Turns the practice's questions, and answers already given, into editable or plain fields. A list
 * of questions becomes a list of field definitions, and the formatter later finds each question
 * again by its index, so both must come from the same array in the same order. The lists and
 * formatters are memoized, because a new array or function makes the field list do its work again.
 * What the user types or picks goes to handlers on the host, not into state kept here.
 */
import type { ReactNode } from 'react';
import {
  type DynamicFieldDefinition,
  DynamicFieldList,
  type DynamicFieldProps,
  type FieldPropsBuilder,
  Icon,
  type TextFieldProps,
} from '@/app/kit';
import { mixinFactory } from '@/framework';
import type { ChartEntry, ChartQuestion, Practice } from '@/store';
import { isBlank, type Validator } from '@/utils';
import { getChartQuestions, sortQuestions, toShownAnswer } from '../document/chart-document';
import type { Chart, ChartFragmentProps, ChartState } from './chart-types';

/**
 * Taken from the signature of the kit's own prop, so it follows that prop if it changes.
 */
type CaptionProps = Parameters<NonNullable<TextFieldProps['renderCaption']>>[0];

const listAsked = (practice: Practice | undefined) => sortQuestions(getChartQuestions(practice));
/**
 * Leaves out null entries and those with an empty value: of 'Plan' with 'Rest' and 'Exam' with
 * nothing, just 'Plan' remains.
 */
const listAnswered = (chart: readonly ChartEntry[] | null | undefined) =>
  (chart ?? []).filter((entry) => entry?.value);

/** Adds the answers whose label the practice doesn't ask for: of another language, or of a question since renamed. */
function addAnswered(
  asked: readonly ChartQuestion[],
  chart: readonly ChartEntry[] | null | undefined,
): readonly ChartQuestion[] {
  // Labels are compared exactly, so a question whose wording was changed counts as a different one
  // and its old answer is listed separately.
  const others = listAnswered(chart).filter(
    ({ label }) => !asked.some((question) => question.label === label),
  );
  const toQuestion = (entry: ChartEntry): ChartQuestion => {
    const { label, name, links_to_patient_details, own_summary_page } = entry;
    // An edit replaces every entry with its label, so entries that share one are only shown.
    const isShared = others.some((other) => other !== entry && other.label === label);
    // Keeping the value is what closes a field, as canAnswer refuses an entry that has one. Two
    // extra answers both labelled 'Plan' are returned whole and each shows its own text. A single
    // one loses its value here, so it can be edited, and its text is looked up in the document.
    return isShared ? entry : { label, name, links_to_patient_details, own_summary_page };
  };
  // Hands back the same array when there is nothing to add, so that results memoized on it stay
  // valid.
  return others.length === 0 ? asked : [...asked, ...others.map(toQuestion)];
}

/**
 * Fields are named by position, answer-0, answer-1 and so on, since labels may repeat.
 */
const toDefinitions = (questions: readonly ChartQuestion[]): DynamicFieldDefinition[] =>
  questions.map(({ label }, index) => ({ kind: 'chart', name: `answer-${index}`, label }));

/** The fields in which the chart's questions and the attestations are answered. */
export const ChartQuestions = mixinFactory(
  'ChartQuestions',
  ({ Parent }) =>
    class ChartQuestions extends Parent<ChartFragmentProps, ChartState, Chart> {
      /** A chart that can't be changed shows what was answered, under the labels that it was answered with. */
      getQuestions(): readonly ChartQuestion[] {
        // Reads the stored chart rather than the draft's document, so that the set of questions
        // does not depend on what is being typed.
        const { currentPractice, draft } = this.state;
        const chart = draft?.stored?.chart;
        // The inner memoize returns the same array for the same practice; without it the outer one
        // would get a new argument at every drawing and never find its earlier result.
        return this.props.viewOnly
          ? this.memoize(listAnswered, chart)
          : this.memoize(addAnswered, this.memoize(listAsked, currentPractice), chart);
      }

      renderCaption(props: CaptionProps): ReactNode {
        const { required, links_to_patient_details } = props.question as ChartQuestion;
        // The wide space is there with or without the asterisk, to keep the icon off the words.
        // The asterisk marks a required question only where it can be answered.
        const caption = (
          <>
            {props.caption}
            {required && !props.viewOnly ? '*\u2000' : '\u2000'}
            {links_to_patient_details && (
              <Icon
                icon="fal-fa-eye"
                style={this.style('captionIcon')}
                containerStyle={this.style('captionIconContainer')}
              />
            )}
          </>
        );
        return props.renderDefaultCaption({ ...props, caption });
      }

      fieldPropsFormatter(
        question: ChartEntry,
        props: DynamicFieldProps,
        formName: string,
      ): DynamicFieldProps {
        const { host } = this;
        // Decided for each question, not for the form: the cosigner's attestation stays open in a
        // chart that is otherwise only read.
        const viewOnly = !host.canAnswer(question);
        const { templateID, templateResult } = host.getHealthDocumentQuestionResponse(question);
        const validate: Validator = (text) =>
          question.required && isBlank(text)
            ? { type: 'error', message: this.langTerm('enter_valid_answer', { question: question.label }) }
            : null;
        // The built props come first so that those below replace them. Every form counts its
        // answers from 0, so attestations get their type as a prefix to their testID, such as
        // 'signature-'. A question with templates demands one until its answer has a templateID.
        // Text generated from a dynamic template is read-only.
        return {
          ...props,
          ...(formName !== 'chartForm' && { testID: `${question.attestation_type}-${props.testID}` }),
          question,
          // An entry that is only shown brings its own answer, since two may have one label.
          questionResponse: toShownAnswer(question.value ? question : templateResult),
          value: templateID,
          initialValue: question.initial_value,
          viewOnly,
          readOnly: Boolean(templateResult?.generated_from_dynamic_template_id),
          mandateTemplate: Boolean(question.templates?.length) && templateID === undefined,
          validate,
          inputStyle: this.style('answerInput'),
          renderCaption: this.renderCaption,
          onTemplateSelected: host.onTemplateSelected,
          onEditTemplate: host.onEditTemplate,
          onTextChange: host.onEditChartText,
          onTextFocus: host.onChartTextFocus,
        };
      }

      /** Makes a formatter for each version of the document: the list rebuilds its fields only for a new one. */
      _makeFormatter(formName: string, questions: readonly ChartQuestion[], ..._version: unknown[]) {
        // The version arguments are not read. They are there for the memoizing call, which makes a
        // new formatter when one of them differs. An index beyond the list gets an empty question
        // instead of failing.
        return (definition: DynamicFieldDefinition, index: number, build: FieldPropsBuilder) =>
          this.fieldPropsFormatter(questions[index] ?? {}, build(definition, index), formName);
      }

      renderQuestions(formName: string, questions: readonly ChartQuestion[]): ReactNode {
        if (questions.length === 0) return null;
        // Part of the key, so switching between editing and reading mounts a new list. The two
        // cache IDs differ by ' fields', which keeps a form's definitions and its formatter from
        // replacing each other.
        const { viewOnly } = this.props;
        return (
          <DynamicFieldList
            key={`${formName} ${viewOnly}`}
            noOptional
            fullWidth
            viewOnly={viewOnly}
            fields={this.memoizeWithCacheID(`${formName} fields`, toDefinitions, questions)}
            formRef={this.captureReference(formName)}
            fieldPropsFormatter={this.memoizeWithCacheID(
              formName,
              this._makeFormatter,
              formName,
              questions,
              this.state.healthDocument,
            )}
          />
        );
      }
    },
);
