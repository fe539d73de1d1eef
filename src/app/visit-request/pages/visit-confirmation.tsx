/*
 * Declares the flows of the review page and where each leads afterwards: a new request goes to
 * `visit`, scheduling and confirming go home, and an edit chooses by whether the visit is pending.
 * The `returns` table adds a flow for each return from the web UI.
 */
import { pageInProgress } from '@/app/chrome';
import { isVisitPending } from '@/store';

const route = {
  area: 'requestForm',
  title: { term: 'review_details', params: { format: '{^^term}' } },
  pageType: 'visit-details',
} as const;
const home = { flow: 'patientHome', reset: true } as const;

/** Where the web UI's review comes back to, a flow for each thing that can be changed there. */
const returns = {
  nuvEditVisitDetails: 'VisitDetailsPage',
  nuvEditVisitType: 'VisitTypePage',
  nuvEditPharmacy: 'PharmacySearchPage',
  nuvEditVisitDateTime: 'ScheduleVisitPage',
  nuvEditPatient: 'ChoosePatientPage',
  nuvEditProvider: 'SelectProviderPage',
  nuvEditPaymentMethod: 'CreditCardPage',
  nuvCancelVisit: undefined,
  nuvSubmitVisit: undefined,
  nuvEditInsurance: 'InsurancePage',
} as const;

// An entry of `returns` without a page, such as `nuvCancelVisit`, gets an undefined `next`, while
// `nuvEditPharmacy` gets `PharmacySearchPage` in the `editVisit` flow.
pageInProgress('VisitConfirmationPage', {
  requestVisit: { ...route, next: { flow: 'visit', reset: true } },
  scheduleVisit: { ...route, next: home },
  confirmVisit: { ...route, next: home },
  editVisit: {
    ...route,
    next: ({ state, selectors }) =>
      isVisitPending(selectors.getCurrentVisit(state)) ? { flow: 'visit', reset: true } : home,
  },
  ...Object.fromEntries(
    Object.entries(returns).map(([flow, page]) => [
      flow,
      { ...route, firstInFlow: true, next: page && { flow: 'editVisit', page } },
    ]),
  ),
});
