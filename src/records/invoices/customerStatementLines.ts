import { groupThousands } from '@/core/money/moneyText';
import { type Currency, currenciesIn } from '@/core/money/namedCurrency';
import { isCalendarDay } from '@/core/time/calendarDays';
import { amountColumns, findColumnSum, haveRunningBalance, isDayCell, largestColumn } from '../documents/figureColumns';
import { currencyOfHead } from '../documents/headCurrency';
import { gridOfText } from '../documents/printedColumns';
import { provenCosts, provenCostsInText } from '../documents/provenCosts';
import { endInBalance } from '../documents/runningBalance';
import {
  type Cell,
  cellAmount,
  cellText,
  currencyIn,
  headingWords,
  normalizeHeader,
  saysSum,
} from '../documents/sheetCells';
import { DAY_IN_LINE, dayReader, readDay } from '../documents/sheetDays';
import { printedFigure } from '../statements/printedFigure';
import { readStatementRows } from '../statements/readStatement';
import { BALANCE } from '../statements/tableHeadings';
import { formatSystemTruckPlate, plateNamedIn, truckPlatesMatch } from '../trucks/plates';
import { invoiceNumbersIn } from './invoiceReferences';
import { type LedgerPayment, withLedgerPayments, withPaid } from './paidOnStatement';

/** An invoice on the list that a customer keeps of what it has received. */
export type CustomerStatementLine = {
  /** Where it stands, counting from 1. */
  readonly rowIndex: number;
  readonly invoiceNumber: string;
  /** In shillings. */
  readonly amount?: number;
  readonly amountUsd?: number;
  readonly date?: string;
  readonly truckHint?: string;
  readonly routeTypeHint?: string;
  /** Where no truck is named, what else its line says may tell the trip. */
  readonly words?: string;
  /** The company that issued it. */
  readonly registrationNameHint?: string;
  /** Several numbers stand on one line: its amounts are those of all of them together. */
  readonly sharesAmount?: true;
  /** Its amount is no money in which invoices are written here. */
  readonly otherCurrency?: Currency;
  /** Neither its line nor the file names a currency. */
  readonly lacksCurrency?: true;
  /** What its customer says that it has paid on it, in the currency of its amount. */
  readonly paid?: number;
  readonly paidOn?: string;
  /** What stands above such a list, with the number of the account that was paid into; later, that account's name. */
  readonly paidInto?: string;
  /** The list's own total, below this line. */
  readonly totalBelow?: number;
  /** All lines of a number that stands over several trucks or amounts: which of them is its invoice, a person tells. */
  readonly parts?: readonly StatementPart[];
};

export type StatementPart = Pick<CustomerStatementLine, 'amount' | 'amountUsd' | 'date' | 'truckHint'>;

const HEADING_ROWS = 24;
/** Stands below the numbers. */
const TOTAL = /^(?:(?:grand |sub ?-?)?(?:total|jumla)|(?:we |amount )?to (?:pay|be paid)|we owe)\b/i;
/** They stand on the list, too, and may name the invoice that they are for. */
const NO_INVOICE = /\b(?:payments? (?:received|for|of|from|against)|receipt|credit note|malipo ya)\b/i;
const PAYMENTS = /\b(?:payments?|receipts?|malipo|remittances?)\b/i;
const CREDIT_NOTE = /\b(?:credit ?notes?|cn|discount|punguzo|short(?:age)?|reversal)\b/i;
const NO_INVOICE_NUMBER = /^(?:rct|rcpt|pmt|cn|crn)[\s/-]*\d/i;

/** "HC-0319 (TZS)" */
const BESIDE_NUMBER = /\s*\(?\b(?:tzs|tshs?|usd)\b\)?\s*$/i;

function parseMoney(cell: Cell): number | undefined {
  const amount = Math.round(cellAmount(cell));
  return amount > 0 ? amount : undefined;
}

/** The days of a column, or those within lines of text. */
function daysOf(cells: readonly Cell[]): readonly (string | undefined)[] {
  const written = cells.map((cell) => (typeof cell === 'string' && cell.match(DAY_IN_LINE)?.[0]) || cell);
  const read = dayReader(written);
  return written.map((cell) => {
    const day = read(cell) ?? '';
    return isCalendarDay(day) ? day : undefined;
  });
}

interface Amounts {
  readonly amount?: number;
  readonly amountUsd?: number;
  readonly otherCurrency?: Currency;
  readonly lacksCurrency?: true;
}

