// @vitest-environment jsdom
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { pass, showInApplication } from '../for-tests';
import { List, type ListProps } from './list';

const people = (count: number) => Array.from({ length: count }, (_, id) => ({ id }));
const renderItem: ListProps['renderItem'] = ({ item }) => <p>{(item as { id: number }).id}</p>;

let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

/** The texts of everything that the list has drawn, from the top to the bottom. */
const read = () =>
  [...shown.page.querySelectorAll('p, hr')].map(({ textContent }) => textContent || '-').join(' ');

const parts = {
  renderItem,
  renderHeader: () => <p>head</p>,
  renderFooter: () => <p>foot</p>,
  renderEmpty: () => <p>none</p>,
  renderSeparator: () => <hr />,
  renderSectionHeader: ({ section }) => <p>{section.title}</p>,
} satisfies ListProps;
const sections = [
  { title: 'A', data: people(2) },
  { title: 'B', data: people(2) },
];

it.each<[Partial<ListProps>, string]>([
  [{ data: people(3) }, 'head 0 - 1 - 2 foot'],
  [{ data: [] }, 'head none foot'],
  [{ data: sections, grouped: true }, 'head A 0 - 1 B 0 - 1 foot'],
])('%o reads from top to bottom, in both views', async (props, text) => {
  for (const view of ['phone', 'desktop'] as const) {
    shown = await showInApplication(<List {...parts} {...props} />, { view });
    expect(read()).toBe(text);
    if (view === 'phone') await shown.close();
  }
});

it('draws a few of many at first, and keeps the rows that others are put before', async () => {
  const unmounted = vi.fn();
  const row: ListProps['renderItem'] = ({ item }) => (
    <p ref={() => unmounted}>{(item as { id: number }).id}</p>
  );
  const first = people(30);
  shown = await showInApplication(<List data={first} renderItem={row} />);
  expect(read().split(' ')).toHaveLength(14);
  unmounted.mockClear();
  const kept = shown.page.querySelector('p');
  await shown.show(<List data={[{ id: 99 }, ...first]} renderItem={row} />);
  expect([...shown.page.querySelectorAll('p')].indexOf(kept!)).toBe(1);
});

/** Makes the boxes of a list that is `high` pixels high in a view of 100. */
function layOut(high: number) {
  const box = shown.page.querySelector<HTMLElement>('[data-testid=list]')!;
  const sizes = { scrollHeight: high, clientHeight: 100 };
  for (const [name, value] of Object.entries(sizes))
    Object.defineProperty(box, name, { value, configurable: true });
  return async (scrollTop: number) => {
    box.scrollTop = scrollTop;
    await act(async () => box.dispatchEvent(new Event('scroll')));
  };
}

it('reports the end once for each time that it is scrolled to', async () => {
  const onEndReached = vi.fn();
  let list!: List;
  const capture = (component: List | null) => {
    if (component) list = component;
  };
  shown = await showInApplication(
    <List data={people(3)} renderItem={renderItem} onEndReached={onEndReached} testID="list" ref={capture} />,
    { view: 'desktop' },
  );
  await layOut(100)(0);
  expect(onEndReached).not.toHaveBeenCalled();
  const scroll = layOut(500);
  for (const position of [340, 360, 380, 300, 400]) await scroll(position);
  expect(onEndReached.mock.calls.map(([{ distanceFromEnd }]) => distanceFromEnd)).toEqual([40, 0]);
  expect(list.isAtBottom()).toBe(true);
  await scroll(360);
  expect(list.isAtBottom()).toBe(false);
  list.scrollToBottom();
  expect(list.isAtBottom()).toBe(true);
});

it('asks for no more on the phone until somebody moves it', async () => {
  const onEndReached = vi.fn();
  const bounds = vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect');
  bounds.mockReturnValue({ top: 0, bottom: 100 } as DOMRect);
  Object.defineProperty(document.documentElement, 'clientHeight', { value: 600 });
  window.dispatchEvent(new Event('resize'));
  shown = await showInApplication(
    <List data={people(3)} renderItem={renderItem} onEndReached={onEndReached} testID="list" />,
  );
  await pass(150);
  expect(onEndReached).not.toHaveBeenCalled();
  shown.page.querySelector('[data-testid=list]')!.dispatchEvent(new Event('wheel'));
  await pass(150);
  expect(onEndReached).toHaveBeenCalledTimes(1);
  bounds.mockRestore();
});
