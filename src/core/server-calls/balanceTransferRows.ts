import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { requestFirstKnownAddress } from '@/core/http/requestFirstKnownAddress';
import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { parseTime } from '@/core/time/parseTime';

import { dedupeRows } from './listCalls';

/** The transfer's id, which older and newer servers name differently. Empty if the row has none. */
export function balanceTransferId(row: JsonRecord): string {
  const { id, uuid, transfer_id, transferId, reference_id, referenceId } = row;
  return fieldText(id ?? uuid ?? transfer_id ?? transferId ?? reference_id ?? referenceId);
}

/** Rows with the same time or without a readable time keep the server's order. */
export function sortNewestTransfersFirst(rows: readonly JsonRecord[]): readonly JsonRecord[] {
  return rows
    .map((row) => ({ row, time: rowTime(row) }))
    .sort((a, b) => b.time - a.time)
    .map(({ row }) => row);
}

function rowTime({ created_at, date, updated_at, transfer_date }: JsonRecord): number {
  return parseTime(fieldText(created_at ?? date ?? updated_at ?? transfer_date)) || 0;
}

/** Reads transfers from the suppliers' records, if the list of transfers can't be loaded. */
export async function fetchBalanceTransferListPreview(token: string): Promise<readonly JsonRecord[] | null> {
  try {
    const suppliers = await requestFirstKnownAddress(
      ['/supplier-balances', '/suppliers'],
      () => true,
      async (path) => normalizeApiListResponse(await fetchAuthedResource(path, token)),
    );
    const transfers = suppliers
      .flatMap(({ in_transfered_balance, out_transfered_balance }) => [in_transfered_balance, out_transfered_balance])
      .flatMap(readRecords)
      .filter(balanceTransferId);
    return sortNewestTransfersFirst(dedupeRows(transfers, balanceTransferId));
  } catch {
    return null;
  }
}
