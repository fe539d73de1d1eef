import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';

const title = { term: 'questions' } as const;
const request: RouteDeclaration = { area: 'requestForm', title, next: { page: 'PharmacySearchPage' } };

pageInProgress('MiscQuestionsPage', {
  account: { area: 'account', title, next: { flow: 'requestVisit' } },
  requestVisit: { ...request },
  scheduleVisit: { ...request },
  confirmVisit: { ...request },
  editVisit: { ...request },
  enrollment: {
    area: 'enrollment',
    title,
    next: { page: 'EnrollmentSuccessPage', reset: true },
    shouldMount: () => false,
  },
  providerHome: { area: 'waitingRoom', title, hasSideMenu: false },
  visitHistory: { area: 'visitHistory', title, hasSideMenu: false },
  visit: { area: 'visit', title, hasSideMenu: false },
});
