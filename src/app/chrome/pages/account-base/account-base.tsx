/*
 * Registers a base page for accounts that brings its own style sheet, page prefix and column
 * styles.
 */
import { componentFactory } from '@/framework';
import { BasePage } from '../base-page/base-page';
import { accountBasePageStyles } from './account-base-styles';

componentFactory(
  'AccountBasePage',
  ({ Parent }) =>
    class AccountBasePage extends Parent {
      static override styleSheet = accountBasePageStyles;

      static override pagePrefix() {
        return 'Account';
      }

      override resolveProps(...args: Parameters<BasePage['resolveProps']>): this['props'] {
        // The column styles come first, so a property that the page resolves itself replaces them.
        return { ...this.getColumnStyles(), ...super.resolveProps(...args) };
      }
    },
  { parent: BasePage },
);
