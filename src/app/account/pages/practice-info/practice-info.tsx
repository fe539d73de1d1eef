import { pageInProgress, sideMenuItem } from '@/app/chrome';
import { isOwnerUser } from '@/store';

pageInProgress('PracticeInfoPage', {
  account: {
    area: 'account',
    title: { term: 'practice_details' },
    sideMenuItem: sideMenuItem(
      ({ isProvider, isOwner }) => isProvider && isOwner && { order: 60, icon: 'fal-fa-building' },
    ),
    next: { flow: 'providerHome', page: 'WaitingRoomPage', reset: true },
  },
  onboarding: {
    area: 'practiceInfoOnboarding',
    title: { term: 'tell_us_about_you' },
    step: { caption: { term: 'personal_and_practice_information' } },
    shouldMount: ({ direction, state, selectors }) => {
      const user = selectors.getCurrentUser(state);
      return direction === 'back' || (!user?.profile_valid_at && isOwnerUser(user));
    },
    next: { page: 'OnboardCompletedPage', reset: true },
  },
});
