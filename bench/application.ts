/*
 * Groundwork shared by the benchmarks: a port is found, the application is started on it in a
 * child process, and the timings of several rounds are reduced to their median. Whoever starts the
 * application owns the child process and ends it with `stop`.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { sleep } from '@/utils';

export async function findFreePort(): Promise<number> {
  // Port 0 lets the system choose; the probe is closed again before the number is handed out.
  const probe = createServer().listen(0);
  await once(probe, 'listening');
  const { port } = probe.address() as AddressInfo;
  await once(probe.close(), 'close');
  return port;
}

/** Builds the application and serves it with its local service, as `npm start` does. */
export async function startApplication(port: number, settings?: Record<string, string>) {
  const env = { ...process.env, ...settings, PORT: String(port) };
  const service = spawn(process.execPath, ['tools/start.mjs'], { env, stdio: 'ignore' });
  const address = `http://patient.localhost:${port}/`;
  const answers = () =>
    fetch(`http://localhost:${port}/`).then(
      ({ ok }) => ok,
      () => false,
    );
  // A child that has ended by itself has an exit code, so a failed start ends the polling instead
  // of leaving it to go on forever.
  while (!(await answers())) {
    if (service.exitCode !== null) throw new Error('The application could not be started.');
    await sleep(200);
  }
  return { address, stop: () => service.kill() };
}

/**
 * Sorts the given array in place. Of an even count it takes the upper of the two middle values.
 */
export const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]!;
