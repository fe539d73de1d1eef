import { isPlainObject, toNumber } from '@/utils';
import { flattenStyle } from './style-sheet';

const UNITLESS = new Set(['text-decoration', 'flex-grow', 'flex-shrink', 'opacity', 'z-index', 'flex']);

type DeclarationFormatter = (name: string, value: unknown) => string;

/** The style as CSS: declarations alone, or a whole rule when a selector is given. */
export function reactStyleToCSS(
  style: unknown,
  selector?: string,
  formatter?: DeclarationFormatter,
): string | undefined {
  if (!style) {
    console.warn('Warning: The specified style is empty. Ignoring.');
    return undefined;
  }
  const rules = flattenStyle(style) as Record<string, unknown>;
  const declarations = Object.keys(rules)
    .sort()
    .filter((key) => rules[key] != null)
    .map((key) => {
      const name =
        key === 'textDecorationLine'
          ? 'text-decoration'
          : key.replace(/[A-Z]/g, (c) => `-${c.toLowerCase()}`);
      const value = typeof rules[key] === 'number' && !UNITLESS.has(name) ? `${rules[key]}px` : rules[key];
      return formatter ? formatter(name, value) : `${name}:${value};`;
    })
    .join('');
  return selector ? `${selector}{${declarations}}` : declarations;
}

export interface StyleRule {
  /** "h1", "h1, h2" or a list. */
  selector: string | readonly string[];
  style: unknown;
}

/** One CSS text of many styles, given as rules or by selector; entries named with a capital are no rules. */
export function generateStyleSheetFromStyles(styles: unknown, scope = ''): string {
  const prefix = `${scope} `;
  return toRules(styles)
    .map(({ selector, style }) => {
      const parts =
        typeof selector === 'string' && selector.includes(',')
          ? selector
              .split(',')
              .map((part) => part.trim())
              .filter(Boolean)
          : [selector].flat();
      return reactStyleToCSS(style, prefix + parts.join(`,${prefix}`)) ?? '';
    })
    .join(' ');
}

function toRules(styles: unknown): StyleRule[] {
  if (Array.isArray(styles)) return styles;
  if (!isPlainObject(styles)) return [];
  return Object.entries(styles)
    .filter(([selector]) => !/^[A-Z]/.test(selector))
    .map(([selector, style]) => ({ selector, style }));
}

/** The style that inline CSS such as "font-size:12; color:'red'" stands for. */
export function parseCSS(css: string): Record<string, string | number> {
  const style: Record<string, string | number> = {};
  for (const [, name, value] of css.matchAll(/([\w-]+)\s*:\s*([^\s;][^;]*)/g) as Iterable<
    [string, string, string]
  >) {
    const key = name.replace(/-(.)/g, (_, letter: string) => letter.toUpperCase());
    const quoted = /^(['"])(.*)\1$/s.exec(value);
    style[key] = quoted ? quoted[2]! : /^[\d.-]+$/.test(value) ? toNumber(value, 0) : value;
  }
  return style;
}
