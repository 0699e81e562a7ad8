import type { JsonRecord } from './jsonRecord';

/** What a new record says: whatever was filled in. */
export function filledFields(fields: JsonRecord): JsonRecord {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== '' && (value ?? null) !== null));
}

/**
 * What a correction says: the fields that are no longer as they were when its form opened, also those that were
 * emptied. What nobody touched isn't among them, so that it undoes no change of somebody else.
 */
export function changedFields<Fields extends object>(opened: Fields, now: Fields): Partial<Fields>;
export function changedFields(opened: JsonRecord, now: JsonRecord): JsonRecord {
  return Object.fromEntries(Object.entries(now).filter(([name, value]) => !isSame(value, opened[name])));
}

/** Choices and lists are made anew while somebody types. */
function isSame(a: unknown, b: unknown): boolean {
  return a === b || JSON.stringify(a) === JSON.stringify(b);
}
