import { existsSync, readFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import { fileURLToPath } from 'node:url';
import { serveStatic } from '@hono/node-server/serve-static';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { Hono } from 'hono';

const ROOT = fileURLToPath(new URL('..', import.meta.url));
export const BUILD_FOLDER = process.env['RAREZE_BUILD'] ?? `${ROOT}dist`;

/** A web server's policy, as docs/deploy.md has it: what it refuses shows here first. Here, pages come over HTTP. */
const readPolicy = () =>
  /Content-Security-Policy "(.+?)"/
    .exec(readFileSync(`${ROOT}docs/deploy.md`, 'utf8'))![1]!
    .replaceAll(/\b(http|ws)s:/g, '$1: $&');

/** A developer's console runs its commands on the pages that such a link has opened, and on no others. */
const isOpenedByDebugLink = (link = '') => /^rareze:\/\/debug\b/i.test(link);

interface NodeBindings {
  incoming: IncomingMessage;
  outgoing: ServerResponse;
}

/** A path without a file ending is a page of the application, which finds its way itself. */
const isPage = (path: string) => !/\.\w+$/.test(path);

/** The application as it was built for this run, or else for the public. */
export function builtApplication(): Hono {
  const app = new Hono();
  const policy = readPolicy();
  app.use('*', async ({ req, header }, next) => {
    await next();
    const scripts = isOpenedByDebugLink(req.query('link')) ? "script-src 'unsafe-eval'" : 'script-src';
    header('Content-Security-Policy', policy.replace('script-src', scripts));
  });
  if (existsSync(BUILD_FOLDER)) app.use('*', serveStatic({ root: BUILD_FOLDER }));
  app.get('*', async (context) => {
    if (!isPage(context.req.path)) return context.notFound();
    const page = await readFile(`${BUILD_FOLDER}/index.html`, 'utf8').catch(() => undefined);
    return page
      ? context.html(page)
      : context.text('The application is not built: run "npm run build".', 503);
  });
  return app;
}

/** The application from its sources, with hot reload over the same server. */
export async function developedApplication(server: Server) {
  const { createServer } = await import('vite');
  const vite = await createServer({
    root: ROOT,
    appType: 'spa',
    server: { middlewareMode: true, hmr: { server } },
  });
  const app = new Hono();
  app.all('*', async ({ env, notFound }) => {
    const { incoming, outgoing } = env as NodeBindings;
    const handled = await new Promise<boolean>((resolve) => {
      outgoing.once('close', () => resolve(true));
      vite.middlewares(incoming, outgoing, () => resolve(false));
    });
    return handled ? RESPONSE_ALREADY_SENT : notFound();
  });
  return { app, close: () => vite.close() };
}
