/*
 * Draws one visit from top to bottom: its facts, the patient's answers, why it ended early, the
 * survey and the guests. The state is derived from the store, and two of its fields start
 * requests: a new health record has its document read, and an unknown person who canceled is
 * fetched. What they bring returns through the store and the state. Only the answers have a
 * spinner and a failure notice of their own, so the other parts are drawn without waiting for
 * them.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, LoadingSpinner, RatingField } from '@/app/kit';
import { HealthRecordFailure } from '@/app/people';
import { componentFactory, type ResolveContext, type StyleInput, type Values } from '@/framework';
import type { TermKey } from '@/language';
import {
  isHistoricalVisit,
  isVisitCanceled,
  isVisitExpired,
  type PHIRecord,
  type User,
  type Visit,
  type VisitType,
} from '@/store';
import { visitInfoFragmentStyles } from './details-styles';
import { VisitAttendeesFragment } from './visit-attendees-fragment';
import { describeAnswer, formatDuration, formatStartTime, type Question } from './visit-facts';

export interface VisitInfoFragmentProps {
  /** By default the session's visit. */
  visit?: Visit;
  /** Leaves out the patient's survey. */
  hideRating?: boolean;
  style?: StyleInput;
}

interface VisitInfoFragmentState {
  visit?: Visit;
  visitType?: VisitType;
  currentProvider?: User;
  currentPatient?: User;
  /**
   * Its `document` is missing until it has been read, and `renderAnswers` decides by that.
   */
  healthRecord?: PHIRecord;
  questions: readonly Question[];
  cancelReason?: string;
  /**
   * Set only for a canceled visit, because a change of it may start a request.
   */
  cancelInitiatorID?: number;
  cancelInitiator?: User | null;
  showExpireDetails: boolean;
}

