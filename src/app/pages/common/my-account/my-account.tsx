import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('MyAccountPage', { account: { area: 'account', title: { term: 'my_account' } } });
