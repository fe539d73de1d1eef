import { pageInProgress, sideMenuItem } from '@/app/chrome';

pageInProgress('SettingsPage', {
  account: {
    area: 'account',
    title: { term: 'settings' },
    sideMenuItem: sideMenuItem(({ isPatient }) => ({ order: isPatient ? 80 : 70, icon: 'fal-fa-cog' })),
  },
});
