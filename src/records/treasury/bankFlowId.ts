import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';

const ID = fieldList('id', 'transfer_id', 'topup_id', 'deposit_id', 'withdraw_id', 'uuid');

/** Id of a transfer, deposit, withdrawal or top-up. Empty if the row has none. */
export function readBankFlowId(flow: JsonRecord): string {
  return firstPresentText(flow, ID);
}
