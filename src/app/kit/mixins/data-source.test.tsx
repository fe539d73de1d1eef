/*
 * Runs a small list built on DataSource against a service played by `load`, and checks which rows
 * show and which questions were asked. `waiting` is what the service knows, `list.store` is what
 * the component knows, and the tests let the two drift apart. `serve` reads `waiting` at the
 * moment of the call, so the order of changing it and asking matters. `say` needs a `show` before
 * it, because that is what sets `list`.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { componentFactory } from '@/framework';
import { createResolvable } from '@/utils';
import { findByText, pass, press, showInApplication } from '../for-tests';
import { DataSource } from './data-source';
import type { DataSourceProps, LoadAnswer, LoadRequest, RowRenderArguments } from './data-source-types';

interface Visit {
  id: number;
  state?: string;
}
const visits = (ids: readonly number[]): Visit[] => ids.map((id) => ({ id }));
const upTo = (last: number) => Array.from({ length: last }, (_, index) => index + 1);

type Load = (request: LoadRequest) => LoadAnswer | Promise<LoadAnswer>;

interface VisitListProps extends DataSourceProps {
  load: Load;
  /** The service answers whole pages only. */
  hasNoIDs?: boolean;
}

const VisitList = componentFactory(
  'VisitList',
  ({ Parent }) =>
    class VisitList extends Parent<VisitListProps, { visits: Visit[] }> {
      override dataSourceIsResponsive() {
        return true;
      }
      /**
       * Lets a test forbid questions for IDs only, so that the list has to manage with whole
       * pages.
       */
      override dataSourceHasFilterIDs() {
        return !this.props.hasNoIDs && super.dataSourceHasFilterIDs();
      }
      /**
       * The whole store, including visits that have left the list: the mixin has to pick and order
       * the rows.
       */
      override getDataSourceItems() {
        return this.getState('visits', []);
      }
      /**
       * A changed `state` has to count too, since the tests announce a departure that way.
       */
      override dataSourceShouldInvalidateItemCache(after: Visit, before: Visit) {
        return super.dataSourceShouldInvalidateItemCache(after, before) || after.state !== before.state;
      }
      /**
       * An answer to `onlyIDs` isn't stored: its bare IDs would pass for records that had been
       * read.
       */
      override async onDataSourceLoadItems(request: LoadRequest) {
        const answer = await this.props.load(request);
        if (!request.onlyIDs) this.store(answer.items as Visit[]);
        return answer;
      }
      /** As the store does with what is read, and with what live events tell. */
      store(changed: readonly Visit[]) {
        // A Map keeps the first place of a key and its last value: [1, 2] with a changed 2 and a
        // new 3 becomes 1, changed 2, 3. Store order is thus not the service's order.
        const all = new Map([...this.getState('visits', []), ...changed].map((visit) => [visit.id, visit]));
        this.setState({ visits: [...all.values()] });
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
/** Whom the service has for the list, in its order. */
let waiting: number[];
/**
 * Past the end the slice just gets shorter: of 46, offset 40 gives 6, while both totals stay 46.
 */
const serve: Load = ({ offset, limit }) => ({
  items: visits(waiting.slice(offset, offset + limit)),
  total: waiting.length,
  totalInSet: waiting.length,
});
const load = vi.fn<Load>();
const texts = () => [...shown.page.querySelectorAll('p')].map(({ textContent }) => Number(textContent));
const asked = () =>
  load.mock.calls.map(([{ onlyIDs, offset, limit }]) => [onlyIDs ? 'ids' : 'page', offset, limit]);
/**
 * Retries for up to five seconds, and compares order as well as membership.
 */
const shows = (ids: readonly number[]) =>
  vi.waitFor(async () => {
    await pass();
    expect(texts()).toEqual(ids);
  }, 5000);
const sees = (text: string) =>
  vi.waitFor(async () => {
    await pass();
    findByText(text);
  }, 5000);
const say = (...changed: Visit[]) => act(async () => list.store(changed));

/** On a desktop, where every row is drawn. Nothing has a size here: each row, and the end, counts as near. */
async function show(props: Partial<VisitListProps> = {}) {
  // React passes null when the list unmounts; the last instance is kept then.
  const capture = (component: VisitList | null) => {
    if (component) list = component;
  };
  await shown.show(<VisitList load={load} ref={capture} {...props} />);
}

// `mockReset` also drops one-time answers that an earlier test queued but didn't use up.
beforeEach(async () => {
  waiting = [];
  load.mockReset().mockImplementation(serve);
  vi.spyOn(console, 'warn').mockReturnValue();
  shown = await showInApplication(undefined, { view: 'desktop' });
});
afterEach(async () => {
  await shown.close();
  vi.restoreAllMocks();
});

// Around the page size of 20: 20 visits take one request, 21 take two, 46 take three at offsets 0,
// 20 and 40. None at all still takes one, hence the `Math.max`.
it.each([0, 19, 20, 21, 46])('loads page by page until all %i show', async (count) => {
  waiting = upTo(count);
  await show();
  await shows(waiting);
  // Leaves time for a surplus request, which the exact comparison below would catch.
  await pass(100);
  expect(asked()).toEqual(
    upTo(Math.max(1, Math.ceil(count / 20))).map((page) => ['page', (page - 1) * 20, 20]),
  );
  if (count === 0) findByText('No items found.');
});

it('follows whoever comes and leaves, in the order of the service, and reads whom it lacks', async () => {
  waiting = upTo(25);
  const onDataSourceItemsUpdated = vi.fn();
  await show({ onDataSourceItemsUpdated });
  await shows(waiting);
  load.mockClear();
  // No event came for 98.
  waiting = [99, 98, ...upTo(25).slice(5)];
  await say({ id: 99 });
  await shows(waiting);
  // The ID question spans both pages read so far, 40 places. It reveals 98, which the store lacks,
  // so the page holding it is read.
  expect(asked()).toEqual([
    ['ids', 0, 40],
    ['page', 0, 20],
  ]);
  expect(onDataSourceItemsUpdated.mock.lastCall![0]).toMatchObject({ itemCount: 22, totalInSet: 22 });

  load.mockClear();
  waiting = waiting.filter((id) => id !== 98);
  await say({ id: 98, state: 'canceled' });
  await shows(waiting);
  // The same event again tells nothing new: one ID question has to do for both.
  await say({ id: 98, state: 'canceled' });
  await pass(50);
  expect(asked()).toEqual([['ids', 0, 40]]);
});

// The first answer is held back until visit 2 has come, so it is out of date on arrival and an ID
// question must follow.
it('asks once more for those who come while an answer is on its way', async () => {
  waiting = [1];
  const answer = createResolvable<LoadAnswer>();
  load.mockReturnValueOnce(answer);
  await show();
  // Taken before `waiting` changes, so it knows only visit 1.
  const early = await serve({ offset: 0, limit: 20 } as LoadRequest);
  waiting = [1, 2];
  await say({ id: 2 });
  answer.resolve(early);
  await shows([1, 2]);
  expect(asked()).toEqual([
    ['page', 0, 20],
    ['ids', 0, 20],
  ]);
});

it('notices by a page that somebody of the pages before it has left', async () => {
  waiting = upTo(30);
  load.mockImplementationOnce((request) => {
    const answer = serve(request);
    // Visit 1 leaves after the first page was answered. Visit 21 moves from place 20 to 19, so the
    // second page, from offset 20, begins with 22 and 21 would be missed.
    waiting = waiting.slice(1);
    return answer;
  });
  await show();
  await shows(waiting);
});

// The ID answer names a visit 4 that no page ever brings. The rows must settle on the page's
// order, and the number of calls must stay bounded.
it('does not ask without end when the service answers its two questions differently', async () => {
  waiting = upTo(3);
  load.mockImplementation((request) => {
    const items = visits(request.onlyIDs ? [1, 2, 3, 4] : [3, 2, 1]);
    return { items, total: 4, totalInSet: request.onlyIDs ? 4 : 3 };
  });
  await show();
  await shows([3, 2, 1]);
  await say({ id: 1, state: 'ready' });
  await pass(300);
  await shows([3, 2, 1]);
  expect(load.mock.calls.length).toBeLessThan(9);
});

it('begins anew after the load that is under way, and drops the answer to the older question', async () => {
  waiting = [1];
  const slow = createResolvable<LoadAnswer>();
  load.mockReturnValueOnce(slow);
  await show();
  await act(async () => {
    // A request for the next page during a load is dropped, not queued.
    expect(await list.dataSourceLoadItems({ loadType: 'load' })).toBeUndefined();
    // Both restarts wait for the slow load. The later replaces the earlier, which resolves to
    // undefined, so one new request serves them.
    const [second, third] = [1, 2].map(() => list.restartDataSource());
    await pass();
    expect(load).toHaveBeenCalledTimes(1);
    slow.resolve({ items: visits([2]) });
    expect(await second).toBeUndefined();
    expect(await third).toMatchObject({ items: visits([1]) });
  });
  await shows([1]);
  expect(load).toHaveBeenCalledTimes(2);
});

it.each([false, true])(
  'misses nobody when some leave between two pages (only whole pages: %s)',
  async (hasNoIDs) => {
    waiting = upTo(45);
    load.mockImplementationOnce((request) => {
      const answer = serve(request);
      // Visits 1 to 3 leave after the first page. Place 20 then holds 24, so 21 to 23 would fall
      // between the pages.
      waiting = waiting.slice(3);
      return answer;
    });
    await show({ hasNoIDs });
    await shows(upTo(45).slice(3));
    expect(asked().some(([what]) => what === 'ids')).toBe(!hasNoIDs);
  },
);

it('says that a load failed, keeps the rows that still answer the question, and tries again', async () => {
  const tryAgain = () => press(shown.page.querySelector('[data-testid=reloadItems]')!);
  load.mockRejectedValueOnce(new Error('The service is away.'));
  await show();
  await sees('The service is away.');
  // Without an answer it isn't known whether a record of the store belongs in this list.
  await say({ id: 7 });
  // Visit 7 is in the store, yet no row may show it.
  expect(texts()).toEqual([]);

  waiting = upTo(25);
  // The first page succeeds and the one after it fails, so 20 rows stay beside the message.
  load.mockImplementationOnce(serve).mockRejectedValueOnce(new Error('Away again.'));
  // Near the end, and again as the end itself comes into sight.
  load.mockRejectedValueOnce(new Error('Away again.'));
  await tryAgain();
  await sees('Away again.');
  await pass(100);
  expect(texts()).toEqual(upTo(20));
  await tryAgain();
  await shows(upTo(25));
  expect(shown.page.textContent).not.toContain('Away');

  load.mockRejectedValueOnce(new Error('Still away.'));
  // A refresh asks the same question again, so its failure leaves the rows valid.
  await act(async () => void (await list.dataSourceLoadItems({ loadType: 'refresh' })));
  expect(texts()).toEqual(upTo(25));
  load.mockRejectedValueOnce(new Error('Still away.'));
  // A restart is a new question: the old rows don't answer it and have to go.
  await act(async () => void (await list.restartDataSource()));
  await shows([]);
  findByText('Still away.');
  load.mockRejectedValueOnce(new Error('Still away.'));
  await act(() =>
    expect(list.dataSourceLoadItems({ loadType: 'refresh', silent: false })).rejects.toThrow('Still away.'),
  );
});

it('asks again by itself soon after the line is back, however often somebody has tried before', async () => {
  // Set before the list is shown, so that its timers are the fake ones; `onTestFinished` puts the
  // real ones back even if an expectation fails.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const wait = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
  load.mockRejectedValue(new Error('The service is away.'));
  await show();
  for (let tries = 0; tries < 4; tries++) {
    await wait(500);
    await act(async () => shown.page.querySelector<HTMLElement>('[data-testid=reloadItems]')!.click());
  }
  await wait(500);
  // The first load and four clicks: within half a second of a click the list hasn't asked by
  // itself.
  expect(load).toHaveBeenCalledTimes(5);
  waiting = [1, 2];
  load.mockImplementation(serve);
  // Nobody clicks here, so the rows can come only from the list's own new attempt.
  await wait(10_000);
  expect(texts()).toEqual(waiting);
});
