import { pageInProgress, sideMenuItem } from '@/app/chrome';
import { profileIsIncomplete } from '@/app/people';

pageInProgress('PersonalInfoPage', {
  enrollment: {
    area: 'personalInfo',
    step: { caption: { term: 'about_you' }, visible: true },
    hasSideMenu: true,
    shouldMount: profileIsIncomplete,
    next: { page: 'ChangeTimezonePage' },
  },
  account: {
    area: 'account',
    title: { term: 'personal_info' },
    firstInFlow: true,
    hasSideMenu: true,
    sideMenuItem: sideMenuItem(({ isPatient }) => ({
      order: isPatient ? 10 : 50,
      icon: 'fal-fa-user-circle',
    })),
  },
  onboarding: {
    area: 'personalInfo',
    title: { term: 'tell_us_about_you' },
    step: { caption: { term: 'personal_and_practice_information' } },
    shouldMount: ({ state, selectors }) => !selectors.getCurrentUser(state)?.profile_valid_at,
    next: { page: 'PracticeInfoPage' },
  },
});