/** An amount, and whether its currency stands beside it or above it. */
interface Stated {
  readonly value?: number;
  readonly isNamed: boolean;
}

/** No dollar is had for less: of two such figures one is a price, a tax or a balance. */
const LEAST_RATE = 500;

/** One figure may be read as both: an invoice is in dollars when its shillings are that many more. */
function amountsOf(shillings: Stated, dollars: Stated): Amounts {
  const [amount, amountUsd] = [shillings.value, dollars.value];
  const leastRate = shillings.isNamed && dollars.isNamed ? 1 : LEAST_RATE;
  if (amount === undefined || amountUsd === undefined || amount > amountUsd * leastRate) return { amount, amountUsd };
  return dollars.isNamed && !shillings.isNamed ? { amountUsd } : { amount };
}

type Column =
  | 'invoice'
  | 'date'
  | 'truck'
  | 'routeType'
  | 'registration'
  | 'tzs'
  | 'usd'
  | 'revenue'
  | 'amount'
  | 'credit'
  /** Counts where no other amount stands: beside one, it is what is left of it. */
  | 'due'
  | 'foreign'
  | 'currency';

/** "Rate (USD)" and "Balance TZS" stand beside what the invoice is for. */
const NO_AMOUNT =
  /^your\b|\b(?:rate|difference|tofauti|balance|solde|salio|baki|deni|outstanding|unpaid|remaining|overdue|owed|owing|(?<!be )paid)\b|^(?:vat|tax)\b(?! (?:incl|excl))/;

/** Amounts whose heading names no currency, the likeliest first. */
const PLAIN = ['revenue', 'amount', 'credit', 'due'] as const;
const MONEY = ['tzs', 'usd', ...PLAIN] as const;
const isMoney = (column: Column) => MONEY.some((each) => each === column);
const IS_DUE = /\b(?:due|payable)\b/;
const ORIGINAL = /\b(?:original|initial|invoiced|ya awali)\b/;

function pickAmountColumn(heading: string, currency: Currency | null): Column | null {
  if (NO_AMOUNT.test(heading) || /\b(?:date|days?)\b/.test(heading)) return null;
  if (IS_DUE.test(heading)) return 'due';
  if (currency && currency !== 'TZS' && currency !== 'USD') return 'foreign';
  if (/tzs|tsh|^shilingi$/.test(heading)) return 'tzs';
  if (/usd|dola/.test(heading)) return 'usd';
  if (/revenue|rev /.test(heading) || heading === 'rev') return 'revenue';
  if (/total exp/.test(heading)) return null;
  // Whose books the list is taken from decides on which side the invoices stand.
  if (heading === 'credit' || heading === 'cr') return 'credit';
  return /amount|jumla|kiasi|\bvalue\b/.test(heading) || /^(?:total|debit|dr|original)$/.test(heading)
    ? 'amount'
    : null;
}

/** "USD 4,900" is an amount, and heads none. */
const isMoneyText = (cell: Cell) => currencyIn(cellText(cell)) !== null && printedFigure(cell) !== null;

/** The day on which an invoice was paid isn't its own. */
const OF_PAYMENT = /\b(?:paid|pay|payment|paiement|malipo|settled|cleared|clearing)\b/;

/** A heading may say several things: "Invoice amount TZS". */
function columnsNamed(cell: Cell): readonly Column[] {
  const heading = normalizeHeader(cell);
  if (!heading || isMoneyText(cell)) return [];
  const isRegistration = /registration name|invoice person|registration owner|registration.*name|name.*registration/;
  const named: readonly (readonly [Column, boolean])[] = [
    [
      'invoice',
      /invoice number|invoice no|namba ya invoice|ankara/.test(heading) ||
        /^(?:(?:invoice|inv)(?: no| number| ref)?|(?:document|doc|bill) (?:no|number))$/.test(heading),
    ],
    ['date', /date|tarehe/.test(heading) && !OF_PAYMENT.test(heading) && !/\bdue\b/.test(heading)],
    ['truck', /truck|lori|plate|vehicle|\b(?:gari|horse)\b/.test(heading)],
    ['routeType', heading === 'route' || /route type|trip type/.test(heading)],
    ['registration', isRegistration.test(heading)],
    ['currency', /^(?:currency|ccy|curr|sarafu)$/.test(heading)],
  ];
  const money = pickAmountColumn(heading, currencyIn(cellText(cell)));
  return [...named.flatMap(([column, isNamed]) => (isNamed ? column : [])), ...(money ? [money] : [])];
}

