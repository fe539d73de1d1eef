import { pageInProgress } from '../page-in-progress/page-in-progress';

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
