import { pageInProgress } from '@/app/chrome';
import { profileIsIncomplete } from '@/app/people';
import { isProviderUser } from '@/store';

pageInProgress('UserAvatarPage', {
  enrollment: {
    area: 'enrollment',
    hasSideMenu: true,
    step: { caption: { term: 'account_setup' }, visible: true },
    shouldMount: (args) =>
      profileIsIncomplete(args) &&
      (args.direction === 'back' ||
        Boolean(
          args.selectors.getPracticePreferenceValue(
            args.state,
            'patient_registration_avatar_page_enabled',
            true,
          ),
        )),
    next: ({ state, selectors }) =>
      isProviderUser(selectors.getCurrentUser(state))
        ? { flow: 'providerHome', reset: true }
        : { page: 'MFARequestCodePage' },
  },
  account: {
    area: 'account',
    title: { term: 'about_you' },
    hasSideMenu: true,
    next: ({ state, selectors }) => ({
      flow: isProviderUser(selectors.getCurrentUser(state)) ? 'providerHome' : 'patientHome',
      reset: true,
    }),
  },
});
