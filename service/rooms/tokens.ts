import { createHmac, timingSafeEqual } from 'node:crypto';
import { secret } from '../core/codes';

/** What a token lets its holder be. */
export interface Grant {
  /** The id of the person whom the others see, "_" and something random. */
  identity: string;
  room: string;
  /** Who was signed in: a parent takes part as their child. */
  accountID: number;
  /** Milliseconds since the epoch. */
  expires: number;
}

/** Signs grants with a key that is made at the service's start and never leaves it. */
export class RoomTokens {
  readonly #key = secret(32);

  sign(grant: Grant): string {
    const body = Buffer.from(JSON.stringify(grant)).toString('base64url');
    return `${body}.${this.#signature(body)}`;
  }

  /** The grant of a token that was signed here, expired or not. */
  read(token: string): Grant | undefined {
    const [body = '', signature = ''] = token.split('.');
    const [given, expected] = [Buffer.from(signature), Buffer.from(this.#signature(body))];
    if (given.length !== expected.length || !timingSafeEqual(given, expected)) return undefined;
    return JSON.parse(Buffer.from(body, 'base64url').toString());
  }

  #signature(body: string): string {
    return createHmac('sha256', this.#key).update(body).digest('base64url');
  }
}
