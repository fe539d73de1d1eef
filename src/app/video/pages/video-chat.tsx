import { pageInProgress } from '@/app/chrome';

pageInProgress('VideoChatPage', (isMobile) => ({
  visit: {
    area: 'activeVisit',
    headTitle: { term: 'video_chat' },
    scopes: ['quick_entry_visit'],
    next({ state, selectors }) {
      if (selectors.isCurrentUserAParticipant(state)) {
        return { flow: 'attendee', page: 'AttendeeThanksPage', reset: true };
      }
      if (selectors.isCurrentUserAPatient(state)) return { page: 'VisitSurveyPage', reset: true };
      return isMobile ? { page: 'VisitSummaryPage', reset: true } : { flow: 'providerHome', reset: true };
    },
  },
}));
