/*
 * Turns the theme and the view's style sheet into CSS rules for the page inside the view.
 * getBaseRules gives the common set, getThemeRules the additions of one named theme, and
 * getIconRules a rule for each glyph. The sheet is reached only through the look function, by
 * entry name. The results are keyed by selector, so in a merge a later object replaces the whole
 * rule of an equal selector: the a rule of auth drops the inherited font size that the base rule
 * sets.
 */
import type { Style, ThemeProps } from '@/framework';

/** Styles by selector. */
export type PageRules = Record<string, unknown>;

/** The look of an entry of the view's sheet. */
type Look = (...names: string[]) => Style;

/**
 * Each name serves twice: xsmall becomes the class font-size-xsmall and, in capitals, the theme's
 * FONT_SIZE_XSMALL.
 */
const FONT_SIZES = [
  'xtiny',
  'tiny',
  'xxsmall',
  'xsmall',
  'small',
  'xxmedium',
  'xmedium',
  'medium',
  'xxlarge',
  'xlarge',
  'large',
  'xhuge',
  'huge',
  'xxmega',
  'xmega',
  'mega',
  'super',
  'epic',
];

/**
 * Selector and sheet entry in one, so the sheet needs an entry for each.
 */
const HEADINGS = ['p', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6'];

/** What every practice text can use. */
export function getBaseRules(theme: ThemeProps, look: Look): PageRules {
  // The weight is left out of the rule for *. That rule matches each element directly, so a span
  // inside a strong would lose the weight it inherits.
  const { fontWeight, ...font } = theme.FONT_REGULAR;
  // Each key makes two classes: main gives main-color for text and main-color-bg for the
  // background.
  const colors = {
    main: theme.MAIN_COLOR,
    'main-contrast': theme.MAIN_CONTRAST_COLOR,
    'main-inverse-contrast': theme.MAIN_INVERSE_CONTRAST_COLOR,
  };
  const sizes = theme as Record<string, unknown>;
  return {
    '*': { ...font, fontSize: theme.FONT_SIZE_SMALL, userSelect: 'none !important' },
    '*:focus': { outline: 'none !important', boxShadow: 'none', WebkitBoxShadow: 'none' },
    ...Object.fromEntries(HEADINGS.map((name) => [name, look(name)])),
    a: { color: theme.MAIN_COLOR, textDecoration: 'none', fontSize: 'inherit' },
    'div,form': { borderWidth: 0, borderStyle: 'solid', boxSizing: 'border-box' },
    'button,.button': look('button', 'defaultButton'),
    'button > *,.button-text': look('buttonText', 'defaultButtonText'),
    '.row': { flexDirection: 'row' },
    '.column': { flexDirection: 'column' },
    '.flex': { flexGrow: 1, flexShrink: 1 },
    '.no-flex': { flexGrow: 0, flexShrink: 0 },
    '*.grow': { flexGrow: 1 },
    '*.shrink': { flexShrink: 1 },
    ...Object.fromEntries(
      Object.entries(colors).flatMap(([name, color]) => [
        [`.${name}-color`, { color }],
        [`.${name}-color-bg`, { backgroundColor: color }],
      ]),
    ),
    '.center': { textAlign: 'center', alignItems: 'center', justifyContent: 'center' },
    '.header-title': look('pageTitleText'),
    '.header-desc': look('pageDescriptionText'),
    '.modal-title': look('modalTitleText'),
    '.modal-desc': look('modalDescriptionText'),
    '.light-text': look('lightText'),
    '.normal-text': look('normalText'),
    '.bold-text,strong': look('boldText'),
    '.italic-text,em': look('italicText'),
    ...Object.fromEntries(
      FONT_SIZES.map((name) => [
        `.font-size-${name}`,
        { fontSize: sizes[`FONT_SIZE_${name.toUpperCase()}`] },
      ]),
    ),
  };
}

/**
 * The last part begins with a combinator and is valid only once a scope stands before it.
 */
const TEXT = 'html,body,> *';
/**
 * More specific than a plain a, so these rules win over it unless the plain one says !important.
 */
const LINKS = 'a:link,a:visited';
const INLINE_LINK = {
  whiteSpace: 'pre-wrap !important',
  verticalAlign: 'baseline !important',
  display: 'inline !important',
};

/** What the view's `theme` adds. */
export function getThemeRules(name: string, theme: ThemeProps, look: Look, isMobileView: boolean): PageRules {
  switch (name) {
    case 'default':
      return { [TEXT]: look('text', 'defaultText'), [LINKS]: look('link', 'defaultLink') };
    // Outside the mobile view, colour and underline carry !important because the LINKS rule would
    // otherwise win.
    case 'auth':
      return {
        [TEXT]: look('text', 'authText'),
        [LINKS]: look('link', 'authLink'),
        a: {
          ...INLINE_LINK,
          ...(!isMobileView && {
            color: `${theme.MAIN_COLOR} !important`,
            textDecoration: 'underline !important',
          }),
        },
      };
    // Adds nothing for LINKS, so ordinary links keep the base rule.
    case 'help':
      return {
        [TEXT]: { ...look('text', 'defaultText'), textAlign: 'center' },
        '.md-accent.md-raised': { ...look('link', 'helpLink'), display: 'inline-block' },
      };
    case 'text':
      return { ...getThemeRules('default', theme, look, isMobileView), a: INLINE_LINK };
    // An unknown name adds nothing, which leaves the base rules.
    default:
      return {};
  }
}

/** By name of a glyph, how an element of the class "icon-NAME" draws it. */
export function getIconRules(glyphs: Readonly<Record<string, string>>, fontFamily: string): PageRules {
  // The quotes around the glyph belong to the value, which makes it a CSS string.
  return Object.fromEntries(
    Object.entries(glyphs).map(([name, glyph]) => [
      `.icon-${name}::before`,
      { content: `"${glyph}"`, fontFamily, textAlign: 'center' },
    ]),
  );
}
