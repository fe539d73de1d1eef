// The component core, the theme, floating surfaces and the base component.

export * from './assets';
export * from './base';
export {
  type Component,
  type ComponentClass,
  type ContextRecord,
  type Delay,
  type EventActionGroup,
  findComponents,
  generateStyleNames,
  getGlobalEventActionHooks,
  type Handler,
  type HostCheck,
  isValidComponent,
  type Mixin,
  pendingChanges,
  type ResolvableProp,
  type Resolved,
  type ResolverArguments,
  rebaseComponent,
  releasePendingChanges,
  type StateChanges,
  ZOContext,
} from './core';
export * from './mixins';
export * from './surfaces';
export * from './theme';
export * from './views';
