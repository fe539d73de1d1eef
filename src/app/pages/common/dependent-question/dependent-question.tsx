import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('DependentQuestionPage', {
  enrollment: {
    area: 'nli',
    headTitle: { term: 'enrollment' },
    pageType: 'question',
    hasSideMenu: false,
    next: { page: 'PersonalInfoPage', reset: true },
  },
});
