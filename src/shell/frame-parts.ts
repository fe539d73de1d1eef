import type { ComponentType, ReactNode, Ref } from 'react';
import type { StyleValue, Toast } from '../framework';

/**
 * What stands around every page and is made in rooms of its own. The core keeps its state; a part that nobody
 * has registered is left out.
 */
export interface FrameParts {
  /** Closes itself by `onClose`. */
  Toast: ComponentType<Toast & { id: string; inline?: boolean; onClose(): void }>;
  /** The mark of an account that is there for trying things out. */
  TestModeOverlay: ComponentType<{ onHide(): void }>;
  /** Its instance has `visible()` and `visible(isVisible)`. */
  Drawer: ComponentType<{
    ref: Ref<unknown>;
    overlay?: boolean;
    fullScreen?: boolean;
    drawerStyle?: StyleValue;
    onVisibilityChange(isVisible: boolean): void;
    children?: ReactNode;
  }>;
  /** Its instance may have `onVisibilityChange(isVisible)`. */
  SideMenu: ComponentType<{
    ref: Ref<unknown>;
    onGetSideMenuItems?(...args: unknown[]): unknown;
    onClose(): void;
  }>;
  /** Its instance has `selectTab(tab)` and may have `onVisibilityChange(isVisible)`. */
  SideBar: ComponentType<{ ref: Ref<unknown>; fullScreen: boolean; onClose(): void }>;
  /** Tells a patient of a visit that was canceled. */
  GlobalStateHandler: ComponentType<object>;
}

export const frameParts: Partial<FrameParts> = {};

export function registerFrameParts(parts: Partial<FrameParts>): void {
  Object.assign(frameParts, parts);
}
