import { isAdminUser, isAttendeeUser } from '../../../../store';
import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('LoginPage', {
  auth: {
    area: 'login',
    authorizationRequired: 'auth',
    headTitle: { term: 'login' },
    firstInFlow: true,
    next({ app, state, selectors }) {
      const user = selectors.getCurrentUser(state);
      if (!user) return false;
      if (app?.isBrowserUnsupported()) return { flow: 'notSupported' };
      if (isAdminUser(user) || isAttendeeUser(user)) return false;
      return { flow: 'enrollment', page: 'EnableBiometricsPage', reset: true };
    },
  },
});
