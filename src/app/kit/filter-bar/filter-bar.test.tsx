/*
 * Checks when the filter bar reports and what the report holds, using a small subclass with one
 * search field. `start` shows the bar and then fakes the timers, and `wait` moves them on, so the
 * delay of a second passes without real waiting.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { componentFactory } from '@/framework';
import { getInput, type } from '../fields/for-tests';
import { TextField } from '../fields/text-field/text-field';
import { pressKey, showInApplication } from '../for-tests';
import { FilterBar } from './filter-bar';

const SearchBar = componentFactory(
  'SearchBar',
  ({ Parent }) =>
    class SearchBar extends Parent {
      override getFiltersFromState(keys: readonly string[] = [], forReport?: boolean) {
        return super.getFiltersFromState(['search', ...keys], forReport);
      }

      override render() {
        return (
          <TextField
            caption="Search"
            onChange={this.onFieldValueChange}
            onSubmitEditing={this.onSearchSubmit}
          />
        );
      }
    },
  { parent: FilterBar },
);

let shown: Awaited<ReturnType<typeof showInApplication>>;
const wait = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
async function start(props?: object) {
  const onChange = vi.fn();
  shown = await showInApplication(<SearchBar onChange={onChange} {...props} />);
  // Faked once the bar is drawn, so drawing itself runs on real time.
  vi.useFakeTimers();
  return onChange;
}
afterEach(() => {
  vi.useRealTimers();
  return shown.close();
});

it('reports a burst of changes once, and an emptied field as null', async () => {
  const onChange = await start();
  // Each pause of 600 stays below the delay of 1000, and the next change starts it anew. The
  // report comes within the 1200 after the last change, with "ab" as the text before it.
  for (const text of ['a', 'ab', '']) {
    await type(getInput('Search'), text);
    await wait(600);
  }
  await wait(600);
  expect(onChange.mock.calls).toEqual([[{ filters: { search: null }, _filters: { search: 'ab' } }]]);
});

it('reports at once on Enter and not again, also what it does not show', async () => {
  const onChange = await start({ overrideAllFilters: true, keepSearchFilterFocusOnEnter: true });
  await type(getInput('Search'), 'Hart');
  await pressKey('Enter');
  expect(onChange.mock.lastCall?.[0].filters).toEqual({ search: 'Hart' });
  // Longer than the delay: Enter has already made the waiting report, so none may follow.
  await wait(2000);
  expect(onChange).toHaveBeenCalledOnce();
  expect(document.activeElement).toBe(getInput('Search'));
});
