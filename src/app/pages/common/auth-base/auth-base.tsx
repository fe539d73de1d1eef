import { componentFactory } from '../../../../framework';
import { BasePage } from '../base-page/base-page';

/** The base of the pages on which people sign in. */
export const AuthBasePage = componentFactory(
  'AuthBasePage',
  ({ Parent }) =>
    class AuthBasePage extends Parent {
      static override pagePrefix() {
        return 'Auth';
      }

      override renderPageHeaderBar() {
        return null;
      }
    },
  { parent: BasePage },
);
