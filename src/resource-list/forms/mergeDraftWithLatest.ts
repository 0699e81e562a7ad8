import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { ChangedByColleagueError, type MergeRules, mergeWithLatest } from '@/core/json/mergeWithLatest';

import type { RecordForm } from './recordForms';

export interface LatestOptions<Draft extends object> extends MergeRules<Draft> {
  /**
   * A field's new value as people read it. Null for a field that the form doesn't show. By default,
   * `readDraftFieldText`.
   */
  valueText?(field: string, latest: Draft): string | null;
}

/**
 * Call it in `send`, with the record as it is on the server now. Returns the draft to send, in which only the user's
 * changes differ from `latest`. If a colleague has changed the same field, it throws: nothing is sent, and the new
 * value appears below the field. The next "Save" goes through, because the form then compares with `latest`.
 */
export function mergeDraftWithLatest<Draft extends object>(
  form: RecordForm<Draft>,
  latest: Draft,
  { valueText = readDraftFieldText, ...rules }: LatestOptions<Draft> = {},
): Draft {
  const { openedDraft, draft } = form.state;
  const { fields, clashes } = mergeWithLatest(openedDraft, draft, latest, rules);
  form.mergeLatest(latest, rules);
  if (clashes.length === 0) return fields;
  const news = clashes.flatMap((field) => {
    const text = valueText(field, latest);
    return text === null ? [] : [[field, text]];
  });
  throw new ChangedByColleagueError(Object.fromEntries(news));
}

/** The text that a form shows in this field, or the label of a choice. */
export function readDraftFieldText(field: string, draft: object): string | null {
  const value: unknown = new Map(Object.entries(draft)).get(field);
  if (isJsonRecord(value)) return fieldText(value.label);
  return typeof value === 'string' ? value : null;
}
