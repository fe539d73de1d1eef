/*
 * Draws lists in a test application and checks what reaches the page, on both views where they may
 * differ: the phone's windowed one and the desktop's plain one. The tests share one variable for
 * the open application, which each of them fills and the hook after it closes. Later data goes in
 * through `shown.show`, so that the list is updated in place and can be compared with what it
 * showed before.
 */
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
    // The next turn overwrites `shown`, and the hook closes only the last application, here the
    // desktop's.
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
  // With no header, footer or separators each word is a row: 14 of the 30, the list's default
  // first count.
  expect(read().split(' ')).toHaveLength(14);
  unmounted.mockClear();
  const kept = shown.page.querySelector('p');
  await shown.show(<List data={[{ id: 99 }, ...first]} renderItem={row} />);
  // Rows are keyed by `id`, so the element of row 0 moves to place 1 instead of being reused for
  // 99.
  expect([...shown.page.querySelectorAll('p')].indexOf(kept!)).toBe(1);
});

it.each(['phone', 'desktop'] as const)(
  'on a %s it takes no press for a moment where a row has taken the place of another',
  async (view) => {
    const shownRows = {};
    const show = (data: object[]) => <List shownRows={shownRows} data={data} renderItem={renderItem} />;
    const isSettling = () => shown.page.querySelector('[data-settling]') !== null;
    shown = await showInApplication(show(people(3)), { view });
    await shown.show(show(people(4)));
    // A row added at the end replaces none: places 0 to 2 keep their keys, and place 3 had no row
    // before.
    expect(isSettling()).toBe(false);
    await shown.show(show(people(4).slice(1)));
    expect(isSettling()).toBe(true);
    await vi.waitFor(() => expect(isSettling()).toBe(false));
    // A search puts a spinner in its place meanwhile.
    await shown.show(null);
    // Rows 2, 3 are compared with 1, 2, 3, which `shownRows` kept while the list was gone.
    await shown.show(show(people(4).slice(2)));
    expect(isSettling()).toBe(true);
  },
);

it('knows on a desktop whether it stands at its end', async () => {
  let list!: List;
  const capture = (component: List | null) => {
    if (component) list = component;
  };
  shown = await showInApplication(
    <List data={people(3)} renderItem={renderItem} testID="list" ref={capture} />,
    { view: 'desktop' },
  );
  const box = shown.page.querySelector<HTMLElement>('[data-testid=list]')!;
  // Both are getters without a setter on an element, so plain assignment wouldn't do.
  for (const [name, value] of Object.entries({ scrollHeight: 500, clientHeight: 100 }))
    Object.defineProperty(box, name, { value });
  list.scrollToBottom();
  expect(list.isAtBottom()).toBe(true);
  // 500 - 100 - 360 leaves 40 pixels, beyond the tolerance of 30 that holds without `itemHeight`.
  box.scrollTop = 360;
  expect(list.isAtBottom()).toBe(false);
});

it.each(['phone', 'desktop'] as const)('tells on a %s of its end again after each change', async (view) => {
  const onEndReached = vi.fn();
  const [few, more] = [people(3), people(4)];
  shown = await showInApplication(undefined, { view });
  // The second `few` is the same array, so the entries stay the same and only two of three renders
  // tell.
  for (const data of [few, few, more]) {
    await shown.show(<List data={data} renderItem={renderItem} onEndReached={onEndReached} />);
    await pass();
  }
  expect(onEndReached).toHaveBeenCalledTimes(2);
});
