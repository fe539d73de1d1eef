/*
 * Layers the enrolment layout over basePageStyles: content sits centred down the page, or at the
 * top on desktop, and a loader is centred in the free space.
 */
import { rarezeStyleFactory } from '@/framework';
import { basePageStyles } from '../base-page/base-page-styles';

export const enrollmentBasePageStyles = rarezeStyleFactory(
  (theme) => ({
    pageStyle: { alignSelf: 'stretch', justifyContent: 'center', desktop: { justifyContent: 'flex-start' } },
    loaderContainer: {
      flexGrow: 1,
      alignItems: 'center',
      justifyContent: 'center',
      padding: theme.DEFAULT_PADDING,
    },
  }),
  basePageStyles,
);
