export type JsonRecord = Readonly<Record<string, unknown>>;

/** True for an object that isn't a list. */
export function isJsonRecord(value: unknown): value is JsonRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The records in a list, without any other entries. If there are only records, returns the same list. */
export function readRecords(value: unknown): readonly JsonRecord[] {
  if (!Array.isArray(value)) return [];
  return value.every(isJsonRecord) ? value : value.filter(isJsonRecord);
}

/** Parses a JSON text. Null if it contains anything but a record. */
export function parseJsonRecord(text: string | null | undefined): JsonRecord | null {
  if (!text) return null;
  try {
    const value: unknown = JSON.parse(text);
    return isJsonRecord(value) ? value : null;
  } catch {
    return null;
  }
}

/** True for a yes of the server, which may come as true, as 1 or as text. */
export function isYesValue(value: unknown): boolean {
  return /^(1|true|yes|on)$/i.test(String(value ?? '').trim());
}

/** True for a no of the server. False if the field is missing. */
export function isNoValue(value: unknown): boolean {
  return /^(0|false|no|off)$/i.test(String(value ?? '').trim());
}

/** A field as trimmed text. Ids may be numbers. Any other value becomes an empty text. */
export function fieldText(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
}
