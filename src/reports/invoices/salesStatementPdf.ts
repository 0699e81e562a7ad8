/*
 * Turns invoice records into the sections of a printed statement, with one table per customer. The
 * generator first runs normalizeSalesInvoices, groups the records that come back by customer, and
 * then makes one row from each invoice under a shared header. It pauses after each row, so the
 * caller decides when to go on, and hands over the finished sections as its return value. A
 * separate helper makes the file stem from a label and a date range.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { cell, parseMoneyForExport } from '@/records/invoices/invoiceCells';
import { readInvoiceNumberOrId } from '@/records/invoices/invoiceParties';
import {
  pickFirstSecondPayments,
  readInvoiceTransactionsWithFallback,
  sortTransactionsChrono,
} from '@/records/invoices/payments/paymentLines';
import { safeExportFileName } from '@/reports/writers/exportNames';
import { amountCell, type ReportCell, type ReportRow, type ReportSection } from '@/reports/writers/reportModel';
import { withTotals } from '@/reports/writers/tableTotals';

import {
  customerGroupKey,
  customerNameCell,
  groupInvoices,
  invoiceExportDate,
  invoiceNameColumn,
  routeFrom,
  routeTo,
  truckPlate,
  truckRegistrationName,
} from './exportCells';
import { formatTxTzsUsdCells, joinAfterRangePaymentDetails, joinAllPaymentDetails } from './paymentTables';
import { normalizeSalesInvoices } from './salesStatement';

/**
 * Position alone ties these headings to the cells of invoiceLine, so a column has to be added or
 * moved in both places. The nested map yields eight payment headings, from "FIRST / ADVANCE – TZS"
 * to "SECOND / BALANCE – payment type".
 */
const HEADER = [
  'Invoice number',
  'Customer',
  'Truck',
  'Truck registration name',
  'Route from',
  'Route to',
  'Original invoice date (not payment date)',
  'Status',
  'Total TZS',
  'Paid TZS',
  'Unpaid TZS',
  'Total USD',
  'Paid USD',
  'Unpaid USD',
  ...['FIRST / ADVANCE', 'SECOND / BALANCE'].flatMap((payment) =>
    ['TZS', 'USD', 'date', 'payment type'].map((fact) => `${payment} – ${fact}`),
  ),
  'All payment details',
  'After-range payment details',
  'Invoice type',
  'Registration name',
];

/** The printed statement: general information, then the invoices of each customer. */
export function* buildRegistrationInvoicesPdfSections(
  items: readonly JsonRecord[],
  rangeEnd: string,
  introRows: readonly ReportRow[],
): Generator<void, readonly ReportSection[]> {
  const sections: ReportSection[] = [{ heading: 'Report information', rows: introRows }];
  // Delegating with yield* passes the pauses of the normalizing step on to the caller and then
  // evaluates to its result.
  for (const { name, invoices } of groupInvoices(yield* normalizeSalesInvoices(items), customerGroupKey)) {
    const rows: ReportRow[] = [HEADER];
    for (const invoice of invoices) {
      rows.push(invoiceLine(invoice, rangeEnd));
      // Carries no value. A for...of loop over this generator would lose the sections, because it
      // ignores what a generator returns.
      yield;
    }
    sections.push({ heading: name, ...withTotals(rows) });
  }
  return sections;
}

function invoiceLine(invoice: JsonRecord, rangeEnd: string): ReportRow {
  // The detail columns use this same sorted list, so they follow the order from which the first
  // and second payments are picked.
  const payments = sortTransactionsChrono(readInvoiceTransactionsWithFallback(invoice));
  const { first, second } = pickFirstSecondPayments(payments);
  return [
    readInvoiceNumberOrId(invoice),
    customerNameCell(invoice),
    truckPlate(invoice),
    truckRegistrationName(invoice),
    routeFrom(invoice),
    routeTo(invoice),
    invoiceExportDate(invoice),
    cell(invoice, 'status'),
    ...['total_amount', 'paid_amount', 'unpaid_amount'].map((field) => moneyCell(invoice, field, 'TZS')),
    ...['total_amount_usd', 'paid_amount_usd', 'unpaid_amount_usd'].map((field) => moneyCell(invoice, field, 'USD')),
    ...[first, second].flatMap((payment) => {
      // A missing payment still fills its four columns, or the later cells would slide under the
      // wrong headings.
      const { date, kind } = formatTxTzsUsdCells(payment);
      return [moneyCell(payment, 'amount_paid', 'TZS'), moneyCell(payment, 'amount_paid_usd', 'USD'), date, kind];
    }),
    joinAllPaymentDetails(payments),
    joinAfterRangePaymentDetails(payments, rangeEnd),
    cell(invoice, 'invoice_type'),
    invoiceNameColumn(invoice),
  ];
}

/** Returns an empty cell if the record has no such amount. */
function moneyCell(record: JsonRecord | undefined, field: string, currency: string): ReportCell {
  // Only null gives the empty cell. An amount of 0 is still printed as money.
  const amount = parseMoneyForExport(record?.[field]);
  return amount === null ? '' : amountCell(formatMoneyWhole(amount, currency), amount);
}

/** Such as "Acme_Haulage_Ltd_invoices_20260101_to_20260331". */
export function registrationInvoicesExportFileStem(label: string, from: string, to: string): string {
  // A label without a digit or a Latin letter, such as "—", falls back to "registration".
  const name = /[\dA-Za-z\u00C0-\u024F]/.test(label) ? safeExportFileName(label, 48) : 'registration';
  // A blank day becomes "all", so an open start with the end 2026-03-31 gives "all_to_20260331".
  const [start, end] = [from, to].map((day) => day.trim().replaceAll('-', '') || 'all');
  return `${name}_invoices_${start}_to_${end}`;
}
