/*
 * Collects the answers to the questions of the visit type, and any attachments, before the request
 * goes on. The route hooks prepare the visit, and the page then draws its questions through
 * `fieldPropsFormatter`. `next` saves the form through the `submitVisit` action, which writes the
 * answers to the health document and the session, and moves on once the uploads are done as well.
 * Going back from a request that is still open means canceling it, through `onBack` and
 * `_startOver`.
 */
import type { ReactNode } from 'react';
import { ATTACHMENT_LIMIT_MB, AttachmentsFragment } from '@/app/attachments';
import type { HeaderBarProps } from '@/app/chrome';
import {
  Button,
  ContainerView,
  type DynamicFieldDefinition,
  DynamicFieldList,
  type DynamicFieldProps,
  type FieldPropsBuilder,
  type Form,
  NavigationButtons,
} from '@/app/kit';
import { cancelVisit } from '@/app/visits';
import {
  type FormData,
  type ResolveContext,
  rarezeStyleFactory,
  type StyleSheet,
  Text,
  type Values,
  View,
} from '@/framework';
import { pageFactory, type RouteDeclaration, type RouteHookArguments } from '@/navigation';
import {
  type AnsweredQuestion,
  asTrackableRecord,
  isVisitBooked,
  isVisitPendingSubmission,
  listIntakeAnswers,
  type Visit,
} from '@/store';
import { getFieldName, getRequestQuestionAnswers, toFieldValue } from '../../request/answers';
import { checkInsurance } from '../../request/insurance-check';
import { startOverQuestion } from '../../request/review';
import { HOME, loadNamedVisit, needVisitType, stay } from '../../request/routes';
import { NextButton } from '../next-button';
import { PAGE_WIDTH } from '../request-page-styles';

interface VisitDetailsState {
  visit: Visit | undefined;
  /**
   * The fields in drawing order. The index of a question gives both its field name and its
   * `question-N` reference, and the same list turns the form's values into answers.
   */
  questions: readonly AnsweredQuestion[];
}

type Answers = ReturnType<typeof getRequestQuestionAnswers>;

/** In milliseconds: by then the page has slid in. */
const FOCUS_DELAY = 1000;

/**
 * Spacing follows the theme's padding: with a padding of 12 the attachments have a gap of 4 and
 * the column a top padding of 6.
 */
const visitDetailsPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      pageStyle: { desktop: { width: '100%', maxWidth: PAGE_WIDTH, alignSelf: 'center' } },
      attachments: {
        gap: theme.DEFAULT_PADDING / 3,
        paddingTop: theme.DEFAULT_PADDING,
        mobile: { paddingHorizontal: theme.DEFAULT_PADDING },
        tablet: { marginHorizontal: theme.DEFAULT_TABLET_PADDING },
      },
      attachmentsTitle: {
        ...theme.FONT_SEMIBOLD,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.GREY06_COLOR,
      },
      attachmentsNote: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_TINY,
        color: theme.GREY04_COLOR,
        textAlign: 'center',
      },
      column: {
        paddingTop: theme.DEFAULT_PADDING / 2,
        desktop: { width: '100%', maxWidth: theme.MAIN_COLUMN_WIDTH, alignSelf: 'center' },
      },
    }),
    baseSheet,
  );

async function willMount(args: RouteHookArguments) {
  // A confirmation is always about the visit that was named for it; a new request is about the session's.
  const needsVisit = args.route?.flow === 'confirmVisit' || !args.selectors.getCurrentVisitID(args.state);
  // Outside `confirmVisit` the named visit is loaded only when the session has none. If the load
  // fails, `stay` gives the result and insurance is not looked at.
  if (needsVisit && !(await loadNamedVisit(args))) return stay(args);
  return checkInsurance(args, { asksForMissing: true });
}

const route: RouteDeclaration = {
  area: 'requestForm',
  title: { term: 'visit_information' },
  pageType: 'visit-details',
  willMount,
  next: { page: 'GeneralAllergiesQuestionPage' },
};

