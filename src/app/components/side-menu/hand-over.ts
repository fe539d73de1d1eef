import type { ComponentBase } from '../../../framework';

/** Opens the web UI at the path, where the page of that name is to be found there; otherwise answers false. */
export function handOver(component: Pick<ComponentBase, 'getConfigManager'>, page: string, path: string) {
  const { webUI } = (component.getConfigManager()?.getConfig() ?? {}) as { webUI?: { pages?: string[] } };
  const { mainApp } = globalThis as { mainApp?: { switchToNuv?(path: string): unknown } };
  if (!mainApp?.switchToNuv || (webUI && !webUI.pages?.includes(page))) return false;
  mainApp.switchToNuv(path);
  return true;
}
