import { getWindow } from './window';

export interface Cookies {
  /** Those of the page's own host that scripts may read. */
  getAll(): Promise<Record<string, string>>;
  /** A session cookie hidden from scripts stays: signing out at the service ends it. */
  clear(): Promise<void>;
}

export const cookies: Cookies = {
  getAll: async () => Object.fromEntries(readPairs()),
  async clear() {
    for (const [name] of readPairs()) {
      getWindow()!.document.cookie = `${name}=; path=/; max-age=0`;
    }
  },
};

function readPairs(): [string, string][] {
  const pairs = (getWindow()?.document.cookie ?? '').split('; ').filter(Boolean);
  return pairs.map((pair) => [pair.split('=')[0]!, pair.slice(pair.indexOf('=') + 1)]);
}
