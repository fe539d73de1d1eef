import { randomBytes } from 'node:crypto';

/** A random text that can't be guessed, in hexadecimal digits. */
export const secret = (bytes = 20) => randomBytes(bytes).toString('hex');

const LETTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

/** A short code for links, vaults and channel names. */
export const code = (length = 11) =>
  Array.from(randomBytes(length), (byte) => LETTERS[byte % LETTERS.length]).join('');
