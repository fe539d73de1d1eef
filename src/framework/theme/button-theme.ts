/** The colour theme in which an application button is drawn. */
export function getRequestedTheme(
  baseTheme: string,
  themeProperty: string | null | undefined,
  type: string | null | undefined,
  actionable: boolean,
  isMobileView: boolean,
): string {
  if (isMobileView) return baseTheme;
  if (type === 'link') return baseTheme === 'error' || baseTheme === 'cancel' ? baseTheme : 'white';
  if (baseTheme !== 'error') return actionable ? 'default' : themeProperty || 'white';
  return actionable ? baseTheme : 'white';
}
