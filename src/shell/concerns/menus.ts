/*
 * Moves two drawers, found by reference name, through one shared routine that decides the new
 * visibility, respects a pin, reports the move to analytics and then sets the drawer. The pins
 * live in the shell's state as `sideMenuSticky` and `sideBarSticky`, while visibility is read from
 * the drawer itself. The side bar goes on to choose a tab in its content, from the caller's
 * details or the intent parameters in the store.
 */
import { keyboard } from '@/platform';
import type { ID } from '@/store';
import type { Menus } from '../application-types';
import { concernFactory } from '../concern';

type MenuName = 'sideMenu' | 'sideBar';

/** The drawer around a menu. */
interface Drawer {
  /**
   * Without an argument it reads the state; with one it sets it.
   */
  visible(): boolean;
  visible(isVisible: boolean): unknown;
}

/** The component in a menu's drawer. */
interface MenuContent {
  onVisibilityChange?(isVisible: boolean): unknown;
  selectTab?(tab?: string): unknown;
}

export interface MenuDetails {
  visitID?: ID | null;
  patientID?: ID | null;
  /** The side bar's tab to show; a function answers it. */
  tab?: string | (() => unknown);
}

/** Opens and closes the side menu of phones, and the side bar of wide views. */
export const SideMenus = concernFactory<Menus>(
  'SideMenus',
  ({ Parent }) =>
    class SideMenus extends Parent {
      getSideMenu() {
        return this.getReference<Drawer>('sideMenu');
      }

      getSideBar() {
        return this.getReference<Drawer>('sideBar');
      }

      isMenuOpen(name: MenuName): boolean {
        // A drawer that isn't mounted counts as closed.
        return this.getReference<Drawer>(name)?.visible() ?? false;
      }

      isSideMenuOpen(): boolean {
        return this.isMenuOpen('sideMenu');
      }

      isSideBarOpen(): boolean {
        return this.isMenuOpen('sideBar');
      }

      /** Opening with `sticky` pins the menu: until it is closed with `sticky`, nothing else moves it. */
      toggleMenu(
        name: MenuName,
        visible?: boolean | null,
        sticky?: boolean,
        { visitID, patientID }: MenuDetails = {},
      ) {
        const drawer = this.getReference<Drawer>(name);
        if (!drawer) return;
        const wasVisible = drawer.visible();
        // Null and undefined both flip the drawer; an explicit false stays false.
        const isVisible = visible ?? !wasVisible;
        const stickyKey = `${name}Sticky` as const;
        // A pin holds off just the calls that omit `sticky`. `toggleSideBar(false, true)` gets
        // past it, and the next line then stores false, which releases the pin.
        if (this.getState(stickyKey) && sticky === undefined) return;
        if (sticky) this.setState({ [stickyKey]: isVisible });
        if (isVisible && !wasVisible) keyboard.dismiss();
        const { selectors, getState } = this.store;
        this.triggerAnalyticsEvent({
          action: isVisible ? 'open' : 'close',
          actionTarget: name,
          targetType: selectors.getCurrentSidebarMode(getState(), visitID),
          targetName: selectors.getCurrentSidebarSubMode(getState()),
          extraData: [visitID, patientID],
        });
        // Left in place, the parameter would choose the old tab again at a later `toggleSideBar`
        // without one.
        if (name === 'sideBar' && wasVisible && !isVisible && getState().ui.intentParams['sidebarTab']) {
          this.removeIntentParams(['sidebarTab']);
        }
        drawer.visible(isVisible);
      }

      toggleSideMenu(visible?: boolean | null, sticky?: boolean, details?: MenuDetails) {
        this.toggleMenu('sideMenu', visible, sticky, details);
      }

      /**
       * The tab is chosen even if a pin kept the drawer from moving. `details.tab` goes before the
       * intent parameter.
       */
      override async toggleSideBar(visible?: boolean | null, sticky?: boolean, details?: MenuDetails) {
        this.toggleMenu('sideBar', visible, sticky, details);
        const wanted = details?.tab ?? (this.store.getState().ui.intentParams['sidebarTab'] as string);
        const content = this.getReference<MenuContent>('sideBarContent');
        if (!wanted || !content) return;
        // A function runs with the shell as `this` and may answer with a promise.
        const tab = typeof wanted === 'function' ? await wanted.call(this) : wanted;
        content.selectTab?.((tab as string) || undefined);
      }

      /**
       * Passes no `sticky`, so a pinned side menu stays open.
       */
      onCloseSideMenu() {
        this.toggleSideMenu(false);
      }

      notifySideMenuOfVisibilityChange(isVisible: boolean) {
        this.getReference<MenuContent>('sideMenuContent')?.onVisibilityChange?.(isVisible);
      }

      notifySideBarOfVisibilityChange(isVisible: boolean) {
        this.getReference<MenuContent>('sideBarContent')?.onVisibilityChange?.(isVisible);
        // A toast makes room for the side bar.
        this.forceUpdate();
      }
    },
);
