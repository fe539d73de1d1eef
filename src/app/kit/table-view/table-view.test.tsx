/*
 * Renders tables with given spans and compares each cell's computed width, right space and bottom
 * space.
 */
import { expect, it } from 'vitest';
import { View } from '@/framework';
import { showInApplication } from '../for-tests';
import { TableView, type TableViewProps } from './table-view';

/**
 * Ignores its props: the table reads `colSpan` from the element.
 */
const Field = (_: { colSpan?: number }) => <View testID="field" />;

/** Share of the row, space on the right and below, of each cell. */
async function measure(props: TableViewProps, spans: number[], view: 'phone' | 'desktop' = 'desktop') {
  const { page, close } = await showInApplication(
    <TableView fieldSpacing={8} {...props}>
      {spans.map((span, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a field is known by its place
        <Field key={index} colSpan={span} />
      ))}
    </TableView>,
    { view },
  );
  // Climbs from the first field to its cell and on to the row, so that blank cells, which hold no
  // field, are measured as well.
  const cells = [...page.querySelector('[data-testid=field]')!.parentElement!.parentElement!.children];
  const values = cells.map((cell) => {
    const style = getComputedStyle(cell);
    return [style.flexBasis, style.paddingRight, style.paddingBottom].map((value) =>
      Number.parseFloat(value),
    );
  });
  await close();
  return values;
}

// The spans fill the rows as 2, 1 + 1 and 1 + blank, hence five cells for four fields.
it('leaves no space at the right end and below the last row, and fills that row', async () => {
  expect(await measure({ columns: 2 }, [2, 1, 1, 1])).toEqual([
    [100, 0, 8],
    [50, 8, 8],
    [50, 0, 8],
    [50, 8, 0],
    [50, 0, 0],
  ]);
});

it('has one column on a phone, unless told otherwise', async () => {
  const spans = [1, 1];
  // Alone in its row, the first field has a row below it and so space at the bottom; with two
  // columns it has a neighbour instead.
  const [first] = await measure({ columns: 2 }, spans, 'phone');
  const [kept] = await measure({ columns: 2, forceMobileColumns: true }, spans, 'phone');
  expect([first, kept]).toEqual([
    [100, 0, 8],
    [50, 8, 0],
  ]);
});
