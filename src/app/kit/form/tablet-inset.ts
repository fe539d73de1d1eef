/**
 * A tablet's forms and buttons keep to one column. In a narrow place the margins give way, and the fields have the
 * width of a phone.
 */
export const tabletInset = (theme: { DEFAULT_TABLET_PADDING: number }, padding = 0) =>
  `clamp(${padding}px, (100% - 412px) / 2 + ${padding}px, ${theme.DEFAULT_TABLET_PADDING + padding}px)` as const;
