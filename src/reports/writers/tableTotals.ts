import { formatWithCents } from '@/core/money/moneyText';

import {
  isReportAmount,
  type ReportAmount,
  type ReportCell,
  type ReportRow,
  type ReportSection,
  reportCellText,
} from './reportModel';
import { isFactTableHeader, isTotalRow } from './reportRows';

const MONEY =
  /\b(?:amount|paid|unpaid|balance|total|value|costs?|expenses?|income|revenue|profit|debt|vat|tax|debit|credit|tzs|usd)\b/i;
/** Headings of numbers that can't be added up. */
const MEASURES =
  /\b(?:rate|quantity|qty|litres|days|stock|used|count|median|average|running)\b|^(?!.*\btotal\b).*\b(?:price|per(?! diem))\b/i;
const NO_AMOUNTS =
  /\b(?:to|by|from|via|on|at|number|no|id|uuid|code|reference|account|phone|name|type|status|date|month|year|description)\b/i;
const INVOICED = /^(?:total|paid|unpaid)(?: amount)?$/i;
const INVOICE_NUMBER = /^invoice (?:#|number)/i;

/** Whether a column with this heading holds amounts or quantities, even as text. */
export function isNumericHeading(heading: string): boolean {
  return (MONEY.test(heading) || MEASURES.test(heading)) && !NO_AMOUNTS.test(heading);
}

/** Like `isNumericHeading`, but only for money, which can be added up. */
export function isMoneyHeading(heading: string): boolean {
  return MONEY.test(heading) && !MEASURES.test(heading) && !NO_AMOUNTS.test(heading);
}

/**
 * Adds totals below a table of records, one for each currency. If the shillings already include the dollars, a note
 * prevents readers from counting them twice. Tables that already have totals stay unchanged.
 */
export function withTotals(rows: readonly ReportRow[]): Pick<ReportSection, 'rows' | 'note'> {
  const [header = [], ...records] = rows;
  if (isFactTableHeader(header) || records.some(isTotalRow)) return { rows };
  const headings = header.map((cell) => reportCellText(cell));
  const money = headings.flatMap((heading, column) => (isMoney(heading, column, records) ? [column] : []));
  if (money.length === 0) return { rows };

  const pairs = money.flatMap((shillings) => {
    const dollars = money.find((column) => isDollarsOf(headings[column] ?? '', headings[shillings] ?? ''));
    return dollars === undefined ? [] : [{ shillings, dollars }];
  });
  const labelled = headings.findIndex((_, column) => !money.includes(column));
  const totalOf = (label: string, currency?: string): ReportRow =>
    headings.map((_, column) => {
      if (!money.includes(column)) return column === labelled ? label : '';
      const counted = currency ? records.filter((row) => currencyOf(row[column]) === currency) : records;
      return counted.length > 0 ? sumOf(counted, column) : '';
    });
  const used = money.map((column) => new Set(records.flatMap((row) => currencyOf(row[column]) ?? [])));
  const isMixed = pairs.length === 0 && used.some(({ size }) => size > 1);
  const totals = isMixed
    ? [...new Set(used.flatMap((currencies) => [...currencies]))].map((name) => totalOf(`TOTAL (${name})`, name))
    : [totalOf('TOTAL')];
  return { rows: [...rows, ...totals], note: pairs.length > 0 ? dollarNote(headings, records, pairs) : undefined };
}

/** Amounts without a currency are in shillings. */
function currencyOf(cell: ReportCell): string | null {
  return reportCellText(cell) === '' ? null : currencyIn(cell) || 'TZS';
}

function currencyIn(cell: ReportCell): string {
  return /^[A-Z]{3}(?= )/.exec(reportCellText(cell))?.[0] ?? '';
}

interface BothCurrencies {
  readonly shillings: number;
  readonly dollars: number;
}

/** Only for single invoices, whose shillings include their dollars. Customers owe dollars and shillings separately. */
function dollarNote(
  headings: readonly string[],
  records: readonly ReportRow[],
  pairs: readonly BothCurrencies[],
): string | undefined {
  if (!headings.some((heading) => INVOICE_NUMBER.test(heading))) return undefined;
  const parts = pairs.flatMap(({ shillings, dollars }) => {
    const inDollars = records.filter((row) => amountAt(row, dollars) !== 0);
    const [share, sum] = [sumOf(inDollars, shillings).amount, sumOf(inDollars, dollars).amount];
    if (share === 0) return [];
    return [
      `"${headings[shillings]}" already includes the USD ${formatWithCents(sum)}, as TZS ${formatWithCents(share)}`,
    ];
  });
  return parts.length > 0 ? `Don't count the dollars twice: ${parts.join('; ')}.` : undefined;
}

/** An unknown amount would make the total wrong. */
function isMoney(heading: string, column: number, records: readonly ReportRow[]): boolean {
  if (!isMoneyHeading(heading)) return false;
  const filled = records.map((row) => row[column]).filter((cell) => reportCellText(cell) !== '');
  return filled.length > 0 && filled.every(isReportAmount);
}

/** Whether both columns show the same invoice amounts. In accounts, dollars and shillings are separate money. */
function isDollarsOf(dollars: string, shillings: string): boolean {
  const bare = (heading: string) => heading.replace(/\b(?:tzs|usd)\b/i, '').trim();
  const isBoth = /\busd\b/i.test(dollars) && !/\busd\b/i.test(shillings) && bare(dollars) === bare(shillings);
  return isBoth && INVOICED.test(bare(shillings));
}

function amountAt(row: ReportRow, column: number): number {
  const cell = row[column];
  return isReportAmount(cell) ? cell.amount : 0;
}

/** The sum, formatted like the amounts above it. */
function sumOf(rows: readonly ReportRow[], column: number): ReportAmount {
  const amount = rows.reduce((sum, row) => sum + amountAt(row, column), 0);
  const currency = currencyIn(rows.map((row) => row[column]).find((cell) => reportCellText(cell) !== ''));
  return { text: `${currency && `${currency} `}${formatWithCents(amount)}`, amount };
}
