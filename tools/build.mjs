import { mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { needNode, stop, tool } from './say.mjs';

const ASSETS = 'dist/assets';
const SOURCE_MAPS = 'build/source-maps';

/**
 * Builds the application into dist/; for tests, with the device that a test can take into its hands. Source maps,
 * which make a fault report readable, aren't for the public: they go into build/source-maps/.
 */
export async function build({ quiet = false, forTests = false } = {}) {
  const vite = await tool('vite');
  await vite.build({
    logLevel: quiet ? 'error' : 'info',
    mode: forTests ? 'for-tests' : 'production',
    build: { sourcemap: forTests || 'hidden' },
  });
  if (forTests) return;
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
