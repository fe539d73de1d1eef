import { mergeStyleRecords, rarezeStyleFactory } from '../../../../framework';
import { basePageStyles } from '../base-page/base-page-styles';

export const providerHomeBasePageStyles = rarezeStyleFactory(
  {},
  'app/pages/common/provider-home-base/provider-home-base-styles',
  (_theme, base) =>
    mergeStyleRecords(
      {
        pageStyle: {
          alignSelf: 'stretch',
          justifyContent: 'center',
          desktop: { justifyContent: 'flex-start' },
        },
        mainColumn: { desktop: { paddingTop: 0 } },
        headerContainerStyle: { desktop: { marginBottom: 0 } },
      } as const,
      base.FULL_PAGE_NO_SCROLLING,
    ),
  basePageStyles,
);
