// Runs every benchmark in bench/ and prints each figure as a ratio of the same run.
import { readdirSync } from 'node:fs';
import { needNode, tool } from './say.mjs';

needNode();
const { register } = await tool('tsx/esm/api');
register();
const wanted = process.argv.slice(2);
for (const file of readdirSync(new URL('../bench', import.meta.url))
  .filter((name) => name.endsWith('.bench.ts'))
  .sort()) {
  const name = file.replace('.bench.ts', '');
  if (wanted.length > 0 && !wanted.includes(name)) continue;
  const { run } = await import(`../bench/${file}`);
  for (const { figure, ratio, limit } of await run()) {
    const verdict =
      limit === undefined ? '' : ratio <= limit ? `  (at most ${limit})` : `  SLOWER THAN ${limit}`;
    console.log(`${name}: ${figure}: ${ratio.toFixed(2)}${verdict}`);
  }
}
process.exit(0);
