/*
 * Styles a centred column of status texts, a huge telephone icon and a button.
 */
import { genericModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

/**
 * The `gap` of the scroll container separates the parts, so texts and icon need no margins of
 * their own.
 */
export const sipCallProviderModalStyles = rarezeStyleFactory(
  (theme) => ({
    container: { width: 500 },
    contentContainer: { paddingTop: theme.DEFAULT_PADDING, paddingBottom: theme.DEFAULT_PADDING },
    contentScrollContainer: { gap: theme.DEFAULT_PADDING },
    statusText: {
      ...theme.FONT_SEMIBOLD,
      color: theme.FONT_GUNPOWDER,
      fontSize: theme.FONT_SIZE_SMALL,
      textAlign: 'center',
    },
    phoneIcon: { color: theme.FONT_STORM, fontSize: theme.ICON_SIZE_HUGE },
  }),
  genericModalStyles,
);
