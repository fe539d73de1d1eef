import type { Socket } from 'socket.io-client';
import { device, http } from '@/platform';
import { generateShortSecret, safeJSONStringify } from '@/utils';
import { redirectConsole, restoreConsole } from './app-console';

interface ConsoleEvent {
  event: string;
  data: { args: readonly unknown[]; [field: string]: unknown };
}

/** What a developer sends by way of the console's host. */
interface Run {
  senderID?: string;
  command: string;
}

const DEFAULT_PORT = 8085;
const REDIRECTED = ['log', 'error', 'warn', 'info'];
/** Calls of the console within this time go out together. */
const BATCH_MS = 50;

/**
 * Sends the console's output to a developer's machine, and runs what developers send back, once the host has
 * confirmed that the sender knows this device's secret.
 */
export class RemoteConsole {
  private hostName: string | undefined;
  private portNumber: number | undefined;
  private socket: Socket | undefined;
  /** Set once the host has greeted. */
  private connection: Socket | undefined;
  private events: ConsoleEvent[] = [];
  private flushTimer: ReturnType<typeof setTimeout> | undefined;
  private redirected = false;

  /** The function runs when a developer's machine has greeted. */
  constructor(private readonly onGreeting?: () => unknown) {}

  host(name?: string): string | undefined {
    if (name !== undefined) this.hostName = name;
    return this.hostName;
  }

  port(number?: number): number | undefined {
    if (number !== undefined) this.portNumber = number;
    return this.portNumber;
  }

  get connected(): boolean {
    return this.connection !== undefined;
  }

  /** Connects to a developer's console. The caller must have asked the person at the device. */
  async connect(host = this.hostName, port = this.portNumber ?? DEFAULT_PORT): Promise<void> {
    const { io } = await import('socket.io-client');
    this.disconnect();
    this.hostName = host;
    this.portNumber = port;
    const socket = io(this.address, { forceNew: true });
    this.socket = socket;
    socket.on('connection', () => this.greet(socket));
  }

  disconnect(secret?: string): void {
    this.connection?.emit('unsubscribe', { secret });
    this.socket?.disconnect();
    this.connection = undefined;
    this.socket = undefined;
    this.disableConsole();
  }

  private get address() {
    return `http://${this.hostName}:${this.portNumber}`;
  }

  private async greet(socket: Socket): Promise<void> {
    const secret = generateShortSecret(await device.getUniqueID());
    if (socket !== this.socket) return;
    this.connection = socket;
    // The host greets again after each break.
    socket.off('run').off('disconnect');
    socket.emit('subscribe', { secret });
    socket.emit('clear');
    socket.on('run', (run: Run) => this.executeCommand(secret, run));
    socket.on('disconnect', () => this.disableConsole());
    this.enableConsole();
    this.onGreeting?.();
  }

  /** Runs a command whose sender subscribed with this device's secret. */
  async executeCommand(deviceSecret: string, { senderID, command }: Run): Promise<void> {
    if (!senderID) return;
    try {
      const answer = await this.request(`/validate?senderID=${encodeURIComponent(senderID)}`);
      const { secret } = await answer.json();
      if (secret !== deviceSecret) {
        await this.report(`Device secret doesn't match: ${secret}`);
        return;
      }
    } catch (error) {
      await this.report(describe(error, '\n\n'));
      return;
    }
    try {
      console.log(evaluate(command));
    } catch (error) {
      console.error(`Error: ${describe(error, '\n')}`);
    }
  }

  private request(path: string) {
    return http.fetch(this.address + path, { cache: 'no-store', credentials: 'same-origin' });
  }

  private async report(text: string): Promise<void> {
    await this.request(`/error?error=${encodeURIComponent(text)}`).catch(() => undefined);
  }

  enableConsole(): void {
    if (!this.connection || this.redirected) return;
    this.redirected = true;
    const writers = REDIRECTED.map((type) => [
      type,
      (...args: unknown[]) =>
        this.queueEvent('console_write', { host: this.hostName, port: this.portNumber, type, args }),
    ]);
    redirectConsole(Object.fromEntries(writers));
  }

  disableConsole(): void {
    if (!this.redirected) return;
    this.redirected = false;
    restoreConsole();
  }

  queueEvent(event: string, data: ConsoleEvent['data']): void {
    this.events.push({ event, data });
    this.flushTimer ??= setTimeout(() => this.flush(this.connection), BATCH_MS);
  }

  getEventQueue(): readonly ConsoleEvent[] {
    return this.events;
  }

  clearEventQueue(): void {
    this.events = [];
  }

  private flush(connection: Socket | undefined): void {
    const events = this.events;
    this.clearEventQueue();
    this.flushTimer = undefined;
    for (const { event, data } of events) {
      connection?.emit(event, { ...data, args: safeJSONStringify(data.args) });
    }
  }
}

/** Developers see the process-wide scope as `global` and the application core as `app`. */
const evaluate = (command: string): unknown =>
  new Function('global', 'app', `return (${command}\n)`)(globalThis, Reflect.get(globalThis, 'app') ?? null);

function describe(error: unknown, separator: string): string {
  const { message = String(error), stack = '' } = (error ?? {}) as Partial<Error>;
  return `${message}${separator}${stack}`;
}
