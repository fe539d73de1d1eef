/*
 * Collects which kinds of trouble occurred and a message, and sends them to the service for the
 * current visit. The check boxes and the text field write to the state, `isComplete` reads it to
 * enable the button, and `submit` sends it. Success shows a toast and closes the modal; a failure
 * leaves it open with the error, so the answers are still there for another try.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, CheckBoxField, CLOSE_RESULT, GenericModal, TextField } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values, View } from '@/framework';
import type { ID } from '@/store';
import { reportAProblemModalStyles } from './report-a-problem-modal-styles';

/**
 * Sets the order of the check boxes. A kind is at once a key of `issues`, a field of the request,
 * and part of the test ID and of the language terms, so renaming one reaches all of these.
 */
const KINDS = ['video', 'audio', 'connectivity', 'other'] as const;
type Kind = (typeof KINDS)[number];

interface ReportAProblemState {
  /**
   * Null while there is no current visit; `submit` then does nothing.
   */
  visitID: ID | null;
  issues: Record<Kind, boolean>;
  message: string;
}

/** Lets a participant tell the service what went wrong in a call. */
export const ReportAProblemModal = componentFactory(
  'ReportAProblemModal',
  ({ Parent }) =>
    class ReportAProblemModal extends Parent<object, ReportAProblemState> {
      static override styleSheet = reportAProblemModalStyles;
      static override defaultProps = { title: { term: 'report_problem_modal_title' } };

      /**
       * `visitID` stands after the spread, so the visit that the store names now wins over one
       * that `getState` might bring along.
       */
      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({
            issues: { video: false, audio: false, connectivity: false, other: false },
            message: '',
          }),
          visitID: context.selectors.getCurrentVisitID(context.state),
        });
      }

      /**
       * "Other" explains nothing by itself, so it demands a message of more than blanks, even when
       * a second box is ticked: video and other with "  " is incomplete, video alone is enough.
       */
      isComplete(): boolean {
        const { issues, message } = this.state;
        return issues.other ? message.trim() !== '' : Object.values(issues).includes(true);
      }

      async submit() {
        const { visitID, issues, message } = this.state;
        if (!visitID) return;
        // Removes the error of an earlier attempt, so that it doesn't stand beside the new one's
        // outcome.
        this.clearModalError();
        try {
          // The spread puts the flags beside the visit at the top level, as in `{ visitID: 9,
          // video: true, audio: false, connectivity: false, other: false, message: '' }`.
          await this.rarezeAPI('visitFeedback', {
            visitID,
            ...issues,
            message: message.trim(),
          });
          // Reached after the request has succeeded, since a rejection jumps to the catch.
          this.showToastSuccess(this.langTerm('report_problem_modal_response'));
          await this.close({ result: CLOSE_RESULT.confirmed });
        } catch (error) {
          this.showModalError(this.getErrorMessage(error));
        }
      }

      /**
       * The desktop keeps the parent's bar. On mobile the back button takes the place of a close
       * button and shares its handler, and the empty cell at the end balances it.
       */
      override renderTitleBar(...args: Parameters<GenericModal['renderTitleBar']>): ReactNode {
        if (!this.isMobileView) return super.renderTitleBar(...args);
        return (
          <View style={this.style('mobileTitleRow')}>
            <View style={this.style('titleSide')}>
              <Button type="link" caption={this.langTerm('back')} onPress={this.onCloseButtonPress} />
            </View>
            <AdvancedText style={this.style('mobileTitle')} role="heading">
              {this.langTerm('report_problem_modal_title')}
            </AdvancedText>
            <View style={this.style('titleSide')} />
          </View>
        );
      }

      /**
       * Handed to `map` bare although it uses `this`, so it needs methods that are bound to their
       * instance. A change copies the other flags first; without that, ticking audio would drop
       * video from the state.
       */
      renderIssue(kind: Kind): ReactNode {
        return (
          <View key={kind}>
            <CheckBoxField
              field={kind}
              testID={`${kind}Issue`}
              caption={this.langTerm(kind === 'connectivity' ? 'connectivity_issues' : kind, '{^term}')}
              captionInteractable
              style={this.style('checkBox')}
              onChange={(isChecked) =>
                this.setState({ issues: { ...this.state.issues, [kind]: Boolean(isChecked) } })
              }
            />
            <AdvancedText style={this.style('explanation', 'inset')}>
              {this.langTerm(`report_problem_modal_${kind}`)}
            </AdvancedText>
          </View>
        );
      }

      /**
       * The message can be edited while "other" is ticked. Its change handler turns a missing text
       * into '', because `isComplete` and `submit` call `trim` on it.
       */
      renderFields(): ReactNode {
        return (
          <View testID="reportAProblemForm">
            {KINDS.map(this.renderIssue)}
            <TextField
              field="message"
              testID="otherIssueMessage"
              caption={this.langTerm('report_problem_modal_message')}
              multiline
              noOptional
              disabled={!this.state.issues.other}
              onChange={(text) => this.setState({ message: String(text ?? '') })}
            />
          </View>
        );
      }

      /**
       * The disabled button is what holds back an incomplete report: `submit` itself doesn't ask
       * `isComplete`.
       */
      override getContent(): ReactNode {
        return (
          <>
            <AdvancedText style={this.style('contentText', 'description', 'inset')}>
              {this.langTerm('report_problem_modal_desc')}
            </AdvancedText>
            {this.renderFields()}
            <Button
              caption={this.langTerm('submit')}
              testID="reportAProblemSubmit"
              actionable
              disabled={!this.isComplete()}
              style={this.style('submitButton')}
              onPress={this.submit}
            />
          </>
        );
      }
    },
  { parent: GenericModal },
);
