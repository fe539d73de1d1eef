/*
 * Shows a practice's questions to one patient, either as a list of answers or as an editable form,
 * and saves what was changed. Once showHistory has received a stored list of answered questions,
 * that list replaces the practice's own in the text, in the form and in what is saved. The edit
 * mode isn't kept here: onEdit and onCancel only call onEditModeChange, and the view changes when
 * the editMode prop does. Saving reads the fields by position, merges them into the document that
 * the save action hands over, and then keeps the merged list in the state.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import {
  AdvancedText,
  Button,
  type ButtonDefinition,
  ButtonsHelper,
  ContainerView,
  type DynamicFieldDefinition,
  DynamicFieldList,
  NavigationButtons,
} from '@/app/kit';
import { describeAnswer } from '@/app/visits';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleValue,
  type Values,
} from '@/framework';
import { canUserModifyData, type HealthDocument, type User, withoutPresets } from '@/store';
import { guessBooleanFromString, noe } from '@/utils';
import { HealthHistoryLoader } from '../health-history-loader';
import { describeLastUpdate } from '../health-list';
import { miscQuestionsFormStyles } from './misc-questions-form-styles';

export interface MiscQuestionsFormProps {
  /** By default the current visit's patient, else the current user. */
  user?: User;
  /** The owner keeps the mode, and hears through `onEditModeChange` which one the person asks for. */
  editMode?: boolean;
  onEditModeChange?: Handler<[editMode: boolean]>;
  /** After a save; without it the form asks to leave the edit mode. */
  onNext?: Handler;
  buttonCaption?: string;
  buttonsContainerDirection?: 'vertical' | 'horizontal';
  buttonsContainerStyle?: StyleValue;
  formContainerStyle?: StyleValue;
  saveButtonStyle?: StyleValue;
  cancelButtonStyle?: StyleValue;
}

type Questions = readonly DynamicFieldDefinition[];

interface MiscQuestionsState {
  questions: Questions;
  canEdit: boolean;
  /**
   * Empty for a patient with nothing stored, which makes the form fall back to `questions`.
   */
  answeredQuestions: Questions;
}

/**
 * Counts from one, so the question at index 0 gets key-1. getQuestions writes these names and
 * saveQuestions reads them, so both have to walk the same list in the same order.
 */
const fieldName = (index: number) => `key-${index + 1}`;

function toStoredAnswer({ kind, value }: DynamicFieldDefinition, answer: unknown): unknown {
  // A message isn't answered: its value is the practice's own text.
  if (kind === 'message') return value;
  // The kind is compared in lower case, so 'Boolean' counts too. Other kinds keep their answer as
  // it is; only undefined turns into null, and an empty text stays an empty text.
  if (String(kind).toLowerCase() !== 'boolean') return answer ?? null;
  // An unanswered question has to stop here, since the next line knows only 'Yes' and 'No' and
  // would make up an answer.
  if (noe(answer)) return null;
  return guessBooleanFromString(answer) ? 'Yes' : 'No';
}

/**
 * Brings an answer into one comparable form. A date stored as 2024-03-05 and the same date typed
 * as 03/05/2024 both become 03/05/2024 in US English, so the different notation doesn't count as a
 * change.
 */
const answerOf = (question: DynamicFieldDefinition) =>
  question.kind === 'date' && question.value
    ? moment(question.value as string, [moment.ISO_8601, 'MM/DD/YYYY']).format('L')
    : toStoredAnswer(question, question.value);

/**
 * A missing document, or anything stored that isn't an array, gives an empty list.
 */
function readQuestions(document: HealthDocument | null | undefined): Questions {
  const stored = document?.phh?.['questions'];
  return Array.isArray(stored) ? stored : [];
}

/** Takes the answers that were changed in the form. The others stay as they are stored now. */
const carryAnswers = (before: Questions, after: Questions, stored: Questions): Questions =>
  after.map((question, index) => {
    const known = stored[index];
    // `before` and `after` are both made from the shown list, so each index exists in both.
    const isChanged = answerOf(question) !== answerOf(before[index]!);
    // Labels differ between languages, names don't.
    const isKnown = known && (known.label === question.label || (known.name && known.name === question.name));
    // If the form opened with 'No' and null, the person entered 'Yes' for the second, and the
    // document meanwhile holds 'Yes' for the first, the result is 'Yes' and 'Yes'. A question that
    // the document doesn't have at this position is written even when its answer is unchanged.
    return !isChanged && isKnown ? known : question;
  });

