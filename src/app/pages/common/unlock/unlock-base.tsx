import { componentFactory } from '../../../../framework';
import { AuthBasePage } from '../auth-base/auth-base';

/** The base of the pages on which a locked account is opened again. */
export const UnlockBasePage = componentFactory(
  'UnlockBasePage',
  ({ Parent }) => class UnlockBasePage extends Parent {},
  { parent: AuthBasePage },
);
