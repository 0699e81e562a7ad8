import type { Currency } from '@/core/money/currencyMentions';
import { findHeadingCurrency } from '@/records/documents/documentCurrency';
import {
  findAmountColumns,
  findColumnSum,
  findLargestAmountColumn,
  looksLikeDate,
} from '@/records/documents/figureColumns';
import {
  type Cell,
  cellText,
  findOnlyCurrency,
  normalizeHeader,
  removeCurrencyFromHeading,
} from '@/records/documents/sheetCells';
import { DATE_IN_TEXT_PATTERN, readCellDate } from '@/records/documents/sheetDates';
import { readCellPlate } from '@/records/trucks/plates';
import { findAmountBeforeVat, parseMoney } from './customerStatementAmounts';
import {
  AMOUNT_DUE_WORDS,
  findColumnsForHeading,
  isAmountColumn,
  isAmountWithCurrency,
  NON_AMOUNT_HEADING,
  PAYMENT_HEADING_WORDS,
  PLAIN_AMOUNT_COLUMNS,
  type StatementColumn,
} from './customerStatementColumns';

const HEADING_ROWS = 24;
const ORIGINAL = /\b(?:original|initial|invoiced|ya awali)\b/;

interface Headings {
  readonly columns: ReadonlyMap<StatementColumn, number>;
  /** Index of the first row below the headings. */
  readonly firstRow: number;
  readonly currencyOf: (column: StatementColumn) => Currency | null;
}

export function findCustomerStatementHeadings(rows: readonly (readonly Cell[])[]): Headings {
  // A row with a date or an amount isn't a row of headings, even if a cell says "Invoice".
  const isLine = (row: readonly Cell[]) =>
    row.some((cell) => typeof cell === 'number' || readCellDate(cell) !== null || isAmountWithCurrency(cell));
  const named = rows.slice(0, HEADING_ROWS).map((row) => (isLine(row) ? [] : row.map(findColumnsForHeading)));
  const withInvoice = named.flatMap((row, index) => (row.some((each) => each.includes('invoice')) ? index : []));
  // A title such as "Taarifa ya ankara" (list of invoices) is alone in its row.
  const isRowOfHeadings = (index: number) => (rows[index]?.filter((cell) => cellText(cell)).length ?? 0) > 1;
  const row = withInvoice.find(isRowOfHeadings) ?? withInvoice[0] ?? fullestOf(named) ?? rowAbove(rows, isLine);
  const columns = new Map<StatementColumn, number>();
  // Headings may take two rows. The one with the invoice number takes precedence.
  const searched =
    row === undefined ? [...named.keys()] : [row, ...[...named.slice(0, row).keys()].filter(isRowOfHeadings)];
  const currencies = new Map<StatementColumn, Currency | null>();
  for (const at of searched) {
    for (const [index, each] of (named[at] ?? []).entries()) {
      const heading = rows[at]?.[index];
      const isOriginal = at === row && ORIGINAL.test(normalizeHeader(heading));
      // Skips a heading such as "Amount" if the heading below it says something else, such as "Rate".
      const below = at === row ? undefined : rows[row ?? -1]?.[index];
      const isOther =
        NON_AMOUNT_HEADING.test(normalizeHeader(below)) ||
        findColumnsForHeading(below).some((column) => !isAmountColumn(column));
      for (const column of each) {
        if ((columns.has(column) && !isOriginal) || isOther) continue;
        columns.set(column, index);
        currencies.set(column, findOnlyCurrency(cellText(heading)));
      }
    }
  }
  if (row !== undefined) {
    const currency = currencyColumn(rows.slice(row + 1));
    if (currency >= 0 && !columns.has('currency')) columns.set('currency', currency);
    const trucks = truckColumn(rows.slice(row + 1));
    if (trucks >= 0 && !columns.has('truck')) columns.set('truck', trucks);
    const days = columnOf(rows.slice(row + 1), looksLikeDate);
    const isOfPayment = PAYMENT_HEADING_WORDS.test(normalizeHeader(rows[row]?.[days]));
    if (days >= 0 && !isOfPayment && !columns.has('date')) columns.set('date', days);
    const numbers = columns.has('invoice') ? undefined : numberColumn(rows[row] ?? [], rows.slice(row + 1), columns);
    if (numbers !== undefined) columns.set('invoice', numbers);
    const whole = wholeColumn(rows[row] ?? [], rows.slice(row + 1), columns);
    const headed = findOnlyCurrency(cellText(rows[row]?.[whole ?? -1]));
    if (whole !== undefined) {
      for (const column of [...PLAIN_AMOUNT_COLUMNS, 'tzs'] as const) columns.delete(column);
      const kind = headed === 'USD' ? 'usd' : headed && headed !== 'TZS' ? 'foreign' : 'amount';
      columns.set(kind, whole);
      currencies.set(kind, headed);
    }
  }
  const ofAll = findHeadingCurrency(rows.slice(0, row ?? 0));
  const currencyOf = (column: StatementColumn) => currencies.get(column) ?? ofAll;
  return { columns, firstRow: row === undefined ? 0 : row + 1, currencyOf };
}

