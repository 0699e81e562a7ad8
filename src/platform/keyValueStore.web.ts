import type { KeyValueStore } from './keyValueStore';

/**
 * The browser's twin keeps its texts in IndexedDB: saved lists of thousands of records
 * would soon fill the few megabytes that the browser gives to its older store.
 */
const DATABASE = 'back-office';
const TABLE = 'texts';

let opening: Promise<IDBDatabase> | null = null;

function openDatabase(): Promise<IDBDatabase> {
  opening ??= new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open(DATABASE, 1);
    request.onupgradeneeded = () => request.result.createObjectStore(TABLE);
    request.onerror = () => reject(request.error);
    request.onsuccess = () => {
      const database = request.result;
      database.onclose = forgetDatabase;
      database.onversionchange = () => {
        database.close();
        forgetDatabase();
      };
      resolve(database);
    };
  }).catch((error) => {
    forgetDatabase();
    throw error;
  });
  return opening;
}

function forgetDatabase(): void {
  opening = null;
}

/** Runs one transaction and ends when the browser has really kept it. */
async function run<T>(
  mode: IDBTransactionMode,
  work: (table: IDBObjectStore) => IDBRequest<T> | null,
): Promise<T | null> {
  const database = await openDatabase();
  return new Promise((resolve, reject) => {
    const transaction = database.transaction(TABLE, mode);
    const request = work(transaction.objectStore(TABLE));
    transaction.oncomplete = () => resolve(request ? request.result : null);
    transaction.onerror = () => reject(transaction.error);
    transaction.onabort = () => reject(transaction.error);
  });
}

export const keyValueStore: KeyValueStore = {
  async get(key) {
    const value = await run<unknown>('readonly', (table) => table.get(key));
    return typeof value === 'string' ? value : null;
  },
  async set(key, value) {
    await run('readwrite', (table) => table.put(value, key));
  },
  async remove(key) {
    await run('readwrite', (table) => table.delete(key));
  },
  async keys() {
    const keys = await run('readonly', (table) => table.getAllKeys());
    return (keys ?? []).map(String);
  },
  async removeMany(keys) {
    await run('readwrite', (table) => {
      for (const key of keys) table.delete(key);
      return null;
    });
  },
};
