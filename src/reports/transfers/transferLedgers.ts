import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

export interface TransferLedger {
  readonly out_transfered_balance: readonly JsonRecord[];
  readonly in_transfered_balance: readonly JsonRecord[];
}

/** Missing if the supplier has no id, or if the balance couldn't be loaded. */
export type MaybeLedger = TransferLedger | null | undefined;

const ID = fieldList('id', 'transfer_id');

export function transferIdOf(transfer: JsonRecord): string {
  return firstFilledText(transfer, ID);
}

/**
 * Transfers from both suppliers' ledgers, by id. They often name a supplier that is missing in the transfer's own
 * record.
 */
export function buildBalanceTransferLedgerRowLookup(
  fromLedger?: MaybeLedger,
  toLedger?: MaybeLedger,
): ReadonlyMap<string, JsonRecord> {
  const byId = new Map<string, JsonRecord>();
  for (const ledger of [fromLedger, toLedger]) {
    for (const row of [...(ledger?.out_transfered_balance ?? []), ...(ledger?.in_transfered_balance ?? [])]) {
      const id = transferIdOf(row);
      if (id && !byId.has(id)) byId.set(id, row);
    }
  }
  return byId;
}
