import { now } from '@/utils';

export interface CacheEntry {
  result: unknown;
  /** When it was stored, in milliseconds since the epoch. */
  ts: number;
}

/** Keeps the latest results of routes in memory, by name and key. */
export class APICacheEngine {
  private readonly entries = new Map<string, CacheEntry>();

  constructor(private readonly limit = 1000) {}

  get(name: string, key: string): CacheEntry | undefined {
    return this.entries.get(`${name}\n${key}`);
  }

  set(name: string, key: string, result: unknown): void {
    this.entries.delete(`${name}\n${key}`);
    this.entries.set(`${name}\n${key}`, { result, ts: now() });
    if (this.entries.size > this.limit) this.entries.delete(this.entries.keys().next().value!);
  }
}

/** Makes the check that a stored result is older than so many milliseconds. */
export const cacheValidityCheckerFactory = (maxAge: number) => (entry: CacheEntry) =>
  now() - entry.ts > maxAge;
