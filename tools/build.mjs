import { pathToFileURL } from 'node:url';
import { needNode, stop, tool } from './say.mjs';

/** Builds the application into dist/. */
export async function build({ quiet = false } = {}) {
  const vite = await tool('vite');
  await vite.build({ logLevel: quiet ? 'error' : 'info' });
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) {
  needNode();
  build().catch((error) => stop(`The build failed: ${error.message}`));
}
