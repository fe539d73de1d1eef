// The application starts with this page alone.
import './common/login/login';

/** Enters all other pages in the route table. */
export const importPages = () => import('.');
