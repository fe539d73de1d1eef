import { ENROLMENT, sideMenuItem } from '../../side-menu/side-menu-item';
import { pageInProgress } from '../page-in-progress/page-in-progress';

const route = { area: 'help', title: { term: 'contact_support' } } as const;
const icon = 'fal-fa-user-headset';

pageInProgress('HelpPage', {
  account: {
    ...route,
    sideMenuItem: sideMenuItem(({ isPatient }) => ({ order: isPatient ? 90 : 80, icon })),
  },
  enrollment: { ...route, sideMenuItem: ({ isFlow }) => isFlow(ENROLMENT) && { order: 80, icon } },
});
