import type { JsonRecord } from '@/core/json/jsonRecord';
import type { MergeRules } from '@/core/json/mergeWithLatest';
import type { OpenList } from '@/resource-list/contract/openList';

import { mergeDraftWithLatest } from './mergeDraftWithLatest';
import type { RecordForm } from './recordForms';
import { type SendFormOptions, sendForm } from './sendForm';

interface Correction<Draft extends object, Reply> extends SendFormOptions<Reply> {
  readonly form: RecordForm<Draft>;
  /**
   * Loads the record as it is on the server now, with `loadLatestRow`. If a colleague has changed the same field,
   * nothing is sent, and the user reads the new value.
   */
  latest?(token: string): Promise<Draft>;
  /** Fields that only make sense together, such as an amount and its currency. */
  readonly groups?: MergeRules<Draft>['groups'];
}

/**
 * Sends only the changed fields of a record, which `changedFields` finds by comparing `opened` and `draft`. If nothing
 * was changed, the form just closes.
 */
export async function sendCorrection<Draft extends object, Reply>(
  list: OpenList,
  changes: JsonRecord,
  { latest, groups, ...sending }: Correction<Draft, Reply>,
): Promise<boolean> {
  const { form, send } = sending;
  if (Object.keys(changes).length === 0) {
    form.close();
    return false;
  }
  return sendForm(list, {
    ...sending,
    async send(token, key) {
      if (latest) mergeDraftWithLatest(form, await latest(token), { groups });
      return send(token, key);
    },
  });
}