interface Headings {
  readonly columns: ReadonlyMap<Column, number>;
  /** Of the first row below them. */
  readonly firstRow: number;
  readonly currencyOf: (column: Column) => Currency | null;
}

function findHeadings(rows: readonly (readonly Cell[])[]): Headings {
  // "Invoice" may also stand in a line, beside its day and its amount.
  const isLine = (row: readonly Cell[]) =>
    row.some((cell) => typeof cell === 'number' || readDay(cell) !== null || isMoneyText(cell));
  const named = rows.slice(0, HEADING_ROWS).map((row) => (isLine(row) ? [] : row.map(columnsNamed)));
  const withInvoice = named.flatMap((row, index) => (row.some((each) => each.includes('invoice')) ? index : []));
  // A title such as "Taarifa ya ankara" stands alone in its row.
  const isRowOfHeadings = (index: number) => (rows[index]?.filter((cell) => cellText(cell)).length ?? 0) > 1;
  const row = withInvoice.find(isRowOfHeadings) ?? withInvoice[0] ?? fullestOf(named) ?? rowAbove(rows, isLine);
  const columns = new Map<Column, number>();
  // Headings may take two rows; those beside the invoice number count first.
  const searched =
    row === undefined ? [...named.keys()] : [row, ...[...named.slice(0, row).keys()].filter(isRowOfHeadings)];
  const currencies = new Map<Column, Currency | null>();
  for (const at of searched) {
    for (const [index, each] of (named[at] ?? []).entries()) {
      const heading = rows[at]?.[index];
      const isOriginal = at === row && ORIGINAL.test(normalizeHeader(heading));
      // "Amount" may stand above "Rate" and "Payable", and a title above anything.
      const below = at === row ? undefined : rows[row ?? -1]?.[index];
      const isOther = NO_AMOUNT.test(normalizeHeader(below)) || columnsNamed(below).some((column) => !isMoney(column));
      for (const column of each) {
        if ((columns.has(column) && !isOriginal) || isOther) continue;
        columns.set(column, index);
        currencies.set(column, currencyIn(cellText(heading)));
      }
    }
  }
  if (row !== undefined) {
    const currency = currencyColumn(rows.slice(row + 1));
    if (currency >= 0 && !columns.has('currency')) columns.set('currency', currency);
    const trucks = truckColumn(rows.slice(row + 1));
    if (trucks >= 0 && !columns.has('truck')) columns.set('truck', trucks);
    const days = columnOf(rows.slice(row + 1), isDayCell);
    const isOfPayment = OF_PAYMENT.test(normalizeHeader(rows[row]?.[days]));
    if (days >= 0 && !isOfPayment && !columns.has('date')) columns.set('date', days);
    const numbers = columns.has('invoice') ? undefined : numberColumn(rows[row] ?? [], rows.slice(row + 1), columns);
    if (numbers !== undefined) columns.set('invoice', numbers);
    const whole = wholeColumn(rows[row] ?? [], rows.slice(row + 1), columns);
    const headed = currencyIn(cellText(rows[row]?.[whole ?? -1]));
    if (whole !== undefined) {
      for (const column of [...PLAIN, 'tzs'] as const) columns.delete(column);
      const kind = headed === 'USD' ? 'usd' : headed && headed !== 'TZS' ? 'foreign' : 'amount';
      columns.set(kind, whole);
      currencies.set(kind, headed);
    }
  }
  const ofAll = currencyOfHead(rows.slice(0, row ?? 0));
  const currencyOf = (column: Column) => currencies.get(column) ?? ofAll;
  return { columns, firstRow: row === undefined ? 0 : row + 1, currencyOf };
}

/** "T.632 DFU", "T744-DBK" */
const LONGEST_PLATE = 12;

/** The first column that holds nothing but such cells, under whichever heading. */
function columnOf(below: readonly (readonly Cell[])[], isSuch: (text: string) => boolean): number {
  // Remarks stand alone in their rows.
  const lines = below.filter((row) => row.filter((cell) => cellText(cell)).length > 1);
  const width = Math.max(0, ...lines.map((row) => row.length));
  return Array.from({ length: width }, (_, at) => at).findIndex((at) => {
    const cells = lines.flatMap((row) => cellText(row[at]) || []);
    return cells.length > 0 && cells.every(isSuch);
  });
}

const currencyColumn = (below: readonly (readonly Cell[])[]) =>
  columnOf(below, (text) => currencyIn(text) !== null && headingWords(text) === '');

