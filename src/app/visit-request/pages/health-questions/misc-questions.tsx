/*
 * Shows the practice's questions as a form, both as a step of a request and as a page opened from
 * elsewhere. The flow in the route decides how it behaves: a request may be handed to the web UI
 * while mounting and moves forward after the form is done, whereas other flows stay here and go
 * back. The form supplies its own buttons, which getButtons reshapes before they are drawn.
 */
import type { ReactNode } from 'react';
import { MiscQuestionsForm } from '@/app/chart';
import { type ButtonDefinition, ContainerView, PageHeader } from '@/app/kit';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import { canUserModifyData, type User } from '@/store';
import { isRequestFlow } from '../../request/routes';
import { questionsListStyles } from './questions-list-styles';
import { asksInWebUI, questionsShouldMountFactory } from './sections';

const title = { term: 'questions' } as const;

/**
 * Shared by the four request flows, so that they agree on when to ask and on the pharmacy search
 * as the next page.
 */
const inRequest: RouteDeclaration = {
  area: 'requestForm',
  title,
  next: { page: 'PharmacySearchPage' },
  shouldMount: questionsShouldMountFactory('questions'),
};

/** The practice's own questions, the last of the health history. */
pageFactory(
  questionsListStyles,
  'MiscQuestionsPage',
  ({ Parent }) =>
    class MiscQuestionsPage extends Parent<object, { selectedUser: User | undefined; editMode: boolean }> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const selectedUser = selectors.getShownPatient(state);
        // Whoever may not change the patient's data gets the same form with editMode false.
        return this.own(super.resolveState(context), {
          selectedUser,
          editMode: canUserModifyData(selectedUser, selectors.getCurrentUser(state)),
        });
      }

      override componentMounting() {
        super.componentMounting();
        if (
          isRequestFlow(this.props.routeInfo?.flow) &&
          this.getStore(({ state, selectors }) => asksInWebUI(state, selectors))
        ) {
          // Reached only when both tests hold: the flow is a request and the practice's flag is
          // on. Outside a request the flag has no effect on this page.
          this.switchToNuv('patient/intake/health_records/questions', undefined, 'MiscQuestionsPage');
        }
      }

      onNext(): unknown {
        // Outside a request there is no next step, so the page returns to where it was opened
        // from.
        return isRequestFlow(this.props.routeInfo?.flow) ? this.navigateNext() : this.navigateBack();
      }

      /** The form's own save, and the way back in place of its cancel. */
      getButtons(
        own: readonly (ButtonDefinition | null | undefined | false)[],
      ): (ButtonDefinition | false)[] {
        // The list may hold null, undefined or false, so each entry is tested before its name is
        // read.
        const save = own.find((button) => button && button.name === 'save');
        // The two IDs stand after the spread and so replace the form's own. Where there is nowhere
        // to go back to, the second entry is false rather than a link.
        return [
          { ...save, eventID: 'updateMiscQuestions', testID: 'next' },
          this.canNavigateBack() && {
            type: 'link',
            caption: this.langTerm('back'),
            testID: 'back',
            onPress: this.onBack,
          },
        ];
      }

      override render(): ReactNode {
        const { selectedUser, editMode } = this.state;
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle', 'column')}>
            {!this.isMobileView && <PageHeader {...this.getPageHeaderProps()} />}
            <MiscQuestionsForm
              user={selectedUser}
              editMode={editMode}
              formContainerStyle={this.style('questionnaire')}
              buttons={this.getButtons}
              buttonCaption={this.langTerm(this.isCurrentFlow('account') ? 'update' : 'continue')}
              onNext={this.onNext}
            />
          </ContainerView>,
        );
      }
    },
  () => ({
    account: { area: 'account', title, next: { flow: 'requestVisit' } },
    requestVisit: inRequest,
    scheduleVisit: inRequest,
    confirmVisit: inRequest,
    editVisit: inRequest,
    enrollment: {
      area: 'enrollment',
      title,
      next: { page: 'EnrollmentSuccessPage', reset: true },
      shouldMount: () => false,
    },
    // The provider home's own base page doesn't scroll.
    providerHome: { area: 'waitingRoom', pageType: 'account', title, hasSideMenu: false },
    visitHistory: { area: 'visitHistory', title, hasSideMenu: false },
    visit: { area: 'visit', title, hasSideMenu: false },
  }),
);
