import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresentRecord, joinFilled, nestedRecord } from '@/core/json/recordFields';
import { readTimestamp } from '@/records/rowDates';
import { sortBalanceTransferLedgerRowsDesc } from '@/records/treasury/balanceTransfers';
import { formatExportDateCell } from '@/reports/writers/exportDates';
import { numericCell } from '@/reports/writers/recordSheet';
import type { ReportRow, ReportSection } from '@/reports/writers/reportModel';

interface Movements {
  readonly transactions: readonly JsonRecord[];
  readonly orders: readonly JsonRecord[];
  readonly history: readonly JsonRecord[];
  readonly topups: readonly JsonRecord[];
  readonly transfersOut: readonly JsonRecord[];
  readonly transfersIn: readonly JsonRecord[];
}

const PAYMENT_DATE = fieldList('payment_date', 'date', 'created_at');
const INVOICE_NUMBER = fieldList('invoice_number', 'number');
const ACCOUNT_NAME = fieldList('account_name', 'label', 'name', 'bank_name');
const ACCOUNT_NUMBER = fieldList('account_number', 'number');
const OWN_ACCOUNT_NAME = fieldList('account_name', 'bank_account_name', 'account_label');
const HISTORY_DATE = fieldList('date', 'created_at', 'updated_at');
const TOPUP_DATE = fieldList('created_at', 'updated_at', 'date');
const TOPUP_ACCOUNT = fieldList('account', 'fromAccount', 'from_account');
const TOPUP_ACCOUNT_ID = fieldList('from_account_id', 'account_id');
const ORDER_DATE = fieldList('created_at', 'order_date', 'date');
const ORDER_STATUS = fieldList('status', 'order_status');
const ORDER_REFERENCE = fieldList('order_number', 'order_no', 'reference', 'purchase_reference', 'po_number');
const ORDER_NOTES = fieldList('notes', 'description');
const PARTIES = { from: partyFields('from'), to: partyFields('to') };

function partyFields(side: 'from' | 'to') {
  const names = ['supplier_name', 'name', 'company_name', 'title', 'display_name'];
  return fieldList(...names.map((name) => `${side}_supplier.${name}`), `${side}_supplier_name`);
}

/** Tables of a supplier's payments, top-ups, balance transfers and stock orders. */
export function buildSupplierMovementSections(movements: Movements): readonly ReportSection[] {
  const { transactions, orders, history, topups, transfersOut, transfersIn } = movements;
  return [
    {
      heading: 'Invoice payments (transactions)',
      rows: [
        [
          'Payment date',
          'Amount paid (TZS)',
          'Amount paid (USD)',
          'VAT on bank deposit',
          'Description',
          'Invoice',
          'Bank account',
        ],
        ...transactions.map((payment) => [
          dateCell(payment, PAYMENT_DATE),
          numericCell(payment.amount_paid),
          numericCell(payment.amount_paid_usd),
          String(payment.include_vat_on_bank_deposit ?? ''),
          fieldText(payment.description),
          readInvoiceSnippet(payment),
          readTransactionAccountLabel(payment),
        ]),
      ],
    },
    {
      heading: 'Balance ledger (manual entries)',
      rows: [
        ['Date', 'Amount (TZS)', 'Description', 'Added by', 'Updated by'],
        ...history.map((entry) => [
          dateCell(entry, HISTORY_DATE),
          numericCell(entry.amount),
          fieldText(entry.description),
          fieldText(entry.added_by),
          fieldText(entry.updated_by),
        ]),
      ],
    },
    {
      heading: 'Bank top-ups',
      rows: [
        ['Created', 'Amount (TZS)', 'Converted', 'Exchange', 'Rate', 'Status', 'Description', 'From bank account'],
        ...topups.map((topup) => [
          dateCell(topup, TOPUP_DATE),
          numericCell(topup.amount),
          numericCell(topup.converted_amount),
          fieldText(topup.exchange_type),
          numericCell(topup.rate),
          fieldText(topup.status),
          fieldText(topup.description),
          readBankAccountLabelFromTopup(topup),
        ]),
      ],
    },
    { heading: 'Balance transfers out (from this supplier)', rows: transferRows(transfersOut) },
    { heading: 'Balance transfers in (to this supplier)', rows: transferRows(transfersIn) },
    {
      heading: 'Stock orders',
      rows: [
        ['Created', 'Status', 'Order / reference (readable)', 'Notes'],
        ...orders.map((order) => [
          dateCell(order, ORDER_DATE),
          firstFilledText(order, ORDER_STATUS),
          readStockOrderHumanLabel(order),
          firstFilledText(order, ORDER_NOTES),
        ]),
      ],
    },
  ];
}

function dateCell(row: JsonRecord, fields: typeof PAYMENT_DATE): string {
  return formatExportDateCell(firstFilledText(row, fields)) || '—';
}

function readInvoiceSnippet(payment: JsonRecord): string {
  const invoice = nestedRecord(payment, 'invoice');
  const number = firstFilledText(invoice, INVOICE_NUMBER);
  const snippet = joinFilled([number && `Inv ${number}`, fieldText(invoice?.invoice_type)], ' · ');
  return snippet || fieldText(payment.invoice_number) || '—';
}

function readTransactionAccountLabel(payment: JsonRecord): string {
  const account = nestedRecord(payment, 'account');
  const name = firstFilledText(account, ACCOUNT_NAME);
  const number = firstFilledText(account, ACCOUNT_NUMBER);
  if (name) return number ? `${name} (${number})` : name;
  return firstFilledText(payment, OWN_ACCOUNT_NAME) || '—';
}

function readBankAccountLabelFromTopup(topup: JsonRecord): string {
  const account = firstPresentRecord(topup, TOPUP_ACCOUNT);
  const label = joinFilled([account?.bank_name, account?.account_name, account?.account_number].map(fieldText), ' · ');
  const id = firstFilledText(topup, TOPUP_ACCOUNT_ID);
  return label || (id ? `Account id: ${id}` : '—');
}

function transferRows(transfers: readonly JsonRecord[]): readonly ReportRow[] {
  return [
    ['Date', 'Amount (TZS)', 'Description', 'From supplier', 'To supplier'],
    ...sortBalanceTransferLedgerRowsDesc(transfers).map((transfer) => [
      transferDay(transfer),
      numericCell(transfer.amount),
      fieldText(transfer.description),
      firstFilledText(transfer, PARTIES.from) || '—',
      firstFilledText(transfer, PARTIES.to) || '—',
    ]),
  ];
}

const TRANSFER_DATE = fieldList('date', 'transfer_date', 'created_at');

function transferDay(transfer: JsonRecord): string {
  const text = firstFilledText(transfer, TRANSFER_DATE);
  const isDate = /^\d{4}-\d\d-\d\d/.test(text) || readTimestamp(text) !== null;
  return formatExportDateCell(isDate ? text : transfer.created_at) || '—';
}

function readStockOrderHumanLabel(order: JsonRecord): string {
  const reference = firstFilledText(order, ORDER_REFERENCE);
  const status = firstFilledText(order, ORDER_STATUS);
  return (reference && status ? `${reference} (${status})` : reference || status) || '—';
}
