/*
 * Lays out a round badge, its icon and a centered caption for a modal, on top of the generic modal
 * styles.
 */
import { genericModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

/**
 * The badge is a circle only while its radius is half its side, 24 of 48, so change them together.
 */
export const checkInSuccessModalStyles = rarezeStyleFactory(
  (theme) => ({
    badge: {
      width: 48,
      height: 48,
      borderRadius: 24,
      marginTop: theme.DEFAULT_PADDING,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.CONCRETE_COLOR,
    },
    icon: { fontSize: theme.FONT_SIZE_LARGE, color: theme.MAIN_COLOR },
    caption: { fontSize: theme.FONT_SIZE_LARGE, paddingVertical: theme.DEFAULT_PADDING, textAlign: 'center' },
  }),
  [genericModalStyles],
);
