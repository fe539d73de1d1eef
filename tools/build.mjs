import { mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { needNode, stop, tool } from './say.mjs';

const ASSETS = 'dist/assets';
const SOURCE_MAPS = 'build/source-maps';

/**
 * Builds into a folder of its own below build/, which the local service then serves: dist/ holds only what is meant to
 * be published. Answers the folder.
 */
export async function buildApart(name, options) {
  const folder = join(import.meta.dirname, '../build', name);
  await build({ quiet: true, ...options, folder });
  process.env.RAREZE_BUILD = folder;
  return folder;
}

/**
 * Builds the application into dist/; for tests, with the device that a test can take into its hands. Source maps,
 * which make a fault report readable, aren't for the public: they go into build/source-maps/.
 */
export async function build({ quiet = false, forTests = false, folder = 'dist' } = {}) {
  const vite = await tool('vite');
  await vite.build({
    logLevel: quiet ? 'error' : 'info',
    mode: forTests ? 'for-tests' : 'production',
    build: { sourcemap: forTests || 'hidden', outDir: folder, emptyOutDir: true },
  });
  if (folder !== 'dist' || forTests) return;
  rmSync(SOURCE_MAPS, { recursive: true, force: true });
  mkdirSync(SOURCE_MAPS, { recursive: true });
  for (const name of readdirSync(ASSETS).filter((name) => name.endsWith('.map')))
    renameSync(`${ASSETS}/${name}`, `${SOURCE_MAPS}/${name}`);
}

// By its end: a checkout can be reached through a link.
if (/tools[\\/]build\.mjs$/.test(process.argv[1] ?? '')) {
  needNode();
  build().catch((error) => stop(`The build failed: ${error.message}`));
}
