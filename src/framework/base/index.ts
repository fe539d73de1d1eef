export type { ResolveContext, Values } from './component-accessors';
export type { AwaitingStates } from './component-actions';
export * from './component-base';
export type { DocumentOptions, VaultRecord } from './component-documents';
export type { FormData, FormReference } from './component-forms';
export {
  cloneComponents,
  type ElementLayoutContext,
  getElementProps,
  type LayoutContext,
  type ProcessedElements,
  type ProcessOptions,
} from './component-layout';
export type { TypedError } from './component-notices';
export { Entries, findEntries, giveUpEntries } from './entries';
export type * from './named-modals';
export * from './services';
