/*
 * Takes over the page header's styles and removes the margin above the logo.
 */
import { rarezeStyleFactory } from '../../../framework';
import { pageHeaderStyles } from '../page-header/page-header-styles';

export const authPageHeaderStyles = rarezeStyleFactory(
  {},
  'app/components/auth-page-header/auth-page-header-styles',
  () => ({ logoContainer: { marginTop: 0 } }),
  [pageHeaderStyles],
);
