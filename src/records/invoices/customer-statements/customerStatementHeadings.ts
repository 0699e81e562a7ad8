import type { Currency } from '@/core/money/namedCurrency';
import { currencyOfTable } from '@/records/documents/amounts/headCurrency';
import {
  amountColumns,
  findColumnSum,
  isDayCell,
  largestColumn,
  runningColumns,
} from '@/records/documents/columns/figureColumns';
import { columnOfAmounts, provenInstead, totalledColumns } from '@/records/documents/columns/totalledColumns';
import { type Cell, cellText, currencyIn, headingWords, normalizeHeader } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE, readDay } from '@/records/documents/sheets/sheetDays';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { printedFigure } from '@/records/statements/printedFigure';
import { plateNamedIn } from '@/records/trucks/plates';
import {
  type Column,
  columnsNamed,
  IS_AGE,
  IS_DUE,
  isMoney,
  isMoneyText,
  NO_AMOUNT,
  OF_PAYMENT,
  PLAIN,
} from './customerStatementColumns';
import { TOTAL } from './customerStatementLines';
import { isPaidHeading, TAKEN_OFF } from './settledColumns';
import { saysPayments } from './tablesOfSheet';

const HEADING_ROWS = 24;
/** "1,700" */
const isGrouped = (cell: Cell) => /^\d{1,3}(?:,\d{3})+(?:\.\d\d)?$/.test(cellText(cell));
const ORIGINAL = /\b(?:original|initial|invoiced|ya awali)\b/;

export interface Headings {
  readonly columns: ReadonlyMap<Column, number>;
  /** Of the first row below them. */
  readonly firstRow: number;
  readonly currencyOf: (column: Column) => Currency | null;
  /** No heading says that the numbers are those of invoices: they may be the customer's own, as of goods received. */
  readonly mayBeTheirs: boolean;
}

/** `sheetName`, or that of the file, may tell the currency, where nothing above the lines does. */
export function findHeadings(rows: readonly (readonly Cell[])[], sheetName = ''): Headings {
  // "Invoice" may also stand in a line, beside its day and its amount.
  const isLine = (row: readonly Cell[]) =>
    row.some((cell) => typeof cell === 'number' || readDay(cell) !== null || isMoneyText(cell) || isGrouped(cell));
  // Below the invoices, payments may have headings of their own.
  const payments = rows.findIndex((each, at) => saysPayments(each) && rows.slice(0, at).some(isLine));
  const searchedRows = rows.slice(0, payments < 0 ? HEADING_ROWS : Math.min(payments, HEADING_ROWS));
  const named = searchedRows.map((row) => (isLine(row) ? [] : row.map(columnsNamed)));
  const withInvoice = named.flatMap((row, index) => (row.some((each) => each.includes('invoice')) ? index : []));
  // A title such as "Taarifa ya ankara" stands alone in its row, or beside a name.
  const isRowOfHeadings = (index: number) => (rows[index]?.filter((cell) => cellText(cell)).length ?? 0) > 1;
  /** "Currency | USD", "Devise | USD", above the headings, is the currency of them all. */
  const saysCurrency = (index: number) => {
    const [label, value, another] = (rows[index] ?? []).filter((cell) => cellText(cell));
    const isValue = currencyIn(cellText(value)) !== null && headingWords(value) === '';
    return isValue && another === undefined && !columnsNamed(label).some(isMoney);
  };
  const headsOthers = (index: number) => (named[index]?.filter((each) => each.length > 0).length ?? 0) > 1;
  const row =
    withInvoice.find(headsOthers) ?? withInvoice.find(isRowOfHeadings) ?? fullestOf(named) ?? rowAbove(rows, isLine);
  const columns = new Map<Column, number>();
  // Headings may take two rows; those beside the invoice number count first.
  const searched =
    row === undefined
      ? [...named.keys()].filter(isRowOfHeadings)
      : [row, ...[...named.slice(0, row).keys()].filter((at) => isRowOfHeadings(at) && !saysCurrency(at))];
  const currencies = new Map<Column, Currency | null>();
  const amounts = amountColumns(rows[row ?? -1] ?? [], rows.slice((row ?? -1) + 1));
  let mayBeTheirs = false;
  for (const at of searched) {
    for (const [index, each] of (named[at] ?? []).entries()) {
      const heading = rows[at]?.[index];
      const isOriginal = at === row && ORIGINAL.test(normalizeHeader(heading));
      // "Amount" may stand above "Rate" and "Payable", and a title above anything.
      const below = at === row ? undefined : rows[row ?? -1]?.[index];
      const isOther = NO_AMOUNT.test(normalizeHeader(below)) || columnsNamed(below).some((column) => !isMoney(column));
      // "Accounts payable" may stand above the counter.
      const headsFigures = cellText(below) === '' || amounts.includes(index);
      for (const column of each) {
        if ((columns.has(column) && !isOriginal) || isOther || (isMoney(column) && !headsFigures)) continue;
        columns.set(column, index);
        currencies.set(column, currencyIn(cellText(heading)));
      }
    }
  }
  if (row !== undefined) {
    const [headings, below] = [rows[row] ?? [], rows.slice(row + 1)];
    findByLines(columns, headings, below);
    for (const [column, at] of columns) {
      if (!currencies.has(column)) currencies.set(column, currencyIn(cellText(headings[at])));
    }
    mayBeTheirs = findNumbers(columns, headings, below);
    const headed = findAmounts(columns, headings, below);
    if (headed) currencies.set(...headed);
  }
  const ofAll = currencyOfTable([...rows.slice(0, row ?? 0), [sheetName]], rows.slice((row ?? -1) + 1));
  const currencyOf = (column: Column) => currencies.get(column) ?? ofAll;
  return { columns, firstRow: row === undefined ? 0 : row + 1, currencyOf, mayBeTheirs };
}

