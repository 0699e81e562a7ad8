import { ChangedByColleagueError, layOverLatest } from '@/core/json/latestRecord';

import type { RecordForm } from './recordForms';

/**
 * For servers that take only whole records: call it in `send`, with the record as it is on the server now. Returns the
 * draft to send, in which only the user's changes differ from `latest`. If a colleague has changed the same field, it
 * throws: nothing is sent, and the new value, written by `valueText`, appears below the field. The next "Save" goes
 * through, because the form then compares with `latest`.
 */
export function draftOverLatest<Draft extends object>(
  form: RecordForm<Draft>,
  latest: Draft,
  valueText: (field: string, latest: Draft) => string,
): Draft {
  const { opened, draft } = form.state;
  const { fields, clashes } = layOverLatest(opened, draft, latest);
  form.compareWith(latest, fields);
  if (clashes.length === 0) return fields;
  throw new ChangedByColleagueError(Object.fromEntries(clashes.map((field) => [field, valueText(field, latest)])));
}
