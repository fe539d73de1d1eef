/*
 * Extends the base page's sheet so that a details page grows to fill its space and, on desktop,
 * scrolls inside its content container.
 */
import { rarezeStyleFactory } from '@/framework';
import { basePageStyles, wideHeaderStyles } from '../base-page/base-page-styles';

export const visitDetailsBasePageStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // Order matters here: keys from `wideHeaderStyles` override the ones above the spread and yield
  // to the ones below.
  return {
    mainColumn: { flexGrow: 1 },
    pageStyle: { alignSelf: 'stretch', justifyContent: 'flex-start', flexGrow: 1, flexShrink: 0 },
    contentContainer: { desktop: { flexGrow: 1, flexBasis: 0, overflow: 'auto' } },
    ...wideHeaderStyles(padding),
    spinnerStyle: { flexGrow: 1, flexDirection: 'column', alignItems: 'center', justifyContent: 'center' },
    attachmentContainer: {
      desktop: { flexDirection: 'row', justifyContent: 'flex-start', maxWidth: '60%' },
    },
    attachment: { marginRight: padding / 2 },
  };
}, basePageStyles);
