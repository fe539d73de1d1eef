export { type FontRecord, generateFontStyleTag, getRarezeIconFontFamily, initalizeFonts } from './fonts';
export { glyphMap, glyphStyleMap, type IconName, rarezeIconMap } from './glyphs';
export type { IconStyle, StyleAdjuster } from './icon-styles';
export { type Asset, getAsset, getMediaAsset } from './media';
