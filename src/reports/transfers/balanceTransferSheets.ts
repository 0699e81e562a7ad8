import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyTwoDecimals } from '@/core/money/moneyText';
import { pickAuthorisedSupplierNameFromTransfer, type TransferSide } from '@/records/treasury/balanceTransfers';
import {
  amountCell,
  type ReportCell,
  type ReportRow,
  type ReportSection,
  type ReportSheet,
} from '@/reports/writers/reportModel';
import { formatTransferAmount } from './balanceTransferVoucher';
import { type OptionalTransferLedger, readTransferId } from './transferLedgers';

const DATE = fieldList('date', 'created_at');

/** All details of a transfer, with its lines in both suppliers' ledgers. */
export function buildBalanceTransferExcelSections(
  transfer: JsonRecord,
  fromLedger?: OptionalTransferLedger,
  toLedger?: OptionalTransferLedger,
): readonly ReportSection[] {
  return sheetsOf(transfer, fromLedger, toLedger).map(({ heading, rows }) => ({ heading, rows }));
}

export function buildBalanceTransferExportSheets(
  transfer: JsonRecord,
  fromLedger?: OptionalTransferLedger,
  toLedger?: OptionalTransferLedger,
): readonly ReportSheet[] {
  return sheetsOf(transfer, fromLedger, toLedger).map(({ name, rows }) => ({ name, rows }));
}

function sheetsOf(
  transfer: JsonRecord,
  fromLedger: OptionalTransferLedger,
  toLedger: OptionalTransferLedger,
): readonly (ReportSection & { readonly name: string })[] {
  const lines = ledgerLines(transfer, fromLedger, toLedger);
  const details = { heading: 'Transfer', name: 'Transfer', rows: detailRows(transfer) };
  if (lines.length === 0) return [details];
  const header = ['Leg', 'Date', 'Amount', 'Counterparty'];
  return [
    details,
    { heading: 'This transfer — supplier ledger lines', name: 'Ledger lines', rows: [header, ...lines] },
  ];
}

function detailRows(transfer: JsonRecord): readonly ReportRow[] {
  const text = (name: string) => fieldText(transfer[name]) || '—';
  return [
    ['Field', 'Value'],
    ['Transfer ID', readTransferId(transfer) || '—'],
    ['From supplier', nameOf(transfer, 'from')],
    ['From supplier ID', text('from_supplier_id')],
    ['To supplier', nameOf(transfer, 'to')],
    ['To supplier ID', text('to_supplier_id')],
    ['Amount', formatTransferAmount(transfer)],
    ['Description', text('description')],
    ['Date', firstFilledText(transfer, DATE) || '—'],
    ['Created at', text('created_at')],
    ['Updated at', text('updated_at')],
  ];
}

function ledgerLines(
  transfer: JsonRecord,
  fromLedger: OptionalTransferLedger,
  toLedger: OptionalTransferLedger,
): readonly ReportRow[] {
  const id = readTransferId(transfer);
  const lineIn = (rows: readonly JsonRecord[] | undefined, leg: string, counterparty: TransferSide) => {
    const row = id ? rows?.find((known) => fieldText(known.id) === id) : undefined;
    return row ? [[leg, firstFilledText(row, DATE) || '—', ledgerAmount(row), nameOf(row, counterparty)]] : [];
  };
  return [
    ...lineIn(fromLedger?.out_transfered_balance, 'OUT (from supplier)', 'to'),
    ...lineIn(toLedger?.in_transfered_balance, 'IN (to supplier)', 'from'),
  ];
}

function nameOf(transfer: JsonRecord, side: TransferSide): string {
  return pickAuthorisedSupplierNameFromTransfer(transfer, side) || '—';
}

function ledgerAmount({ amount }: JsonRecord): ReportCell {
  const text = fieldText(amount);
  const value = amountValue(text);
  return text && Number.isFinite(value) ? amountCell(formatMoneyTwoDecimals(value), value) : text || '—';
}
