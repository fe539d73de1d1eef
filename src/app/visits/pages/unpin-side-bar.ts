import type { ComponentBase } from '@/framework';

/** Lets go of the side bar that a list has pinned, as its page is left. A call pins it for itself. */
export function unpinSideBar(
  page: Pick<ComponentBase, 'getApp' | 'getNavigationService' | 'toggleSideBar'>,
): void {
  // The store hears of the new page only after the transition, which may be later than this.
  const next = page.getNavigationService()?.getCurrentPage();
  if (page.getApp()?.getState('sideBarSticky') && next !== 'VideoChatPage') page.toggleSideBar(false, true);
}
