/*
 * Asks the questions of the current visit's survey and saves the answers when the patient is done.
 * The visit ID and the survey come from the store through resolveState, while the average of the
 * stars is worked out from the form whenever a rating changes and decides whether the share
 * buttons appear. On Done, submit collects the form values, sends them through a transition action
 * and then navigates. The page declaration at the end says when the page may open and where it
 * leads.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import {
  ContainerView,
  type DynamicFieldDefinition,
  DynamicFieldList,
  type DynamicFieldProps,
  type FieldPropsBuilder,
  IconButton,
  NavigationButtons,
  VerbiageView,
} from '@/app/kit';
import { type ResolveContext, rarezeStyleFactory, type StyleSheet, type Values } from '@/framework';
import { pageFactory } from '@/navigation';
import { type ShareOptions, share } from '@/platform';
import { type ID, isHistoricalVisit, isPatientUser, type VisitSurvey } from '@/store';
import { get, noe } from '@/utils';
import { getFieldName, getRatingAverage, getSurveyAnswers, type SurveyQuestion } from '../../request/answers';
import { HOME } from '../../request/routes';
import { NextButton } from '../next-button';

interface VisitSurveyState {
  visitID: ID | null;
  visitSurvey: VisitSurvey | null | undefined;
  /**
   * Starts at 0, below GOOD_RATING, so the share buttons stay hidden until a rating lifts it.
   */
  ratingAverage: number;
}

/** From this average of stars on, the patient is offered to tell others. */
const GOOD_RATING = 4;

/**
 * The color is the name of a theme value, which _renderSharing looks up with styleProp, not a
 * color in itself. The social name doubles as the key, the event and test ID and the language
 * term, so a new entry needs a term of the same name.
 */
const SHARE_TARGETS = [
  { social: 'twitter', icon: 'fab-fa-twitter', color: 'TWITTER_COLOR' },
  { social: 'facebook', icon: 'fab-fa-facebook-f', color: 'FACEBOOK_COLOR' },
  { social: 'email', icon: 'fal-fa-envelope', color: 'MAIN_COLOR' },
] as const;

const TITLE_RULES = { '*': { textAlign: 'center', fontSize: '22px' } };

const visitSurveyPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      pageStyle: { desktop: { width: '100%', maxWidth: theme.MAIN_COLUMN_WIDTH, alignSelf: 'center' } },
      message: { margin: theme.DEFAULT_PADDING },
      caption: { textAlign: 'center' },
      rating: { alignSelf: 'center', width: '100%', desktop: { maxWidth: 400 } },
      shareRow: { flexDirection: 'row', justifyContent: 'space-evenly', paddingTop: theme.DEFAULT_PADDING },
    }),
    baseSheet,
  );

/** Whether another visit of the family is booked for today, or under way. */
const hasVisitToday = ({ state, selectors }: Pick<ResolveContext, 'state' | 'selectors'>) =>
  selectors.getFamilyVisitsUnderWay(state).length > 0 ||
  selectors.getScheduledVisits(state).some(({ scheduled_at }) => moment().isSame(scheduled_at, 'day'));

