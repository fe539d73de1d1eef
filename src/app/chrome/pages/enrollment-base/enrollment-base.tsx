/*
 * Registers the base for enrolment pages on top of BasePage, with its own style sheet and name
 * prefix.
 */
import { componentFactory } from '@/framework';
import { BasePage } from '../base-page/base-page';
import { enrollmentBasePageStyles } from './enrollment-base-styles';

componentFactory(
  'EnrollmentBasePage',
  ({ Parent }) =>
    class EnrollmentBasePage extends Parent {
      static override styleSheet = enrollmentBasePageStyles;

      static override pagePrefix() {
        return 'Enrollment';
      }

      override resolveProps(...args: Parameters<BasePage['resolveProps']>): this['props'] {
        // Column styles are spread first, so they are defaults: where super resolves the same key,
        // its value wins.
        return { ...this.getColumnStyles(), ...super.resolveProps(...args) };
      }
    },
  { parent: BasePage },
);
