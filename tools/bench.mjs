// Runs the benchmarks in bench/ (all, or those named) and prints each figure as a ratio of the same run.
// They are built as the application is, in production mode.
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { needNode, tool } from './say.mjs';

needNode();
process.env.NODE_ENV = 'production';
const { build } = await tool('vite');
const wanted = process.argv.slice(2);
const folder = mkdtempSync(join(import.meta.dirname, '../node_modules/.bench-'));
const files = readdirSync(join(import.meta.dirname, '../bench')).filter((name) =>
  /\.bench\.tsx?$/.test(name),
);
let slow = false;
try {
  for (const file of files.sort()) {
    const name = file.split('.')[0];
    if (wanted.length > 0 && !wanted.includes(name)) continue;
    await build({
      logLevel: 'error',
      ssr: { noExternal: true, external: ['jsdom', 'playwright-core', 'vite'] },
      build: {
        ssr: `bench/${file}`,
        outDir: folder,
        emptyOutDir: false,
        copyPublicDir: false,
        sourcemap: false,
      },
    });
    const { run } = await import(pathToFileURL(join(folder, `${name}.bench.js`)).href);
    for (const { figure, ratio, limit } of await run()) {
      const isSlow = ratio > (limit ?? Number.POSITIVE_INFINITY);
      slow ||= isSlow;
      const verdict =
        limit === undefined ? '' : isSlow ? `  OVER THE LIMIT OF ${limit}` : `  (limit ${limit})`;
      console.log(`${name}: ${figure}: ${ratio.toFixed(2)}${verdict}`);
    }
  }
} finally {
  rmSync(folder, { recursive: true });
}
process.exit(slow ? 1 : 0);