/** The practice's questions after a visit. */
pageFactory(
  visitSurveyPageStyles,
  'VisitSurveyPage',
  ({ Parent }) =>
    class VisitSurveyPage extends Parent<object, VisitSurveyState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(
          super.resolveState(context),
          this.getState({
            visitID: selectors.getCurrentVisitID(state),
            visitSurvey: selectors.getCurrentVisitSurvey(state),
            ratingAverage: 0,
          }),
        );
      }

      /**
       * Without a survey this is an empty list, which gives an average of 0 and no answers to
       * send. Field names are derived from positions in this list, so it has to keep the order of
       * the list that render shows.
       */
      _getQuestions(): readonly SurveyQuestion[] {
        return this.getState('visitSurvey')?.questions ?? [];
      }

      /**
       * Runs as the onChange of the rating fields and reads the whole form, since the average
       * spans all the ratings. An unrated question counts as 0: with two of them, a first rating
       * of 5 gives 2.5 and no share buttons, and a second one of 4 lifts it to 4.5.
       */
      async ratingAverage(): Promise<void> {
        this.setState({
          ratingAverage: getRatingAverage(this._getQuestions(), await this.getFormData(false)),
        });
      }

      /**
       * The configured address gives way to the host only when it is null or undefined, whereas an
       * empty share message also falls back to the language term.
       */
      doShare(social: ShareOptions['social']): Promise<unknown> {
        const options = {
          social,
          title: this.langTerm('rareze_share'),
          url:
            get<string>(this.getConfigManager()?.getConfig(), 'rareze.shareURL') ??
            `https://${this.getHost()}`,
          message:
            this.getState('visitSurvey')?.social_share_message ||
            this.langTerm('i_just_had_a_great_doctors_visit'),
          subject: '',
        };
        // A failed share ends as undefined, because the button ignores the promise and a rejection
        // would go unhandled.
        return this.attempt('share', () => share(options)).catch(() => undefined);
      }

      /**
       * Nothing is sent without a visit, a survey or at least one answer, but the patient still
       * moves on. If save rejects, navigateNext isn't reached and the page stays.
       */
      async submit(): Promise<void> {
        await this.save(async (values) => {
          const { visitID, visitSurvey } = this.getState();
          const data = getSurveyAnswers(this._getQuestions(), values);
          // One answer is enough to send the whole list, unanswered questions included: responses
          // of 5, null and null are sent, three nulls are not. The comparison is with null alone,
          // so 0, false or an empty text counts as an answer.
          const isAnswered = data.some(({ response }) => response !== null);
          if (visitID && visitSurvey && isAnswered)
            await this.runTransitionAction('saveVisitSurvey', visitID, visitSurvey.id, data);
        });
        // Has to follow the save, which takes the visit and its survey from the state: leaving the
        // page runs beforeNavigateFrom, and that clears the visit from the session.
        await this.navigateNext();
      }

      /**
       * Reached by name from submit, which asks for 'saveVisitSurvey' without the suffix, so both
       * names have to change together.
       */
      saveVisitSurveyAction(visitID: ID, visitSurveyID: ID, data: ReturnType<typeof getSurveyAnswers>) {
        return this.rarezeAPI('saveVisitSurvey', { visitID, visitSurveyID, data });
      }

      /**
       * The name is taken from the question's place in the list, because questions can share a
       * name or have none and would then write to the same field. The rating's onChange comes
       * after the built props so that it wins over one of the same name.
       */
      fieldPropsFormatter(
        question: DynamicFieldDefinition,
        index: number,
        build: FieldPropsBuilder,
      ): DynamicFieldProps {
        return {
          ...build({ ...question, name: getFieldName(this._getQuestions(), index) }, index),
          externalCaptionContainerStyle: this.style('center'),
          externalCaptionStyle: this.style('caption'),
          ...(question.kind === 'rating' && {
            wrapperStyle: this.style('rating'),
            onChange: this.ratingAverage,
          }),
        };
      }

      renderCustomizablePageTitle(): ReactNode {
        const message = this.state.visitSurvey?.message;
        return (
          message && (
            <VerbiageView
              verbiage={message}
              autoHeight
              scrollEnabled={false}
              bodyStyle={TITLE_RULES}
              style={this.style('message')}
            />
          )
        );
      }

      /**
       * Active and inactive color are the same, so a button keeps the look of its network whatever
       * its state.
       */
      _renderSharing(): ReactNode {
        return (
          <ContainerView style={this.style('shareRow')}>
            {SHARE_TARGETS.map(({ social, icon, color }) => (
              <IconButton
                key={social}
                icon={icon}
                eventID={social}
                testID={social}
                accessibilityLabel={this.langTerm(social)}
                activeColor={this.styleProp<string>(color)}
                inactiveColor={this.styleProp<string>(color)}
                onPress={() => this.doShare(social)}
              />
            ))}
          </ContainerView>
        );
      }

      /**
       * Sharing needs both the survey's own social setting and a good average: ratings of 4 and 5
       * make 4.5 and show the buttons, 5 and 2 make 3.5 and don't.
       */
      override render(): ReactNode {
        const { visitSurvey, ratingAverage } = this.state;
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            {this.renderCustomizablePageTitle()}
            <DynamicFieldList
              guarded
              externalCaption
              fields={visitSurvey?.questions}
              formRef={this.setFormReference}
              fieldPropsFormatter={this.fieldPropsFormatter}
            />
            {visitSurvey?.social && ratingAverage >= GOOD_RATING && this._renderSharing()}
            <NavigationButtons vertical={this.isMobileView}>
              <NextButton
                caption={this.langTerm('done')}
                eventID="visitNext"
                waiting={this.isWaiting('transition')}
                onPress={this.submit}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    visit: {
      area: 'visit',
      title: { term: 'survey' },
      hasSideMenu: false,
      pageType: 'enrollment',
      scopes: ['quick_entry_visit'],
      // Both must hold: there is a survey to show, and the visit already counts as historical.
      shouldMount: ({ state, selectors }) =>
        !noe(selectors.getCurrentVisitSurvey(state)) && isHistoricalVisit(selectors.getCurrentVisit(state)),
      // The order of the cases matters, as a quick entry session goes to the thanks page whatever
      // else is booked. Otherwise a patient with a visit later today, or with one under way, goes
      // home, and so does a master user who is no patient. A patient whose next visit is tomorrow
      // starts a new request.
      next: ({ state, selectors }) =>
        selectors.getCurrentSessionScopes(state)?.includes('quick_entry_visit')
          ? { flow: 'attendee', page: 'AttendeeThanksPage', force: true }
          : hasVisitToday({ state, selectors }) || !isPatientUser(selectors.getMasterUser(state))
            ? HOME
            : { flow: 'requestVisit', reset: true },
      beforeNavigateFrom: ({ app }) => app?.enterSession({ visit: null, currentlySelectedVisitID: null }),
    },
  }),
);
