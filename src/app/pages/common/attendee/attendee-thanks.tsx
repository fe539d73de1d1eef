import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('AttendeeThanksPage', {
  attendee: { authorizationRequired: false, scopes: ['quick_entry_visit'] },
});
