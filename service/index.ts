import { readFile } from 'node:fs/promises';
import { serve } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';

export interface ServiceOptions {
  port: number;
  /** With hot reload of the application in place of its build. */
  dev?: boolean;
}

export interface Service {
  port: number;
  /** What a person at the terminal needs: addresses and accounts. */
  welcome: string;
  stop(): Promise<void>;
}

export async function startService({ port }: ServiceOptions): Promise<Service> {
  const app = new Hono();
  app.use('*', serveStatic({ root: 'dist' }));
  app.get('*', async (context) => context.html(await readFile('dist/index.html', 'utf8')));
  const server = serve({ fetch: app.fetch, port });
  await new Promise((resolve) => server.once('listening', resolve));
  return {
    port,
    welcome: `Rareze is at http://localhost:${port}`,
    stop: () => new Promise((resolve) => server.close(() => resolve())),
  };
}
