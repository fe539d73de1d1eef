import type { IncomingMessage, Server } from 'node:http';
import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';

/** Takes over a connection that asks to become a web socket. */
export interface SocketService {
  accept(request: IncomingMessage, line: Duplex, head: Buffer): void;
}

/** Hands each such connection to the service of its path. */
export function serveSockets(server: Server, serviceOf: (path: string) => SocketService | undefined): void {
  server.on('upgrade', (request, line, head) => {
    const service = serviceOf(request.url ?? '');
    if (service) service.accept(request, line, head);
    // With hot reload there is another listener, for its own socket.
    else if (server.listenerCount('upgrade') === 1) line.destroy();
  });
}

/** A phone without a network can't say goodbye: a socket that leaves a beat unanswered until the next one ends. */
export function endWhenSilent(socket: WebSocket, interval: number, onBeat?: () => void): void {
  let hasAnswered = true;
  const beats = setInterval(() => {
    if (!hasAnswered) return socket.terminate();
    hasAnswered = false;
    socket.ping();
    onBeat?.();
  }, interval).unref();
  socket.on('pong', () => {
    hasAnswered = true;
  });
  socket.on('close', () => clearInterval(beats));
}
