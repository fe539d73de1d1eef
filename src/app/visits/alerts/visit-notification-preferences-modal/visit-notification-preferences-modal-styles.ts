/*
 * Gives the notice a wide desktop layout and a large, light heading on top of the alert modal's
 * styles.
 */
import { alertModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

/**
 * The maxWidth keeps the 574 wide container inside a narrower parent.
 */
export const visitNotificationPreferencesModalStyles = rarezeStyleFactory(
  (theme) => ({
    container: { desktop: { width: 574, maxWidth: '100%' } },
    contentContainer: { desktop: { paddingHorizontal: theme.DEFAULT_PADDING * 2 } },
    title: {
      ...theme.FONT_LIGHT,
      fontSize: theme.FONT_SIZE_XXLARGE,
      marginBottom: theme.DEFAULT_PADDING / 3,
    },
    description: { fontSize: theme.FONT_SIZE_SMALL },
  }),
  [alertModalStyles],
);
