/*
 * Describes transfers: their kind, and the title, amount and caption of a posted record. The
 * reader indexes the supplier names once and then resolves both sides of each transfer, by the
 * name in the transfer or else by supplier id. Missing parts are passed on as empty strings, which
 * drop out of the title.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstPresent, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';

import type { ServerRows } from '../load/dashboardData';
import type { PostedRecordDetails } from './postedRecordKinds';

const TYPE = fieldList('transfer_type', 'type', 'transaction_type');
/**
 * The labels by `__source`. The keys are typed as unknown so that a raw JSON value can be looked
 * up without checking its type first.
 */
const SOURCES: ReadonlyMap<unknown, string> = new Map([
  ['cash-transfer', 'Cash Transfer'],
  ['balance-transfer', 'Balance Transfer'],
  ['supplier-topups', 'Supplier Topup'],
  ['cash-deposit', 'Cash Deposit'],
  ['cash-withdraw', 'Cash Withdraw'],
]);

const AMOUNT = fieldList('amount', 'total_amount');
const SUPPLIER = fieldList('supplier.supplier_name', 'supplier_name');
const SUPPLIER_NAME = fieldList('supplier_name', 'name');
const FROM = {
  name: fieldList('from_supplier.supplier_name', 'fromSupplier.supplier_name', 'source_supplier.supplier_name'),
  id: fieldList('from_supplier_id', 'fromSupplierId', 'from_supplier.id'),
};
const TO = {
  name: fieldList(
    'to_supplier.supplier_name',
    'toSupplier.supplier_name',
    'destination_supplier.supplier_name',
    'beneficiary_supplier.supplier_name',
  ),
  id: fieldList('to_supplier_id', 'toSupplierId', 'to_supplier.id'),
};
/**
 * Swahili for "not known". Stands for the missing side when the other one is known.
 */
const UNKNOWN_SIDE = '(haijulikani)';

/**
 * A type given in the transfer is shown as it is written, even if its source has a label here.
 */
export function transferKindLabel(transfer: JsonRecord): string {
  return firstPresentText(transfer, TYPE) || SOURCES.get(transfer.__source) || 'Transfer';
}

/** Some transfers have only the ids of their suppliers. */
export function createPostedTransferReader(suppliers: ServerRows): (transfer: JsonRecord) => PostedRecordDetails {
  // Ids are turned into text, to match the text that `sideOf` reads from the transfer.
  const names = new Map(suppliers.map((row) => [fieldText(row.id), firstPresentText(row, SUPPLIER_NAME)]));
  // Empty if the transfer has no name for this side and its id isn't among the suppliers.
  const sideOf = (transfer: JsonRecord, side: { readonly name: FieldList; readonly id: FieldList }) =>
    firstPresentText(transfer, side.name) || names.get(firstPresentText(transfer, side.id)) || '';
  return (transfer) => {
    const isBetweenSuppliers = transfer.__source === 'balance-transfer';
    const [from, to] = [sideOf(transfer, FROM), sideOf(transfer, TO)];
    // The general supplier is used only if neither side is known.
    const supplier = from || to ? '' : firstPresentText(transfer, SUPPLIER);
    // With both sides known, the title reads like "Cash Transfer · kutoka A · kwenda B" ("from A",
    // "to B"). With neither, the supplier follows the kind.
    const title = [
      isBetweenSuppliers ? 'Balance transfer (supplier → supplier)' : transferKindLabel(transfer),
      from && `kutoka ${from}`,
      to && `kwenda ${to}`,
      supplier && `supplier ${supplier}`,
    ];
    return {
      title: joinFilled(title, ' · '),
      truck: '-',
      amount: amountValue(firstPresent(transfer, AMOUNT)),
      expenseCategory: isBetweenSuppliers ? 'Balance supplier → supplier' : '',
      caption: from || to ? `Supplier: ${from || UNKNOWN_SIDE} → ${to || UNKNOWN_SIDE}` : '',
    };
  };
}
