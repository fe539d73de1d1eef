/*
 * Turns the questions of a chart template into form fields, checks the answers, and renders them
 * into one text that the owner receives through onSave. What is typed goes at once into the
 * `entered` map of the owner's view, so it outlasts this component as long as the view does. The
 * signature's name is also kept in the state, because the line below the fields has to follow it.
 * Saving runs in a fixed order: validate, read the fields by position, compile the template, then
 * call onSave with the text and its origin.
 */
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
import { componentFactory, type Handler, type ResolveContext, type Values, View } from '@/framework';
import type { AnswerOrigin, TemplateQuestion, User } from '@/store';
import { guessBooleanFromString, noe, type Validator } from '@/utils';
import type { TemplateView } from '../../document/chart-views';
import { getShownValue, getSignedName } from '../open-template';
import { getSignatureName, isOwnSignature, listOptions, readTemplateForm } from '../template-answers';
import { compileDustTemplate, fillSignatureLine, loadTemplateEngine } from '../template-text';
import { robustTemplateStyles } from './robust-template-styles';

interface RobustTemplateProps {
  /**
   * Owned by the parent, but its `entered` map is written to from here.
   */
  view: TemplateView;
  /** Whether a template has made the saved answer, which can then be deleted. */
  isAnswered?: boolean;
  /** Whether its answer is being saved. */
  waiting?: boolean;
  onSave?: Handler<{ text: string; origin: AnswerOrigin }>;
  onRemove?: Handler;
  onCancel?: Handler;
}

interface RobustTemplateState {
  currentUser: User | undefined;
  /** What the signature's field holds so far. */
  eSignatureName: string;
}

/** Fields aren't named after their question: its name may repeat, hold dots, or make a browser fill in an address. */
const fieldName = (index: number) => `answer-${index}`;

const SIGNATURE_RULES = { '.italic-text': { fontStyle: 'italic' } };

/** The practice's options, and the saved answer if it is none of them any more. */
function listShownOptions(question: TemplateQuestion, value: unknown) {
  const options = listOptions(question);
  // Offered options are recognised by their output, not by their label. A saved 'Slight' that
  // matches no output is added as an option with 'Slight' for both; without it the field couldn't
  // show the saved answer. concat makes a new array, so the practice's list stays as it is, and a
  // question without options stays without.
  const isOffered = noe(value) || options?.some(({ output }) => output === value);
  return isOffered ? options : options?.concat({ label: String(value), output: String(value) });
}

const toDefinitions = (view: TemplateView): DynamicFieldDefinition[] =>
  view.questions.map((question, index) => {
    const { kind, config } = question;
    // An entered value wins over the saved one even if it was cleared, since the map is asked
    // whether it has the index.
    const value = getShownValue(view, index);
    return {
      kind,
      name: fieldName(index),
      label: config?.label,
      required: guessBooleanFromString(config?.required),
      options: listShownOptions(question, value),
      initialValue: config?.initial_value,
      value,
    };
  });

