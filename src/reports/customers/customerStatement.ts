import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatDeviceNumber, formatMoney, formatMoneyWithCents } from '@/core/money/moneyText';
import type { InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { parseMoneyForExport } from '@/records/invoices/invoiceCells';
import { normalizeInvoiceListRow } from '@/records/invoices/invoiceListRow';
import { invoicedAmount, readInvoiceCurrency, unpaidInvoiceAmount } from '@/records/invoices/invoiceMoney';
import { readInvoiceDate, readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { readInvoiceTransactions } from '@/records/invoices/payments/paymentLines';
import { readFirstTimestamp } from '@/records/rowDates';
import { routeFrom, routeTo, truckPlate } from '@/reports/invoices/exportCells';
import {
  type ExportDateRange,
  filterRecordsByStatementRange,
  formatExportDateCell,
  formatExportGeneratedDate,
} from '@/reports/writers/exportDates';
import { amountCell, type ReportCell, type ReportRow, type ReportSection } from '@/reports/writers/reportModel';

import { buildCustomerFullDetailRows } from './customerSheets';

export interface CustomerInvoiceSummary {
  readonly count: number;
  readonly unpaidCount: number;
  readonly totalTzs: number;
  readonly totalUsd: number;
  readonly unpaidTzs: number;
  readonly unpaidUsd: number;
}

const NO_INVOICES = 'No invoices returned for this customer.';
const HEADER = [
  '#',
  'Invoice number',
  'Invoice type',
  'Truck number',
  'Route from',
  'Route to',
  'Invoice date',
  'Invoice amount',
  'Paid amount',
  'Unpaid amount',
  'Status',
  'Invoice payment date (on record)',
  'Earlier / partial payments (date · amount)',
  'Latest / final payment (date · amount)',
  'All payments oldest → newest',
];
const PAID_ON = fieldList('payment_date', 'created_at');
const INVOICE_TIMES = ['invoice_date', 'created_at', 'updated_at'] as const;
const PAYMENT_TIMES = ['payment_date', 'created_at', 'updated_at'];

/** Adds up the invoices, each in its own currency. */
export function summarizeCustomerInvoices(invoices: readonly JsonRecord[]): CustomerInvoiceSummary {
  const sum = { count: invoices.length, unpaidCount: 0, totalTzs: 0, totalUsd: 0, unpaidTzs: 0, unpaidUsd: 0 };
  for (const invoice of invoices) {
    const total = invoicedAmount(invoice);
    const unpaid = unpaidInvoiceAmount(invoice);
    sum.totalTzs += total?.tzs ?? 0;
    sum.totalUsd += total?.usd ?? 0;
    sum.unpaidTzs += unpaid.tzs;
    sum.unpaidUsd += unpaid.usd;
    if (unpaid.tzs > 0 || unpaid.usd > 0) sum.unpaidCount += 1;
  }
  return sum;
}

/** Without a range, returns all invoices. */
export function filterInvoicesByDateRange(invoices: readonly JsonRecord[], { fromYmd, toYmd }: ExportDateRange) {
  return filterRecordsByStatementRange(invoices, INVOICE_TIMES, fromYmd, toYmd);
}

/** A row for each invoice with its payments, newest invoice first. */
export function buildCustomerInvoiceStatementRows(invoices: readonly JsonRecord[]): readonly ReportRow[] {
  if (invoices.length === 0) return [HEADER, HEADER.map((_title, column) => (column === 1 ? NO_INVOICES : '—'))];
  const newestFirst = [...invoices].sort(
    (a, b) => readFirstTimestamp(b, INVOICE_TIMES) - readFirstTimestamp(a, INVOICE_TIMES),
  );
  return [HEADER, ...newestFirst.map((row, index) => statementRow(normalizeInvoiceListRow(row), index + 1))];
}

function statementRow(invoice: JsonRecord, place: number): ReportRow {
  return [
    place,
    readInvoiceNumber(invoice),
    customerInvoiceSourceLabel(invoice),
    truckPlate(invoice),
    routeFrom(invoice),
    routeTo(invoice),
    formatExportDateCell(readInvoiceDate(invoice)),
    amountOf(invoice, 'total_amount'),
    amountOf(invoice, 'paid_amount'),
    amountOf(invoice, 'unpaid_amount'),
    fieldText(invoice.status) || '—',
    formatExportDateCell(invoice.payment_date) || '—',
    ...paymentCells(invoice),
  ];
}

/** What the invoice is for. Most invoices are for a trip. */
export function customerInvoiceSourceLabel(invoice: JsonRecord): string {
  const source = fieldText(invoice.invoice_source).toLowerCase();
  if (source === 'purchase_for_customer' || fieldText(invoice.stock_order_id)) return 'Purchase for Customer';
  return source || 'Trip invoice';
}

/** In the invoice's own currency. The shillings of a dollar invoice are the same money converted. */
function amountOf(invoice: JsonRecord, field: string): ReportCell {
  const dollars = readInvoiceCurrency(invoice) === 'usd' ? amountValue(invoice[`${field}_usd`]) : Number.NaN;
  if (Number.isFinite(dollars)) return amountCell(formatMoneyWithCents(dollars, 'USD'), dollars);
  const amount = parseMoneyForExport(invoice[field]);
  return amount === null ? '—' : amountCell(formatMoney(amount), amount);
}

/** Three cells: the earlier payments, the latest payment, and all payments. */
function paymentCells(invoice: JsonRecord): readonly string[] {
  const lines = [...readInvoiceTransactions(invoice)]
    .sort((a, b) => readFirstTimestamp(a, PAYMENT_TIMES) - readFirstTimestamp(b, PAYMENT_TIMES))
    .map((payment) => paymentLine(payment, readInvoiceCurrency(invoice)));
  const isPartOnly = lines.length === 1 && !invoiceLooksFullySettled(invoice);
  const earlier = isPartOnly ? lines : lines.slice(0, -1);
  const latest = isPartOnly ? [] : lines.slice(-1);
  return [earlier, latest, lines].map((some) => some.join('; ') || '—');
}

function paymentLine(payment: JsonRecord, currency: InvoiceCurrency): string {
  const day = formatExportDateCell(firstFilledText(payment, PAID_ON)) || '—';
  const paid = parseMoneyForExport(payment.amount_paid);
  const dollars = amountValue(payment.amount_paid_usd);
  const inDollars = Number.isFinite(dollars) && dollars !== 0 && `USD ${formatDeviceNumber(dollars, 0, 2)}`;
  const inShillings = !(inDollars && currency === 'usd') && (paid === null ? '—' : formatMoney(paid));
  return joinFilled([day, inShillings, inDollars], ' · ');
}

function invoiceLooksFullySettled(invoice: JsonRecord): boolean {
  const status = fieldText(invoice.status).toLowerCase();
  if (/unpaid|part|pending|due/.test(status)) return false;
  if (/paid|closed|completed/.test(status)) return true;
  return (parseMoneyForExport(invoice.unpaid_amount) ?? 1) <= 0;
}

export function buildCustomerStatementPdfSections(
  customer: JsonRecord,
  name: string,
  invoices: readonly JsonRecord[],
  range: ExportDateRange,
): readonly ReportSection[] {
  const { fromYmd, toYmd } = range;
  const exported = filterInvoicesByDateRange(invoices, range);
  const period: readonly ReportRow[] =
    fromYmd || toYmd
      ? [
          ['Statement period (invoices)', `${fromYmd ?? '…'} → ${toYmd ?? '…'} (inclusive)`],
          ['Invoice rows (full list)', invoices.length],
          ['Invoice rows (in export, filtered)', exported.length],
        ]
      : [['Invoice rows in export', exported.length]];
  return [
    {
      heading: 'Statement summary',
      rows: [['Field', 'Value'], ['Customer name', name], ['Generated', formatExportGeneratedDate()], ...period],
    },
    { heading: 'Customer profile', rows: buildCustomerFullDetailRows(customer) },
    {
      heading: 'Invoices (number, truck, route, amounts, payment history)',
      rows: buildCustomerInvoiceStatementRows(exported),
    },
  ];
}
