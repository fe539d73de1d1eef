/*
 * Sizes the provider choice modal on top of the confirm modal's styles. The content's height is
 * capped relative to the app's: at a height of 800 and a padding of 20 it ends at 660.
 */
import { confirmModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const providerChoiceModalStyles = rarezeStyleFactory(
  (theme) => ({
    container: { desktop: { width: 450 }, mobile: { width: theme.APP_WIDTH - theme.DEFAULT_PADDING } },
    contentContainer: { mobile: { paddingHorizontal: 0 } },
    contentScrollContainer: { alignItems: 'stretch', gap: 8 },
    contentPlainView: { maxHeight: theme.APP_HEIGHT - theme.DEFAULT_PADDING * 7 },
    providerList: { height: 240, borderWidth: 1, borderColor: theme.GREY02_COLOR },
    listMessage: { alignItems: 'center', gap: 4, padding: theme.DEFAULT_PADDING },
  }),
  [confirmModalStyles],
);
