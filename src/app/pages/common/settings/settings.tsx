import { pageInProgress } from '../page-in-progress/page-in-progress';
import { sideMenuItem } from '../side-menu-item';

pageInProgress('SettingsPage', {
  account: {
    area: 'account',
    title: { term: 'settings' },
    sideMenuItem: sideMenuItem(({ isPatient }) => ({ order: isPatient ? 80 : 70, icon: 'fal-fa-cog' })),
  },
});
