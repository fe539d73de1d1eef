import { pageInProgress, sideMenuItem } from '@/app/chrome';

const RECORDS = ['allergies', 'medications', 'conditions', 'procedures', 'family_history', 'questions'];
const route = { title: { term: 'chart' }, pageType: 'summary' } as const;

pageInProgress('PatientChartPage', {
  account: {
    area: 'account',
    title: { term: 'my_chart' },
    pageType: 'summary',
    sideMenuItem: sideMenuItem(
      ({ isPatient, state, selectors }) =>
        isPatient &&
        selectors.isHealthRecordRequired(state, RECORDS) && {
          order: 50,
          icon: 'fal-fa-clipboard-list',
          title: { term: 'health_records' },
        },
    ),
  },
  visitHistory: { ...route, area: 'visitHistory' },
  providerHome: { ...route, area: 'waitingRoom' },
  visit: { ...route, area: 'visit' },
});
