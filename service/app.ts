/*
 * Turns the table of routes into a Hono application. For each request it finds the session's user,
 * checks the scope and hands over to `answerCall`; whatever is thrown on the way ends in one error
 * handler, which answers JSON.
 */
import { type Context, Hono } from 'hono';
import { deleteCookie, getCookie, setCookie } from 'hono/cookie';
import { answerCall, type Cookies, routePath } from './core/calls';
import { Refusal } from './core/refusals';
import { ROUTES } from './routes';
import { assertInScope, SESSION_COOKIE, userOfSession } from './sessions';
import type { World } from './world';

/** Everything that the service answers itself. */
export function createApp(state: { world: World }): Hono {
  const app = new Hono();

  for (const [name, handler] of Object.entries(ROUTES)) {
    const [method = '', version = '', path = ''] = name.split(' ');
    app.on(method, routePath(version, path), (context) => {
      // Read anew for each request, so a world that is put into `state` later is served without
      // building the routes again.
      const { world } = state;
      const cookies = cookiesOf(context);
      const token = context.req.header('secure-authentication-token') || cookies.get(SESSION_COOKIE);
      const user = userOfSession(world, token);
      assertInScope(world, token, context.req);
      return answerCall(context, handler, { world, token, cookies, user });
    });
  }
  // Has to come after the routes: Hono tries handlers in the order of their registration, and this
  // one would refuse every call.
  app.all('/api/*', () => {
    throw new Refusal(404, 'The service has no such address.');
  });

  app.onError((error, context) => {
    const refusal =
      error instanceof Refusal
        ? error
        : new Refusal(500, 'Something went wrong in the service.', 'runtime-error-occurred');
    if (refusal !== error) console.error(`${context.req.method} ${context.req.path}: ${error.message}`);
    return context.json(refusal.answer, refusal.status as 500);
  });
  return app;
}

const cookiesOf = (context: Context): Cookies => ({
  get: (name) => getCookie(context, name),
  set: (name, value) => {
    if (value) setCookie(context, name, value, { httpOnly: true, sameSite: 'Lax', path: '/' });
    else deleteCookie(context, name, { path: '/' });
  },
});
