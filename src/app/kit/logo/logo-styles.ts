/*
 * Shrinks the logo in proportion where the app is too narrow for it.
 */
import { rarezeStyleFactory } from '@/framework';

/** Left free beside the logo, on both sides together. */
const MARGIN = 40;

export const logoStyles = rarezeStyleFactory((theme) => {
  const full = theme.LOGO_WIDTH + MARGIN;
  // With a LOGO_WIDTH of 300, `full` is 340: an APP_WIDTH of 320 scales by 0.94 to about 282.
  const scale = theme.APP_WIDTH < full ? theme.APP_WIDTH / full : 1;
  const LOGO_WIDTH = theme.LOGO_WIDTH * scale;
  const LOGO_HEIGHT = theme.LOGO_HEIGHT * scale;
  return {
    LOGO: theme.LOGO,
    LOGO_WIDTH,
    LOGO_HEIGHT,
    logoContainer: {
      height: theme.APP_HEIGHT > 568 ? 172 : 150,
      alignItems: 'center',
      justifyContent: 'center',
    },
    logo: { width: LOGO_WIDTH, height: LOGO_HEIGHT },
  };
});
