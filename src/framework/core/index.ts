export {
  Component,
  pendingChanges,
  type ResolveContext,
  releasePendingChanges,
} from './component';
export * from './component-factory';
export * from './context';
export type { Delay } from './delays';
export { generateStyleNames } from './flags';
export type { Handler, ResolvableProp, Resolved, ResolverArguments, StateChanges } from './prop-types';
export {
  type EventActionGroup,
  findComponent,
  findComponents,
  getGlobalEventActionHooks,
} from './registry';
