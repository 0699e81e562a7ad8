import type { JsonRecord } from '@/core/json/jsonRecord';
import type { OpenList } from '@/resource-list/contract/openList';

import type { SentForm } from './recordForms';
import { type SendOptions, sendForm } from './sendForm';

interface Correction<Reply> extends SendOptions<Reply> {
  readonly form: SentForm & { close(): void };
}

/**
 * Sends only the changed fields of a record, which `changedFields` finds by comparing `opened` and `draft`. If nothing
 * was changed, the form just closes.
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
