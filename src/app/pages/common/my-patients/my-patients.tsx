import { pageInProgress } from '../page-in-progress/page-in-progress';
import { staffMenuItem } from '../side-menu-item';

pageInProgress('MyPatientsPage', {
  providerHome: {
    area: 'waitingRoom',
    title: { term: 'patients' },
    sideMenuItem: staffMenuItem({ order: 20, icon: 'fal-fa-user-friends' }),
  },
});
