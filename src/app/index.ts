// What people see, in rooms. The application starts with the sign-in page alone.
import { loadPart } from '@/platform';
import './sign-in/pages/login/login';

/** Enters all other pages in the route table, and all named modals in theirs. */
export const importPages = () => loadPart(() => import('./pages'));
