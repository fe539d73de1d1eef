import { getWindow } from './window';

/**
 * What must outlive signing out and clearing the key-value storage: the device's id and its key pair.
 * IndexedDB also holds keys that can't be read out. Without one it is memory.
 */
export const kept = {
  get: <T>(name: string) =>
    run<T | undefined>(
      'readonly',
      (store) => store.get(name),
      () => memory.get(name),
    ),
  set: (name: string, value: unknown) =>
    run(
      'readwrite',
      (store) => store.put(value, name),
      () => memory.set(name, value),
    ),
  remove: (name: string) =>
    run(
      'readwrite',
      (store) => store.delete(name),
      () => memory.delete(name),
    ),
};

const STORE = 'device';
const memory = new Map<string, unknown>();
let database: Promise<IDBDatabase> | undefined;

function open(factory: IDBFactory): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = factory.open('rareze-device', 1);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE);
    request.onsuccess = () => {
      // The browser may close it at any time, for one when the person clears the site's data.
      request.result.onclose = () => {
        database = undefined;
      };
      resolve(request.result);
    };
    request.onerror = () => reject(request.error);
  });
}

async function run<T>(
  mode: IDBTransactionMode,
  ask: (store: IDBObjectStore) => IDBRequest,
  askMemory: () => unknown,
): Promise<T> {
  const factory = getWindow()?.indexedDB;
  if (!factory) return askMemory() as T;
  database ??= open(factory);
  const opened = await database.catch(() => undefined);
  if (!opened) {
    // The person has forbidden the browser to keep anything.
    database = undefined;
    return askMemory() as T;
  }
  const transaction = opened.transaction(STORE, mode);
  const request = ask(transaction.objectStore(STORE));
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve(request.result);
    transaction.onabort = () => reject(transaction.error ?? request.error);
  });
}
