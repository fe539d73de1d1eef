import { both, type Wording } from './language';
import type { Fields } from './tables';

/** Ends a call with a failure answer that the application can show or act on. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: Wording,
    readonly code?: string,
    /** Further members of the answer. */
    readonly more: Fields = {},
  ) {
    super(String(message));
  }

  get answer(): Fields {
    return {
      success: false,
      errors: [this.message],
      ...(this.code && { error_codes: [this.code] }),
      ...this.more,
    };
  }
}

export const invalid = (message: Wording) => new Refusal(422, message, 'invalid-parameters');
export const forbidden = (
  message: Wording = both('You are not allowed to do this.', 'No tiene permiso para hacer esto.'),
) => new Refusal(403, message, 'forbidden');
export const missing = (what: string, code?: string) =>
  new Refusal(404, both(`${what} was not found.`, 'No encontramos lo que buscaba.'), code);
