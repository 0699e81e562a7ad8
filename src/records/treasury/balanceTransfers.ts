import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent, nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

import { readFirstTimestamp } from '../rowDates';
import { firstAuthorisedSupplierLabel, pickAuthorisedSupplierName } from '../suppliers/supplierNames';

/** A balance transfer moves money from one supplier's balance to another's. */
export type TransferSide = 'from' | 'to';

const IDS = { from: supplierIds('from'), to: supplierIds('to') };
const TIMES = ['created_at', 'updated_at', 'date', 'transfer_date'];
const AMOUNT = fieldList('amount', 'total_amount');

function supplierIds(side: TransferSide) {
  const nested = [`${side}_supplier`, `supplier_${side}`].flatMap((supplier) =>
    ['id', 'supplier_id', 'uuid'].map((name) => `${supplier}.${name}`),
  );
  return fieldList(`${side}_supplier_id`, `supplier_${side}_id`, `${side}_id`, ...nested);
}

function supplierOf(transfer: JsonRecord, side: TransferSide): JsonRecord | null {
  return nestedRecord(transfer, `${side}_supplier`) ?? nestedRecord(transfer, `supplier_${side}`);
}

export function readBalanceTransferSupplierId(transfer: JsonRecord, side: TransferSide): string {
  return firstFilledText(transfer, IDS[side]);
}

/** Empty if neither the transfer nor `names` has a name that may be shown. */
export function pickAuthorisedSupplierNameFromTransfer(
  transfer: JsonRecord,
  side: TransferSide,
  names?: ReadonlyMap<string, string>,
): string {
  return (
    pickAuthorisedSupplierName(supplierOf(transfer, side)) ||
    firstAuthorisedSupplierLabel(
      transfer[`${side}_supplier_name`],
      names?.get(readBalanceTransferSupplierId(transfer, side)),
    )
  );
}

export function balanceTransferRowTimeMs(transfer: JsonRecord): number {
  return readFirstTimestamp(transfer, TIMES);
}

/** Newest first. Transfers without a readable time come last. */
export function sortBalanceTransferLedgerRowsDesc<Row extends JsonRecord>(transfers: readonly Row[]): readonly Row[] {
  const times = new Map(transfers.map((transfer) => [transfer, balanceTransferRowTimeMs(transfer)]));
  return [...transfers].sort((a, b) => (times.get(b) ?? 0) - (times.get(a) ?? 0));
}

export function sumBalanceTransferAmounts(transfers: readonly JsonRecord[]): number {
  return transfers.reduce((sum, transfer) => sum + amountOrZero(firstPresent(transfer, AMOUNT)), 0);
}
