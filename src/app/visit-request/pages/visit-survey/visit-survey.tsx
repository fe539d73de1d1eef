import { pageInProgress } from '@/app/chrome';

pageInProgress('VisitSurveyPage', {
  visit: {
    area: 'visit',
    title: { term: 'survey' },
    hasSideMenu: false,
    pageType: 'enrollment',
    scopes: ['quick_entry_visit'],
    next: ({ state, selectors }) =>
      selectors.getCurrentSessionScopes(state)?.includes('quick_entry_visit')
        ? { flow: 'attendee', page: 'AttendeeThanksPage', force: true }
        : { flow: 'requestVisit', reset: true },
  },
});
