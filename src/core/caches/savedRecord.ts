import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { isJsonRecord, type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { longTextStore } from '@/platform/longTextStore';

/**
 * What a screen showed last, kept for the next time. A screen can do without it: what cannot be
 * read is not there, and what cannot be written is let go.
 */
export async function loadSavedRecord(key: string): Promise<JsonRecord | null> {
  return parseJsonRecord(await longTextStore.get(scopedStorageKey(key)).catch(() => null));
}

export async function saveRecord(key: string, savedAt: number, content: JsonRecord): Promise<void> {
  try {
    await longTextStore.set(scopedStorageKey(key), JSON.stringify({ savedAt, ...content }));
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