/** Describes one visit: its times, what the patient answered, why it didn't take place, its survey and guests. */
export const VisitInfoFragment = componentFactory(
  'VisitInfoFragment',
  ({ Parent }) =>
    class VisitInfoFragment extends Parent<VisitInfoFragmentProps, VisitInfoFragmentState> {
      static override styleSheet = visitInfoFragmentStyles;

      override resolveState(context: ResolveContext<VisitInfoFragmentProps>): Values {
        const { state, selectors, props } = context;
        const visit = props.visit ?? selectors.getCurrentVisit(state);
        const cancelInfo = selectors.getVisitCancellationInfo(state, visit);
        // `Number` makes NaN of a missing id and 0 of null, and `||` turns both into undefined;
        // "99" becomes 99.
        const cancelInitiatorID = Number(cancelInfo?.['initiator_id'] ?? visit?.canceled_by) || undefined;
        const currentPatient = selectors.getVisitPatient(state, visit);
        // When a parent canceled for a child, the patient's record may already hold that parent.
        // It serves where the store has no user with the id, and spares the request.
        const parent = currentPatient?.creator;
        return this.own(super.resolveState(context), {
          visit,
          visitType: selectors.getVisitType(state, visit?.visit_type_id),
          currentProvider: selectors.getVisitProvider(state, visit),
          currentPatient,
          healthRecord: selectors.getVisitHealthRecord(state, visit),
          questions: selectors.getVisitIntakeForm(state, visit),
          cancelReason: cancelInfo?.['reason'] as string | undefined,
          cancelInitiatorID: isVisitCanceled(visit) ? cancelInitiatorID : undefined,
          cancelInitiator:
            selectors.getUser(state, cancelInitiatorID) ??
            (parent?.id === cancelInitiatorID ? parent : undefined),
          showExpireDetails: selectors.getPracticePreferenceValue(
            state,
            'feature_flag_display_expired_visits',
          ),
        });
      }

      onStateUpdated_healthRecord(record: PHIRecord | undefined, before: PHIRecord | undefined) {
        // The record becomes a new object when its document arrives. Comparing ids keeps that from
        // starting another read.
        if (record?.id !== before?.id) this.readAnswers();
      }

      /** A call begins also while the vault is away. */
      readAnswers(): void {
        // Taken from the state and not from an argument, as the retry button calls this too. The
        // name 'answers' must match the one that `renderAnswers` gives to `isWaiting`, or the
        // failure notice would show during the read.
        const { healthRecord } = this.state;
        if (healthRecord?.document) return;
        this.getHealthDocument(healthRecord, { awaitingState: 'answers' }).catch(() => {
          // The failure stands in place of the answers.
        });
      }

      /** Reads the colleague who canceled, when they aren't stored. */
      async onStateUpdated_cancelInitiatorID(id: number | undefined) {
        const { cancelInitiator, visit } = this.state;
        // The visit's own patient and provider are never asked for here. With patient 7 and
        // provider 12, an id of 99 is fetched if no record was found, while 7 and 12 are not.
        if (!id || cancelInitiator || id === visit?.patient_id || id === visit?.preferred_physician_id)
          return;
        try {
          const answer = await this.rarezeAPI('getProvidersBulk', {
            providerIDs: [id],
            practiceID: visit?.practice_id,
          });
          // Once the user is stored, `resolveState` finds them by id and the name appears. After a
          // failure the rest of the cancellation is still shown.
          await this.getStore()?.multiDispatchUpdate({ data: { users: answer?.data.users } });
        } catch (error) {
          console.warn('The person who canceled the visit could not be read: ', error);
        }
      }

      renderVisitDetail(visit: Visit): ReactNode {
        const { currentProvider, currentPatient, visitType } = this.state;
        // The term of a row is also its React key, so no term may occur twice. A visit whose type
        // id finds no type gets an empty value: the general term is for visits without a type id.
        const details: [TermKey, ReactNode][] = [
          ['reference', visit.obfuscated_id],
          ['visit_id', visit.id],
          ['provider_start_time', formatStartTime(visit, currentProvider)],
          ['patient_start_time', formatStartTime(visit, currentPatient)],
          ['type', visit.visit_type_id ? visitType?.name : this.langTerm('general_visit')],
          ['duration', formatDuration(visit)],
        ];
        return (
          <ContainerView style={this.style('block')}>
            {details.map(([term, value]) => (
              <ContainerView key={term} style={this.style('detailRow')}>
                <AdvancedText style={this.style('text', 'label', 'detailLabel')}>
                  {this.langTerm(term, '{^^term}')}
                </AdvancedText>
                <AdvancedText style={this.style('text', 'detailValue')}>{value}</AdvancedText>
              </ContainerView>
            ))}
          </ContainerView>
        );
      }

      _renderAnswer(question: Question): ReactNode {
        const { text, isWorded } = describeAnswer(question);
        // A missing rating comes back as worded text, of which `Number` would make NaN. It is
        // therefore written out, while an answer of 4 becomes four stars.
        if (question.kind === 'rating' && !isWorded) {
          return (
            <RatingField viewOnly size={20} value={Number(text)} inputWrapperStyle={this.style('rating')} />
          );
        }
        return <AdvancedText style={this.style('text', isWorded && 'worded')}>{text}</AdvancedText>;
      }

      renderQuestions(questions: readonly Question[], getTestID?: (index: number) => string): ReactNode {
        // Dropped before the rows are numbered, so `getTestID` counts only what is shown: a
        // message followed by two questions gives 0 and 1.
        const shown = questions.filter((question) => question && question.kind !== 'message');
        // Null, and not an empty container: `renderVisitSurvey` relies on it to put its own
        // sentence there.
        if (shown.length === 0) return null;
        return (
          <ContainerView style={this.style('questions')}>
            {shown.map((question, index) => (
              <ContainerView key={String(index)} style={this.style('question')} testID={getTestID?.(index)}>
                <AdvancedText style={this.style('text', 'label')}>{question.label}</AdvancedText>
                {this._renderAnswer(question)}
              </ContainerView>
            ))}
          </ContainerView>
        );
      }

      renderAnswers(): ReactNode {
        const { healthRecord, questions } = this.state;
        // Without a health record there is no document to wait for, so the questions are drawn at
        // once. With a record whose document is missing they are held back, since each would look
        // as if the patient had left it out.
        if (!healthRecord || healthRecord.document) return this.renderQuestions(questions);
        return this.isWaiting('answers') ? (
          <LoadingSpinner />
        ) : (
          <HealthRecordFailure onRetry={this.readAnswers} />
        );
      }

      renderCancellationInfo(time: string): ReactNode {
        const { cancelInitiator, cancelReason } = this.state;
        // Who, when and why are passed as questions to share their layout and the wording for a
        // missing value. The test ids end in 0, 1 and 2 in this order, so moving an entry changes
        // them.
        return this.renderQuestions(
          [
            { label: this.langTerm('canceled_by'), value: cancelInitiator?.full_name },
            { label: this.langTerm('time_when_canceled'), value: time },
            { label: this.langTerm('canceled_visit_reason'), value: cancelReason },
          ],
          (index) => `cancellationInfoTestID-${index}`,
        );
      }

      renderExpirationInfo(time: string): ReactNode {
        const question = { label: this.langTerm('time_when_expired'), value: time };
        return this.renderQuestions([question], () => 'expirationInfoTestID');
      }

      renderIncompleteVisitInfo(visit: Visit): ReactNode {
        // Both endings need this time, so a visit that hasn't finished shows neither.
        if (!visit.finished_at) return null;
        const end = moment(visit.finished_at);
        // The translated term serves as a moment format, with LL and LT put in for date and time.
        // Any other words in it must stand in square brackets, or moment would read their letters
        // as tokens.
        const time = end.format(this.langTerm('date_at_time', { date: 'LL', time: 'LT' }));
        if (isVisitCanceled(visit)) return this.renderCancellationInfo(time);
        // Cancellation has been dealt with above; expiry shows only where the practice's
        // preference allows it. A false result draws nothing.
        return this.state.showExpireDetails && isVisitExpired(visit) && this.renderExpirationInfo(time);
      }

      renderVisitSurvey(visit: Visit): ReactNode {
        // A survey that is missing, empty or made of messages alone gives null from
        // `renderQuestions`, and the sentence takes its place.
        return (
          <ContainerView style={this.style('block')}>
            <AdvancedText style={this.style('heading')} role="heading">
              {this.langTerm('visit_survey')}
            </AdvancedText>
            {this.renderQuestions(visit.visit_survey ?? []) ?? (
              <AdvancedText style={this.style('text', 'worded')}>
                {this.langTerm('the_survey_was_not_taken')}
              </AdvancedText>
            )}
          </ContainerView>
        );
      }

      override render(): ReactNode {
        const { visit } = this.state;
        // Its type and its people may have gone for good: nothing waits for them.
        if (!visit) {
          return (
            <ContainerView style={this.style('loading')} testID="visitInfoLoadingSpinnerTestID">
              <LoadingSpinner size="large" />
            </ContainerView>
          );
        }
        // The visit is handed on to the list of attendees, which would otherwise take the
        // session's visit and could name the guests of another one.
        return (
          <ContainerView style={this.style('container', this.props.style)}>
            {this.renderVisitDetail(visit)}
            {this.renderAnswers()}
            {this.renderIncompleteVisitInfo(visit)}
            {!this.props.hideRating && isHistoricalVisit(visit) && this.renderVisitSurvey(visit)}
            <VisitAttendeesFragment visit={visit} showTitle showTime={false} />
          </ContainerView>
        );
      }
    },
);
