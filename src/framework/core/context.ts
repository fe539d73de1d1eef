import { createContext } from 'react';

/**
 * What components hand down to everything below them (`provideContext`). The rooms above type their own
 * entries where they read them; the names here are those that the framework itself reads.
 */
export interface ContextRecord {
  readonly [name: string]: unknown;
}

export const ZOContext = createContext<ContextRecord>(Object.freeze({}));
