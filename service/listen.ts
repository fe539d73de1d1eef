import { once } from 'node:events';
import type { Server } from 'node:http';
import { type AddressInfo, createServer, type Server as Listener } from 'node:net';

const FREE_PORT_TRIES = 5;

interface Listening {
  port: number;
  close(): Promise<unknown>;
}

const close = (listener: Listener) => new Promise((resolve) => listener.close(resolve));

/**
 * Serves this machine alone unless a host is named, since /outbox shows everybody's reset links. Both loopback
 * addresses are served: a browser may take either for *.localhost. Port 0 takes a free one.
 */
export async function listen(
  server: Server,
  port: number,
  host?: string,
  tries = FREE_PORT_TRIES,
): Promise<Listening> {
  // Clients end idle connections. When the server does, too, a request that is just on its way is lost.
  server.keepAliveTimeout = 0;
  await once(server.listen(port, host || '127.0.0.1'), 'listening');
  const taken = (server.address() as AddressInfo).port;
  const ipv6 = createServer({ allowHalfOpen: true, noDelay: true }, (socket) =>
    server.emit('connection', socket),
  );
  try {
    if (!host) await once(ipv6.listen(taken, '::1'), 'listening');
  } catch (error) {
    // Any other failure is a machine without IPv6.
    if ((error as NodeJS.ErrnoException).code === 'EADDRINUSE') {
      await close(server);
      if (port !== 0 || tries <= 1) throw error;
      return listen(server, port, host, tries - 1);
    }
  }
  return {
    port: taken,
    close() {
      server.closeAllConnections();
      return Promise.all([close(server), close(ipv6)]);
    },
  };
}
