import { ChangedByColleagueError, type FieldGroups, layOverLatest } from '@/core/json/latestRecord';

import type { RecordForm } from './recordForms';

interface LatestOptions<Draft extends object> {
  /** A field's new value as people read it. Null for a field that the form doesn't show. */
  valueText(field: string, latest: Draft): string | null;
  readonly groups?: FieldGroups<Draft>;
}

/**
 * For servers that take only whole records: call it in `send`, with the record as it is on the server now. Returns the
 * draft to send, in which only the user's changes differ from `latest`. If a colleague has changed the same field, it
 * throws: nothing is sent, and the new value appears below the field. The next "Save" goes through, because the form
 * then compares with `latest`.
 */
export function draftOverLatest<Draft extends object>(
  form: RecordForm<Draft>,
  latest: Draft,
  { valueText, groups }: LatestOptions<Draft>,
): Draft {
  const { opened, draft } = form.state;
  const { fields, clashes } = layOverLatest(opened, draft, latest, groups);
  form.compareWith(latest, groups);
  if (clashes.length === 0) return fields;
  const news = clashes.flatMap((field) => {
    const text = valueText(field, latest);
    return text === null ? [] : [[field, text]];
  });
  throw new ChangedByColleagueError(Object.fromEntries(news));
}
