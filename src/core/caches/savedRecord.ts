import { createTurns } from '@/core/actions/turns';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { parseFirstRows, parseLongJson, writeLongJson } from '@/core/json/longJson';
import { longTextStore } from '@/platform/longTextStore';

/**
 * What a screen showed last, kept for the next time. A screen can do without it: what cannot be
 * read is not there, and what cannot be written is let go.
 */
export async function loadSavedRecord(key: string): Promise<JsonRecord | null> {
  return (await (await openSavedRecord(key)).whole()).record;
}

export interface SavedRecord {
  /** With only the first rows of the list that it ends with, where it is very long; otherwise null. */
  start(): JsonRecord | null;
  /** `goesOn`: it still begins as `start` did. */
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

const inTurn = createTurns();

export async function saveRecord(key: string, savedAt: number, content: JsonRecord): Promise<void> {
  const session = currentAuthSessionEpoch();
  const place = scopedStorageKey(key);
  try {
    await inTurn(async () => {
      const text = await writeLongJson({ savedAt, ...content });
      // What a user has left behind is gone with the sign-out, and must not come back.
      if (!authSessionWasReplaced(session)) await longTextStore.set(place, text);
    });
  } catch {
    // A full store costs only the head start of the next visit.
  }
}

/** When it was saved, in milliseconds since 1970; 0 when it does not say. */
export function savedAtOf({ savedAt }: JsonRecord): number {
  return typeof savedAt === 'number' ? savedAt : 0;
}

/** The rows of a saved list, or null when there is no list. */
export function savedRows(list: unknown): readonly JsonRecord[] | null {
  return Array.isArray(list) ? list.filter(isJsonRecord) : null;
}
