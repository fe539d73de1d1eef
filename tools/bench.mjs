// Runs the benchmarks in bench/ (all, or those named) and prints each figure as a ratio of the same run.
// They are built as the application is. `x.bench.ts` runs here, `x.page.bench.tsx` in a page of Chromium.
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { findChromium } from './chromium.mjs';
import { needNode, stop, tool } from './say.mjs';

needNode();
// Set before Vite and the benchmarks load, since modules may choose their code by it while
// loading.
process.env.NODE_ENV = 'production';
const { build } = await tool('vite');
const root = join(import.meta.dirname, '..');
/**
 * Below the project's node_modules, so that a built benchmark can still find the packages left out
 * of its bundle, `playwright-core` and `vite`, by their plain names.
 */
const folder = mkdtempSync(join(root, 'node_modules/.bench-'));

async function runHere(file, name) {
  // All builds of a run share one folder, hence `emptyOutDir: false`; the `finally` at the end
  // removes it.
  await build({
    logLevel: 'error',
    ssr: { noExternal: true, external: ['playwright-core', 'vite'] },
    build: {
      ssr: `bench/${file}`,
      outDir: folder,
      emptyOutDir: false,
      copyPublicDir: false,
      sourcemap: false,
    },
  });
  const { run } = await import(pathToFileURL(join(folder, `${name}.bench.js`)).href);
  return run();
}

async function runInPage(file, name) {
  const { chromium } = await tool('playwright-core');
  const executablePath =
    findChromium() ?? stop('The benchmarks need Chromium: name it in CHROMIUM=/path/to/chromium.');
  await build({
    logLevel: 'error',
    build: {
      lib: { entry: `bench/${file}`, formats: ['es'], fileName: () => `${name}.js` },
      outDir: folder,
      emptyOutDir: false,
      copyPublicDir: false,
      sourcemap: false,
    },
    define: { 'process.env.NODE_ENV': '"production"' },
  });
  const browser = await chromium.launch({
    executablePath,
    args: ['--js-flags=--expose-gc', '--enable-precise-memory-info', '--disable-gpu', '--no-first-run'],
  });
  try {
    const page = await browser.newPage();
    // No server listens: each request is answered here, "/" with an empty page and any other path
    // with the built file of that name. The page thus has an origin from which it can import the
    // module.
    await page.route('**/*', (route) => {
      const path = new URL(route.request().url()).pathname;
      return path === '/'
        ? route.fulfill({ contentType: 'text/html', body: '<!doctype html>' })
        : route.fulfill({ contentType: 'text/javascript', body: readFileSync(join(folder, path)) });
    });
    await page.goto('http://localhost/');
    // The function runs in the page and can't see this scope, so the path is handed over as an
    // argument.
    return await page.evaluate((file) => import(file).then((module) => module.run()), `/${name}.js`);
  } finally {
    await browser.close();
  }
}

const wanted = process.argv.slice(2);
let slow = false;
try {
  for (const file of readdirSync(join(root, 'bench'))
    .filter((file) => /\.bench\.tsx?$/.test(file))
    .sort()) {
    // "table.page.bench.tsx" gives "table", the name to ask for on the command line.
    const [name] = file.split('.');
    if (wanted.length > 0 && !wanted.includes(name)) continue;
    const results = await (file.includes('.page.') ? runInPage : runHere)(file, name);
    for (const { figure, ratio, limit } of results) {
      // A figure without a limit is measured against infinity, so it is never slow.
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
// Stands after the `finally`, because `process.exit` inside the `try` would leave the folder
// behind.
process.exit(slow ? 1 : 0);
