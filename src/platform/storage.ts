import { isDesktop } from './device-kind';
import { listen } from './signal';
import { getWindow } from './window';

/**
 * On the phone "session" is the same as "local", and lasts; in the desktop view it ends with the window. "window"
 * always does, and outlasts a reload.
 */
export type StorageScope = 'local' | 'session' | 'window';

/** Null: there was none, or there is none any more. */
export type StorageChange = Pick<StorageEvent, 'key' | 'oldValue' | 'newValue'>;

/** Texts under names, kept across starts. A failing storage rejects. */
export interface KeyValueStorage {
  getItem(key: string, scope?: StorageScope): Promise<string | undefined>;
  /** At once, for what must happen within a press. */
  has(key: string, scope?: StorageScope): boolean;
  setItem(key: string, value: string, scope?: StorageScope): Promise<void>;
  removeItem(key: string, scope?: StorageScope): Promise<void>;
  clear(scope?: StorageScope): Promise<void>;
  /** The value kept as JSON; undefined when there is none or the text is no JSON. */
  getValue<T>(key: string, scope?: StorageScope): Promise<T | undefined>;
  setValue(key: string, value: unknown, scope?: StorageScope): Promise<void>;
  /** Another window of the browser has written to "local". Answers the function that ends the listening. */
  onChangeElsewhere(listener: (change: StorageChange) => void): () => void;
}

export const storage: KeyValueStorage = {
  getItem: async (key, scope) => areaOf(scope).getItem(key) ?? undefined,
  has: (key, scope) => areaOf(scope).getItem(key) !== null,
  setItem: async (key, value, scope) => areaOf(scope).setItem(key, value),
  removeItem: async (key, scope) => areaOf(scope).removeItem(key),
  clear: async (scope) => areaOf(scope).clear(),
  async getValue<T>(key: string, scope?: StorageScope) {
    const text = areaOf(scope).getItem(key);
    try {
      return text === null ? undefined : (JSON.parse(text) as T);
    } catch {
      return undefined;
    }
  },
  setValue: async (key, value, scope) => areaOf(scope).setItem(key, JSON.stringify(value ?? null)),
  onChangeElsewhere: (listener) => listen(getWindow(), 'storage', (event) => listener(event as StorageEvent)),
};

type Area = Pick<Storage, 'getItem' | 'setItem' | 'removeItem' | 'clear'>;

function areaOf(scope: StorageScope = 'local'): Area {
  const page = getWindow();
  if (!page) return memory;
  try {
    const endsWithWindow = scope === 'window' || (scope === 'session' && isDesktop());
    return endsWithWindow ? page.sessionStorage : page.localStorage;
  } catch {
    // The person has forbidden the browser to keep anything.
    return memory;
  }
}

const items = new Map<string, string>();
const memory: Area = {
  getItem: (key) => items.get(key) ?? null,
  setItem: (key, value) => void items.set(key, value),
  removeItem: (key) => void items.delete(key),
  clear: () => items.clear(),
};
