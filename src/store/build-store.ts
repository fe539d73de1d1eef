import { legacy_createStore as createContainer, type Store as ReduxStore, type StoreEnhancer } from 'redux';
import { capitalize, isPlainObject } from '@/utils';
import { withActionTime } from './action-time';
import { type ActionsOf, Aliased, ReducerLeaf, type StateOf, type StoreAction } from './template';

type Op = 'reset' | 'set' | 'update';
const OPS: readonly Op[] = ['reset', 'set', 'update'];

interface TemplateNode {
  /** The keys from the root. */
  path: readonly string[];
  /** What follows the operation in the names of the node's actions. */
  name: string;
  initial: unknown;
  children?: Record<string, TemplateNode>;
  reducer?: ReducerLeaf<unknown, unknown[]>;
}

type Members = Record<string, unknown>;
type Creators = Record<string, (...args: unknown[]) => StoreAction>;

export interface Container<T> extends ReduxStore<StateOf<T>, StoreAction> {
  template: T;
  actions: ActionsOf<T>;
  /** The keys that lead to the node which an action changes. */
  pathOf(action: StoreAction): readonly string[] | undefined;
  /** Dispatches each action of a list, or the action of every leaf that the payload reaches. */
  multiDispatch(payload: MultiDispatchPayload): boolean;
}

export type MultiDispatchPayload = readonly StoreAction[] | { readonly [op in Op]?: unknown };

/** A state container with three generated actions for every node of the template. */
export function buildStore<T extends object>(template: T, enhancer?: StoreEnhancer): Container<T> {
  const root = readNode(template, [], '', '');
  const nodes = new Map<string, { op: Op; node: TemplateNode }>();
  const actions: Creators = {};
  for (const node of nodesBelow(root)) {
    for (const op of OPS) {
      const type = op + node.name;
      nodes.set(type, { op, node });
      actions[type] = (...args) => ({ type, args, at: Date.now() });
    }
  }

  const reduce = (state: unknown = root.initial, action: StoreAction) => {
    const target = nodes.get(action.type);
    if (!target) return state;
    const { op, node } = target;
    return withActionTime(action.at, () =>
      changeAt(state, node.path, (value) => change(node, op, value, action.args ?? [])),
    );
  };
  const container = createContainer(reduce, enhancer) as ReduxStore<StateOf<T>, StoreAction>;

  return Object.assign(container, {
    template,
    actions: actions as ActionsOf<T>,
    pathOf: (action: StoreAction) => nodes.get(action.type)?.node.path,
    multiDispatch(payload: MultiDispatchPayload) {
      const list = Array.isArray(payload)
        ? (payload as StoreAction[])
        : OPS.flatMap((op) =>
            Object.hasOwn(payload, op) ? actionsFor(root, op, (payload as Members)[op], actions) : [],
          );
      for (const action of list) container.dispatch(action);
      return list.length > 0;
    },
  });
}

function readNode(value: unknown, path: string[], name: string, below: string): TemplateNode {
  if (value instanceof ReducerLeaf) return { path, name, initial: value.initial, reducer: value };
  if (!isPlainObject(value) || Object.keys(value).length === 0) return { path, name, initial: value };
  const children: Record<string, TemplateNode> = {};
  const initial: Members = {};
  for (const [key, member] of Object.entries(value)) {
    const { alias, node } = member instanceof Aliased ? member : { alias: key, node: member };
    const own = below + capitalize(alias ?? key);
    children[key] = readNode(node, [...path, key], own, alias === null ? below : own);
    initial[key] = children[key].initial;
  }
  return { path, name, initial, children };
}

function nodesBelow(node: TemplateNode): TemplateNode[] {
  return Object.values(node.children ?? {}).flatMap((child) => [child, ...nodesBelow(child)]);
}

/** The state with the value at a path changed; the same state when the value stays the same. */
function changeAt(
  state: unknown,
  [key, ...rest]: readonly string[],
  alter: (value: unknown) => unknown,
): unknown {
  if (key === undefined) return alter(state);
  const before = (state as Members)[key];
  const after = changeAt(before, rest, alter);
  return after === before ? state : { ...(state as Members), [key]: after };
}

function change(node: TemplateNode, op: Op, value: unknown, args: readonly unknown[]): unknown {
  if (op === 'reset') return node.initial;
  if (node.reducer) {
    const next = node.reducer.reduce.apply(op === 'set' ? node.initial : value, [...args]);
    node.reducer.after?.call(value, next);
    return next;
  }
  // JSON has no "undefined": a replayed action must leave the same value.
  if (!node.children) return args[0] ?? null;
  const given = isPlainObject(args[0]) ? args[0] : {};
  const result: Members = {};
  for (const [key, child] of Object.entries(node.children)) {
    const present = (value as Members)[key];
    if (op === 'set') result[key] = Object.hasOwn(given, key) ? given[key] : child.initial;
    else result[key] = Object.hasOwn(given, key) ? change(child, op, present, [given[key]]) : present;
  }
  return result;
}

/**
 * One action for every leaf that a value reaches, in the template's order. Null reaches every leaf below; to set a
 * node to null is to reset it.
 */
function actionsFor(node: TemplateNode, op: Op, value: unknown, actions: Creators): StoreAction[] {
  if (value === undefined) return [];
  if (!node.children) return [actions[op + node.name]!(value)];
  return Object.entries(node.children).flatMap(([key, child]) => {
    if (!value) return actionsFor(child, op === 'set' ? 'reset' : op, null, actions);
    return Object.hasOwn(value, key) ? actionsFor(child, op, (value as Members)[key], actions) : [];
  });
}