const truckColumn = (below: readonly (readonly Cell[])[]) =>
  columnOf(below, (text) => text.length <= LONGEST_PLATE && plateNamedIn(text) !== '');

const LEAST_HEADINGS = 3;

/** The row with the most headings, where none of them heads the invoice numbers. */
function fullestOf(named: readonly (readonly (readonly Column[])[])[]): number | undefined {
  const counts = named.map((row) => row.filter((each) => each.length > 0).length);
  const most = Math.max(...counts);
  return most < LEAST_HEADINGS ? undefined : counts.indexOf(most);
}

/** Whatever they say, headings stand right above the first line. */
function rowAbove(rows: readonly (readonly Cell[])[], isLine: (row: readonly Cell[]) => boolean): number | undefined {
  const above = rows.slice(0, HEADING_ROWS).findIndex(isLine) - 1;
  const headings = rows[above]?.filter((cell) => cellText(cell)) ?? [];
  return headings.length < LEAST_HEADINGS ? undefined : above;
}

/** "MS-101", "90122", "2026/114" */
const DOCUMENT_NUMBER = /^#?(?:[a-z]{1,8}[\s/-]?)?\d[\w/-]*$/i;
/** The same all over the world. */
const CONTAINER = /^[a-z]{3}[ujz] ?\d{6}-?\d$/i;

