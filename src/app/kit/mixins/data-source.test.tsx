// @vitest-environment jsdom
import { act } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { componentFactory } from '@/framework';
import { createResolvable } from '@/utils';
import { pass, press, showInApplication } from '../for-tests';
import { DataSource } from './data-source';
import type { DataSourceProps, LoadAnswer, LoadRequest, RowRenderArguments } from './data-source-types';

interface Visit {
  id: number;
  state?: string;
}
const visits = (...ids: number[]): Visit[] => ids.map((id) => ({ id }));
const range = (count: number) => Array.from({ length: count }, (_, index) => index + 1);

type Load = (request: LoadRequest) => LoadAnswer | null | Promise<LoadAnswer | null>;

const VisitList = componentFactory(
  'VisitList',
  ({ Parent }) =>
    class VisitList extends Parent<DataSourceProps & { load: Load }, { visits: Visit[] }> {
      override dataSourceIsResponsive() {
        return true;
      }
      override getDataSourceItems() {
        return this.getState('visits', []);
      }
      override dataSourceShouldInvalidateItemCache(after: Visit, before: Visit) {
        return super.dataSourceShouldInvalidateItemCache(after, before) || after.state !== before.state;
      }
      override onDataSourceLoadItems(request: LoadRequest) {
        return this.props.load(request);
      }
      override renderDataSourceRow({ item, key }: RowRenderArguments) {
        return <p key={key}>{(item as Visit).id}</p>;
      }
      override render() {
        return this.renderDataSource();
      }
    },
  { mixins: [DataSource] },
);
type VisitList = InstanceType<typeof VisitList>;

let shown: Awaited<ReturnType<typeof showInApplication>>;
let list: VisitList;
const load = vi.fn<Load>();
const texts = () => [...shown.page.querySelectorAll('p')].map(({ textContent }) => Number(textContent));
const lastRequest = () => load.mock.lastCall![0];

async function show(props: DataSourceProps = {}) {
  const capture = (component: VisitList | null) => {
    if (component) list = component;
  };
  await shown.show(<VisitList load={load} ref={capture} {...props} />);
  await pass(80);
}
const setVisits = async (...ids: number[]) => {
  await act(async () => list.setState({ visits: visits(...ids) }));
  await pass(80);
};

beforeEach(async () => {
  load.mockReset().mockReturnValue({ items: [], total: 0, totalInSet: 0 });
  shown = await showInApplication();
  Object.assign(shown.app, { pushToast: vi.fn() });
});
afterEach(async () => {
  await shown.close();
  vi.restoreAllMocks();
});

it.each([
  { shownItems: 45, total: 100, options: { loadType: 'load' }, page: 3, offset: 40, limit: 20 },
  { shownItems: 40, total: 40, options: { loadType: 'refresh' }, page: 1, offset: 0, limit: 20 },
  { shownItems: 57, total: 57, options: { onlyIDs: true }, page: 1, offset: 0, limit: 77 },
  { shownItems: 40, total: 40, options: { loadType: 'load' }, page: undefined },
  { shownItems: 0, total: 0, options: { loadType: 'load' }, page: undefined },
] as const)('of $total with $shownItems shown, $options asks for page $page', async (example) => {
  const { shownItems, total, options, page, ...rest } = example;
  await show({ dataSourceDefaultItems: [], dataSourceDefaultSetTotal: total });
  list.setStatePassive({ visits: visits(...range(shownItems)) });
  await act(() => list.dataSourceLoadItems(options));
  if (page) expect(lastRequest()).toMatchObject({ page, ...rest });
  else expect(load).not.toHaveBeenCalled();
});

