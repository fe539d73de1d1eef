import type { Fields } from './tables';

/** Ends a call with a failure answer that the application can show or act on. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly code?: string,
    /** Further members of the answer. */
    readonly more: Fields = {},
  ) {
    super(message);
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

export const invalid = (message: string) => new Refusal(422, message, 'invalid-parameters');
export const forbidden = (message = 'You are not allowed to do this.') =>
  new Refusal(403, message, 'forbidden');
export const missing = (what: string, code?: string) => new Refusal(404, `${what} was not found.`, code);
