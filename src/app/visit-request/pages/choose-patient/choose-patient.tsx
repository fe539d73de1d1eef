import type { ReactNode } from 'react';
import { ContainerView, LoadingSpinner } from '@/app/kit';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import { isVisitPendingSubmission } from '@/store';
import { centeredPageStyles } from '../request-page-styles';

const route: RouteDeclaration = {
  pageType: 'patient-home',
  area: 'selectPatient',
  title: { term: 'select_a_patient' },
  firstInFlow: true,
};

/** Who the visit is for is asked by the web UI. */
pageFactory(
  centeredPageStyles,
  'ChoosePatientPage',
  ({ Parent }) =>
    class ChoosePatientPage extends Parent {
      override componentMounting() {
        super.componentMounting();
        const isEditing = this.isCurrentFlow('editVisit');
        const visitID = this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state));
        if (!isEditing) this._forgetEarlierChoices();
        const parameters = isEditing ? { initialFlow: 'editVisit', visitID } : undefined;
        this.switchToNuv('patient/intake/select_patient', parameters, 'ChoosePatientPage');
      }

      /** The session comes back from the web UI, where the new request may turn out to be another patient's. */
      _forgetEarlierChoices() {
        void this.enterSession({
          visit: null,
          currentVisitTypeID: null,
          currentlySelectedProviderID: null,
          currentlySelectedVisitID: null,
        });
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle', 'middle')}>
            <LoadingSpinner size="large" />
          </ContainerView>,
        );
      }
    },
  () => ({
    requestVisit: {
      ...route,
      next: { page: 'VerifyLocationPage' },
      async willMount({ app, state, selectors }) {
        if (!selectors.getCurrentUser(state)?.guest) return true;
        // Where the service could not be told, the sign-out is made good later.
        await app?.logout().catch(() => undefined);
        return false;
      },
    },
    editVisit: {
      ...route,
      next: { page: 'GeneralAllergiesQuestionPage' },
      shouldMount: ({ state, selectors }) => isVisitPendingSubmission(selectors.getCurrentVisit(state)),
    },
  }),
);
