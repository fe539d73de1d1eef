/*
 * Presses generic and expandable rows in a running application. The first table checks what a
 * press reports and in what order, the second how two presses and the callbacks move the open
 * state, and the last test the arrow. `shown` holds the application of the current test and is
 * closed after it.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { press, showInApplication } from '../for-tests';
import { GenericRow, type GenericRowProps } from '../generic-row/generic-row';
import { ExpandableRow, type ExpandableRowProps } from './expandable-row';

let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

const event = vi.fn();
// The analytics event comes before `onPress`. The row sits inside another pressable row, which
// must not hear of a press that the inner one has handled; for a disabled or unselectable row
// nothing is claimed about the outer one.
it.each<[GenericRowProps, string[]]>([
  [{ eventID: 'openVisit' }, ['openVisit', 'pressed']],
  [{}, ['pressed']],
  [{ eventID: 'openVisit', disabled: true }, []],
  [{ eventID: 'openVisit', rowSelectable: false }, []],
])('a press of a row with %o is told in this order', async (props, expected) => {
  const told: string[] = [];
  const around = vi.fn();
  event.mockImplementation(({ actionTarget }) => told.push(actionTarget));
  shown = await showInApplication(
    <GenericRow onPress={around}>
      <GenericRow index={4} onPress={() => told.push('pressed')} {...props} />
    </GenericRow>,
  );
  // Put in place after rendering but before the press, which is when the row reports its event.
  Object.assign(shown.app, { getAPI: () => ({ analyticsAPI: { event } }) });
  await press(shown.page.querySelector('[data-testid=rowClick4]')!);
  expect(told).toEqual(expected);
  if (expected.length > 0) expect(around).not.toHaveBeenCalled();
});

// The states after the first and second press. A disabled row still opens. In the last case the
// handler returns true for a closed row, which opens, and false for an open one, which therefore
// stays open.
it.each<[ExpandableRowProps, boolean[]]>([
  [{}, [true, false]],
  [{ expanded: true }, [false, true]],
  [{ expandable: false }, [false, false]],
  [{ disabled: true }, [true, false]],
  [{ onPress: () => false }, [false, false]],
  [{ onExpandChange: ({ expanded }) => !expanded }, [true, true]],
])('two presses of %o leave it open: %o', async (props, expected) => {
  let row!: ExpandableRow;
  shown = await showInApplication(
    <ExpandableRow
      {...props}
      ref={(component) => {
        if (component) row = component;
      }}
    />,
  );
  const states: boolean[] = [];
  for (const _ of expected) {
    await press(shown.page.querySelector('[data-testid=rowClick]')!);
    states.push(row.isComponentFlag('expanded'));
  }
  expect(states).toEqual(expected);
  // Holds for each row of the table, also with `expandable` false, as `expand` skips the checks of
  // a press.
  await act(async () => row.expand(true));
  expect(row.isComponentFlag('expanded')).toBe(true);
});

// The arrow has no press handler of its own: the press rises to the row, which opens.
it('the arrow tells whether the row is open, and opens it', async () => {
  shown = await showInApplication(<ExpandableRow />);
  await press(shown.page.querySelector('button[aria-expanded=false]')!);
  expect(shown.page.querySelector('button')!.getAttribute('aria-expanded')).toBe('true');
});
