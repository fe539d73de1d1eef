import { pageInProgress, sideMenuItem } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';
import { returnFromWebUI } from '../../insurance/return-from-web-ui';

const title = { term: 'insurance' } as const;

const enrollment: RouteDeclaration = {
  area: 'enrollment',
  title,
  hasSideMenu: true,
  pageType: 'enrollment',
  step: { caption: title },
  next: { page: 'EnrollmentSuccessPage', reset: true },
};

pageInProgress('InsurancePage', {
  account: {
    area: 'account',
    title,
    sideMenuItem: sideMenuItem(
      ({ isPatient, state, selectors }) =>
        isPatient && selectors.isInsuranceRequired(state) && { order: 40, icon: 'fal-fa-shield-plus' },
    ),
  },
  enrollment,
  requestVisit: { ...enrollment, steps: false, next: { page: 'VisitTypePage', reset: true } },
  scheduleVisit: {
    ...enrollment,
    steps: false,
    // Only the request for now asks for the type.
    next: { flow: 'requestVisit', page: 'VisitTypePage', reset: true },
  },
  confirmVisit: { ...enrollment, steps: false, next: { page: 'VisitDetailsPage', reset: true } },
  editVisit: { ...enrollment, steps: false, next: { page: 'VisitConfirmationPage' } },
  nuvInsuranceNextFlow: {
    area: 'enrollment',
    title,
    pageType: 'enrollment',
    firstInFlow: true,
    willMount: returnFromWebUI,
  },
});
