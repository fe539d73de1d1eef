import { getWindow } from './window';

const faces = new Map<string, FontFace>();

/**
 * Makes a TrueType font, given as its bytes, known under a family name; replaces an earlier one of the same name
 * and weight. Without a page there is nothing to write on, and nothing happens.
 */
export async function registerFont(
  family: string,
  data: BufferSource,
  descriptors: FontFaceDescriptors = {},
): Promise<void> {
  const fonts = getWindow()?.document.fonts;
  if (!fonts) return;
  const face = await new FontFace(family, data, descriptors).load();
  const key = JSON.stringify([family, descriptors]);
  const former = faces.get(key);
  fonts.add(face);
  if (former) fonts.delete(former);
  faces.set(key, face);
}
