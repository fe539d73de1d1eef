/*
 * Layers a stretched, top-aligned column layout with a centred title over `basePageStyles`, and
 * takes away the main column's top padding on desktop.
 */
import { rarezeStyleFactory } from '@/framework';
import { basePageStyles } from '../base-page/base-page-styles';

export const visitBasePageStyles = rarezeStyleFactory(
  () => ({
    mainContainer: { flexDirection: 'column', desktop: { flexDirection: 'column' } },
    mainColumn: { alignItems: 'stretch', desktop: { paddingTop: 0 } },
    pageStyle: { alignSelf: 'stretch', justifyContent: 'flex-start' },
    pageTitleText: { textAlign: 'center' },
  }),
  basePageStyles,
);
