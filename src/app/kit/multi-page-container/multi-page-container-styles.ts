/*
 * Lays pages out in a wrapping row, where each page grows and shrinks around the flexBasis the
 * container adds, and a thin stretched line can stand between two.
 */
import { rarezeStyleFactory } from '@/framework';

export const multiPageContainerStyles = rarezeStyleFactory((theme) => {
  // Handed on to the pages, whose own root, column and context would otherwise add space inside
  // the column.
  const noSpace = { padding: 0, margin: 0 };
  return {
    container: {
      flexGrow: 0,
      flexShrink: 0,
      flexDirection: 'row',
      flexWrap: 'wrap',
      justifyContent: 'flex-start',
    },
    page: {
      flexGrow: 1,
      flexShrink: 1,
      flexDirection: 'column',
      alignItems: 'center',
      justifyContent: 'flex-start',
    },
    pageBorder: {
      width: 1,
      alignSelf: 'stretch',
      backgroundColor: theme.transparentColor(theme.inverseContrastColor(theme.MAIN_COLOR)),
    },
    pageRootContainer: noSpace,
    mainColumn: { ...noSpace, flexGrow: 0, flexShrink: 1, flexBasis: 'auto' },
    mainContext: noSpace,
  };
});
