/** Names a record: a number from the service, or a text such as a visit's obfuscated id. */
export type ID = string | number;

/**
 * A leaf of the state template that isn't simply replaced: `reduce` runs on the present value with the
 * arguments of the action and answers the new value.
 */
export class ReducerLeaf<S, A extends unknown[]> {
  constructor(
    readonly reduce: (this: S, ...args: A) => S,
    readonly initial: S,
    readonly after?: (this: S, next: S) => void,
  ) {}
}

export function createReducer<S, A extends unknown[]>(
  reduce: (this: S, ...args: A) => S,
  initial: S,
  after?: (this: S, next: S) => void,
): ReducerLeaf<S, A> {
  return new ReducerLeaf(reduce, initial, after);
}

/** A node whose actions go by another name than its key. */
export class Aliased<Alias extends string | null, Node> {
  constructor(
    readonly alias: Alias,
    readonly node: Node,
  ) {}
}

/** Names the actions of a node and below; null leaves the node out of the names below it. */
export function _actionNameAlias<const Alias extends string | null, Node>(
  alias: Alias,
  node: Node,
): Aliased<Alias, Node> {
  return new Aliased(alias, node);
}

/** True for a record with members of its own, false for a value. */
type IsInner<N> = [N] extends [object]
  ? N extends readonly unknown[]
    ? false
    : string extends keyof N
      ? false
      : [keyof N] extends [never]
        ? false
        : true
  : false;

/** The state that a template describes. */
export type StateOf<N> = [N] extends [Aliased<infer _, infer M>]
  ? StateOf<M>
  : [N] extends [ReducerLeaf<infer S, infer _>]
    ? S
    : IsInner<N> extends true
      ? { [K in keyof N]: StateOf<N[K]> }
      : N;

/** What `multiDispatch` takes for a template: any part of the tree, down to what each leaf's action takes. */
export type PayloadOf<N> = [N] extends [Aliased<infer _, infer M>]
  ? PayloadOf<M>
  : [N] extends [ReducerLeaf<infer _, infer A>]
    ? A[0]
    : IsInner<N> extends true
      ? { [K in keyof N]?: PayloadOf<N[K]> } | null
      : N;

/** Plain data, so that recorded actions can be stored as JSON and dispatched again. */
export interface StoreAction {
  type: string;
  args: unknown[];
  /** Milliseconds since the epoch. */
  at: number;
}

/** Null drops the segment from the names below; the node's own actions then go by its key. */
type OwnSegment<K extends string, N> = [N] extends [Aliased<infer A, infer _>]
  ? Capitalize<A extends string ? A : K>
  : Capitalize<K>;
type PathSegment<K extends string, N> = [N] extends [Aliased<null, infer _>] ? '' : OwnSegment<K, N>;
type Unaliased<N> = [N] extends [Aliased<infer _, infer M>] ? M : N;

/** Every node below N as [path name, node]. */
type NodesOf<N, Path extends string = ''> = {
  [K in keyof N & string]:
    | [`${Path}${OwnSegment<K, N[K]>}`, Unaliased<N[K]>]
    | NodesBelow<Unaliased<N[K]>, `${Path}${PathSegment<K, N[K]>}`>;
}[keyof N & string];

type NodesBelow<N, Path extends string> = [N] extends [ReducerLeaf<infer _, infer _>]
  ? never
  : IsInner<N> extends true
    ? NodesOf<N, Path>
    : never;

type UpdateArgs<N> = [N] extends [ReducerLeaf<infer _, infer A>] ? A : [value?: PayloadOf<N>];
type SetArgs<N> = [N] extends [ReducerLeaf<infer _, infer A>] ? A : [value?: StateOf<N>];

/** The generated action creators: three for each node, named by operation and path. */
export type ActionsOf<N> = ActionsFor<NodesOf<N>>;

type ActionsFor<Nodes> = {
  [E in Nodes as `update${PathOf<E>}`]: (...args: UpdateArgs<NodeOf<E>>) => StoreAction;
} & {
  [E in Nodes as `set${PathOf<E>}`]: (...args: SetArgs<NodeOf<E>>) => StoreAction;
} & {
  [E in Nodes as `reset${PathOf<E>}`]: () => StoreAction;
};
type PathOf<E> = E extends [infer Path extends string, unknown] ? Path : never;
type NodeOf<E> = E extends [string, infer N] ? N : never;
