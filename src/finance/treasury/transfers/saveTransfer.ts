import { ApiRequestError } from '@/core/http/apiRequestError';
import { isUnknownSaveStatus } from '@/core/http/submissionKey';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { settleDoubtfulBalanceTransfer } from '@/core/server-calls/balanceTransferLookups';
import { mutateBalanceTransferCreate } from '@/core/server-calls/balanceTransferWrites';

import { balanceTransferSubmitSpec, openBalanceTransferSubmission } from './transferSubmission';

export interface TransferToSave {
  readonly fromId: string;
  readonly toId: string;
  readonly amount: number;
  /** As YYYY-MM-DD. */
  readonly date: string;
  readonly description: string;
}

export interface SavedTransfer {
  /** Under which it was sent. The server may know the transfer by the id of an earlier, equal one. */
  readonly sentId: string;
  readonly record: JsonRecord;
}

const NOT_RECORDED =
  'Save did not confirm. The transfer was not recorded. Retry is safe: the server returns the existing same-day from/to pair and amount even if this device mints a new id.';

/** Moves funds between two suppliers once. When no answer comes, the server is asked whether it has the transfer. */
export async function saveTransfer(token: string, transfer: TransferToSave): Promise<SavedTransfer> {
  const { fromId, toId, amount, date, description } = transfer;
  const sentId = await openBalanceTransferSubmission(balanceTransferSubmitSpec(transfer));
  const body = {
    id: sentId,
    client_request_id: sentId,
    from_supplier_id: fromId,
    to_supplier_id: toId,
    amount: String(amount),
    date,
    description,
  };
  try {
    const reply = await mutateBalanceTransferCreate(token, body);
    return { sentId, record: isJsonRecord(reply) ? reply : {} };
  } catch (error) {
    if (!isUnknownSaveStatus(error)) throw error;
    const lookup = await settleDoubtfulBalanceTransfer(token, sentId, transfer);
    if (lookup.status === 'found') return { sentId, record: lookup.transfer };
    if (lookup.status === 'none') throw new Error(NOT_RECORDED);
    throw stillUnknown(error);
  }
}

/** Nobody has said whether the transfer is there, so the user mustn't read that it isn't. */
function stillUnknown(error: unknown): unknown {
  if (!(error instanceof ApiRequestError)) return error;
  const { code, request, response } = error;
  return new ApiRequestError(error.message, { code, request, response, unclearWrite: true });
}
