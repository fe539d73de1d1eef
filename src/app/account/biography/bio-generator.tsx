/*
 * Leads a provider through the steps of `STEPS`, one form at a time, and hands the finished text
 * to `onGenerate`. Typed answers live in the form until `_keepAnswers` copies them into the state,
 * which is why moving to another step and changing the number of groups both go through it first.
 * `_getFields` turns the stored answers back into fields, so a step that is visited again shows
 * what was typed. After the last step `composeBio` makes the text from the answers.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  Button,
  ContainerView,
  DynamicFieldList,
  Icon,
  IconButton,
  NavigationButtons,
} from '@/app/kit';
import {
  componentFactory,
  type FormReference,
  type Handler,
  type ResolveContext,
  type Values,
} from '@/framework';
import type { TermKey } from '@/language';
import type { User } from '@/store';
import { biographyStyles } from './biography-styles';
import { type Answers, composeBio, type StepID } from './compose-bio';

interface Step {
  /**
   * Serves as the key of the step's answers, as the term of its caption and as the key of its
   * form.
   */
  id: StepID;
  testID: string;
  /** Further groups of its questions can be added. */
  repeat: boolean;
  /**
   * The position of a question is the position of its answer within a group, and `composeBio`
   * reads the answers by position. So the order can't be changed here alone.
   */
  questions: readonly TermKey[];
}

/**
 * The type demands a first step, so that the fallback `STEPS[0]` in `_getStep` is a `Step` and not
 * possibly undefined.
 */
const STEPS: readonly [Step, ...Step[]] = [
  {
    id: 'education',
    testID: 'educationTab',
    repeat: false,
    questions: [
      'where_did_you_get_your_undergraduate_degree',
      'what_was_your_undergraduate_degree',
      'where_did_you_go_to_medical_school',
      'what_year_did_you_graduate_from_medical_school',
    ],
  },
  { id: 'specialty', testID: 'specialtyTab', repeat: true, questions: ['what_is_your_specialty'] },
  {
    id: 'awards_and_recognition',
    testID: 'awardsRecognitionsTab',
    repeat: true,
    questions: ['first_award_or_recognition', 'when_did_you_receive_the_reward_or_recognition'],
  },
  {
    id: 'hobbies',
    testID: 'hobbiesTab',
    repeat: true,
    questions: ['what_do_you_enjoy_doing_in_your_free_time'],
  },
];

interface BioGeneratorState {
  currentUser: User | undefined;
  activeTab: number;
  answers: Answers;
}

/**
 * Both numbers count from 0: the second question of the third group is `group2question1`.
 * `_getFields` names the fields with it and `_keepAnswers` reads them back with it.
 */
const fieldName = (group: number, question: number) => `group${group}question${question}`;

