import { rarezeStyleFactory, type StyleSheet } from '@/framework';

export const scheduleVisitPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      column: { desktop: { width: '100%', maxWidth: 640, alignSelf: 'center' } },
      note: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.GREY04_COLOR,
        textAlign: 'center',
        paddingTop: theme.DEFAULT_PADDING,
        paddingHorizontal: theme.DEFAULT_PADDING,
      },
      timeSlots: { paddingTop: theme.DEFAULT_PADDING / 2 },
    }),
    baseSheet,
  );
