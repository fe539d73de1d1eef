import { needNode, stop, tool } from './say.mjs';

/** Builds the application into dist/; for tests, with the device that a test can take into its hands. */
export async function build({ quiet = false, forTests = false } = {}) {
  const vite = await tool('vite');
  await vite.build({ logLevel: quiet ? 'error' : 'info', mode: forTests ? 'for-tests' : 'production' });
}

// By its end: a checkout can be reached through a link.
if (/tools[\\/]build\.mjs$/.test(process.argv[1] ?? '')) {
  needNode();
  build().catch((error) => stop(`The build failed: ${error.message}`));
}
