import { expect, test } from 'vitest';
import { standIn } from '@/utils/for-tests';
import type { StoreAction } from '.';
import { buildStore } from './build-store';
import { _actionNameAlias, createReducer } from './template';

const total = createReducer(function (this: number, amount?: number | null) {
  return this + (amount ?? 0);
}, 10);

const shop = () =>
  buildStore({
    ui: _actionNameAlias('UI', { open: false as boolean, drawer: { kind: null as string | null, width: 4 } }),
    data: _actionNameAlias(null, {
      total,
      open_orders: _actionNameAlias('openOrders', [] as number[]),
      deep: { note: '' as string, extra: {} as Record<string, unknown> },
    }),
  });

test('names three actions for every node by operation and path', () => {
  const names = Object.keys(shop().actions);
  expect(names).toHaveLength(new Set(names).size);
  expect(names.filter((name) => name.startsWith('reset'))).toEqual([
    'resetUI',
    'resetUIOpen',
    'resetUIDrawer',
    'resetUIDrawerKind',
    'resetUIDrawerWidth',
    'resetData',
    'resetTotal',
    'resetOpenOrders',
    'resetDeep',
    'resetDeepNote',
    'resetDeepExtra',
  ]);
});

test('reset, set and update change a value, a reduced leaf and an inner node', () => {
  const store = shop();
  const { actions } = store;
  const data = () => store.getState().data;

  store.dispatch(actions.updateTotal(5));
  store.dispatch(actions.updateTotal(5));
  expect(data().total).toBe(20);
  store.dispatch(actions.setTotal(1));
  expect(data().total).toBe(11);

  store.dispatch(actions.updateDeep({ note: 'one' }));
  store.dispatch(actions.updateDeep({ extra: { a: 1 } }));
  expect(data().deep).toEqual({ note: 'one', extra: { a: 1 } });
  store.dispatch(actions.setDeep(standIn({ note: 'two' })));
  expect(data().deep).toEqual({ note: 'two', extra: {} });

  store.dispatch(actions.resetData());
  expect(data()).toEqual(shop().getState().data);
});

test('multiDispatch resets, then sets, then updates, in the order of the template', () => {
  const store = shop();
  const seen: unknown[] = [];
  const dispatch = store.dispatch;
  store.dispatch = ((action: { type: string; args: unknown[] }) => {
    seen.push([action.type, ...action.args]);
    return dispatch(standIn<StoreAction>(action));
  }) as typeof dispatch;

  const reached = store.multiDispatch({
    update: { data: { deep: { note: 'x', unknown: 1 }, total: undefined, open_orders: null }, other: [1] },
    set: { ui: 'not a record' },
    reset: { ui: { drawer: null } },
  });
  expect(reached).toBe(true);
  expect(seen).toEqual([
    ['resetUIDrawerKind', null],
    ['resetUIDrawerWidth', null],
    ['updateOpenOrders', null],
    ['updateDeepNote', 'x'],
  ]);
  expect(store.multiDispatch({ update: { data: { unknown: 1 } } })).toBe(false);
  expect(store.multiDispatch([])).toBe(false);
});
