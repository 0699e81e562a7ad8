import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import type { CardLine } from '@/resource-list/contract/cardHeader';
import type { RecordAmountReaders } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { sumRows } from '@/resource-list/frame/rowSums';
import { formatRowAmount } from '@/resource-list/labels/recordAmountReaders';

export const invoicedAmountInPeriod: RecordAmountReaders = { readAmount: (row) => amountInPeriod(row, 'invoice') };

const FIGURES: readonly (readonly [string, RecordAmountReaders])[] = [
  ['Invoiced:', invoicedAmountInPeriod],
  ['Spent:', { readAmount: (row) => amountInPeriod(row, 'expense') }],
  ['Profit:', { readAmount: (row) => amountInPeriod(row, 'profit') }],
];

/** Null if the server sends no such figure. Without a USD profit, the TZS figure already includes the dollars. */
function amountInPeriod(row: JsonRecord, figure: string): DualAmount | null {
  const tzs = amountOrNull(row[`${figure}_tzs_in_period`]);
  const usd = amountOrNull(row.profit_usd_in_period) ? amountOrNull(row[`${figure}_usd_in_period`]) : null;
  return tzs === null && usd === null ? null : { tzs: tzs ?? 0, usd: usd ?? 0 };
}

export function buildRegistrationSalesLines(row: Row): readonly CardLine[] {
  return FIGURES.map(([text, money]) => {
    const amount = money.readAmount(row);
    const isLoss = amount !== null && amount.tzs < 0;
    return { label: text, value: amount ? formatRowAmount(amount) : '—', tone: isLoss ? 'bad' : undefined };
  });
}

/** Totals of all rows. A figure that is missing in any row is left out. */
export function formatRegistrationSalesTotals(rows: readonly Row[]): string {
  const sums = FIGURES.map(([text, money]) => {
    const sum = rows.every((row) => money.readAmount(row)) && sumRows(rows, money).amount;
    return sum && `${text} ${formatRowAmount(sum)}`;
  });
  return joinFilled(sums, ' · ');
}