/** A form whose answers make the text of one question of the chart. It stores nothing itself. */
export const RobustTemplate = componentFactory(
  'RobustTemplate',
  ({ Parent }) =>
    class RobustTemplate extends Parent<RobustTemplateProps, RobustTemplateState> {
      static override styleSheet = robustTemplateStyles;

      override resolveState(context: ResolveContext<RobustTemplateProps>): Values {
        const { state, selectors, props } = context;
        // The signature starts with the name entered or saved earlier, so the line is filled in
        // when a form is reopened.
        return this.own(super.resolveState(context), {
          ...this.getState({ eSignatureName: getSignedName(props.view) }),
          currentUser: selectors.getCurrentUser(state),
        });
      }

      override componentMounted() {
        super.componentMounted();
        // Loaded while the form is filled in. A failure shows when it is saved.
        loadTemplateEngine().catch(() => undefined);
      }

      onTemplateAnswer(index: number, value: unknown): void {
        const { view } = this.props;
        // The map has to be updated first, because getSignedName reads the name from it. The view
        // stays the same object, so the memoized field definitions aren't rebuilt on each change;
        // the new state is what redraws the signature line.
        view.entered.set(index, value);
        this.setState({ eSignatureName: getSignedName(view) });
      }

      /**
       * Adds to the standard field props what the template needs: the caption, the recording of
       * changes and the checks. These come after the spread and so override what `build` returned.
       */
      robustFieldPropsFormatter(
        definition: DynamicFieldDefinition,
        index: number,
        build: FieldPropsBuilder,
      ): DynamicFieldProps {
        const { currentUser } = this.state;
        const { question, questions } = this.props.view;
        const { kind, required, label } = definition;
        const config = questions[index]?.config;
        // A signature is always marked with an asterisk, because its check applies even when the
        // question isn't marked as required.
        const props = {
          ...build(definition, index),
          caption: `${label ?? ''}${required || kind === 'esignature' ? '*' : ''}`,
          autoFill: false,
          onChange: (value: unknown) => this.onTemplateAnswer(index, value),
        };
        // Returns null for a valid value. An empty choice fails only where the question is
        // required.
        const isChosen: Validator = (value) =>
          required && noe(value)
            ? { type: 'error', message: this.langTerm('enter_valid_answer_option', { question: label }) }
            : null;
        // Compares with the person signed in now, not with whoever gave the saved answer.
        const isSigned: Validator = (value) =>
          isOwnSignature(value, currentUser)
            ? null
            : {
                type: 'error',
                message: this.langTerm('signature_must_match_current_users_name', {
                  name: getSignatureName(currentUser),
                }),
              };

        // The field's value is the option's output, which is what the template puts into the text.
        // An option labelled 'Severe' with the output 'with pain' reads 'Severe' but writes 'with
        // pain'; for an attestation the output itself is displayed.
        if (kind === 'options' || kind === 'radio-options') {
          const displayField = question.attestation_type ? 'output' : 'label';
          return { ...props, valueField: 'output', displayField, validate: isChosen };
        }
        // An empty label counts as none, so it is passed on as undefined and not as a blank
        // caption.
        if (kind === 'boolean')
          return {
            ...props,
            yesCaption: config?.yes_label || undefined,
            noCaption: config?.no_label || undefined,
            validate: isChosen,
          };
        return kind === 'esignature' ? { ...props, validate: isSigned } : props;
      }

      /**
       * A failed validation ends here without an error of its own, and nothing is compiled or
       * saved. Only valid answers go on to saveRobustTemplate, which runs inside `attempt`.
       */
      async onSaveConfirmDialog(): Promise<void> {
        const isValid = await this.validateFormData('robustForm').then(
          () => true,
          () => false,
        );
        if (isValid) void this.attempt('saveTemplate', this.saveRobustTemplate);
      }

      async saveRobustTemplate(): Promise<void> {
        const { template, questions } = this.props.view;
        const values = await this.getFormData(false, 'robustForm');
        // The values are put back into the order of the questions by the same names that
        // toDefinitions gave them. The variables feed the template's text, while the responses are
        // kept with its origin.
        const { variables, responses } = readTemplateForm(
          questions,
          questions.map((_, index) => values[fieldName(index)]),
        );
        const text = await this.waitOn('data', () => compileDustTemplate(template.output, variables));
        // Only undefined counts as a failure. An empty text is a valid result and is passed on.
        if (text === undefined) throw new Error(this.langTerm('chart_template_not_rendered'));
        const origin = {
          template_id: template.id,
          generated_from_dynamic_template_id: template.id,
          concise_template_responses: responses,
        };
        this.callProvidedCallback('onSave', { text, origin });
      }

      onRemoveDialog(): void {
        this.showConfirmModal({
          title: this.langTerm('delete_robust_template'),
          message: this.langTerm('you_want_remove_template'),
          defaultAction: 'yes',
          // Nothing is removed here: the owner hears of it only after the confirmation.
          onConfirm: () => void this.callProvidedCallback('onRemove'),
        });
      }

      override render(): ReactNode {
        const { view, isAnswered } = this.props;
        // The first signature counts, as it does in getSignedName, so the line's text and the name
        // in it belong to the same question.
        const signature = view.questions.find(({ kind }) => kind === 'esignature');
        // Covers both the owner's saving and this form's own work. It blocks deleting and saving,
        // while cancelling stays possible.
        const waiting = Boolean(this.props.waiting) || this.isWaiting();
        return (
          <View className={this.getRootClassName()}>
            <DynamicFieldList
              noOptional
              fullWidth
              fields={this.memoize(toDefinitions, view)}
              formRef={this.captureReference('robustForm')}
              fieldPropsFormatter={this.robustFieldPropsFormatter}
            />
            {signature && (
              <View style={this.style('signatureLine')} testID="signatureLine">
                <VerbiageView
                  autoHeight
                  scrollEnabled={false}
                  webviewCSS={SIGNATURE_RULES}
                  verbiage={fillSignatureLine(signature.config?.output, this.state.eSignatureName)}
                />
              </View>
            )}
            <NavigationButtons vertical>
              {isAnswered && (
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
                onPress={() => this.callProvidedCallback('onCancel')}
              />
            </NavigationButtons>
          </View>
        );
      }
    },
);
