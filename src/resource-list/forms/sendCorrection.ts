import type { JsonRecord } from '@/core/json/jsonRecord';
import type { OpenList } from '@/resource-list/contract/openList';

import type { SentForm } from './recordForms';
import { type Sending, sendForm } from './sendForm';

interface Correction<Reply> extends Sending<Reply> {
  readonly form: SentForm & { close(): void };
}

/**
 * Sends what was changed of a record: what `changedFields` finds between the form as it was opened and as it is now.
 * A form in which nothing was changed just closes.
 */
export async function sendCorrection<Reply>(
  list: OpenList,
  changes: JsonRecord,
  sending: Correction<Reply>,
): Promise<boolean> {
  if (Object.keys(changes).length > 0) return sendForm(list, sending);
  sending.form.close();
  return false;
}
