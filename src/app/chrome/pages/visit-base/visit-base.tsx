/*
 * Registers a `BasePage` variant with its own style sheet and page prefix, which also hands the
 * column styles' `mainContextRoot` on as a prop.
 */
import { componentFactory } from '@/framework';
import { BasePage } from '../base-page/base-page';
import { visitBasePageStyles } from './visit-base-styles';

componentFactory(
  'VisitBasePage',
  ({ Parent }) =>
    class VisitBasePage extends Parent {
      static override styleSheet = visitBasePageStyles;

      static override pagePrefix() {
        return 'Visit';
      }

      override resolveProps(...args: Parameters<BasePage['resolveProps']>): this['props'] {
        const { mainContextRoot } = this.getColumnStyles();
        // Spread last, so this value wins over one from the parent.
        return { ...super.resolveProps(...args), mainContextRoot };
      }
    },
  { parent: BasePage },
);
