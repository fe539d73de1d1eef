// Makes the icon font, and cuts the text fonts down to the letters that the application's languages use.
import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import subsetFont from 'subset-font';
import svg2ttf from 'svg2ttf';
import { drawings } from './fonts-drawings.mjs';
import { makePen } from './fonts-pen.mjs';

const { resolve } = createRequire(import.meta.url);
const CODES = new URL('../src/framework/assets/icon-codes.json', import.meta.url);

const EM = 1024;
// Drawings are made on a grid of 256; the em leaves out most of the air around them.
const AIR = 14;
const SCALE = EM / (256 - 2 * AIR);
// Brings the middle of an icon to the middle of the capitals beside it.
const DESCENT = 140;

/** One TrueType font with every icon. */
export async function makeIconFont() {
  const codes = JSON.parse(await readFile(CODES, 'utf8'));
  const draw = await makePen();
  const place = { scale: SCALE, x: -AIR * SCALE, y: EM - DESCENT + AIR * SCALE, flip: true };
  const glyphs = [];
  for (const [name, code] of Object.entries(codes)) {
    if (!drawings[name]) throw new Error(`The icon "${name}" has no drawing.`);
    const width = EM * (drawings[name].advance ?? 1);
    const outline = await draw(drawings[name], { ...place, x: place.x - (EM - width) / 2 });
    glyphs.push(`<glyph unicode="&#x${code};" horiz-adv-x="${Math.round(width)}" d="${outline}"/>`);
  }
  const svg = `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="rareze" horiz-adv-x="${EM}">
    <font-face font-family="rareze" units-per-em="${EM}" ascent="${EM - DESCENT}" descent="${-DESCENT}"/>
    <missing-glyph/>${glyphs.join('\n')}</font></defs></svg>`;
  return Buffer.from(svg2ttf(svg, { ts: 0, description: 'Icons', url: ' ' }).buffer);
}

const range = (first, last) =>
  String.fromCodePoint(...Array.from({ length: last - first + 1 }, (_, index) => first + index));

// Latin letters, Vietnamese among them, and the signs of running text. The device's own font draws the rest.
const LETTERS = [
  range(0x20, 0x7e),
  range(0xa0, 0x17f),
  'ƠơƯưȘșȚțʻʼẞ',
  range(0x300, 0x304),
  '\u0306\u0308\u0309\u030a\u0323',
  range(0x1ea0, 0x1ef9),
  range(0x2010, 0x2027),
  '′″‹›⁄€₫™℞Ω←↑→↓−√≈≠≤≥●',
].join('');
// cv05 is the l with a tail that the desktop view asks for.
const FEATURES = ['kern', 'liga', 'calt', 'ccmp', 'locl', 'mark', 'mkmk', 'tnum', 'case', 'cv05'];

/** A face of Inter, such as "400Regular". */
export async function makeTextFont(face) {
  const file = await readFile(resolve(`@expo-google-fonts/inter/${face}/Inter_${face}.ttf`));
  return subsetFont(file, LETTERS, { targetFormat: 'truetype', keepFeatures: FEATURES, noHinting: true });
}
