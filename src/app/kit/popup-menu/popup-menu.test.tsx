/*
 * Checks the menu in two layers: first the helpers that arrange and search items, on plain arrays,
 * and then a mounted menu that is driven by presses and keys. The mounted tests share `shown` and
 * `onClose`: `start` clears the mock and mounts a menu, and `afterEach` closes the one mounted
 * last. `onClose` is a mock that takes nothing away, so a menu stays mounted after it has closed
 * and can be asked again.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { Modal } from '../dialogs/modal/modal';
import { findByText, pass, press, pressKey, showInApplication } from '../for-tests';
import { arrangeItems, findMatchingIndex, findNextIndex, getDefaultTestID } from './menu-items';
import { PopupMenu, type PopupMenuProps } from './popup-menu';

it('shows the items that want to be seen, in their order', () => {
  const items = [
    { caption: 'c', order: 3 },
    null,
    { caption: 'a', order: 1 },
    { caption: 'hidden', shouldShow: () => false },
    { caption: 'b', order: 2 },
  ];
  // `PopupMenu` passes itself as the second argument; these entries do without it.
  expect(arrangeItems(items, null).map(({ caption }) => caption)).toEqual(['a', 'b', 'c']);
});

const items = [{}, { disabled: true }, {}, { disabled: true }];
// The columns are start, step, passive and result. From 0 a step down skips the disabled 1 and
// lands on 2; from 2 only a disabled item follows, so the focus stays. Going up from 0 stays too,
// unless the menu is passive, where -1 means that no item has the focus. A start beyond the list
// gives its last index, 3, although that item is disabled.
it.each([
  [-1, 1, false, 0],
  [0, 1, false, 2],
  [2, 1, false, 2],
  [2, -1, false, 0],
  [0, -1, false, 0],
  [0, -1, true, -1],
  [9, 1, false, 3],
] as const)('the arrow keys lead from %j by %j (passive: %j) to %j', (from, by, passive, to) => {
  expect(findNextIndex(items, from, by, passive)).toBe(to);
});

it('a letter leads to the next item that begins with it', () => {
  const fruit = ['Apple', 'Banana', 'Avocado'].map((caption) => ({ caption }));
  // The search begins after the current item and wraps: from 0 it finds Avocado at 2, and from 2
  // it comes round to Apple at 0.
  expect([-1, 0, 2].map((current) => findMatchingIndex(fruit, 'a', current))).toEqual([0, 2, 0]);
  expect(findMatchingIndex(fruit, 'x', 1)).toBe(-1);
});

// A single letter moves on, but a longer word may stay where it is: 'ma' keeps Macao, and 'mal'
// then needs Malta. 'me' finds México despite the accent. 'mm' counts as the same letter pressed
// again, so it goes on from Macao to the next m.
it.each([
  ['ma', 0, 0],
  ['mal', 0, 1],
  ['me', 0, 2],
  ['mm', 0, 1],
  ['ma', 2, 0],
] as const)('"%s" leads from the country at %j to that at %j', (typed, from, to) => {
  const countries = ['Macao', 'Malta', 'México'].map((caption) => ({ caption }));
  expect(findMatchingIndex(countries, typed, from)).toBe(to);
});

// A caption that is empty or missing gives no name at all, rather than a bare suffix.
it('names its items for tests', () => {
  expect(['view my profile', '', undefined].map(getDefaultTestID)).toEqual([
    'viewMyProfileOption',
    undefined,
    undefined,
  ]);
});

describe('a menu', () => {
  let shown: Awaited<ReturnType<typeof showInApplication>>;
  const onClose = vi.fn();
  const start = async (props: PopupMenuProps, view: 'phone' | 'desktop' = 'desktop') => {
    onClose.mockClear();
    shown = await showInApplication(<PopupMenu renderInline onClose={onClose} {...props} />, { view });
    await pass();
  };
  afterEach(() => shown.close());

  it('stays open when an item refuses, and closes with the one that is chosen', async () => {
    const onItemClick = vi.fn();
    // Only the value false refuses; an `onPress` that returns nothing lets the menu close.
    const stay = { caption: 'Stay', onPress: () => false };
    const go = { caption: 'Go' };
    await start({ items: [stay, go, { caption: 'Off', disabled: true }], onItemClick }, 'phone');
    await press('Stay');
    await press('Off');
    expect(onClose).not.toHaveBeenCalled();
    await press('Go');
    // `toBe` compares identity, so the item has to come through the arranging uncopied.
    expect(onItemClick.mock.calls[0]![1]).toBe(go);
    expect(onClose.mock.calls[0]![1]).toBe(go);
  });

  it('chooses by key: the marked item, or the one that the arrows lead to', async () => {
    const choices = [{ caption: 'Daily' }, { caption: 'Weekly', selected: true }, { caption: 'Monthly' }];
    await start({ items: choices });
    // No key has led anywhere yet, so Enter takes the item marked as selected. That choice also
    // sets the focus there, and the arrow then goes on to Monthly.
    await pressKey('Enter');
    await pressKey('ArrowDown');
    await pressKey('Tab', { shiftKey: true });
    await pass();
    expect(onClose.mock.calls.map(([, item, options]) => [item.caption, options])).toEqual([
      ['Weekly', { tab: false, reverseTabOrder: false }],
      ['Monthly', { tab: true, reverseTabOrder: true }],
    ]);
  });

  it('is passed by with Tab without an answer', async () => {
    // `selectedIndex` puts the focus on Daily without marking the item itself as selected, so the
    // first Tab still answers with no item.
    await start({ items: [{ caption: 'Daily' }, { caption: 'Weekly' }], selectedIndex: 0 });
    await pressKey('Tab');
    await pressKey('ArrowDown');
    await pressKey('Tab');
    // The menu ignores keys while a choice is being answered, so the letter has to wait until
    // Weekly is through.
    await pass();
    await pressKey('KeyD');
    await pressKey('Tab');
    await pass();
    expect(onClose.mock.calls.map(([, item]) => item?.caption)).toEqual([undefined, 'Weekly', 'Daily']);
  });

  it('is led by a word of several parts, which no blank begins', async () => {
    const items = ['Nebraska', 'New Jersey', 'New York', 'Yap'].map((caption) => ({ caption }));
    await start({ items });
    // The first blank and both shifts add nothing to the word. Then 'n' leads to Nebraska, 'new'
    // to New Jersey and 'new y' to New York; were the word broken at the blank, 'y' alone would
    // lead to Yap.
    for (const key of ['Space', 'ShiftLeft', 'KeyN', 'KeyE', 'KeyW', 'Space', 'ShiftLeft', 'KeyY', 'Tab'])
      await pressKey(key);
    await pass();
    expect(onClose.mock.calls.map(([, item]) => item?.caption)).toEqual(['New York']);
  });

  it('leaves keys to what the chosen item asks', async () => {
    // Holding back the answer keeps the choice under way while Enter is pressed. The single call
    // at the end shows that this key was dropped and not saved for later.
    let answer!: () => void;
    const onPress = () => new Promise<void>((resolve) => (answer = resolve));
    await start({ items: [{ caption: 'Delete', onPress }] });
    await press('Delete');
    await pressKey('Enter');
    expect(onClose).not.toHaveBeenCalled();
    answer();
    await pass();
    expect(onClose).toHaveBeenCalledTimes(1);
  });

  it('leaves keys alone while it is passive, and on a phone', async () => {
    await start({ items: [{ caption: 'Daily' }], passive: true });
    await pressKey('Enter');
    // `start` overwrites `shown`, so the first menu has to be closed here; `afterEach` reaches
    // only the second.
    await shown.close();
    await start({ items: [{ caption: 'Daily', selected: true }] }, 'phone');
    await pressKey('Enter');
    expect(onClose).not.toHaveBeenCalled();
  });

  it('closes by the escape key, and not the modal around it', async () => {
    const onModalClose = vi.fn();
    shown = await showInApplication(
      <Modal onClose={onModalClose}>
        <PopupMenu renderInline onClose={onClose} items={[{ caption: 'Daily', onPress: onClose }]} />
      </Modal>,
      { view: 'desktop' },
    );
    await pass();
    // This test mounts without `start`, so it clears the shared mock itself.
    onClose.mockClear();
    await pressKey('Escape');
    expect([onClose.mock.calls.length, onModalClose.mock.calls.length]).toEqual([1, 0]);
  });

  it('shows that it loads, and then that there is nothing', async () => {
    let answer!: (value: object) => void;
    // The promise stays open until `answer` is called, which leaves time to see the loading state.
    const onDataSourceLoadItems = () => new Promise((resolve) => (answer = resolve));
    await start({
      onDataSourceLoadItems,
      renderDataSourceLoading: () => <i>Loading</i>,
      renderEmptyMessage: () => <i>Nothing found</i>,
    });
    expect(findByText('Loading')).toBeTruthy();
    answer({ items: [] });
    await pass(100);
    expect(findByText('Nothing found')).toBeTruthy();
  });
});
