import type { JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';

import { normalizeSingleEntityRecord } from '../replyRows';
import {
  pickAuthorisedSupplierNameFromTransfer,
  readBalanceTransferSupplierId,
  type TransferSide,
} from './balanceTransfers';

const SIDES: readonly TransferSide[] = ['from', 'to'];

export function collectBalanceTransferSupplierIds(transfers: readonly JsonRecord[]): readonly string[] {
  const ids = transfers.flatMap((transfer) => SIDES.map((side) => readBalanceTransferSupplierId(transfer, side)));
  return [...new Set(ids)].filter(Boolean);
}

/** Adds the suppliers' names to the transfer. Returns the same transfer if no name is known. */
export function stampBalanceTransferAuthorisedNames(
  transfer: JsonRecord,
  names?: ReadonlyMap<string, string>,
): JsonRecord {
  return SIDES.reduce((stamped, side) => {
    const name = pickAuthorisedSupplierNameFromTransfer(transfer, side, names);
    if (!name) return stamped;
    const id = readBalanceTransferSupplierId(transfer, side) || nestedRecord(transfer, `${side}_supplier`)?.id;
    return withTransferSupplierName(stamped, side, name, { id });
  }, transfer);
}

/** A copy with the supplier's name in every field that other code reads. */
export function withTransferSupplierName(
  transfer: JsonRecord,
  side: TransferSide,
  name: string,
  facts: JsonRecord = {},
): JsonRecord {
  const supplier = {
    ...normalizeSingleEntityRecord(transfer[`${side}_supplier`]),
    ...facts,
    supplier_name: name,
    name,
  };
  return { ...transfer, [`${side}_supplier_name`]: name, [`${side}_supplier`]: supplier };
}
