import { changedFields } from './sentFields';

/** The user's changes, laid over the record as it is on the server now. */
interface LaidOver<Fields> {
  readonly fields: Fields;
  /** Fields that a colleague has changed too, to another value. While there are any, nothing may be sent. */
  readonly clashes: readonly string[];
}

/**
 * For servers that take only whole records: a form that was opened before a colleague's correction must not undo it.
 * Values that only make sense together, such as quantity and price, belong into one field.
 */
export function layOverLatest<Fields extends object>(opened: Fields, typed: Fields, latest: Fields): LaidOver<Fields> {
  const changes = changedFields(opened, typed);
  const fields = { ...latest, ...changes };
  const changedByOthers = changedFields(opened, latest);
  const replaced = changedFields(latest, fields);
  return { fields, clashes: Object.keys(replaced).filter((name) => name in changedByOthers) };
}

/** A colleague has changed the same fields since the form was opened. Nothing was sent. */
export class ChangedByColleagueError extends Error {
  override readonly name = 'ChangedByColleagueError';

  /** `newValues` has the new value of each field, as people read it. */
  constructor(readonly newValues: Readonly<Record<string, string>>) {
    super(
      `A colleague has changed this meanwhile: ${Object.values(newValues).join(', ')}. What you typed is still here. Save again to use it.`,
    );
  }
}

/** Stands below a field that a colleague has changed. */
export function changedByColleagueText(newValue: string): string {
  return newValue
    ? `A colleague has changed this to ${newValue}. Save again to use yours.`
    : 'A colleague has emptied this field. Save again to use yours.';
}
