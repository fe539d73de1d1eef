/*
 * Declares the success page under two flows with the same route: a scheduled or canceled visit
 * resets the patient to `patientHome`, and any other leads on to the `visit` flow.
 */
import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';
import { isVisitCanceled, isVisitScheduled } from '@/store';

const route: RouteDeclaration = {
  area: 'requestForm',
  title: { term: 'confirmation_succcess', params: { format: '{^^term}' } },
  hasSideMenu: false,
  next({ state, selectors }) {
    const visit = selectors.getCurrentVisit(state);
    return isVisitScheduled(visit) || isVisitCanceled(visit)
      ? { flow: 'patientHome', reset: true }
      : { flow: 'visit' };
  },
};

pageInProgress('VisitConfirmationSuccessPage', { requestVisit: { ...route }, editVisit: { ...route } });
