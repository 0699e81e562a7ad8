import type { JsonRecord } from '@/core/json/jsonRecord';
import type { OpenList } from '@/resource-list/contract/openList';

import { type LatestOptions, mergeDraftWithLatest } from './mergeDraftWithLatest';
import type { RecordForm } from './recordForms';
import { type SendFormOptions, sendForm } from './sendForm';

interface Correction<Draft extends object, Reply> extends SendFormOptions<Reply>, LatestOptions<Draft> {
  readonly form: RecordForm<Draft>;
  /**
   * Loads the record as it is on the server now, with `loadLatestRow`. If a colleague has changed the same field,
   * nothing is sent, and the user reads the new value.
   */
  latest?(token: string): Promise<Draft>;
}

/**
 * Sends only the changed fields of a record, which `changedFields` finds by comparing `opened` and `draft`. If nothing
 * was changed, the form just closes.
 */
export async function sendCorrection<Draft extends object, Reply>(
  list: OpenList,
  changes: JsonRecord,
  { latest, groups, lists, valueText, ...sending }: Correction<Draft, Reply>,
): Promise<boolean> {
  const { form, send } = sending;
  if (Object.keys(changes).length === 0) {
    form.close();
    return false;
  }
  return sendForm(list, {
    ...sending,
    async send(token, key) {
      if (latest) mergeDraftWithLatest(form, await latest(token), { groups, lists, valueText });
      return send(token, key);
    },
  });
}
