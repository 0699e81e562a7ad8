import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

/** The transfers in a supplier's balance record: those that left it and those that came in. */
export interface TransferLedger {
  readonly out_transfered_balance: readonly JsonRecord[];
  readonly in_transfered_balance: readonly JsonRecord[];
}

/** Absent when the supplier has no id or the balance could not be read. */
export type MaybeLedger = TransferLedger | null | undefined;

const ID = fieldList('id', 'transfer_id');

export function transferIdOf(transfer: JsonRecord): string {
  return firstFilledText(transfer, ID);
}

/** Both suppliers' transfers by id: their rows often name a supplier that the transfer's own row lacks. */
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
