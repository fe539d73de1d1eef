import type { ComponentType, Ref } from 'react';

/** What stands around the pages and is made with the visits. A part that nobody has registered is left out. */
export interface FrameParts {
  /** Its instance has `selectTab(tab)` and may have `onVisibilityChange(isVisible)`. */
  SideBar: ComponentType<{ ref: Ref<unknown>; fullScreen: boolean; onClose(): void }>;
}

export const frameParts: Partial<FrameParts> = {};

export function registerFrameParts(parts: Partial<FrameParts>): void {
  Object.assign(frameParts, parts);
}
