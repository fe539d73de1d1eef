import { expect, it } from 'vitest';
import { layOutGrid } from './form-grid';

// Each cell as its width, with ">" for a space to its right and "v" for one below.
it.each<[number[], number, string]>([
  [[1, 1, 2, 1], 2, '50>v 50v 100v 50> 50'],
  [[1, 1, 1], 1, '100v 100v 100'],
  [[3, 0, 1], 3, '100v 0v 33> 33> 33'],
  [[0.5, 0.5, 1], 2, '25> 25> 50'],
  [[2, 3, 1, 2], 3, '66>v 100v 33> 66'],
  [[], 2, ''],
])('places %j in %i columns', (spans, columns, cells) => {
  const shown = layOutGrid(spans, columns).map(
    ({ width, hasRightSpacing, hasBottomSpacing }) =>
      `${Math.floor(width)}${hasRightSpacing ? '>' : ''}${hasBottomSpacing ? 'v' : ''}`,
  );
  expect(shown.join(' ')).toBe(cells);
});
