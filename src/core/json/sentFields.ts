import type { JsonRecord } from './jsonRecord';

/** The fields to send for a new record: those that are filled in. */
export function filledFields(fields: JsonRecord): JsonRecord {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== '' && (value ?? null) !== null));
}

/**
 * The fields to send for a correction: those that have changed since the form was opened, including emptied ones.
 * Unchanged fields aren't sent, so that a colleague's changes to them stay.
 */
export function changedFields<Fields extends object>(opened: Fields, now: Fields): Partial<Fields>;
export function changedFields(opened: JsonRecord, now: JsonRecord): JsonRecord {
  return Object.fromEntries(Object.entries(now).filter(([name, value]) => !isSame(value, opened[name])));
}

/** Choices and lists are new objects at every keystroke, so their content is compared. */
function isSame(a: unknown, b: unknown): boolean {
  return a === b || JSON.stringify(a) === JSON.stringify(b);
}
