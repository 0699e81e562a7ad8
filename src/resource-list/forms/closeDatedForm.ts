import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { emptyIfToday } from '@/core/time/businessTime';

import type { RecordForm, TextFieldName } from './recordForms';

/**
 * Closes a form that proposes today's date, but keeps its draft. When it opens again, it proposes the current day,
 * unless the user has chosen another one. While a payment is unconfirmed, its date stays, so that a retry is the same
 * payment.
 */
export function closeDatedForm<Draft extends object>(form: RecordForm<Draft>, field: TextFieldName<Draft>): void {
  const isUnconfirmed = getUnconfirmedSubmissions().some((sent) => sent.form.includes(form.key));
  if (!isUnconfirmed) form.updateText(field, emptyIfToday(String(form.state.draft[field])));
  form.close();
}
