import { randomInt } from 'node:crypto';
import type { OpenCall } from './core/calls';
import { both, type Wording } from './core/language';
import { Refusal } from './core/refusals';
import type { Stored } from './core/tables';
import type { World } from './world';

/** What would have gone out by e-mail, text message or telephone, or to a practice's system. The page /outbox shows it. */
export interface Message extends Stored {
  kind: 'email' | 'sms' | 'voice' | 'data';
  to: string;
  text: Wording;
  link: string | null;
  created_at: string;
}

export const outboxOf = (world: World) => world.own<Message>('outbox');

export function send(
  world: World,
  kind: string,
  to: string,
  text: Wording,
  link: string | null = null,
): Message {
  const known = kind === 'sms' || kind === 'voice' || kind === 'data' ? kind : 'email';
  return outboxOf(world).add({ kind: known, to, text, link, created_at: new Date().toISOString() });
}

/** Sends a new one-time code and answers it. Refused without a number or address to send it to. */
export function sendCode(world: World, kind: string, to: string): string {
  if (!to)
    throw new Refusal(
      422,
      both('There is no number to send a code to.', 'No hay ningún número al que enviar un código.'),
    );
  const code = String(randomInt(100_000, 1_000_000));
  send(world, kind.toLowerCase(), to, both(`Your code is ${code}.`, `Su código es ${code}.`));
  return code;
}

/** An address that opens on this service: the application always writes https, which isn't served here. */
export function reachable({ request }: OpenCall, address: string): string {
  const { origin } = new URL(request.url);
  if (!URL.canParse(address, origin)) return origin;
  const { pathname, search } = new URL(address, origin);
  return origin + pathname + search;
}