it("shows the records that the service names, in its order, and adds each page's once", async () => {
  load.mockReturnValue({ items: visits(3, 5), total: 9, totalInSet: 4 });
  await show();
  await setVisits(1, 3, 5, 7);
  expect(texts()).toEqual([3, 5]);
  load.mockReturnValue({ items: visits(5, 7, 5) });
  await act(() => list.dataSourceLoadItems({ loadType: 'load' }));
  await pass();
  expect(texts()).toEqual([3, 5, 7]);
  expect([list.getDataSourceItemTotal(), list.getDataSourceSetTotal()]).toEqual([9, 4]);

  load.mockReturnValue({ items: [] });
  await act(() => list.dataSourceLoadItems({ loadType: 'refresh' }));
  await pass(80);
  expect(shown.page.textContent).toBe('No items found.');
});

it('asks once which records belong to it when they change under it', async () => {
  const onDataSourceItemsUpdated = vi.fn();
  load.mockReturnValue({ items: visits(1, 2), total: 2, totalInSet: 2 });
  await show({ onDataSourceItemsUpdated });
  await setVisits(1, 2);
  load.mockClear().mockReturnValue({ items: visits(3, 1, 2), total: 3, totalInSet: 3 });
  await setVisits(1, 2, 3);
  expect(load).toHaveBeenCalledTimes(1);
  expect(lastRequest()).toMatchObject({ onlyIDs: true, loadType: 'load' });
  expect(texts()).toEqual([3, 1, 2]);
  expect(onDataSourceItemsUpdated.mock.lastCall![0]).toMatchObject({ itemCount: 3, totalInSet: 3 });

  // New records with the same content change nothing.
  await setVisits(1, 2, 3);
  expect(load).toHaveBeenCalledTimes(1);
});

it('finds who comes while a load is on its way', async () => {
  const answer = createResolvable<LoadAnswer>();
  load.mockReturnValueOnce(answer);
  await show();
  load.mockReturnValue({ items: visits(1, 2), total: 2, totalInSet: 2 });
  await setVisits(1, 2);
  answer.resolve({ items: visits(1), total: 1, totalInSet: 1 });
  await pass(80);
  expect(texts()).toEqual([1, 2]);
  expect(load).toHaveBeenCalledTimes(2);
});

it('drops a page that is asked for during a load, and begins anew after it', async () => {
  load.mockReturnValue({ items: visits(1), total: 50, totalInSet: 50 });
  await show();
  const slow = createResolvable<LoadAnswer>();
  load.mockClear().mockReturnValueOnce(slow);
  await act(async () => {
    const first = list.dataSourceLoadItems({ loadType: 'load' });
    await pass(5);
    expect(await list.dataSourceLoadItems({ loadType: 'load' })).toBeUndefined();
    const [second, third] = [1, 2].map(() => list.dataSourceLoadItems({ loadType: 'refresh' }));
    await pass(5);
    expect(load).toHaveBeenCalledTimes(1);
    slow.resolve({ items: visits(2) });
    expect(await first).toEqual({ items: visits(2) });
    // Of two that waited, the later one counts.
    expect(await second).toBeUndefined();
    expect(await third).toMatchObject({ items: visits(1) });
  });
});

it('says why nothing shows when a load fails, and keeps what was there', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  load.mockRejectedValueOnce(new Error('The service is away.'));
  await show();
  expect(shown.page.textContent).toContain('The service is away.');
  expect(shown.app).toHaveProperty('pushToast.mock.lastCall.0.message', 'The service is away.');
  // Which of the store's records belong here, nobody knows.
  load.mockRejectedValueOnce(new Error('Still away.'));
  await setVisits(7, 8);
  expect(texts()).toEqual([]);
  expect(shown.page.textContent).toContain('The service is away.');

  load.mockReturnValue({ items: visits(1), total: 1, totalInSet: 1 });
  await press(shown.page.querySelector('[data-testid=reloadItems]')!);
  await setVisits(1);
  load.mockRejectedValue(new Error('Away again.'));
  await act(async () => {
    expect(await list.dataSourceLoadItems({ loadType: 'refresh' })).toBeUndefined();
    await expect(list.dataSourceLoadItems({ loadType: 'refresh', silent: false })).rejects.toThrow('Away');
  });
  expect(texts()).toEqual([1]);
});
