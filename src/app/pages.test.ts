// @vitest-environment jsdom
import { expect, it, vi } from 'vitest';
import { computedRoute, NavigationService } from '@/navigation';
import { DataStore } from '@/store';

const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
const error = vi.spyOn(console, 'error').mockImplementation(() => {});
const { Pages } = await import('./pages');
const service = new NavigationService(undefined, new DataStore());
const routes = service.getRoutes();

it('registers the pages in the order on which flows and first pages rest', () => {
  expect(Object.keys(routes)).toEqual([
    ...['auth', 'requestVisit', 'scheduleVisit', 'confirmVisit', 'account', 'enrollment', 'editVisit'],
    ...['nuvInsuranceNextFlow', 'visitHistory', 'visit', 'onboarding', 'addDependent'],
    ...['addDependentMyAccount', 'updateDependent', 'providerHome', 'attendee', 'preAuth', 'debug'],
    ...['practiceAlert', 'invitations', 'prescribe', 'notSupported', 'addMedication'],
    ...['editMedication', 'addSupply', 'editSupply', 'setNewPassword', 'patientHome', 'updateBinary'],
    ...['nuvEditVisitDetails', 'nuvEditVisitType', 'nuvEditPharmacy', 'nuvEditVisitDateTime'],
    ...['nuvEditPatient', 'nuvEditProvider', 'nuvEditPaymentMethod', 'nuvCancelVisit', 'nuvSubmitVisit'],
    'nuvEditInsurance',
  ]);
  const claim = '!!!!!! WARNING !!!!!! The firstInFlow flag for AddInsuranceQuestionPage is disabled';
  expect(warn.mock.calls.flat()).toEqual([claim, claim, claim]);
  expect(error).not.toHaveBeenCalled();
  const first = (flow: string) => service.getFirstRouteOfFlow(flow)?.page;
  expect(['requestVisit', 'confirmVisit', 'scheduleVisit', 'account', 'onboarding'].map(first)).toEqual([
    'ChoosePatientPage',
    'VerifyLocationPage',
    'ScheduleVisitPage',
    'PersonalInfoPage',
    undefined,
  ]);
});

it.each([
  ['account/InsurancePage', 'AccountInsurancePage'],
  ['editVisit/InsurancePage', 'EnrollmentInsurancePage'],
  ['visit/ReviewInsuranceInformationPage', 'EnrollmentReviewInsuranceInformationPage'],
  ['enrollment/DependentQuestionPage', 'EnrollmentDependentQuestionPage'],
  ['requestVisit/AddInsuranceQuestionPage', 'AccountAddInsuranceQuestionPage'],
  ['providerHome/BillingSuccessPage', 'AccountBillingSuccessPage'],
  ['onboarding/PersonalInfoPage', 'EnrollmentPersonalInfoPage'],
  ['providerHome/WaitingRoomPage', 'ProviderHomeWaitingRoomPage'],
  ['prescribe/PharmacySearchPage', 'PatientHomePharmacySearchPage'],
  ['nuvSubmitVisit/VisitConfirmationPage', 'VisitDetailsVisitConfirmationPage'],
])('%s is the class %s', (route, name) => {
  const { componentName, getPageComponent } = service.getRouteInfo(computedRoute(route))!;
  expect(componentName).toBe(name);
  expect(getPageComponent()).toBe(Pages[name]);
});

it('leads every page on to one that there is', async () => {
  const dead = Object.values(routes)
    .flatMap((pages) => Object.values(pages))
    .filter((route) => {
      service.updateCurrentPage(route);
      try {
        service.getNext(route);
        return false;
      } catch {
        return true;
      }
    });
  expect(dead.map(({ id }) => id)).toEqual([]);
  const walk = await service.iterateFlow(({ route }) => route.page, 'requestVisit');
  expect(walk.slice(0, 5)).toEqual([
    'ChoosePatientPage',
    'VerifyLocationPage',
    'VisitTypePage',
    'SelectProviderPage',
    'VisitDetailsPage',
  ]);
  expect(walk.at(-1)).toBe('VisitConfirmationPage');
});