/** Longest text that can be a plate, such as "T.632 DFU". */
const LONGEST_PLATE = 12;

/** The first column in which all filled cells pass `isSuch`, or -1. */
function columnOf(below: readonly (readonly Cell[])[], isSuch: (text: string) => boolean): number {
  // A row with a single filled cell is a remark.
  const lines = below.filter((row) => row.filter((cell) => cellText(cell)).length > 1);
  const width = lines.reduce((most, row) => Math.max(most, row.length), 0);
  return Array.from({ length: width }, (_, at) => at).findIndex((at) => {
    const cells = lines.flatMap((row) => cellText(row[at]) || []);
    return cells.length > 0 && cells.every(isSuch);
  });
}

const currencyColumn = (below: readonly (readonly Cell[])[]) =>
  columnOf(below, (text) => findOnlyCurrency(text) !== null && removeCurrencyFromHeading(text) === '');

const truckColumn = (below: readonly (readonly Cell[])[]) =>
  columnOf(below, (text) => text.length <= LONGEST_PLATE && readCellPlate(text) !== '');

const LEAST_HEADINGS = 3;

/** The row with the most headings, if none of them names the invoice number. */
function fullestOf(named: readonly (readonly (readonly StatementColumn[])[])[]): number | undefined {
  const counts = named.map((row) => row.filter((each) => each.length > 0).length);
  const most = Math.max(...counts);
  return most < LEAST_HEADINGS ? undefined : counts.indexOf(most);
}

/** If we know none of the words, the headings are right above the first invoice. */
function rowAbove(rows: readonly (readonly Cell[])[], isLine: (row: readonly Cell[]) => boolean): number | undefined {
  const above = rows.slice(0, HEADING_ROWS).findIndex(isLine) - 1;
  const headings = rows[above]?.filter((cell) => cellText(cell)) ?? [];
  return headings.length < LEAST_HEADINGS ? undefined : above;
}

/** Such as "MS-101", "90122" or "2026/114". */
const DOCUMENT_NUMBER = /^#?(?:[a-z]{1,8}[\s/-]?)?\d[\w/-]*$/i;
/** Container numbers have the same format all over the world. */
const CONTAINER = /^[a-z]{3}[ujz] ?\d{6}-?\d$/i;

/**
 * Finds the column of invoice numbers below an unknown heading: most lines have a number of their own. If several
 * columns fit, their headings decide.
 */
function numberColumn(
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
  known: ReadonlyMap<StatementColumn, number>,
): number | undefined {
  const taken = [...known.values(), ...findAmountColumns(headings, below)];
  const found = headings.flatMap((heading, at) => {
    const cells = below.map((row) => cellText(row[at])).filter(Boolean);
    const isNumber = (text: string) =>
      DOCUMENT_NUMBER.test(text) && !CONTAINER.test(text) && !readCellPlate(text) && !text.match(DATE_IN_TEXT_PATTERN);
    const numbers = cells.filter(isNumber);
    const isCounter = numbers.every((text, place) => Number(text) === place + 1);
    const isEachItsOwn = new Set(numbers).size * 2 > numbers.length;
    const areNumbers = numbers.length * 10 > cells.length * 6 && isEachItsOwn && !isCounter;
    return cellText(heading) && !taken.includes(at) && areNumbers ? at : [];
  });
  const likeliest = [/\b(?:invoice|inv|ankara)\b/, /\b(?:documents?|doc)\b/, /./]
    .map((words) => found.filter((at) => words.test(normalizeHeader(headings[at]))))
    .find((columns) => columns.length > 0);
  return likeliest?.length === 1 ? likeliest[0] : undefined;
}

/**
 * Finds the invoice amounts by their figures: the net amount beside the VAT, or the sum of what was paid and what is
 * left. Otherwise, it's the column with the most money.
 */
function wholeColumn(
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
  columns: ReadonlyMap<StatementColumn, number>,
): number | undefined {
  const amounts = findAmountColumns(headings, below);
  const net = netColumn(amounts, headings, below);
  if (net !== undefined) return net;
  if (columns.has('tzs') || columns.has('usd') || columns.has('foreign')) return undefined;
  const whole = findColumnSum(amounts, below)?.whole;
  const heading = normalizeHeader(headings[whole ?? -1]);
  if (whole !== undefined && !NON_AMOUNT_HEADING.test(heading) && !AMOUNT_DUE_WORDS.test(heading)) return whole;
  return PLAIN_AMOUNT_COLUMNS.some((column) => columns.has(column))
    ? undefined
    : findLargestAmountColumn(amounts, below);
}

/** The amounts without VAT, for invoices in shillings. */
function netColumn(
  amounts: readonly number[],
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
): number | undefined {
  const [net] = below.flatMap((row) => {
    const beforeVat = findAmountBeforeVat(amounts.flatMap((at) => parseMoney(row[at]) ?? []));
    return amounts.find((at) => beforeVat !== undefined && parseMoney(row[at]) === beforeVat) ?? [];
  });
  return net === undefined || findOnlyCurrency(cellText(headings[net])) === 'USD' ? undefined : net;
}
