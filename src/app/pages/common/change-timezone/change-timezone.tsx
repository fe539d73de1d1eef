import { isAdminUser } from '../../../../store';
import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('ChangeTimezonePage', {
  enrollment: {
    area: 'personalInfo',
    headTitle: { term: 'enrollment' },
    sideMenuItem: false,
    hasSideMenu: false,
    next: ({ state, selectors }) =>
      !isAdminUser(selectors.getCurrentUser(state)) && { page: 'UserAvatarPage' },
  },
});
