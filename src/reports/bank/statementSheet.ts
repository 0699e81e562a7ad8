import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatBankStatementCategoryLabel, isInvoicePaymentCategory } from '@/records/treasury/statementCategory';
import { type AccountStatementLine, readAccountStatementLines } from '@/records/treasury/statementLines';
import { formatExportDateCell } from '@/reports/writers/exportDates';
import type { ReportCell } from '@/reports/writers/reportModel';

import { formatCustomerPaymentDetails } from './formatCustomerPaymentDetails';
import { fmtMoney, statementAmountCell } from './statementMoney';

/** `statementRow` fills the columns in this order. */
export const BANK_ACCOUNT_STATEMENT_HEADERS = [
  '#',
  'Date',
  'Type',
  'Category',
  'Status',
  'Debit',
  'Credit',
  'Balance',
  'Customer',
  'Invoice',
  'Truck',
  'Counterparty',
  'Payment detail',
  'Reference',
];
const PAYMENT_COLUMNS = ['Customer', 'Invoice', 'Truck', 'Counterparty', 'Payment detail'];
const NOT_POSTED = 'Not posted';
const TRANSFER_COLUMNS = ['Counterparty', 'Payment detail'];

export type StatementRow = readonly ReportCell[];

/** A header and the lines, oldest first. Columns that are empty in almost all lines are left out. */
export function buildBankAccountStatementSheet(
  lines: readonly JsonRecord[],
  currency = 'TZS',
  openingBalance = 0,
): readonly StatementRow[] {
  const rows = readAccountStatementLines(lines, openingBalance).map((line, index) =>
    statementRow(line, index, currency),
  );
  const isShown = shownColumns(rows);
  return [BANK_ACCOUNT_STATEMENT_HEADERS, ...rows].map((row) => row.filter((_cell, column) => isShown[column]));
}

function statementRow(line: AccountStatementLine, index: number, currency: string): StatementRow {
  const amount = line.amount > 0 ? statementAmountCell(line.amount, currency) : '';
  return [
    String(index + 1),
    formatExportDateCell(line.date),
    line.type,
    line.category && formatBankStatementCategoryLabel(line.category),
    line.status,
    line.isCredit ? '' : amount,
    line.isCredit ? amount : '',
    line.balance === null ? NOT_POSTED : statementAmountCell(line.balance, currency),
    line.isInvoicePayment ? line.customer : '',
    line.invoiceNumber,
    line.truck,
    // On other lines, some servers put suppliers, banks or own accounts into the customer field.
    line.counterparty || (line.isInvoicePayment ? '' : line.customer),
    formatCustomerPaymentDetails(line, currency),
    line.reference || '—',
  ];
}

export function formatStatementBalance({ balance }: AccountStatementLine, currency: string): string {
  return balance === null ? NOT_POSTED : fmtMoney(balance, currency);
}

function shownColumns(rows: readonly StatementRow[]): readonly boolean[] {
  const hasPayments = rows.some(isInvoicePaymentRow);
  const hasTransfers = rows.some(([, , type, category]) => /transfer/i.test(`${type} ${category}`));
  return BANK_ACCOUNT_STATEMENT_HEADERS.map((header, column) => {
    if (rows.length === 0 || hasPayments || !PAYMENT_COLUMNS.includes(header)) return true;
    if (hasTransfers && TRANSFER_COLUMNS.includes(header)) return true;
    // At least one row in twenty has a value.
    return rows.filter((row) => row[column]).length * 20 >= rows.length;
  });
}

export function isInvoicePaymentRow([, , type, category]: StatementRow): boolean {
  return isInvoicePaymentCategory(category, type);
}
