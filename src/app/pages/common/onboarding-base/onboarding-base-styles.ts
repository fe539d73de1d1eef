import { rarezeStyleFactory } from '../../../../framework';
import { basePageStyles } from '../base-page/base-page-styles';

export const onboardingBasePageStyles = rarezeStyleFactory(
  {},
  'app/pages/common/onboarding-base/onboarding-base-styles',
  () => ({
    pageStyle: { alignSelf: 'stretch', justifyContent: 'flex-start' },
    pageTitleText: { textAlign: 'center' },
  }),
  basePageStyles,
);
