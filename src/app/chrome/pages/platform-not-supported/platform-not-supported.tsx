import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('PlatformNotSupportedPage', {
  notSupported: {
    area: 'equipmentTest',
    pageType: 'account',
    authorizationRequired: false,
    firstInFlow: true,
    headTitle: { term: 'platform_not_supported', params: { format: '{^^term}' } },
  },
});
