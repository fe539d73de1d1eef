/*
 * Registers the base for onboarding pages on top of BasePage, with its own style sheet and name
 * prefix.
 */
import { componentFactory } from '@/framework';
import { BasePage } from '../base-page/base-page';
import { onboardingBasePageStyles } from './onboarding-base-styles';

/** Keeps its own styles whatever its host says. */
componentFactory(
  'OnboardingBasePage',
  ({ Parent }) =>
    class OnboardingBasePage extends Parent {
      static override styleSheet = onboardingBasePageStyles;

      static override pagePrefix() {
        return 'Onboarding';
      }

      override resolveProps(...args: Parameters<BasePage['resolveProps']>): this['props'] {
        // Column styles are spread last, so they replace the same keys from super; swapping the
        // two would let the host's values win.
        return { ...super.resolveProps(...args), ...this.getColumnStyles() };
      }
    },
  { parent: BasePage },
);
