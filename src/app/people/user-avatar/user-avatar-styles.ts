/*
 * Builds the style sheet of the round avatar for seven sizes. The fixed measures of each size are
 * combined with the theme's diameter for it, and the results are filed under an element's name
 * followed by the size. The sheet holds both what an element has at every size and what it has at
 * one, so a user of the sheet asks for both names, the general one first. Adding a size means
 * extending the type, the measures, the diameters and the initials together.
 */
import { rarezeStyleFactory, type StyleRules } from '@/framework';
import { capitalize } from '@/utils';

export type AvatarSize = 'huge' | 'large' | 'medium' | 'xmedium' | 'xxmedium' | 'small' | 'tiny';

interface Measures {
  /** Width of the ring. */
  ring: number;
  /** The corner badge's share of the diameter, and its distance from the right and the bottom. */
  badge: number;
  /**
   * Negative values push the badge out over the edge: at -2 its right and bottom lie 2 beyond
   * those of the container.
   */
  badgeInset: number;
}

/**
 * The shares are of the theme's diameter, so a badge grows with its avatar: at 5 / 12 a diameter
 * of 48 would give a badge of 20.
 */
const MEASURES: Record<AvatarSize, Measures> = {
  huge: { ring: 6, badge: 0.25, badgeInset: 3 },
  large: { ring: 4, badge: 0.25, badgeInset: 3 },
  medium: { ring: 3, badge: 0.32, badgeInset: 1 },
  xmedium: { ring: 3, badge: 5 / 12, badgeInset: 1 },
  xxmedium: { ring: 3, badge: 5 / 12, badgeInset: 1 },
  small: { ring: 2, badge: 5 / 12, badgeInset: -2 },
  tiny: { ring: 2, badge: 0.35, badgeInset: -2 },
};

/**
 * Half the diameter as radius is what makes the square box round.
 */
const circle = (diameter: number): StyleRules => ({
  width: diameter,
  height: diameter,
  borderRadius: diameter / 2,
});

export const userAvatarStyles = rarezeStyleFactory((theme) => {
  const diameters = {
    AVATAR_SIZE_HUGE: theme.DEFAULT_AVATAR_SIZE_HUGE,
    AVATAR_SIZE_LARGE: theme.DEFAULT_AVATAR_SIZE_LARGE,
    AVATAR_SIZE_MEDIUM: theme.DEFAULT_AVATAR_SIZE_MEDIUM,
    AVATAR_SIZE_XMEDIUM: theme.DEFAULT_AVATAR_SIZE_XMEDIUM,
    AVATAR_SIZE_XXMEDIUM: theme.DEFAULT_AVATAR_SIZE_XXMEDIUM,
    AVATAR_SIZE_SMALL: theme.DEFAULT_AVATAR_SIZE_SMALL,
    AVATAR_SIZE_TINY: theme.DEFAULT_AVATAR_SIZE_TINY,
  };
  const background = theme.contrastColor(theme.MAIN_COLOR);
  const light = (fontSize: number): StyleRules => ({ ...theme.FONT_LIGHT, fontSize });
  const bold = (fontSize: number): StyleRules => ({ ...theme.FONT_SEMIBOLD, fontSize });
  const initials: Record<AvatarSize, StyleRules> = {
    huge: light(theme.FONT_SIZE_SUPER),
    large: light(theme.FONT_SIZE_XMEGA),
    medium: light(theme.FONT_SIZE_LARGE),
    xmedium: light(theme.FONT_SIZE_LARGE),
    xxmedium: light(theme.FONT_SIZE_LARGE),
    small: bold(theme.FONT_SIZE_XMEDIUM),
    tiny: bold(theme.FONT_SIZE_XTINY),
  };

  // A size's own style of an element is called by both names: `round` of a small avatar is `roundSmall`.
  const bySize: Record<string, StyleRules> = {};
  for (const size of Object.keys(MEASURES) as AvatarSize[]) {
    const { ring, badge, badgeInset } = MEASURES[size];
    // The keys above must be the size names in capitals, as `xmedium` is looked up as
    // `AVATAR_SIZE_XMEDIUM`; the cast lets the compiler check that there is one for each size.
    const diameter = diameters[`AVATAR_SIZE_${size.toUpperCase() as Uppercase<AvatarSize>}`];
    const styles: Record<string, StyleRules> = {
      round: circle(diameter),
      ring: { ...circle(diameter), borderWidth: ring },
      initials: initials[size],
      // Lowered, so that the circle crops the figure like a bust.
      userIcon: { fontSize: diameter * 0.85, position: 'relative', top: diameter * 0.1 },
      phoneIcon: { fontSize: diameter * 0.48 },
      badge: { ...circle(diameter * badge), right: badgeInset, bottom: badgeInset },
      badgeIcon: { fontSize: diameter * badge * 0.55 },
    };
    // The size is capitalized to match the names that the component puts together, such as
    // `ringXxmedium`.
    for (const [name, style] of Object.entries(styles)) bySize[name + capitalize(size)] = style;
  }

  // The diameters and the picture's background are plain values that lie in the sheet beside the
  // styles.
  return {
    ...diameters,
    IMAGE_BG_COLOR: background,

    wrapper: { flex: 0 },
    container: { flex: 0 },
    round: { overflow: 'hidden', alignItems: 'center', justifyContent: 'center' },
    shadow: { desktop: { boxShadow: `0 2px 6px ${theme.transparentColor(theme.GREY06_COLOR, 0.3)}` } },
    picture: { backgroundColor: background },
    image: { width: '100%', height: '100%' },
    initials: { textAlign: 'center', browser: { userSelect: 'none' } },
    userIcon: { color: theme.WHITE_COLOR },
    phoneIcon: { color: theme.BLACK_COLOR },
    phone: { backgroundColor: theme.GREY02_COLOR },

    ring: { position: 'absolute', top: 0, left: 0, borderColor: '#fff', pointerEvents: 'none' },
    ringOnline: { borderColor: '#31D896' },
    ringOffline: { borderColor: '#D1D5DB' },

    badge: {
      position: 'absolute',
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: background,
      borderWidth: 1,
      borderColor: theme.transparentColor(theme.GREY06_COLOR),
    },
    badgeIcon: { color: theme.MAIN_COLOR },

    ...bySize,
  };
});
