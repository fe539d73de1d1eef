import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';
import { isAdminUser } from '@/store';

const route: RouteDeclaration = {
  authorizationRequired: false,
  pageType: 'auth',
  next({ app, state, selectors }) {
    const user = selectors.getCurrentUser(state);
    if (!user) return false;
    if (app?.isBrowserUnsupported()) return { flow: 'notSupported' };
    return !isAdminUser(user) && { flow: 'enrollment', page: 'EnableBiometricsPage', reset: true };
  },
};

pageInProgress('RegistrationPage', {
  auth: { ...route, area: 'login', headTitle: { term: 'login' } },
  enrollment: { ...route, area: 'registration', headTitle: { term: 'registration' }, firstInFlow: true },
});
