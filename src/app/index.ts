// What people see, in rooms. The application starts with the sign-in page alone.
import './sign-in/pages/login/login';

/** Enters all other pages in the route table, and all named modals in theirs. */
export const importPages = () => import('./pages');