/** Four steps of questions, whose answers become a biography. */
export const BioGenerator = componentFactory(
  'BioGenerator',
  ({ Parent }) =>
    class BioGenerator extends Parent<{ onGenerate?: Handler<[text: string]> }, BioGeneratorState> {
      static override styleSheet = biographyStyles;

      override resolveState(context: ResolveContext): Values {
        const currentUser = context.selectors.getCurrentUser(context.state);
        const specialty = [[currentUser?.specialty ?? '']];
        // An empty inner array is one group with nothing answered yet. Its outer length of 1 makes
        // `_getFields` draw one set of questions, with '' for each missing answer.
        const answers = { education: [[]], specialty, awards_and_recognition: [[]], hobbies: [[]] };
        return this.own(super.resolveState(context), {
          currentUser,
          ...this.getState({ activeTab: 0, answers }),
        });
      }

      _getStep(): Step {
        return STEPS[this.state.activeTab] ?? STEPS[0];
      }

      /** Stores the answers of this step, and adds or removes groups of questions. */
      _keepAnswers(groupsToAdd = 0): void {
        const { id, questions } = this._getStep();
        const { answers } = this.state;
        const typed = this.getReference<FormReference>('form')?.value() ?? {};
        // The list is built from the number of groups, not from the fields in the form. With two
        // groups, adding 1 makes a third, whose names the form doesn't know and whose answers
        // become ''. Adding -1 leaves group 0 and drops what was typed in group 1.
        const groups = Array.from({ length: answers[id].length + groupsToAdd }, (_, group) =>
          questions.map((_term, question) => String(typed[fieldName(group, question)] ?? '')),
        );
        this.setState({ answers: { ...answers, [id]: groups } });
      }

      /**
       * Has no lower limit of its own: `render` offers the button from the second step on.
       */
      previousTab(): void {
        this._keepAnswers();
        this.setState({ activeTab: this.state.activeTab - 1 });
      }

      nextTab(): void {
        this._keepAnswers();
        const { activeTab, currentUser, answers } = this.state;
        // With four steps, 0 to 2 move on to the next and 3 composes the text.
        if (activeTab < STEPS.length - 1) this.setState({ activeTab: activeTab + 1 });
        else this.callProvidedCallback('onGenerate', [composeBio(currentUser, answers)]);
      }

      addField(): void {
        this._keepAnswers(1);
      }

      removeField(): void {
        this._keepAnswers(-1);
      }

      _getFields({ questions }: Step, groups: Answers[StepID]) {
        const trash = {
          icon: 'fal-fa-trash-alt',
          iconLabel: this.langTerm('remove'),
          onIconPress: this.removeField,
        };
        // Removal shortens the list at its end, so an icon at an earlier group would take away the
        // wrong one. The first group gets none, which leaves at least one group.
        return groups.flatMap((answers, group) =>
          questions.map((labelTerm, question) => ({
            name: fieldName(group, question),
            labelTerm,
            required: false,
            value: answers[question] ?? '',
            // Only the last group can be taken away.
            props: group > 0 && group === groups.length - 1 ? trash : null,
          })),
        );
      }

      /**
       * With `activeTab` at 2, the first two steps show a check mark, the third an accented "3"
       * and the fourth a plain "4".
       */
      _renderMarker({ id, testID }: Step, index: number): ReactNode {
        const { activeTab } = this.state;
        const accent = index === activeTab && 'accent';
        return (
          <ContainerView key={id} testID={testID} style={this.style('row')}>
            {index < activeTab ? (
              <Icon icon="fas-fa-check-circle" style={this.style('stepDone', 'accent')} />
            ) : (
              <AdvancedText style={this.style('smallText', 'stepNumber', accent)}>
                {String(index + 1)}
              </AdvancedText>
            )}
            <AdvancedText style={this.style('text', accent)}>{this.langTerm(id)}</AdvancedText>
          </ContainerView>
        );
      }

      override render(): ReactNode {
        const { activeTab, answers } = this.state;
        // The step's `id` is also the key of the form, so a change of step mounts a new one. Field
        // names such as `group0question0` recur in every step, and a form that was kept could
        // carry the text of one step into the next.
        const step = this._getStep();
        return (
          <ContainerView style={this.style('generator')}>
            <ContainerView style={this.style('wrappingRow')}>{STEPS.map(this._renderMarker)}</ContainerView>
            <DynamicFieldList
              key={step.id}
              guarded
              formRef={this.setFormReference}
              fields={this.memoize(this._getFields, step, answers[step.id])}
              externalCaption={this.isMobileView}
              noOptional
            />
            {step.repeat && (
              <IconButton
                icon="fal-fa-plus-circle"
                size={this.styleProp('ICON_SIZE_TINY')}
                caption={this.langTerm('add_another_section', { section: this.langTerm(step.id) })}
                testID="addSection"
                onPress={this.addField}
              />
            )}
            <NavigationButtons vertical={this.isMobileView}>
              {activeTab > 0 && (
                <Button
                  caption={this.langTerm('back')}
                  testID="bioGeneratorBack"
                  onPress={this.previousTab}
                />
              )}
              <Button
                caption={this.langTerm(activeTab === STEPS.length - 1 ? 'generate_my_bio' : 'next')}
                testID="bioGeneratorNext"
                actionable
                onPress={this.nextTab}
              />
            </NavigationButtons>
          </ContainerView>
        );
      }
    },
);
