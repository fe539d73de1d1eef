export {
  Component,
  isComponentElement,
  pendingChanges,
  type ResolveContext,
  releasePendingChanges,
} from './component';
export * from './component-factory';
export * from './context';
export type { Delay } from './delays';
export { type FlagSet, generateStyleNames } from './flags';
export { sameRecord } from './internals';
export type { Handler, ResolvableProp, Resolved, ResolverArguments, StateChanges } from './prop-types';
export {
  type EventAction,
  type EventActionGroup,
  findComponent,
  findComponents,
  getGlobalEventActionHooks,
} from './registry';
