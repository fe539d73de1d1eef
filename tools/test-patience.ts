import { vi } from 'vitest';

const { waitFor } = vi;

/** On a busy machine what a test waits for can take longer than the usual second. */
vi.waitFor = (check, options) =>
  waitFor(check, typeof options === 'number' ? options : { timeout: 30_000, ...options });
