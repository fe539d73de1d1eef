/*
 * Styles of the provider's home, merged with the base's record for a full page without scrolling.
 * A desktop starts at the top and drops the column's padding and header's margin.
 */
import { basePageStyles } from '@/app/chrome';
import { mergeStyleRecords, rarezeStyleFactory } from '@/framework';

export const providerHomeBasePageStyles = rarezeStyleFactory(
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
