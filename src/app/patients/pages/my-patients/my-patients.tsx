import { pageInProgress, staffMenuItem } from '@/app/chrome';

pageInProgress('MyPatientsPage', {
  providerHome: {
    area: 'waitingRoom',
    title: { term: 'patients' },
    sideMenuItem: staffMenuItem({ order: 20, icon: 'fal-fa-user-friends' }),
  },
});