/** Why the patient wants the visit, and whatever else its type asks. */
pageFactory(
  visitDetailsPageStyles,
  'VisitDetailsPage',
  ({ Parent }) =>
    class VisitDetailsPage extends Parent<object, VisitDetailsState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          visit: selectors.getCurrentVisit(state),
          questions: selectors.getCurrentVisitIntakeForm(state),
        });
      }

      override componentMounted() {
        super.componentMounted();
        this.delay(this.focusFirstField, FOCUS_DELAY);
      }

      focusFirstField(): void {
        // A patient who has already pressed a field stays there.
        if (this.getCurrentlyFocussedComponent() || this.getApp()?.isModalActive() || this.isWaiting())
          return;
        // A message carries no reference, so with a message as the first question nothing takes
        // the focus.
        const field = this.getReference<{ canReceiveFocus?(): boolean; focus(): void }>('question-0');
        if (field?.canReceiveFocus?.()) field.focus();
      }

      override renderPageHeaderBar(props?: Partial<HeaderBarProps>) {
        // `back: false` comes first, so a caller can still ask for a back button through `props`.
        return super.renderPageHeaderBar({ back: false, ...props });
      }

      override renderGoBackButton(): ReactNode {
        // The page draws its own back button beside the continue button, with a caption that
        // matches what `onBack` does.
        return null;
      }

      override onBack(): unknown {
        const visit = this.getState('visit');
        // An open request is not simply left: the patient is asked whether to start over. Any
        // other visit stays untouched, and `confirmVisit`, or a page that cannot navigate back,
        // leads home.
        if (visit && isVisitPendingSubmission(visit)) {
          return this.showConfirmModal({
            ...startOverQuestion(),
            onConfirm: () => void this._startOver(visit),
          });
        }
        return this.isCurrentFlow('confirmVisit') || !this.canNavigateBack()
          ? this.navigateTo(HOME)
          : this.navigateBack();
      }

      async _startOver(visit: Visit): Promise<void> {
        try {
          await this.runNamedAction('cancelVisit', visit);
        } catch {
          // The action has shown the failure, and the request is still open.
          return;
        }
        // Reached only when the cancellation has worked. After a failure the patient goes on with
        // the same form and needs its entries.
        this.getReference<Form>('form')?.getEntries()?.giveUp();
        await this.navigateTo({ flow: 'requestVisit', page: 'ChoosePatientPage', reset: true });
      }

      cancelVisitAction(visit: Visit): Promise<void> {
        return cancelVisit(this, visit);
      }

      async next(): Promise<void> {
        const visit = this.getState('visit');
        if (!visit) return;
        // Once the web UI has taken over, a failed upload could no longer be reported.
        const uploads = this.getReference<AttachmentsFragment>('attachments')?.finishUploads();
        // `finishUploads` was called before the save, so the uploads can proceed while the answers
        // are saved. Their result is awaited only afterwards.
        await this.save((values) => this.runNamedAction('submitVisit', visit, this.getFormQuestions(values)));
        // Only `false` holds the patient here. Without an attachments fragment `uploads` is
        // undefined, and the page moves on.
        if ((await uploads) !== false) await this.navigateNext();
      }

      getFormQuestions(values: FormData): Answers {
        return getRequestQuestionAnswers(this.getState('questions', []), values);
      }

      /**
       * Saves the answers; the request goes out by the action of the same name in `visit-confirmation.tsx`. In a visit that
       * has ended since, the words are the provider's.
       */
      async submitVisitAction(visit: Visit, answers: Answers): Promise<void> {
        // When the store holds no record, the IDs in the visit itself still point to its document.
        const record = this.getStore(({ state, selectors }) =>
          selectors.getVisitHealthRecord(state, visit),
        ) ?? {
          vaultID: visit.vault_id,
          documentID: visit.health_doc_id,
        };
        const saved = await this.updateHealthDocument(asTrackableRecord(record, 'visit', visit.id), () => {
          // The visit is read again inside the update, since its state may have changed after the
          // press. If it is neither open nor booked, the empty object carries no answers.
          const current = this.getStore(({ state, selectors }) => selectors.getVisit(state, visit.id));
          return isVisitPendingSubmission(current) || isVisitBooked(current) ? { ...answers } : {};
        });
        // A falsy result is turned into a failure, so that the action does not end as if the
        // answers were kept.
        if (!saved) throw new Error(this.langTerm('health_record_missing'));
        // Read after the save, because the session may meanwhile have moved to another visit,
        // which must not receive these answers.
        const currentID = this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state));
        // The page shows the answers from the session when it is opened again.
        if (currentID === visit.id)
          await this.getApp()?.enterSession({ visit: { questions: listIntakeAnswers(saved) } });
      }

      fieldPropsFormatter(
        definition: DynamicFieldDefinition,
        index: number,
        build: FieldPropsBuilder,
      ): DynamicFieldProps {
        const question = definition as AnsweredQuestion;
        // The name is worked out from the whole list, so `index` has to be the position in
        // `questions`. `render` passes that same list as `fields`.
        const name = getFieldName(this.getState('questions', []), index);
        const props = build({ ...question, name, value: toFieldValue(question) }, index);
        return question.kind === 'message'
          ? props
          : { ...props, ref: this.captureReference(`question-${index}`) };
      }

      onStartUpload(): void {
        // The fragment's own upload controls are switched off, so the page's button reaches the
        // dialog through this reference.
        this.getReference<AttachmentsFragment>('attachments')?.openDialog();
      }

      renderAttachments(): ReactNode {
        return (
          <View style={this.style('attachments')}>
            <Text style={this.style('attachmentsTitle')}>{this.langTerm('attachments')}</Text>
            <AttachmentsFragment ref={this.captureReference('attachments')} showUploadControls={false} />
            <Button
              theme="white"
              caption={this.langTerm('add_attachment')}
              leftIcon="fal-fa-paperclip"
              eventID="uploadAttachment"
              testID="uploadAttachment"
              onPress={this.onStartUpload}
            />
            <Text style={this.style('attachmentsNote')}>
              {this.langTerm('attachment_limit_can_not_exceed', { limit: ATTACHMENT_LIMIT_MB })}
            </Text>
          </View>
        );
      }

      override render(): ReactNode {
        // The caption of the back button and `onBack` test the same condition. They must change
        // together, or a button that says back could ask about canceling.
        const { visit, questions } = this.state;
        return super.render(
          <ContainerView style={this.style('column')}>
            <DynamicFieldList
              guarded
              externalCaption
              fields={questions}
              formRef={this.setFormReference}
              fieldPropsFormatter={this.fieldPropsFormatter}
            />
            {this.renderAttachments()}
            <NavigationButtons vertical={this.isMobileView} reverseOrder={this.isMobileView}>
              <Button
                theme="white"
                caption={
                  isVisitPendingSubmission(visit)
                    ? this.langTerm('cancel_visit', '{^^term}')
                    : this.langTerm('back')
                }
                eventID="visitDetailsBack"
                testID="visitDetailsBack"
                waiting={this.isWaiting('cancelVisit')}
                onPress={this.onBack}
              />
              <NextButton
                caption={this.langTerm('continue')}
                eventID="visitDetailsNext"
                waiting={this.isWaiting('submitVisit')}
                onPress={this.next}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    requestVisit: route,
    scheduleVisit: route,
    confirmVisit: {
      ...route,
      next({ state, selectors }) {
        // The time counts as open when the patient may select it or when none is set. A visit with
        // a fixed time goes straight to the allergies question.
        const choosesTime =
          selectors.getCurrentVisitScheduledTimeCanSelect(state) ||
          !selectors.getCurrentVisit(state)?.scheduled_at;
        return { page: choosesTime ? 'ScheduleVisitPage' : 'GeneralAllergiesQuestionPage' };
      },
    },
    editVisit: { ...route, willMount: needVisitType },
  }),
);
