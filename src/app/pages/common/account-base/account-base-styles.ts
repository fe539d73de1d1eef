import { rarezeStyleFactory } from '../../../../framework';
import { basePageStyles } from '../base-page/base-page-styles';

export const accountBasePageStyles = rarezeStyleFactory(
  {},
  'app/pages/common/account-base/account-base-styles',
  () => ({
    pageStyle: { alignSelf: 'stretch', justifyContent: 'flex-start' },
    pageTitleText: { textAlign: 'center' },
  }),
  basePageStyles,
);