/** The column of invoice numbers under a heading that nobody knows: each line has its own. Of several, the heading tells. */
function numberColumn(
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
  known: ReadonlyMap<Column, number>,
): number | undefined {
  const taken = [...known.values(), ...amountColumns(headings, below)];
  const found = headings.flatMap((heading, at) => {
    const cells = below.map((row) => cellText(row[at])).filter(Boolean);
    const isNumber = (text: string) =>
      DOCUMENT_NUMBER.test(text) && !CONTAINER.test(text) && !plateNamedIn(text) && !text.match(DAY_IN_LINE);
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
 * What the invoices were written for is the sum of what stands beside it: of net and VAT, or of what was paid and what is
 * left. Where neither that nor a heading tells, it is the column with the most money.
 */
function wholeColumn(
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
  columns: ReadonlyMap<Column, number>,
): number | undefined {
  const amounts = amountColumns(headings, below);
  const net = netColumn(amounts, headings, below);
  if (net !== undefined) return net;
  if (columns.has('tzs') || columns.has('usd') || columns.has('foreign')) return undefined;
  const whole = findColumnSum(amounts, below)?.whole;
  const heading = normalizeHeader(headings[whole ?? -1]);
  if (whole !== undefined && !NO_AMOUNT.test(heading) && !IS_DUE.test(heading)) return whole;
  return PLAIN.some((column) => columns.has(column)) ? undefined : largestColumn(amounts, below);
}

/** In the books an invoice in shillings is without VAT: beside it stand the VAT, and both together. */
function netColumn(
  amounts: readonly number[],
  headings: readonly Cell[],
  below: readonly (readonly Cell[])[],
): number | undefined {
  const isOfVat = (at: number) => /\b(?:vat|kodi)\b/.test(normalizeHeader(headings[at]));
  for (const vat of amounts.filter(isOfVat)) {
    for (const other of amounts) {
      const isPair = amounts.some((gross) => findColumnSum([vat, other, gross], below)?.whole === gross);
      const net = isPair ? largestColumn([vat, other], below) : undefined;
      if (net !== undefined) return currencyIn(cellText(headings[net])) === 'USD' ? undefined : net;
    }
  }
  return undefined;
}

/** The amount with the other sign, and its currency. */
function turned(cell: Cell): Cell {
  if (typeof cell === 'number') return -cell;
  const text = cellText(cell).replace(/[-–−()]/g, '');
  return cellAmount(cell) > 0 ? `-${text}` : text;
}

const isPayment = (row: readonly Cell[]) => NO_INVOICE.test(row.map(cellText).join(' '));

/** The rows of one sheet of a workbook. */
export function parseCustomerInvoiceStatementSheet(
  rows: readonly (readonly Cell[])[],
): readonly CustomerStatementLine[] {
  const { columns, firstRow, currencyOf } = findHeadings(rows);
  const below = rows.flatMap((row, at) => (at >= firstRow && row.length > 0 ? { row, at } : []));
  const days = daysOf(below.map(({ row }) => row[columns.get('date') ?? -1]));
  const lines: CustomerStatementLine[] = [];
  const payments: LedgerPayment[] = [];
  const money = (row: readonly Cell[]) => MONEY.flatMap((column) => cellAmount(row[columns.get(column) ?? -1]) || []);
  const ofInvoices = below.flatMap(({ row }) => (isPayment(row) || row.some(saysSum) ? [] : (money(row)[0] ?? [])));
  // In the customer's own books, what it owes may have a minus.
  const areBelowZero =
    ofInvoices.length > 1 && ofInvoices.filter((amount) => amount < 0).length * 2 > ofInvoices.length;
  const hasTruck = (row: readonly Cell[]) => plateNamedIn('', row.map(cellText).join(' ')) !== '';
  const headings = rows[firstRow - 1] ?? [];
  const grid = rows.slice(firstRow);
  const hasBalance =
    rows.slice(0, firstRow).some((row) => row.some((each) => BALANCE.test(normalizeHeader(each)))) ||
    haveRunningBalance(amountColumns(headings, grid), grid);
  const balance = hasBalance ? provenCosts(readStatementRows(rows), (at) => hasTruck(rows[at] ?? [])) : null;
  const buckets = headings.flatMap((cell, at) => (AGE.test(cellText(cell)) ? at : []));
  /** "0-30", "31-60": how old it is tells in which column its amount stands. */
  const inBucket = (row: readonly Cell[]): Amounts | null => {
    const found = buckets.flatMap((at) => (cellAmount(row[at]) > 0 ? at : []));
    const amount = found.length === 1 ? parseMoney(row[found[0] ?? -1]) : undefined;
    return amount ? { amount, lacksCurrency: true } : null;
  };
  let truckOfTitle = '';
  let isOtherTable = false;
  for (const [index, { row, at }] of below.entries()) {
    const cell = (column: Column): Cell => {
      const own = row[columns.get(column) ?? -1];
      return areBelowZero && isMoney(column) ? turned(own) : own;
    };
    const stated = cellText(cell('invoice'));
    const words = row.map(cellText).join(' ');
    // "February 2026" stands alone above its invoices, or their truck.
    const isAlone = columns.size > 1 && row.filter((each) => cellText(each)).length === 1;
    if (isAlone) truckOfTitle = plateNamedIn('', words);
    // Below the invoices, payments may have a table of their own.
    if (isAlone || namesInvoices(row)) isOtherTable = isAlone && PAYMENTS.test(words);
    if (isOtherTable) continue;
    const isNumber = /\d/.test(stated) && !TOTAL.test(stated) && !isAlone;
    const invoiceNumber = isNumber
      ? stated.replace(/^#/, '').replace(BESIDE_NUMBER, '').trim()
      : invoiceNumbersIn(words)[0];
    const amounts = MONEY.map((column) => cellAmount(cell(column)));
    const isCredit = amounts.some((amount) => amount < 0) && !amounts.some((amount) => amount > 0);
    // It lowers what is owed.
    const isSettled = (balance?.amountAt(at) ?? 0) < 0;
    if (!invoiceNumber || isCredit || isSettled || isPayment(row) || NO_INVOICE_NUMBER.test(invoiceNumber)) {
      const { amount, amountUsd } = amountsOfRow(cell, currencyOf);
      const paid =
        Math.abs(balance?.amountAt(at) ?? 0) ||
        Math.max(0, ...amounts.map(Math.abs)) ||
        Math.max(0, ...row.map((each) => printedFigure(each)?.size ?? 0));
      const isOfPayment = (isSettled || isCredit) && !CREDIT_NOTE.test(words) && !row.some(saysSum);
      if (invoiceNumber && isOfPayment && paid > 0) payments.push({ number: invoiceNumber, paid, paidOn: days[index] });
      if (row.some(saysSum))
        lines.push(...lines.splice(-1).map((last) => ({ ...last, totalBelow: amount ?? amountUsd })));
      continue;
    }
    const amountsOfLine = amountsOfRow(cell, currencyOf);
    const truckHint =
      formatSystemTruckPlate(plateNamedIn(cellText(cell('truck')))) ||
      cellText(cell('truck')) ||
      formatSystemTruckPlate(plateNamedIn('', words) || truckOfTitle);
    lines.push({
      rowIndex: at + 1,
      invoiceNumber,
      ...(isBare(amountsOfLine) ? (inBucket(row) ?? amountsOfLine) : amountsOfLine),
      date: days[index],
      truckHint: truckHint || undefined,
      ...(!truckHint && { words }),
      routeTypeHint: cellText(cell('routeType')).toLowerCase() || undefined,
      registrationNameHint: cellText(cell('registration')) || undefined,
    });
  }
  return withLedgerPayments(withPaid(withoutStrays(withCurrencyOfTotal(lines, rows)), rows), payments);
}

/** "Total USD": what no line, heading or title says, the total may. */
function withCurrencyOfTotal(
  lines: readonly CustomerStatementLine[],
  rows: readonly (readonly Cell[])[],
): readonly CustomerStatementLine[] {
  const last = lines.at(-1)?.rowIndex ?? 0;
  const total = rows.slice(last).find((row) => row.some((cell) => TOTAL.test(cellText(cell))));
  const currency = total && currencyIn(total.map(cellText).join(' '));
  if (currency !== 'USD' && currency !== 'TZS') return lines;
  return lines.map(({ lacksCurrency, ...line }) => {
    if (!lacksCurrency || currency === 'TZS') return line;
    return { ...line, amount: undefined, amountUsd: line.amount };
  });
}

const AGE = /^(?:current|(?:over )?\d{1,3}(?: ?[-–] ?\d{1,3}| ?\+)?(?: days)?)$/i;
const isBare = ({ amount, amountUsd, otherCurrency }: Amounts) => !amount && !amountUsd && !otherCurrency;

/** Headings of another page or table of invoices. */
function namesInvoices(row: readonly Cell[]): boolean {
  const named = row.map(columnsNamed);
  return (
    named.some((columns) => columns.includes('invoice')) && named.filter((columns) => columns.length > 0).length > 1
  );
}

/** Below the total of a list of which each line has its day or truck, "0-30 days: 12,400" is none of it. */
function withoutStrays(lines: readonly CustomerStatementLine[]): readonly CustomerStatementLine[] {
  const hasFacts = ({ date, truckHint = '' }: CustomerStatementLine) => date !== undefined || plateNamedIn(truckHint);
  const last = lines.findLastIndex(hasFacts);
  const list = lines.slice(0, last + 1);
  return list.every(hasFacts) && list.at(-1)?.totalBelow !== undefined ? list : lines;
}

function amountsOfRow(cell: (column: Column) => Cell, currencyOf: (column: Column) => Currency | null): Amounts {
  const [tzs, usd] = [parseMoney(cell('tzs')), parseMoney(cell('usd'))];
  const column = PLAIN.find((each) => parseMoney(cell(each)) !== undefined);
  const plain = column && parseMoney(cell(column));
  const besideNumber = BESIDE_NUMBER.exec(cellText(cell('invoice')))?.[0] ?? '';
  const own = currencyIn(`${cellText(cell(column ?? 'tzs'))} ${cellText(cell('currency'))} ${besideNumber}`);
  const named = own ?? (column && currencyOf(column)) ?? null;
  const currency = named ?? 'TZS';
  const isNamed = tzs !== undefined || usd !== undefined;
  const foreign = parseMoney(cell('foreign')) === undefined ? null : currencyOf('foreign');
  if (!isNamed && foreign && (plain === undefined || currency !== 'TZS')) return { otherCurrency: foreign };
  if (currency !== 'TZS' && currency !== 'USD') return { otherCurrency: currency };
  if (currency === 'USD' && !isNamed) return { amountUsd: plain };
  if (!named && !isNamed && plain !== undefined) return { amount: plain, lacksCurrency: true };
  return amountsOf({ value: tzs ?? plain, isNamed: tzs !== undefined }, { value: usd, isNamed: true });
}

const AMOUNT = String.raw`(?:\d{1,3}(?:,\d{3})+|\d+)(?:\.\d{1,2})?(?![\d,]*\d)`;
const CURRENCY = String.raw`(?:\b(?:usd?|tzs|tshs?)(?![a-z])|\$)`;
const CURRENCY_FIRST = new RegExp(String.raw`(${CURRENCY})[\s.]*(${AMOUNT})`, 'gi');
const AMOUNT_FIRST = new RegExp(String.raw`(?<!\S)(${AMOUNT})\s*(${CURRENCY})`, 'gi');
/** The last currency of a line has its amount behind it. */
const ENDS_IN_AMOUNT = new RegExp(String.raw`${CURRENCY}[\s.]*\d(?!.*${CURRENCY})`, 'i');
/** Also "3,750,000/=". */
const PLAIN_AMOUNT = /(?<!\S)(?:\d{1,3}(?:[.,]\d{3})+(?:[.,]\d{1,2})?|\d{2,6}\.\d{2})(?=(?:\/[=-]?)?(?:\s|$))/g;
const CREDIT = /(?<!\S)(?:\((?:[a-z]{3}\s?)?\d[\d.,]*\)|-\s?\d{1,3}(?:[.,]\d{3})+)/i;
const PLATE = /\b[a-z] ?\d{2,4} ?(?!tzs|tsh|usd)[a-z]{2,4}\b/i;
const COMPANY = /[a-z][a-z .'-]{8,60}?(?:\b(?:limited|ltd|llc|company)\b|\bco\.(?=[a-z\d]))/i;

function plainAmounts(line: string): readonly number[] {
  return (line.match(PLAIN_AMOUNT) ?? []).flatMap((amount) => parseMoney(amount) ?? []);
}

const largest = (amounts: readonly number[]) => (amounts.length > 0 ? Math.max(...amounts) : undefined);

/** Of an invoice and what is still owed for it, the invoice is the larger one. */
function amountsIn(line: string, endsInBalance: boolean, ofAll: Currency | null): Amounts {
  const isFirst = ENDS_IN_AMOUNT.test(line);
  const form = isFirst ? CURRENCY_FIRST : AMOUNT_FIRST;
  const named = [...line.matchAll(form)].map(([, first = '', second = '']) => ({
    isDollar: /^(?:us|\$)/i.test(isFirst ? first : second),
    value: parseMoney(isFirst ? second : first),
  }));
  const found = plainAmounts(line.replace(form, ' '));
  const plain = endsInBalance && found.length > 1 ? found.slice(0, -1) : found;
  const dollars = largest(named.flatMap(({ isDollar, value }) => (isDollar && value) || []));
  const shillings = largest(named.flatMap(({ isDollar, value }) => (!isDollar && value) || []));
  const isBare = dollars === undefined && shillings === undefined;
  const other = [...currenciesIn(line), ...(isBare && ofAll ? [ofAll] : [])].find(
    (currency) => currency !== 'TZS' && currency !== 'USD',
  );
  if (other) return isBare ? { otherCurrency: other } : { amount: shillings, amountUsd: dollars };
  if (isBare && ofAll === 'USD') return { amountUsd: largest(plain) };
  const inShillings = plain.filter((amount) => amount >= 10_000);
  if (isBare && inShillings.length === 0 && plain.length > 0) return { amount: largest(plain), lacksCurrency: true };
  const small = inShillings.length > 0 ? plain.find((amount) => amount < 1_000_000) : largest(plain);
  return amountsOf(
    { value: shillings ?? largest(inShillings), isNamed: shillings !== undefined },
    { value: dollars ?? small, isNamed: dollars !== undefined },
  );
}

/** "HC 0295   26.09.2026": where each line begins so, the blank stands for a hyphen. */
function withWholeNumbers(lines: readonly string[]): readonly string[] {
  const begins = /^(\s*[A-Z]{2,3}) (\d{2,6})(?=\s)/;
  return lines.filter((line) => begins.test(line)).length > 1
    ? lines.map((line) => line.replace(begins, '$1-$2'))
    : lines;
}

/** What is copied out of a spreadsheet has its cells apart, and amounts without groups. */
const PASTED_AMOUNT = /(?<=\t)\d{5,9}(?=\t|$)/g;

/** An invoice may be printed on two lines: its number above its truck and its amount. */
function withoutBreaks(lines: readonly string[]): readonly string[] {
  const joined: string[] = [];
  for (const line of lines) {
    const above = joined.at(-1) ?? '';
    const goesOn = invoiceNumbersIn(line).length === 0 && !TOTAL.test(line) && plainAmounts(line).length > 0;
    const isBegun =
      invoiceNumbersIn(above).length === 1 && !CREDIT.test(above) && !/\d[\d,.]*$/.test(above.replace(DAY_IN_LINE, ''));
    if (goesOn && isBegun && plainAmounts(above).length === 0) joined.push(`${joined.pop()} ${line}`);
    else joined.push(line);
  }
  return joined;
}

/** The text of a PDF or a picture, or one that was pasted. */
export function parseCustomerInvoiceStatementText(text: string): readonly CustomerStatementLine[] {
  const typed = withWholeNumbers(text.split(/\r?\n/).filter((line) => line.trim()));
  const isPasted = typed.some((line) => line.includes('\t'));
  const grid = isPasted ? typed.map((line) => line.split('\t')) : gridOfText(typed);
  const { columns, firstRow } = findHeadings(grid ?? []);
  // In a ledger, the numbers stand among other words.
  if (grid && (columns.has('invoice') || (isPasted && firstRow > 0 && columns.size > 1))) {
    return uniqueStatementLines(parseCustomerInvoiceStatementSheet(grid));
  }
  const lines = withoutBreaks(typed.map((line) => line.replace(PASTED_AMOUNT, groupThousands).trim()));
  const hasBalance = endInBalance(lines.map(plainAmounts));
  const balance = hasBalance ? provenCostsInText(lines, (at) => PLATE.test(lines[at] ?? '')) : null;
  const days = daysOf(lines);
  const first = lines.findIndex((line) => invoiceNumbersIn(line).length > 0);
  const ofAll = currencyOfHead(lines.slice(0, Math.max(0, first)).map((line) => [line]));
  const read = lines.flatMap((line, index): readonly CustomerStatementLine[] => {
    const amounts = amountsIn(line, hasBalance, ofAll);
    const isCredit = CREDIT.test(line) && (amounts.amount ?? amounts.amountUsd) === undefined;
    if (isCredit || (balance?.amountAt(index) ?? 0) < 0 || NO_INVOICE.test(line)) return [];
    const numbers = invoiceNumbersIn(line).filter((number) => !NO_INVOICE_NUMBER.test(number));
    const facts = {
      ...amounts,
      date: days[index],
      truckHint: PLATE.exec(line)?.[0].replace(/\s+/g, ' '),
      registrationNameHint: COMPANY.exec(line)?.[0].replace(/\s+/g, ' ').trim(),
      ...(numbers.length > 1 && { sharesAmount: true as const }),
    };
    return numbers.map((invoiceNumber) => ({ rowIndex: index + 1, invoiceNumber, ...facts }));
  });
  const printed = lines.map((line) => [line]);
  const payments = lines.flatMap((line, index): readonly LedgerPayment[] => {
    const { amount, amountUsd } = amountsIn(line, hasBalance, ofAll);
    const paid = amountUsd ?? amount;
    const isOne = PAYMENTS.test(line) && paid !== undefined && !read.some(({ rowIndex }) => rowIndex === index + 1);
    return isOne ? invoiceNumbersIn(line).map((number) => ({ number, paid, paidOn: days[index], paidInto: line })) : [];
  });
  return withLedgerPayments(uniqueStatementLines(withPaid(withCurrencyOfTotal(read, printed), printed)), payments);
}

function isSameLine(one: StatementPart, other: StatementPart): boolean {
  const fits = <Value>(a: Value | undefined, b: Value | undefined) => a === undefined || b === undefined || a === b;
  const isSameTruck = !one.truckHint || !other.truckHint || truckPlatesMatch(one.truckHint, other.truckHint);
  return isSameTruck && fits(one.amount, other.amount) && fits(one.amountUsd, other.amountUsd);
}

/** One line for each number, in any letter case. The same line on two pages is one; others of its number are its parts. */
export function uniqueStatementLines(lines: readonly CustomerStatementLine[]): readonly CustomerStatementLine[] {
  const numbers = new Map<string, CustomerStatementLine>();
  for (const line of lines) {
    const number = line.invoiceNumber.toLowerCase();
    const first = numbers.get(number);
    const parts = first?.parts ?? (first ? [partOf(first)] : []);
    if (!first) numbers.set(number, line);
    else if (!parts.some((part) => isSameLine(part, line))) {
      numbers.set(number, { ...first, parts: [...parts, partOf(line)] });
    }
  }
  return [...numbers.values()];
}

/** What the list states as its total, and what its lines come to. */
export function totalOfStatement(lines: readonly CustomerStatementLine[]) {
  const stated = lines.findLast(({ totalBelow }) => totalBelow)?.totalBelow;
  if (stated === undefined) return null;
  // Numbers that share a line share its amount.
  const parts = [...new Map(lines.map((line) => [line.rowIndex, line.parts ?? [line]])).values()].flat();
  const dollars = parts.reduce((sum, { amountUsd = 0 }) => sum + amountUsd, 0);
  const shillings = parts.reduce((sum, { amount = 0 }) => sum + amount, 0);
  // A list in both currencies has a total of each.
  const isInDollars = shillings === 0 || Math.abs(stated - dollars) < 1;
  return { stated, read: isInDollars ? dollars : shillings, currency: isInDollars ? 'USD' : 'TZS' };
}

function partOf({ amount, amountUsd, date, truckHint }: CustomerStatementLine): StatementPart {
  return { amount, amountUsd, date, truckHint };
}