type FoundColumns = Map<Column, number>;

const sizeOf = (cell: Cell) => printedFigure(cell)?.size ?? 0;

const isFigure = (column: Column) => isMoney(column) || column === 'foreign';

/** Beside them, a rate is that of a ton or a kilometre. */
const COUNTS = /\b(?:qty|quantity|idadi|tons?|tonnes?|mt|tani|weight|uzito|kms?|lit(?:re|er)s?|bags?|trips)\b/;
/** "30", below "Tons", and "148", below "Rate/t", number no trip. */
const MEASURES = new RegExp(String.raw`${COUNTS.source}|\b(?:rates?|price|bei)\b`);

/** "Rate" and "Rate USD" head what each trip costs, where nothing else has amounts, and nothing is counted; else -1. */
function tripRates(headings: readonly Cell[], below: readonly (readonly Cell[])[]): number {
  const names = headings.map(normalizeHeader);
  if (names.some((name) => COUNTS.test(name)) || amountColumns(headings, below).length > 0) return -1;
  return headings.findIndex(
    (heading, at) => /^(?:\w+ )?rate$/.test(headingWords(heading)) && below.some((row) => printedFigure(row[at])),
  );
}

/** Currencies, trucks, days and rates are known by what stands below, under whichever heading. */
function findByLines(columns: FoundColumns, headings: readonly Cell[], below: readonly (readonly Cell[])[]) {
  const days = columnOf(headings, below, isDayCell);
  const isOfPayment =
    /\b(?:due|echeance)\b/.test(normalizeHeader(headings[days])) || OF_PAYMENT.test(normalizeHeader(headings[days]));
  const hasAmounts = [...columns.keys()].some(isFigure);
  const found = [
    ['amount', hasAmounts ? -1 : tripRates(headings, below)],
    ['currency', currencyColumn(headings, below)],
    ['truck', truckColumn(headings, below)],
    ['date', isOfPayment ? -1 : days],
  ] as const;
  for (const [column, at] of found) if (at >= 0 && !columns.has(column)) columns.set(column, at);
}

