/*
 * Starts the whole service on one world of demonstration data and returns a handle to look into it
 * and stop it. The routes, the sockets and the clock reach that world through one shared state
 * object, so a reset for tests can swap the world while the server keeps running. Order counts
 * during the start: the service's own routes are added before the application's, and listening
 * comes last, when everything is attached.
 */
import type { Server } from 'node:http';
import { createAdaptorServer } from '@hono/node-server';
import { Hono } from 'hono';
import { createApp } from './app';
import { builtApplication, developedApplication } from './application';
import { serveSockets } from './core/sockets';
import { ACCOUNTS, fillWorld, PASSWORD } from './demonstration';
import { SAMPLES } from './demonstration/billing';
import { listen } from './listen';
import { Channels } from './realtime/channels';
import { testControls } from './test-controls';
import { noticePresence, passTime } from './visits/clock';
import { World } from './world';

const CLOCK_INTERVAL = 5000;

export interface ServiceOptions {
  /** 0 takes a free one. */
  port: number;
  /** With hot reload of the application in place of its build. */
  dev?: boolean;
  /** Offers the controls for tests under /_test. */
  test?: boolean;
}

export interface Service {
  /** Everything it knows, for a test to arrange and to look at. */
  readonly world: World;
  port: number;
  /** What a person at the terminal needs: addresses and accounts. */
  welcome: string;
  stop(): Promise<void>;
}

export async function startService({
  port,
  dev = false,
  test = process.env['RAREZE_TEST'] === '1',
}: ServiceOptions): Promise<Service> {
  const channels = new Channels();
  const newWorld = () => fillWorld(new World(channels));
  const state = { world: newWorld() };
  const app = new Hono();
  if (test) {
    // The old rooms are dropped first, because state.world no longer leads to them after the swap.
    // The channels belong to both worlds, so their connections are cut and the object stays.
    const reset = () => {
      state.world.rooms.drop();
      state.world = newWorld();
      channels.cut();
    };
    app.route('/', testControls({ state, reset }));
  }
  app.route('/', createApp(state));
  const server = createAdaptorServer({ fetch: app.fetch, overrideGlobalObjects: false }) as Server;
  // Behind a web server with TLS, the addresses in the answers begin as the page's does.
  server.prependListener('request', ({ headers, socket }) => {
    // Being prepended, this runs before the adaptor's own listener, which reads encrypted to
    // choose between http and https for the request's URL.
    if (headers['x-forwarded-proto'] === 'https') Object.assign(socket, { encrypted: true });
  });
  serveSockets(server, (path) => {
    if (path === '/room') return state.world.rooms;
    // A name has to follow: /app/abc gets the channels, /app/ alone gets nothing.
    return /^\/app\/[^/?]+/.test(path) ? channels : undefined;
  });
  channels.onPresence = (...presence) => noticePresence(state.world, ...presence);
  // The world is looked up at each tick, so the clock follows a reset. Without unref the timer
  // alone would keep the process alive.
  const clock = setInterval(() => passTime(state.world), CLOCK_INTERVAL).unref();
  const developed = dev ? await developedApplication(server) : undefined;
  app.route('/', developed?.app ?? builtApplication());
  const listening = await listen(server, port, process.env['HOST']);
  return {
    // A getter, since a plain property would still hold the old world after a reset.
    get world() {
      return state.world;
    },
    port: listening.port,
    welcome: welcome(listening.port),
    stop: async () => {
      clearInterval(clock);
      channels.cut();
      state.world.rooms.drop();
      await developed?.close();
      await listening.close();
    },
  };
}

const OPEN_TO_OTHERS = [
  [],
  ['Other machines can reach it, too. Their browsers need HTTPS in front of it (docs/deploy.md),'],
  ["and whoever reaches it can read /outbox, with everybody's reset links."],
];

function welcome(port: number): string {
  const lines = [
    ['Rareze is running. Two people on one machine use two addresses:'],
    [`  http://patient.localhost:${port}`],
    [`  http://provider.localhost:${port}`],
    [`What it would have sent by email or text is at http://localhost:${port}/outbox`],
    ...(process.env['HOST'] ? OPEN_TO_OTHERS : []),
    [],
    [`Accounts, all with the password ${PASSWORD}:`],
    ...ACCOUNTS.map(([email, what]) => [`  ${email}`, what]),
    [],
    ['Cards and insurance:'],
    ...SAMPLES.map(([sample, what]) => [`  ${sample}`, what]),
  ];
  // Pads the first column to 27 characters only where a second one follows. An empty entry becomes
  // a blank line.
  return lines.map(([first = '', second]) => (second ? first.padEnd(27) + second : first)).join('\n');
}
