import { getMediaAsset, type ThemeOverrides } from '@/framework';
import { getBrandingText } from '@/platform';

/**
 * The branding that the build was made with; nothing when it has none. Its colour never reaches the theme,
 * and a stock logo doesn't count.
 */
export function readBranding(text = getBrandingText()): ThemeOverrides | undefined {
  if (text === undefined) return undefined;
  let record: Record<string, unknown>;
  try {
    record = { ...JSON.parse(text) };
  } catch {
    return {};
  }
  const { primaryColor, MAIN_COLOR, ...branding } = record;
  const isVersioned = Boolean(branding['version'] || branding['VERSION']);
  const logo = (isVersioned && branding['LOGO']) || branding['logo'];
  const stock: unknown[] = ['practice-logo-white', 'rareze-logo'].map((name) => getMediaAsset(name).uri);
  if (!logo || stock.includes(logo)) {
    delete branding['logo'];
    delete branding['LOGO'];
  }
  return isVersioned
    ? { ...branding, SILHOUETTE_LOGO: (branding['LOGO'] ?? branding['logo']) as string | undefined }
    : { ...branding, silhouetteLogo: branding['logo'] };
}
