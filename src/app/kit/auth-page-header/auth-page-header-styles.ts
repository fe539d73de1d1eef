/*
 * Extends the page header's styles and removes the logo container's top margin.
 */
import { rarezeStyleFactory } from '@/framework';
import { pageHeaderStyles } from '../page-header/page-header-styles';

export const authPageHeaderStyles = rarezeStyleFactory(
  () => ({ logoContainer: { marginTop: 0 } }),
  [pageHeaderStyles],
);
