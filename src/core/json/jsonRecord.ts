export type JsonRecord = Readonly<Record<string, unknown>>;

/** True for an object that is not a list: the only thing whose fields may be read. */
export function isJsonRecord(value: unknown): value is JsonRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The records of a list; whatever else stands in it is left out. A list of records alone stays the same list. */
export function recordsIn(value: unknown): readonly JsonRecord[] {
  if (!Array.isArray(value)) return [];
  return value.every(isJsonRecord) ? value : value.filter(isJsonRecord);
}

/** The record that a stored or received text holds, or null when it holds anything else. */
export function parseJsonRecord(text: string | null | undefined): JsonRecord | null {
  if (!text) return null;
  try {
    const value: unknown = JSON.parse(text);
    return isJsonRecord(value) ? value : null;
  } catch {
    return null;
  }
}

/** A field as trimmed text. Ids come as numbers too; whatever is neither text nor number reads as empty. */
export function fieldText(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
}
