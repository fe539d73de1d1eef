import { getRarezeIconFontFamily } from './fonts';
import rarezeIconMap from './icon-codes.json';
import { rarezeIconStyleMap } from './icon-styles';

export { rarezeIconMap };
export type IconName = keyof typeof rarezeIconMap;

const family = getRarezeIconFontFamily();

/** By icon font family and icon name, the character that draws the icon. */
export const glyphMap: Record<string, Record<string, string>> = {
  [family]: Object.fromEntries(
    Object.entries(rarezeIconMap).map(([name, code]) => [
      name,
      String.fromCharCode(Number.parseInt(code, 16)),
    ]),
  ),
};

/** By icon font family and icon name, how the icon's style is adjusted. */
export const glyphStyleMap = { [family]: rarezeIconStyleMap };