/** "Ref | Invoice | Payment": below "Invoice" stands what each was written for, and its number in another column. */
function headsAmounts(headed: number, headings: readonly Cell[], below: readonly (readonly Cell[])[]): boolean {
  const hasNumbers = (at: number) => below.some((row) => invoiceNumbersIn(cellText(row[at])).length > 0);
  const isMoneyBelow = largestColumn([headed], below) !== undefined && !hasNumbers(headed);
  return totalledColumns([headed], below).length > 0 || (isMoneyBelow && headings.some((_, at) => hasNumbers(at)));
}

/** Finds the column of the numbers, and tells whether they may be the customer's own. */
function findNumbers(columns: FoundColumns, headings: readonly Cell[], below: readonly (readonly Cell[])[]): boolean {
  const headed = columns.get('invoice');
  // "Invoice" may head what each of them is for, or its truck.
  const isOther =
    headed !== undefined && (headed === truckColumn(headings, below) || headsAmounts(headed, headings, below));
  if (headed !== undefined && !isOther) return OF_ORDER.test(normalizeHeader(headings[headed]));
  columns.delete('invoice');
  // Where trips have no numbers at all, their trucks name them.
  const isNumbered = below.some((row) => invoiceNumbersIn(row.map(cellText).join(' ')).length > 0);
  const numbers = numberColumn(headings, below, columns) ?? (isOther || !isNumbered ? columns.get('truck') : undefined);
  if (numbers === undefined) return false;
  columns.set('invoice', numbers);
  const heading = normalizeHeader(headings[numbers]);
  return numbers === columns.get('truck') || !SAYS_INVOICE.test(heading) || OF_ORDER.test(heading);
}

/** Finds the column of what the invoices were written for; where no heading had told it, with its currency. */
function findAmounts(
  columns: FoundColumns,
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
): readonly [Column, Currency | null] | null {
  const headed = [...columns].flatMap(([column, at]) => (isFigure(column) ? at : []));
  const others = [...columns].flatMap(([column, at]) => (isFigure(column) ? [] : at));
  const amounts = amountColumns(headings, below).filter((at) => headed.includes(at) || !others.includes(at));
  const running = runningColumns(amounts, below);
  for (const [column, at] of columns) if (isMoney(column) && running.includes(at)) columns.delete(column);
  const own = amounts.filter((at) => !running.includes(at));
  const free = own.filter((at) => !headed.includes(at) && !NO_AMOUNT.test(normalizeHeader(headings[at])));
  const proven = provenInstead(headed, free, headings, below, (heading) => columnsNamed(heading).some(isFigure));
  const whole = proven ?? wholeColumn(own, headings, below, columns);
  if (whole === undefined) return null;
  const currencyAt = (at = -1) => currencyIn(cellText(headings[at]));
  const currency = currencyAt(whole) ?? (proven === undefined ? currencyAt(columns.get('usd')) : null);
  const replaced = [...PLAIN, 'tzs', ...(proven === undefined ? [] : (['usd', 'foreign'] as const))] as const;
  for (const column of replaced) columns.delete(column);
  const kind = currency === 'USD' ? 'usd' : currency && currency !== 'TZS' ? 'foreign' : 'amount';
  columns.set(kind, whole);
  return [kind, currency];
}

/** "T.632 DFU", "T744-DBK" */
const LONGEST_PLATE = 12;

const isTotal = (cell: Cell) => TOTAL.test(cellText(cell));

