/*
 * Sets a 60 point icon and half the default padding above the title, over basePageStyles.
 */
import { rarezeStyleFactory } from '@/framework';
import { basePageStyles } from '../base-page/base-page-styles';

export const prescribeBasePageStyles = rarezeStyleFactory(
  (theme) => ({
    pageTitleText: { paddingTop: theme.DEFAULT_PADDING / 2 },
    pageIcon: { fontSize: 60 },
  }),
  basePageStyles,
);
