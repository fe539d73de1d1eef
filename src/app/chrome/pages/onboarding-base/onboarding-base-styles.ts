/*
 * Stretches onboarding pages from the top down and centres their titles, over basePageStyles.
 */
import { rarezeStyleFactory } from '@/framework';
import { basePageStyles } from '../base-page/base-page-styles';

export const onboardingBasePageStyles = rarezeStyleFactory(
  () => ({
    pageStyle: { alignSelf: 'stretch', justifyContent: 'flex-start' },
    pageTitleText: { textAlign: 'center' },
  }),
  basePageStyles,
);