/** The first column that holds nothing but such cells, under whichever heading; it may come again above a second table. */
function columnOf(
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
  isSuch: (text: string) => boolean,
): number {
  // Remarks stand alone in their rows, and a total stands in any column.
  const lines = below.filter((row) => row.filter((cell) => cellText(cell)).length > 1 && !row.some(isTotal));
  const width = Math.max(0, ...lines.map((row) => row.length));
  return Array.from({ length: width }, (_, at) => at).findIndex((at) => {
    const heading = cellText(headings[at]);
    const cells = lines.map((row) => cellText(row[at])).filter((text) => text && text !== heading);
    return cells.length > 0 && cells.every(isSuch);
  });
}

const currencyColumn = (headings: readonly Cell[], below: readonly (readonly Cell[])[]) =>
  columnOf(headings, below, (text) => currencyIn(text) !== null && headingWords(text) === '');

const truckColumn = (headings: readonly Cell[], below: readonly (readonly Cell[])[]) =>
  columnOf(headings, below, (text) => text.length <= LONGEST_PLATE && plateNamedIn(text) !== '');

const LEAST_HEADINGS = 3;

/** The row with the most headings, where none of them heads the invoice numbers. */
function fullestOf(named: readonly (readonly (readonly Column[])[])[]): number | undefined {
  const counts = named.map((row) => row.filter((each) => each.length > 0).length);
  const most = Math.max(...counts);
  return most < LEAST_HEADINGS ? undefined : counts.indexOf(most);
}

/** Whatever they say, headings stand right above the first line. */
function rowAbove(rows: readonly (readonly Cell[])[], isLine: (row: readonly Cell[]) => boolean): number | undefined {
  // "Printed 29-Dec-2026" may stand beside a name, and "Currency: USD" above the lines.
  const isWide = (row: readonly Cell[]) => row.filter((cell) => cellText(cell)).length >= LEAST_HEADINGS;
  const first = rows.slice(0, HEADING_ROWS).findIndex((row) => isWide(row) && isLine(row));
  const above = rows.slice(0, Math.max(0, first)).findLastIndex(isWide);
  return above < 0 ? undefined : above;
}

/** "MS-101", "90122", "2026/114", "JC-PO-7710" */
const DOCUMENT_NUMBER = /^#?(?:[a-z]{1,8}[/-]){0,2}(?:[a-z]{1,8}[\s/-]?)?\d[\w/-]*$/i;
/** The same all over the world. */
const CONTAINER = /^[a-z]{3}[ujz] ?\d{6}-?\d$/i;

/** Above the numbers of a list: they are those of invoices. */
export const SAYS_INVOICE = /\b(?:invoices?|inv|ankara|factures?)\b/;
/** "Inv no / our PO": where the customer has no invoice yet, its own order has a number. */
const OF_ORDER = /\b(?:l?po|orders?)\b/;
const SAYS_DOCUMENT = /\b(?:documents?|doc)\b/;

export const isDocumentNumber = (text: string) =>
  DOCUMENT_NUMBER.test(text) && !CONTAINER.test(text) && !plateNamedIn(text) && !text.match(DAY_IN_LINE);

/** The column of invoice numbers under a heading that nobody knows: each line has its own. Of several, the heading tells. */
function numberColumn(
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
  known: ReadonlyMap<Column, number>,
): number | undefined {
  const taken = [...known.values(), ...amountColumns(headings, below)];
  const found = headings.flatMap((heading, at) => {
    const cells = below.map((row) => cellText(row[at])).filter(Boolean);
    const numbers = cells.filter(isDocumentNumber);
    const isCounter = numbers.every((text, place) => Number(text) === place + 1);
    const isEachItsOwn = new Set(numbers).size * 2 > numbers.length;
    const areNumbers = numbers.length * 10 > cells.length * 6 && isEachItsOwn && !isCounter;
    const isMeasure = IS_AGE.test(cellText(heading)) || MEASURES.test(normalizeHeader(heading));
    const mayHeadNumbers = cellText(heading) !== '' && !isMeasure;
    return mayHeadNumbers && !taken.includes(at) && areNumbers ? at : [];
  });
  const [invoices, documents] = [SAYS_INVOICE, SAYS_DOCUMENT].map((words) =>
    found.filter((at) => words.test(normalizeHeader(headings[at]))),
  );
  // Which of two is an invoice's, nobody can tell; any of the customer's own numbers names its line.
  return invoices?.length ? (invoices.length === 1 ? invoices[0] : undefined) : (documents?.[0] ?? found[0]);
}

