import { sideMenuItem } from '@/app/chrome';
import type { RouteDeclaration, RouteDeclarations, RouteTarget } from '@/navigation';
import { insuranceShouldMountFactory } from '../../insurance/insurance-step';
import { returnFromWebUI } from '../../insurance/return-from-web-ui';

const title = { term: 'insurance' } as const;

/** The step in a flow's header, and when it is taken. */
export const INSURANCE_STEP: RouteDeclaration = {
  title,
  hasSideMenu: true,
  step: { caption: title, visible: insuranceShouldMountFactory({ skipLoading: true }) },
  shouldMount: insuranceShouldMountFactory(),
};

/** Where each request goes on once the insurance is settled. Only the request for now asks for the visit type. */
export const AFTER_INSURANCE = {
  requestVisit: { flow: 'requestVisit', page: 'VisitTypePage', reset: true },
  scheduleVisit: { flow: 'requestVisit', page: 'VisitTypePage', reset: true },
  confirmVisit: { flow: 'confirmVisit', page: 'VisitDetailsPage', reset: true },
} as const satisfies Record<string, RouteTarget>;

const enrollment: RouteDeclaration = {
  ...INSURANCE_STEP,
  area: 'enrollment',
  pageType: 'enrollment',
  next: { page: 'EnrollmentSuccessPage', reset: true },
};

/** A request always shows the page: it also leads here to correct an insurance that is complete. */
const inRequest = (next: RouteTarget): RouteDeclaration => ({
  ...enrollment,
  steps: false,
  shouldMount: undefined,
  next,
});

export const INSURANCE_ROUTES: RouteDeclarations = {
  account: {
    area: 'account',
    title,
    sideMenuItem: sideMenuItem(
      ({ isPatient, state, selectors }) =>
        isPatient && selectors.isInsuranceRequired(state) && { order: 40, icon: 'fal-fa-shield-plus' },
    ),
  },
  enrollment,
  requestVisit: inRequest(AFTER_INSURANCE.requestVisit),
  scheduleVisit: inRequest(AFTER_INSURANCE.scheduleVisit),
  confirmVisit: inRequest(AFTER_INSURANCE.confirmVisit),
  editVisit: inRequest({ page: 'VisitConfirmationPage' }),
  nuvInsuranceNextFlow: {
    area: 'enrollment',
    title,
    pageType: 'enrollment',
    firstInFlow: true,
    willMount: returnFromWebUI,
  },
};
