import { pageInProgress } from '@/app/chrome';

pageInProgress('MyAccountPage', { account: { area: 'account', title: { term: 'my_account' } } });
