import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

export interface TransferLedger {
  readonly out_transfered_balance: readonly JsonRecord[];
  readonly in_transfered_balance: readonly JsonRecord[];
}

/** Missing if the supplier has no id, or if the balance couldn't be loaded. */
export type OptionalTransferLedger = TransferLedger | null | undefined;

const ID = fieldList('id', 'transfer_id');

export function readTransferId(transfer: JsonRecord): string {
  return firstFilledText(transfer, ID);
}

/**
 * Transfers from both suppliers' ledgers, by id. They often name a supplier that is missing in the transfer's own
 * record.
 */
export function buildBalanceTransferLedgerRowLookup(
  fromLedger?: OptionalTransferLedger,
  toLedger?: OptionalTransferLedger,
): ReadonlyMap<string, JsonRecord> {
  const byId = new Map<string, JsonRecord>();
  for (const ledger of [fromLedger, toLedger]) {
    for (const row of [...(ledger?.out_transfered_balance ?? []), ...(ledger?.in_transfered_balance ?? [])]) {
      const id = readTransferId(row);
      if (id && !byId.has(id)) byId.set(id, row);
    }
  }
  return byId;
}
