import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { businessDay, emptyIfToday } from '@/core/time/businessTime';

import type { RecordForm, TextFieldName } from './recordForms';

/** Opens a form as it was left. If its date is empty, the form proposes today. */
export function openDatedForm<Draft extends object>(form: RecordForm<Draft>, field: TextFieldName<Draft>): void {
  form.open();
  if (!form.state.draft[field]) form.suggestText(field, businessDay());
}

/**
 * Closes a form that proposes today's date, but keeps its draft. When it opens again, it proposes the current day,
 * unless the user has chosen another one.
 */
export function closeDatedForm<Draft extends object>(form: RecordForm<Draft>, field: TextFieldName<Draft>): void {
  if (!isUnconfirmed(form)) form.updateText(field, emptyIfToday(String(form.state.draft[field])));
  form.close();
}

/** For a form that stays open past midnight. */
export function proposeNextDay<Draft extends object>(
  form: RecordForm<Draft>,
  field: TextFieldName<Draft>,
  day: string,
): void {
  if (!isUnconfirmed(form)) form.suggestText(field, day);
}

/** While a payment is unconfirmed, its date stays, so that a retry is the same payment. */
function isUnconfirmed<Draft extends object>({ key }: RecordForm<Draft>): boolean {
  return getUnconfirmedSubmissions().some(({ form }) => form.includes(key));
}
