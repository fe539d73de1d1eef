import * as iconFont from 'virtual:icon-font';
import * as text from 'virtual:text-fonts';
import { registerFont } from '@/platform';
import { decodeBase64 } from '@/utils';
import { FontTableReader } from './font-table-reader';

export interface FontRecord {
  name: string;
  type: 'ttf';
  /** The whole file in base64. */
  data: string;
  /** Said of a bold face, or the browser would embolden it once more. */
  weight?: string;
}

const STORED_FAMILY = 'rareze';

/** Renamed in place at its first use. */
const rarezeIcons: FontRecord = { name: STORED_FAMILY, type: 'ttf', data: iconFont.data };
const textFonts: FontRecord[] = [
  { name: 'Inter-Light', type: 'ttf', data: text.light },
  { name: 'Inter-Regular', type: 'ttf', data: text.regular },
  { name: 'Inter-SemiBold', type: 'ttf', data: text.semiBold, weight: '600' },
];

let iconFamily: string | undefined;

/** The icon font's family name, another one in each run of the application. */
export function getRarezeIconFontFamily(): string {
  iconFamily ??= STORED_FAMILY[0] + Array.from(STORED_FAMILY.slice(1), randomHexDigit).join('');
  return iconFamily;
}

function randomHexDigit() {
  return Math.floor(Math.random() * 16).toString(16);
}

/** Gives a TrueType icon font the family name of this run, in its record and inside its file. */
function replaceRarezeFontName(font: FontRecord): FontRecord {
  if (font.type !== 'ttf') return font;
  const family = getRarezeIconFontFamily();
  const reader = new FontTableReader(font.data);
  reader.replaceName(STORED_FAMILY, family);
  font.data = reader.getData();
  font.name = family;
  return font;
}

function allFonts() {
  return [replaceRarezeFontName(rarezeIcons), ...textFonts];
}

export async function initalizeFonts(): Promise<void> {
  await Promise.all(
    allFonts().map(({ name, data, weight = 'normal' }) => registerFont(name, decodeBase64(data), { weight })),
  );
}

let styleTag: string | undefined;

/** Declares the fonts inside a web view's page, which sees none of the application's own. */
export function generateFontStyleTag(): string {
  styleTag ??= `<style>${allFonts().map(generateFontCSS).join('\n\n')}</style>`;
  return styleTag;
}

function generateFontCSS({ name, type, data, weight = 'normal' }: FontRecord) {
  return `@font-face{font-family:"${name}";font-weight:${weight};src:url(data:font/${type};base64,${data})}`;
}
