export {
  Component,
  isComponentElement,
  pendingChanges,
  type ResolveContext,
  releasePendingChanges,
  sameRecord,
} from './component';
export * from './component-factory';
export * from './context';
export type { Delay } from './delays';
export { type FlagSet, generateStyleNames } from './flags';
export {
  type EventAction,
  type EventActionGroup,
  findComponent,
  findComponents,
  getGlobalEventActionHooks,
} from './registry';
