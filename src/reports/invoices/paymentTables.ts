/*
 * Lays out payments as text in two forms: details joined into one cell, and a ledger with a row
 * per payment. For the ledger, `ledgerLines` goes through the payments of one invoice in time
 * order and keeps running totals; `buildRegistrationPaymentLedgerTable` then merges the lines of
 * all invoices by day. The totals have to be worked out before that merge, as they belong to the
 * invoice and not to the row above.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatWhole } from '@/core/money/moneyText';
import { compareTexts } from '@/core/text/compareTexts';
import { cell, moneyCellTzs, moneyCellUsd, parseMoneyForExport } from '@/records/invoices/invoiceCells';
import { normalizeInvoiceListRow } from '@/records/invoices/invoiceListRow';
import {
  readInvoiceCustomerName,
  readInvoiceDate,
  readInvoiceNumberOrId,
  readInvoiceTruckNumber,
} from '@/records/invoices/invoiceParties';
import {
  readInvoiceTransactionsWithFallback,
  sortTransactionsChrono,
  transactionDateYmd,
  transactionPaymentLabel,
} from '@/records/invoices/payments/paymentLines';
import { formatExportDateCell } from '@/reports/writers/exportDates';

/** The cells for a payment in a statement. Without a payment, they are empty. */
export function formatTxTzsUsdCells(payment: JsonRecord | undefined) {
  if (!payment) return { tzs: '', usd: '', date: '', kind: '' };
  return {
    tzs: moneyCellTzs(payment, 'amount_paid'),
    usd: moneyCellUsd(payment, 'amount_paid_usd'),
    date: formatExportDateCell(transactionDateYmd(payment)),
    kind: transactionPaymentLabel(payment),
  };
}

export function joinAllPaymentDetails(payments: readonly JsonRecord[]): string {
  return payments
    .map((payment) => {
      const { date, kind, tzs, usd } = formatTxTzsUsdCells(payment);
      return joinFilled([date, kind, tzs, usd, cell(payment, 'description')], ' — ');
    })
    .join(' | ');
}

/** The payments made after the statement's period. */
export function joinAfterRangePaymentDetails(payments: readonly JsonRecord[], rangeEnd: string): string {
  const end = rangeEnd.trim();
  // Days as YYYY-MM-DD sort correctly as plain text. The length test drops payments without a full
  // date. A payment on the last day itself isn't later: with an end of 2026-03-31, only 2026-04-01
  // and after pass.
  const isLater = (day: string) => day.length === 10 && day > end;
  // An empty end gives an empty text. Without this check, any dated payment would count as later
  // than ''.
  return end && joinAllPaymentDetails(payments.filter((payment) => isLater(transactionDateYmd(payment))));
}

const LEDGER_HEADER = [
  'Registration',
  'Customer',
  'Invoice number',
  'Truck',
  'Invoice date',
  'Invoice total TZS',
  'Invoice total USD',
  'Payment date',
  'Amount paid TZS (this payment)',
  'Amount paid USD (this payment)',
  'Payment type',
  'Cumulative paid TZS (after this payment)',
  'Cumulative paid USD (after this payment)',
  'Remaining unpaid TZS',
  'Remaining unpaid USD',
];

/** All payments, sorted by day, each with the total paid so far and the amount still unpaid. */
export function buildRegistrationPaymentLedgerTable(
  rows: readonly JsonRecord[],
  registrationLabel: string,
): readonly (readonly string[])[] {
  const lines = rows.flatMap((row) => ledgerLines(row, registrationLabel.trim()));
  // The sort is stable, so payments on the same invoice and day stay in the order in which their
  // totals were built up.
  return [LEDGER_HEADER, ...lines.sort((a, b) => compareTexts(a.key, b.key)).map(({ cells }) => cells)];
}

function ledgerLines(row: JsonRecord, registration: string) {
  const invoice = normalizeInvoiceListRow(row);
  const number = readInvoiceNumberOrId(invoice);
  const total = { tzs: parseMoneyForExport(invoice.total_amount), usd: parseMoneyForExport(invoice.total_amount_usd) };
  // Stands in for the remaining amount where the invoice has no payments or its total is unknown.
  const unpaid = [invoice.unpaid_amount, invoice.unpaid_amount_usd].map((amount) =>
    wholeCell(parseMoneyForExport(amount)),
  );
  const head = [
    registration,
    readInvoiceCustomerName(invoice),
    number,
    readInvoiceTruckNumber(invoice),
    formatExportDateCell(readInvoiceDate(invoice)),
    wholeCell(total.tzs),
    wholeCell(total.usd),
  ];
  // A line without a date gets a key that sorts it last, but shows a dash.
  const line = (date: string, cells: readonly string[]) => ({
    key: `${date || '9999-99-99'}\t${number}`,
    cells: [...head, date || '—', ...cells],
  });
  const payments = sortTransactionsChrono(readInvoiceTransactionsWithFallback(row));
  // An invoice without payments still gets a row. Seven cells follow the date, as in the rows for
  // payments.
  if (payments.length === 0) return [line('', ['', '', '(No payment rows on invoice)', '', '', ...unpaid])];
  const paid = { tzs: 0, usd: 0 };
  // The steps of this `map` share `paid`, so a row depends on those before it and the payments
  // must already be sorted.
  return payments.map((payment) => {
    const tzs = parseMoneyForExport(payment.amount_paid) ?? 0;
    const usd = parseMoneyForExport(payment.amount_paid_usd) ?? 0;
    paid.tzs += tzs;
    paid.usd += usd;
    // With a known total, the rest is that total less what is paid so far: 503 with payments of
    // 100 and 203 leaves 403, then 200. Overpayment stops at 0.
    const left = (['tzs', 'usd'] as const).map((currency, place) => {
      const whole = total[currency];
      return whole === null ? (unpaid[place] ?? '') : formatWhole(Math.max(0, whole - paid[currency]));
    });
    return line(formatExportDateCell(transactionDateYmd(payment)), [
      formatWhole(tzs),
      formatWhole(usd),
      transactionPaymentLabel(payment),
      formatWhole(paid.tzs),
      formatWhole(paid.usd),
      ...left,
    ]);
  });
}

function wholeCell(amount: number | null): string {
  return amount === null ? '' : formatWhole(amount);
}
