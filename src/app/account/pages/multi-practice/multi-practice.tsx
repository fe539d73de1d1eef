import { pageInProgress } from '@/app/chrome';

pageInProgress('MultiPracticePage', {
  account: {
    area: 'account',
    title: { term: 'switch_practice' },
    next: ({ state, selectors }) => ({
      flow: selectors.isCurrentUserAPatient(state) ? 'patientHome' : 'providerHome',
      reset: true,
    }),
  },
});
