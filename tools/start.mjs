// Serves the application and its local service on one port; with --dev, with hot reload.
import { rmSync } from 'node:fs';
import { createServer } from 'node:net';
import { buildApart } from './build.mjs';
import { needNode, stop, tool } from './say.mjs';

const dev = process.argv.includes('--dev');
/**
 * Only an unset PORT gives 8080. An empty one becomes 0 and other words NaN, which the check below
 * refuses.
 */
const port = Number(process.env.PORT ?? 8080);

/**
 * Listens for a moment and resolves once the port is released again, so a port in use is reported
 * before the build and not after it.
 */
function assertPortIsFree() {
  return new Promise((resolve) => {
    const probe = createServer();
    probe.once('error', (error) =>
      stop(
        error.code === 'EADDRINUSE'
          ? `Port ${port} is in use: stop what uses it, or choose another with PORT=8081 npm start.`
          : `Port ${port} can't be used (${error.code}).`,
      ),
    );
    probe.listen(port, () => probe.close(resolve));
  });
}

needNode();
if (!Number.isInteger(port) || port < 1 || port > 65535)
  stop(`PORT must be a number up to 65535, not "${process.env.PORT}".`);
await assertPortIsFree();
const { register } = await tool('tsx/esm/api');
// From here on Node can import TypeScript, which the service is written in; hence its import
// further down, and not at the top.
register();
try {
  if (!dev) {
    console.log('Building the application …');
    const built = await buildApart(`port-${port}`);
    process.once('exit', () => rmSync(built, { recursive: true, force: true }));
    // A signal alone would end the process without its "exit" event, and the built folder would
    // stay behind.
    for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => process.exit());
  }
  const { startService } = await import('../service/index.ts');
  const service = await startService({ port, dev });
  console.log(service.welcome);
} catch (error) {
  stop(`Rareze could not start: ${error.message}`);
}
