/*
 * Builds the themed style sheet for the illustrated help in the lobby: both kinds of title share
 * one semibold base and differ in size and spacing, while a picture fills the width at a fixed
 * ratio.
 */
import { rarezeStyleFactory } from '@/framework';

export const showMeHowStyles = rarezeStyleFactory((theme) => {
  const heading = { ...theme.FONT_SEMIBOLD, color: theme.FONT_ASPHALT };
  return {
    content: { gap: 30, paddingTop: 18, paddingHorizontal: 32, paddingBottom: 40 },
    title: { ...heading, textAlign: 'center', fontSize: theme.FONT_SIZE_XMEDIUM },
    stepTitle: { ...heading, marginBottom: 8, fontSize: theme.FONT_SIZE_XXMEDIUM },
    stepText: {
      ...theme.FONT_REGULAR,
      color: theme.FONT_ASPHALT,
      fontSize: theme.FONT_SIZE_SMALL,
      lineHeight: 24,
    },
    picture: { width: '100%', aspectRatio: 16 / 9, marginTop: 15 },
  };
});