/** The practice's own questions to a patient, with the answers as text or as a form. */
export const MiscQuestionsForm = componentFactory(
  'MiscQuestionsForm',
  ({ Parent }) =>
    class MiscQuestionsForm extends Parent<MiscQuestionsFormProps, MiscQuestionsState> {
      static override styleSheet = miscQuestionsFormStyles;

      override resolveState(context: ResolveContext<MiscQuestionsFormProps>): Values {
        const { state, selectors, props } = context;
        const currentUser = selectors.getCurrentUser(state);
        // The health record and the right to edit both follow from this choice, so it has to come
        // before them.
        const selectedUser = props.user ?? selectors.getCurrentVisitPatient(state) ?? currentUser;
        return this.own(super.resolveState(context), {
          ...this.getState({ answeredQuestions: [] }),
          questions: selectors.getCurrentPracticeMiscQuestions(state),
          healthRecord: selectors.getUserHealthRecord(state, selectedUser),
          user: selectedUser,
          canEdit: canUserModifyData(selectedUser, currentUser),
        });
      }

      override componentMounted() {
        super.componentMounted();
        // The owner hears the starting mode before anything is pressed; an absent prop is reported
        // as false.
        this.callProvidedCallback('onEditModeChange', [this.props.editMode ?? false]);
      }

      isEditing(): boolean {
        return this.props.editMode ?? false;
      }

      showHistory(document: HealthDocument | null | undefined): void {
        this.setState({ answeredQuestions: readQuestions(document) });
      }

      /** A patient who has answered keeps seeing the questions as they were asked. */
      _getShownQuestions(): Questions {
        const { answeredQuestions, questions } = this.getState();
        return answeredQuestions.length > 0 ? answeredQuestions : questions;
      }

      /**
       * Copies the shown questions and names them by position, because a stored name may be
       * absent. The originals keep their own names, which carryAnswers needs for matching, so
       * saveQuestions maps the shown list and not these copies.
       */
      getQuestions(): DynamicFieldDefinition[] {
        return this.memoizeWithCacheID(
          'questions',
          (questions) => questions.map((question, index) => ({ ...question, name: fieldName(index) })),
          this._getShownQuestions(),
        );
      }

      async saveQuestions(): Promise<void> {
        // The check, the record and the shown list are all taken before the first await, because
        // the form may have moved on to another patient by the time the save ends.
        const isSamePerson = this._isSamePerson;
        const record = this.getState('healthRecord');
        const shown = this._getShownQuestions();
        await this.save(async (values) => {
          const answered = shown.map((question, index) => ({
            ...question,
            value: toStoredAnswer(question, values[fieldName(index)]),
          }));
          // Replaced when `change` runs, so that the state receives the same list as the document.
          let questions: Questions = answered;
          const change = (document: HealthDocument) => {
            questions = carryAnswers(shown, answered, readQuestions(document));
            return { phh: { questions } };
          };
          await this.runTransitionAction('saveHistory', record, change);
          // After a switch to another patient, these answers would appear under the wrong person,
          // so the state is left alone.
          if (isSamePerson?.()) this.setState({ answeredQuestions: questions });
        });
        // For the same reason neither onNext nor onCancel is called once the person has changed.
        if (!isSamePerson?.()) return;
        if (this.props.onNext) await this.callProvidedCallback('onNext');
        else this.onCancel();
      }

      onEdit(): void {
        this.callProvidedCallback('onEditModeChange', [true]);
      }

      onCancel(): void {
        this.callProvidedCallback('onEditModeChange', [false]);
      }

      /**
       * Passes the waiting flag and the caption as dependencies, in the order in which getButtons
       * takes them. Without them the memoized buttons could keep an old caption or miss the start
       * of a save.
       */
      override _buttonsHelperMemoizeButtons(build: (...dependencies: unknown[]) => ButtonDefinition[]) {
        const caption = this.props.buttonCaption ?? this.langTerm(this.isMobileView ? 'update' : 'save');
        return super._buttonsHelperMemoizeButtons(build, this.isWaiting('transition'), caption);
      }

      override getButtons(awaitingTransition: boolean, saveButtonCaption: string): ButtonDefinition[] {
        return [
          {
            name: 'cancel',
            type: 'link',
            eventID: 'cancelEditingMedicalRecords',
            testID: 'cancelChanges',
            caption: this.langTerm('cancel'),
            style: this.props.cancelButtonStyle,
            disabled: awaitingTransition,
            onPress: this.onCancel,
          },
          {
            name: 'save',
            eventID: 'updateMedicalRecords',
            testID: 'saveChanges',
            caption: saveButtonCaption,
            style: this.props.saveButtonStyle,
            disabled: awaitingTransition,
            waiting: awaitingTransition,
            actionable: !this.isMobileView,
            onPress: this.saveQuestions,
          },
        ];
      }

      _renderForm(): ReactNode {
        return (
          <ContainerView style={this.props.formContainerStyle}>
            <DynamicFieldList
              guarded
              externalCaption
              formRef={this.setFormReference}
              fields={this.getQuestions()}
            />
            {this.getState('canEdit') && this._renderButtons()}
          </ContainerView>
        );
      }

      _renderAnswer(question: DynamicFieldDefinition): ReactNode {
        const { text, isMissing } = describeAnswer(question);
        return (
          <ContainerView key={question.name} style={this.style('entry')}>
            <AdvancedText style={this.style('question')}>{question.label}</AdvancedText>
            <AdvancedText style={this.style(isMissing ? 'noAnswer' : 'answer')}>
              {isMissing ? `${text}.` : text}
            </AdvancedText>
          </ContainerView>
        );
      }

      _renderAnswers(): ReactNode {
        const { answeredQuestions, canEdit, healthRecord } = this.getState();
        const { buttonsContainerDirection = 'vertical', buttonsContainerStyle } = this.props;
        // Is false for someone who may not edit, so the line at the end isn't rendered for them.
        const lastUpdate = canEdit && describeLastUpdate(healthRecord?.document, 'questions');
        const questions = this.getQuestions();
        // Only the practice's own list goes through withoutPresets; answered questions show their
        // values as they were stored.
        const read = answeredQuestions.length > 0 ? questions : withoutPresets(questions);
        return (
          <>
            {read.map(this._renderAnswer)}
            {canEdit && (
              <NavigationButtons
                vertical={buttonsContainerDirection === 'vertical'}
                style={buttonsContainerStyle}
              >
                <Button
                  eventID="updateMiscQuestions"
                  testID="updateMiscQuestions"
                  caption={this.langTerm('edit')}
                  onPress={this.onEdit}
                />
              </NavigationButtons>
            )}
            {lastUpdate && <AdvancedText style={this.style('lastUpdated')}>{lastUpdate}</AdvancedText>}
          </>
        );
      }

      renderHistory(): ReactNode {
        return this.props.editMode ? this._renderForm() : this._renderAnswers();
      }
    },
  { mixins: [ButtonsHelper, HealthHistoryLoader] },
);
