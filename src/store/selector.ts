import { createSelectorCreator, type GetParamsFromSelectors, lruMemoize, type SelectorArray } from 'reselect';
import { get } from '@/utils';
import type { StoreState } from './state';

/** The type of the value at a dotted path. */
export type At<T, Path extends string> = Path extends `${infer Key}.${infer Rest}`
  ? Key extends keyof NonNullable<T>
    ? At<NonNullable<T>[Key], Rest>
    : unknown
  : Path extends keyof NonNullable<T>
    ? NonNullable<T>[Path]
    : unknown;

type Reader = (state: StoreState, ...args: never[]) => unknown;
type Input = string | Reader;
type ReaderOf<I> = I extends string ? (state: StoreState) => At<StoreState, I> : I;
type Readers<Inputs extends readonly Input[]> = { -readonly [K in keyof Inputs]: ReaderOf<Inputs[K]> };
type Results<Inputs extends readonly Input[]> = {
  -readonly [K in keyof Inputs]: ReaderOf<Inputs[K]> extends (...args: never[]) => infer R ? R : never;
};
type Arguments<R> = R extends SelectorArray<StoreState> ? GetParamsFromSelectors<R> : never;

const create = createSelectorCreator({
  memoize: lruMemoize,
  argsMemoize: lruMemoize,
  devModeChecks: { inputStabilityCheck: 'never', identityFunctionCheck: 'never' },
}) as <S>(inputs: Input[], combiner: unknown) => S;

/**
 * A selector that computes again only when one of its inputs gives something else. An input is a selector
 * or a path of the state; each receives the state and the selector's own arguments.
 */
export function createSelector<const Inputs extends readonly Input[], Result>(
  ...parts: [...inputs: Inputs, combiner: (...results: Results<Inputs>) => Result]
): (state: StoreState, ...args: Arguments<Readers<Inputs>>) => Result {
  const inputs = parts.slice(0, -1) as Input[];
  return create(
    inputs.map((input) => (typeof input === 'string' ? (state: StoreState) => get(state, input) : input)),
    parts.at(-1),
  );
}
