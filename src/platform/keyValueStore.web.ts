import type { AtomicKeyValueStore, LongTextStore } from './keyValueStore';

/**
 * In browsers, texts are in IndexedDB, because saved lists with thousands of records would soon fill the few megabytes
 * of `localStorage`.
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

/** Runs one transaction. Resolves when the browser has saved it, with the last value passed to `give`. */
async function run<T>(
  mode: IDBTransactionMode,
  work: (table: IDBObjectStore, give: (value: T) => void) => void,
): Promise<T | null> {
  const database = await openDatabase();
  return new Promise((resolve, reject) => {
    let given: T | null = null;
    const transaction = database.transaction(TABLE, mode);
    work(transaction.objectStore(TABLE), (value) => {
      given = value;
    });
    transaction.oncomplete = () => resolve(given);
    transaction.onerror = () => reject(transaction.error);
    transaction.onabort = () => reject(transaction.error);
  });
}

/** A longer text is saved in pieces, and its own key has their number. Copying it in one go would delay every tap. */
const PIECE = 500_000;
const IN_PIECES = '\n';

function pieceKey(key: string, place: number): string {
  return `${key}${IN_PIECES}${place}`;
}

function piecesOf(key: string): IDBKeyRange {
  return IDBKeyRange.bound(`${key}${IN_PIECES}`, `${key}${IN_PIECES}:`);
}

/** Requests all pieces at once. They arrive one by one, with time for taps in between. */
function readPieces(table: IDBObjectStore, key: string, count: number, give: (text: string) => void): void {
  const pieces: string[] = [];
  for (let place = 0; place < count; place += 1) {
    const piece = table.get(pieceKey(key, place));
    piece.onsuccess = () => {
      pieces.push(String(piece.result));
      if (pieces.length === count) give(pieces.join(''));
    };
  }
}

function writePieces(table: IDBObjectStore, key: string, text: string): void {
  const count = Math.ceil(text.length / PIECE);
  const writeFrom = (place: number) => {
    if (place === count) return table.put(count, key);
    const piece = text.slice(place * PIECE, (place + 1) * PIECE);
    table.put(piece, pieceKey(key, place)).onsuccess = () => writeFrom(place + 1);
  };
  writeFrom(0);
}

function readText(table: IDBObjectStore, key: string, give: (text: string | null) => void): void {
  const text = table.get(key);
  text.onsuccess = () => {
    const kept: unknown = text.result;
    if (typeof kept === 'number') readPieces(table, key, kept, give);
    else give(typeof kept === 'string' ? kept : null);
  };
}

function writeText(table: IDBObjectStore, key: string, text: string): void {
  table.delete(piecesOf(key));
  if (text.length <= PIECE) table.put(text, key);
  else writePieces(table, key, text);
}

async function removeTexts(keys: readonly string[]): Promise<void> {
  await run('readwrite', (table) => {
    for (const key of keys) {
      table.delete(key);
      table.delete(piecesOf(key));
    }
  });
}

/** Reads a short text, or only the first piece of a long one. */
function readStart(table: IDBObjectStore, key: string, give: (start: string) => void): void {
  const text = table.get(key);
  text.onsuccess = () => {
    const kept: unknown = text.result;
    if (typeof kept === 'number') readPieces(table, key, 1, give);
    else if (typeof kept === 'string') give(kept);
  };
}

const readWhole = (key: string) => run<string | null>('readonly', (table, give) => readText(table, key, give));

export const keyValueStore: AtomicKeyValueStore & LongTextStore = {
  get: readWhole,
  async open(key) {
    const start = await run<string>('readonly', (table, give) => readStart(table, key, give));
    if (start === null) return null;
    return { start, whole: async () => (start.length < PIECE ? start : readWhole(key)) };
  },
  async set(key, value) {
    await run('readwrite', (table) => writeText(table, key, value));
  },
  // The browser runs one write transaction after another, even from different tabs.
  async update(key, next) {
    await run('readwrite', (table) => readText(table, key, (text) => writeText(table, key, next(text))));
  },
  remove: (key) => removeTexts([key]),
  async keys() {
    const keys = await run<readonly IDBValidKey[]>('readonly', (table, give) => {
      const all = table.getAllKeys();
      all.onsuccess = () => give(all.result);
    });
    return (keys ?? []).map(String).filter((key) => !key.includes(IN_PIECES));
  },
  removeMany: removeTexts,
};
