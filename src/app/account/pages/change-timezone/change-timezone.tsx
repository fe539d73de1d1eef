import { pageInProgress } from '@/app/chrome';
import { isAdminUser, shouldFireTZDialogForUser } from '@/store';

pageInProgress('ChangeTimezonePage', {
  enrollment: {
    area: 'personalInfo',
    headTitle: { term: 'enrollment' },
    sideMenuItem: false,
    hasSideMenu: false,
    shouldMount: ({ direction, state, selectors }) =>
      direction === 'back' || shouldFireTZDialogForUser(selectors.getCurrentUser(state)),
    next: ({ state, selectors }) =>
      !isAdminUser(selectors.getCurrentUser(state)) && { page: 'UserAvatarPage' },
  },
});
