import { createTaskQueue } from '@/core/actions/taskQueue';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { parseFirstRows, parseLongJson, writeLongJson } from '@/core/json/longJson';
import { longTextStore } from '@/platform/longTextStore';

/** Loads what a screen showed last time. Null if nothing was saved or it can't be loaded: screens can do without it. */
export async function loadSavedRecord(key: string): Promise<JsonRecord | null> {
  return (await (await openSavedRecord(key)).whole()).record;
}

export interface SavedRecord {
  /** The record with only the first rows of the list at its end. Null unless the list is very long. */
  start(): JsonRecord | null;
  /** `goesOn` is true if the whole record still begins with what `start` returned. */
  whole(): Promise<{ readonly record: JsonRecord | null; readonly goesOn: boolean }>;
}

export async function openSavedRecord(key: string): Promise<SavedRecord> {
  const saved = await longTextStore.open(scopedStorageKey(key)).catch(() => null);
  return {
    start() {
      const start = saved && parseFirstRows(saved.start);
      return isJsonRecord(start) ? start : null;
    },
    async whole() {
      const text = (await saved?.whole().catch(() => null)) ?? 'null';
      const record = await parseLongJson(text).catch(() => null);
      return { record: isJsonRecord(record) ? record : null, goesOn: saved !== null && text.startsWith(saved.start) };
    },
  };
}

const inTurn = createTaskQueue();

export async function saveRecord(key: string, savedAt: number, content: JsonRecord): Promise<void> {
  const session = currentAuthSessionEpoch();
  const place = scopedStorageKey(key);
  try {
    await inTurn(async () => {
      const text = await writeLongJson({ savedAt, ...content });
      // Don't save a user's data again after the sign-out has deleted it.
      if (!authSessionWasReplaced(session)) await longTextStore.set(place, text);
    });
  } catch {
    // If the storage is full, the screen only opens more slowly next time.
  }
}

/** When the record was saved, in milliseconds since 1970; 0 if unknown. */
export function readSavedAt({ savedAt }: JsonRecord): number {
  return typeof savedAt === 'number' ? savedAt : 0;
}

/** The rows of a saved list, or null if `list` isn't a list. */
export function savedRows(list: unknown): readonly JsonRecord[] | null {
  return Array.isArray(list) ? list.filter(isJsonRecord) : null;
}
