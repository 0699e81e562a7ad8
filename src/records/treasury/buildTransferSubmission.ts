import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { isUnknownSaveStatus } from '@/core/http/submissionKey';
import type { Submission } from '@/core/http/submissionMemory';
import { hasLatestContent } from '@/core/http/unconfirmedSubmission';
import { markWriteUnconfirmed } from '@/core/http/unconfirmedWrite';
import { isJsonRecord } from '@/core/json/jsonRecord';
import {
  checkUnconfirmedTransfer,
  fetchBalanceTransferMatch,
  type TransferContent,
} from '@/core/server-calls/balanceTransferLookups';
import { mutateBalanceTransferCreate } from '@/core/server-calls/balanceTransferWrites';

import { readBankFlowId } from './bankFlowId';
import { balanceTransferSubmitSpec, getBalanceTransferSubmissionId } from './unconfirmedTransfer';

export interface TransferToSave extends TransferContent {
  readonly amount: number;
  /** As YYYY-MM-DD. */
  readonly date: string;
  readonly description: string;
}

const NOT_RECORDED =
  'Save did not confirm. The transfer was not recorded. Retry is safe: the server returns the existing same-day from/to pair and amount even if this device mints a new id.';
const LOOK_UP_MS = 5000;

/**
 * Moves money between two suppliers' funds, but never twice: if no answer comes, we ask the server whether it has the
 * transfer. `listedIds` has the ids in the list.
 */
export async function buildTransferSubmission(
  token: string,
  transfer: TransferToSave,
  listedIds: ReadonlySet<string>,
): Promise<Submission> {
  const { fromId, toId, amount, date, description } = transfer;
  const content = { from_supplier_id: fromId, to_supplier_id: toId, amount: String(amount), date, description };
  const known = new Set(listedIds);
  let sentId = '';

  return {
    path: '/balance-transfers',
    content,
    newKey: await getBalanceTransferSubmissionId(balanceTransferSubmitSpec(transfer)),
    async send({ idempotencyKey: id }) {
      sentId = id;
      // If an equal transfer exists on that day, the server returns it instead of a new one.
      const equal = (await waitWithBudget(fetchBalanceTransferMatch(token, transfer), LOOK_UP_MS)).value;
      if (equal?.status === 'found') known.add(readBankFlowId(equal.transfer));
      try {
        const reply = await mutateBalanceTransferCreate(token, { id, client_request_id: id, ...content });
        return { id, ...(isJsonRecord(reply) && reply) };
      } catch (error) {
        if (!isUnknownSaveStatus(error)) throw error;
        const lookup = await checkUnconfirmedTransfer(token, id, transfer);
        if (lookup.status === 'found') return lookup.transfer;
        throw lookup.status === 'none' ? new Error(NOT_RECORDED) : markWriteUnconfirmed(error);
      }
    },
    judge(answer, contents) {
      const id = isJsonRecord(answer) ? readBankFlowId(answer) : '';
      const isOlder = id !== sentId && known.has(id);
      return !isOlder && hasLatestContent(answer, contents) ? 'booked' : 'booked before';
    },
  };
}
