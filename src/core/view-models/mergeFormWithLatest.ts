import { isNotFoundError } from '@/core/http/errorTests';
import { ChangedByColleagueError, LATEST_NOT_LOADED, mergeWithLatest } from '@/core/json/mergeWithLatest';
import { changedFields } from '@/core/json/sentFields';

/** One field of a form, or several that only make sense together, such as a quantity and its price. */
export interface FormPart<Form> {
  readonly label: string;
  readonly fields: readonly (keyof Form)[];
  /** The part as users read it. Without `value`, two forms with the same text have the same part. */
  formatText(form: Form): string;
  /** For parts whose text doesn't tell them apart, such as two suppliers with the same name. */
  value?(form: Form): unknown;
  /**
   * For a list whose entries count one by one: merges them with `mergeListWithLatest`. The form gets the merged `fields`
   * even if some entries clash, so that the next save replaces only those.
   */
  mergeEntries?(versions: FormVersions<Form>): { readonly fields: Partial<Form>; readonly hasClash: boolean };
}

/** A text field that is a part of its own. */
export function textPart<Field extends string>(
  label: string,
  field: Field,
): Omit<FormPart<Readonly<Record<Field, string>>>, 'mergeEntries'> {
  return { label, fields: [field], formatText: (form) => form[field].trim() };
}

interface FormVersions<Form> {
  /** The form as it was when it was opened or last saved. */
  readonly opened: Form;
  readonly typed: Form;
  /** The record as it is on the server now. */
  readonly latest: Form;
}

interface FormOverLatest<Form> {
  /** What the user has typed, with what colleagues have changed elsewhere in the record. */
  readonly form: Form;
  /** Throws if a colleague has changed the same part. Call it before anything is sent. */
  requireNoClash(): void;
}

/**
 * `mergeWithLatest` for view models that send whole records. Compares what users read in the form, not the record's
 * values.
 */
export function mergeFormWithLatest<Form extends object>(
  parts: readonly FormPart<Form>[],
  versions: FormVersions<Form>,
): FormOverLatest<Form> {
  const { opened, typed, latest } = versions;
  const valuesOf = (form: Form) =>
    Object.fromEntries(
      parts.map(({ label, formatText, value = formatText }): [string, unknown] => [label, value(form)]),
    );
  const { fields: merged, clashes } = mergeWithLatest(valuesOf(opened), valuesOf(typed), valuesOf(latest));
  const fromColleagues = changedFields(valuesOf(typed), merged);
  const form = { ...typed };
  const clashing: FormPart<Form>[] = [];
  for (const part of parts) {
    const { label, fields } = part;
    if (label in fromColleagues) for (const field of fields) form[field] = latest[field];
    if (!clashes.includes(label)) continue;
    const entries = part.mergeEntries?.(versions);
    if (entries) Object.assign(form, entries.fields);
    if (!entries || entries.hasClash) clashing.push(part);
  }
  return {
    form,
    requireNoClash() {
      if (clashing.length === 0) return;
      throw new ChangedByColleagueError(
        Object.fromEntries(
          clashing.map(({ label, formatText }) => [label, `${label} (${formatText(latest) || 'empty'})`]),
        ),
      );
    },
  };
}

/** Returns the record as it is on the server now. If it can't be loaded, the user reads that nothing was saved. */
export async function requireLatestRecord<Latest>(request: Promise<Latest>): Promise<Latest> {
  return request.catch((error: unknown) => {
    // The server says in its own words that the record is gone.
    if (isNotFoundError(error)) throw error;
    throw new Error(LATEST_NOT_LOADED);
  });
}