/**
 * What the invoices were written for is the sum of what stands beside it: of net and VAT, or of what was paid and what is
 * left. Where neither that nor a heading tells, it is the column with the most money.
 */
function wholeColumn(
  amounts: readonly number[],
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
  columns: ReadonlyMap<Column, number>,
): number | undefined {
  const net = netColumn(amounts, headings, below);
  if (net !== undefined) return net;
  const named = (['tzs', 'usd', 'foreign'] as const).flatMap((column) => columns.get(column) ?? []);
  if (named.length > 0) return grossColumn(named, amounts, headings, below);
  const { whole, parts = [] } = findColumnSum(amounts, below) ?? {};
  const heading = normalizeHeader(headings[whole ?? -1]);
  // "Balance due, WHT 2%, net paid": what was paid and what was kept back are parts of it.
  const isSettled = parts.some((at) => isPaidHeading(headings[at]));
  if (whole !== undefined && (isSettled || !(NO_AMOUNT.test(heading) || IS_DUE.test(heading)))) return whole;
  if (PLAIN.some((column) => columns.has(column))) return undefined;
  const owed = amounts.filter((at) => ![NO_AMOUNT, TAKEN_OFF].some((test) => test.test(normalizeHeader(headings[at]))));
  return columnOfAmounts(owed.length > 0 ? owed : amounts, below);
}

/** "Net USD, less claims, gross USD": the same where nothing was taken off, else more; or so many at a price. */
function grossColumn(
  named: readonly number[],
  amounts: readonly number[],
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
): number | undefined {
  if (amounts.some((at) => isOfVat(headings[at]))) return undefined;
  const currencyAt = (at: number) => currencyIn(cellText(headings[at]));
  const sum = findColumnSum(amounts, below);
  const lines = below.filter((row) => !row.some(isTotal));
  return amounts.find((whole) =>
    named.some((net) => {
      const less = lines.map((row) => sizeOf(row[whole]) - sizeOf(row[net]));
      const isCovered = less.every((each) => each >= 0) && less.includes(0) && less.some((each) => each > 0);
      // "34 tons, 50 USD, 1,700 USD"
      const isCounted = lines.every((row) =>
        row.some((cell) => sizeOf(cell) > 1 && Math.abs(sizeOf(cell) * sizeOf(row[net]) - sizeOf(row[whole])) < 1),
      );
      const isGross = isCovered || isCounted || (sum?.whole === whole && sum.parts.includes(net));
      const isSameMoney = [null, currencyAt(net)].includes(currencyAt(whole));
      return isGross && isSameMoney && !NO_AMOUNT.test(normalizeHeader(headings[whole]));
    }),
  );
}

const isOfVat = (heading: Cell) => /\b(?:vat|tva|kodi)\b/.test(normalizeHeader(heading));

/** In the books an invoice in shillings is without VAT: beside it stand the VAT, and both together. */
function netColumn(
  amounts: readonly number[],
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
): number | undefined {
  for (const vat of amounts.filter((at) => isOfVat(headings[at]))) {
    for (const other of amounts) {
      // Beside what was kept back, the net is what was paid.
      if (isPaidHeading(headings[other])) continue;
      const isPair = amounts.some((gross) => findColumnSum([vat, other, gross], below)?.whole === gross);
      const net = isPair ? largestColumn([vat, other], below) : undefined;
      if (net !== undefined) return currencyIn(cellText(headings[net])) === 'USD' ? undefined : net;
    }
  }
  return undefined;
}
