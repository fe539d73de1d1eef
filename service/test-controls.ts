import type { IncomingMessage } from 'node:http';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { type Context, Hono } from 'hono';
import { sleep } from '@/utils';
import { fillWaitingRoom } from './demonstration/crowd';
import { passTime } from './visits/clock';
import type { World } from './world';

/** What happens to the next requests that fit, in place of their answer or before it. */
export interface Fault {
  method?: string;
  /** Part of the path. */
  path: string;
  /** Milliseconds to wait first. Alone, the request is then answered as usual. */
  delay?: number;
  /** Milliseconds that the usual answer is on its way, and may be out of date by then. */
  lag?: number;
  status?: number;
  /** The answer: a record is sent as JSON, a text as it stands. */
  body?: unknown;
  /** Breaks the connection off. */
  drop?: boolean;
  /**
   * The request is carried out. In place of its answer comes the one given here, such as `status: 204` or
   * `body: {}`, else a gateway's time-out.
   */
  isCarriedOut?: boolean;
  /** How often; without it until the faults are cleared. */
  times?: number;
}

export interface LoggedRequest {
  method: string;
  path: string;
  query: string;
  headers: Record<string, string>;
  body: string;
  status: number;
}

interface Controls {
  state: { world: World };
  reset(): void;
}

/**
 * Controls for tests, all POST with a JSON body unless said otherwise:
 * /_test/reset puts everything back; /_test/faults adds a `Fault`, DELETE removes them all; GET /_test/requests
 * answers the log, DELETE empties it; /_test/cut { milliseconds } drops the channel connections and takes no
 * new ones for so long; /_test/advance { minutes } does what will be due then; /_test/alerts takes the list of
 * system alerts. For calls: /_test/room/refuse { milliseconds } lets no one into a room for so long;
 * /_test/room/drop { userID } breaks off that person's socket; /_test/room/quality { userID, level } decides their
 * network quality, until the level is null. /_test/crowd { count } fills the waiting room, and answers its visits' ids.
 */
export function testControls({ state, reset }: Controls): Hono {
  const app = new Hono();
  let faults: Fault[] = [];
  let log: LoggedRequest[] = [];
  const done = (context: Context) => context.json({ success: true });

  app.post('/_test/reset', (context) => {
    faults = [];
    log = [];
    reset();
    return done(context);
  });
  app.post('/_test/faults', async (context) => {
    faults.push(await context.req.json<Fault>());
    return done(context);
  });
  app.delete('/_test/faults', (context) => {
    faults = [];
    return done(context);
  });
  app.post('/_test/cut', async (context) => {
    const { milliseconds = 0 } = await context.req.json().catch(() => ({}));
    state.world.channels.cut(milliseconds);
    return done(context);
  });
  app.post('/_test/advance', async (context) => {
    const { minutes } = await context.req.json();
    passTime(state.world, Date.now() + minutes * 60_000);
    return done(context);
  });
  app.post('/_test/crowd', async (context) => {
    const visits = fillWaitingRoom(state.world, (await context.req.json()).count);
    return context.json(visits.map(({ id }) => id));
  });
  app.post('/_test/alerts', async (context) => {
    const alerts = state.world.own('system_alerts');
    for (const { id } of alerts.all()) alerts.remove(id);
    for (const alert of await context.req.json()) alerts.add(alert);
    return done(context);
  });
  app.post('/_test/room/refuse', async (context) => {
    state.world.rooms.refuseJoins((await context.req.json()).milliseconds);
    return done(context);
  });
  app.post('/_test/room/drop', async (context) => {
    state.world.rooms.drop((await context.req.json()).userID);
    return done(context);
  });
  app.post('/_test/room/quality', async (context) => {
    const { userID, level } = await context.req.json();
    state.world.rooms.forceQuality(userID, level);
    return done(context);
  });
  app.get('/_test/requests', (context) => context.json(log));
  app.delete('/_test/requests', (context) => {
    log = [];
    return done(context);
  });

  app.use('*', async (context, next) => {
    const { method, path, url } = context.req;
    const type = context.req.header('content-type') ?? '';
    const entry: LoggedRequest = {
      method,
      path,
      query: new URL(url).search,
      headers: context.req.header(),
      body: method === 'GET' || type.startsWith('multipart/') ? '' : await context.req.text(),
      status: 0,
    };
    log.push(entry);
    const fault = faults.find((one) => path.includes(one.path) && (one.method ?? method) === method);
    if (fault?.times !== undefined) {
      fault.times -= 1;
      if (fault.times <= 0) faults = faults.filter((one) => one !== fault);
    }
    if (fault?.delay) await sleep(fault.delay);
    const answer = fault && answerOf(fault);
    if (fault?.isCarriedOut) {
      await next();
      context.res = undefined;
      context.res = answer ?? new Response('', { status: 504 });
      return undefined;
    }
    if (fault?.drop) {
      (context.env as { incoming: IncomingMessage }).incoming.socket.destroy();
      return RESPONSE_ALREADY_SENT;
    }
    if (answer) {
      entry.status = answer.status;
      return answer;
    }
    await next();
    entry.status = context.res.status;
    if (fault?.lag) await sleep(fault.lag);
    return undefined;
  });
  return app;
}

function answerOf({ status, body }: Fault): Response | undefined {
  if (status === undefined && body === undefined) return undefined;
  if (status === 204) return new Response(null, { status });
  const isText = typeof body === 'string';
  return new Response(isText ? body : JSON.stringify(body ?? {}), {
    status: status ?? 200,
    headers: { 'content-type': isText ? 'text/html' : 'application/json' },
  });
}
