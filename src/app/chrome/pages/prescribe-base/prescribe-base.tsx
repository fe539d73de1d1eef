/*
 * Registers the base for prescribing pages on top of BasePage, with its own style sheet and
 * prefix, and frames their content under a page header.
 */
import type { ReactNode } from 'react';
import { ContainerView, PageHeader } from '@/app/kit';
import { componentFactory } from '@/framework';
import { BasePage } from '../base-page/base-page';
import { prescribeBasePageStyles } from './prescribe-base-styles';

componentFactory(
  'PrescribeBasePage',
  ({ Parent }) =>
    class PrescribeBasePage extends Parent {
      static override styleSheet = prescribeBasePageStyles;

      static override pagePrefix() {
        return 'Prescribe';
      }

      /**
       * A derived page passes its content to super.render and gets the header and the main column
       * around it; it should not draw a second header itself.
       */
      override render(children?: ReactNode) {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps()} />
            {this.getChildren(children)}
          </ContainerView>,
        );
      }
    },
  { parent: BasePage },
);
