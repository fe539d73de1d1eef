import { pageInProgress } from '@/app/chrome';

pageInProgress('AttendeeThanksPage', {
  attendee: { authorizationRequired: false, scopes: ['quick_entry_visit'] },
});
