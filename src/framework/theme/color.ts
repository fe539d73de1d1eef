import { processColor } from 'react-native';

/** Hue in degrees, saturation and lightness in percent. */
export interface HSL {
  h: number;
  s: number;
  l: number;
}

/** A CSS colour ("#2962F5", "rgba(0,0,0,0.2)", "teal"), an HSL record or a colour. */
export type ColorInput = string | HSL | Color;

export const clamp = (value: number, min = 0, max = 1) => Math.min(Math.max(value, min), max);

/** A colour that never changes; each operation answers a new one. */
export class Color {
  /** Null when the text names no colour. */
  static parse(input: unknown): Color | null {
    if (input instanceof Color) return input;
    if (typeof input === 'object' && input !== null && 'h' in input) return Color.fromHSL(input as HSL);
    return typeof input === 'string' ? readText(input) : null;
  }

  static from(input: ColorInput): Color {
    const color = Color.parse(input);
    if (!color) throw new TypeError(`"${String(input)}" is not a colour`);
    return color;
  }

  static fromHSL({ h, s, l }: HSL, alpha = 1): Color {
    const light = l / 100;
    const reach = (s / 100) * Math.min(light, 1 - light);
    const channel = (offset: number) => {
      const k = (offset + h / 30) % 12;
      return Math.round(255 * (light - reach * Math.max(-1, Math.min(k - 3, 9 - k, 1))));
    };
    return new Color(channel(0), channel(8), channel(4), alpha);
  }

  /** Red, green and blue from 0 to 255, alpha from 0 to 1. */
  constructor(
    readonly r: number,
    readonly g: number,
    readonly b: number,
    readonly alpha = 1,
  ) {}

  toHSL(): HSL {
    const [r, g, b] = [this.r / 255, this.g / 255, this.b / 255];
    const max = Math.max(r, g, b);
    const min = Math.min(r, g, b);
    const range = max - min;
    const l = (max + min) / 2;
    if (range === 0) return { h: 0, s: 0, l: l * 100 };
    const sector =
      max === r ? ((g - b) / range + 6) % 6 : max === g ? (b - r) / range + 2 : (r - g) / range + 4;
    return { h: sector * 60, s: (range / (1 - Math.abs(2 * l - 1))) * 100, l: l * 100 };
  }

  /** "#2962F5", or "rgba(41,98,245,0.2)" when it lets something through. */
  toString(): string {
    const [r, g, b] = [Math.round(this.r), Math.round(this.g), Math.round(this.b)];
    if (this.alpha < 1) return `rgba(${r},${g},${b},${Number(this.alpha.toFixed(3))})`;
    return `#${((1 << 24) | (r << 16) | (g << 8) | b).toString(16).slice(1).toUpperCase()}`;
  }

  /** Changes hue, saturation and lightness; the values stay in their ranges. */
  adjust(change: (hsl: HSL) => Partial<HSL>): Color {
    const before = this.toHSL();
    const { h, s, l } = { ...before, ...change(before) };
    return Color.fromHSL(
      { h: ((h % 360) + 360) % 360, s: clamp(s, 0, 100), l: clamp(l, 0, 100) },
      this.alpha,
    );
  }

  /** Raises the lightness by so many percent points. */
  lighten(points: number): Color {
    return this.adjust(({ l }) => ({ l: l + points }));
  }

  darken(points: number): Color {
    return this.lighten(-points);
  }

  /** The same colour, letting through all but `alpha` of what is below. */
  fade(alpha: number): Color {
    return new Color(this.r, this.g, this.b, clamp(alpha));
  }

  /** What is seen when the other colour lies over this one. */
  under(other: Color): Color {
    if (other.alpha === 1) return other;
    const alpha = other.alpha + this.alpha * (1 - other.alpha);
    if (alpha === 0) return this;
    const mix = (below: number, above: number) =>
      (above * other.alpha + below * this.alpha * (1 - other.alpha)) / alpha;
    return new Color(mix(this.r, other.r), mix(this.g, other.g), mix(this.b, other.b), alpha);
  }

  #luminance?: number;

  /** Relative luminance as the accessibility guidelines define it, from 0 to 1. */
  get luminance(): number {
    this.#luminance ??= this.#measure();
    return this.#luminance;
  }

  #measure(): number {
    const [r, g, b] = [this.r, this.g, this.b].map((channel) => {
      const part = channel / 255;
      return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
    }) as [number, number, number];
    return 0.2126 * r + 0.7152 * g + 0.0722 * b;
  }

  /** From 1 (none) to 21 (black on white); texts need 4.5, large ones and drawings 3. */
  contrastWith(other: Color): number {
    const [light, dark] = [this.luminance, other.luminance].sort((a, b) => b - a) as [number, number];
    return (light + 0.05) / (dark + 0.05);
  }
}

// The sheets ask for the same few colours thousands of times when the theme changes.
const texts = new Map<string, Color | null>();

function readText(input: string): Color | null {
  let color = texts.get(input);
  if (color === undefined) {
    if (texts.size > 1000) texts.clear();
    color = parseText(input.trim());
    texts.set(input, color);
  }
  return color;
}

function parseText(text: string): Color | null {
  const argb = processColor(/^([\da-f]{3}|[\da-f]{6}|[\da-f]{8})$/i.test(text) ? `#${text}` : text);
  if (typeof argb !== 'number') return null;
  const byte = (shift: number) => (argb >>> shift) & 255;
  // A byte holds no exact 0.5; two places give back what was written.
  return new Color(byte(16), byte(8), byte(0), Math.round((byte(24) / 255) * 100) / 100);
}
