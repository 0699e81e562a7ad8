import { groupThousands } from '@/core/money/moneyText';
import { isCalendarDay } from '@/core/time/calendarDays';

import { endInBalance } from '../documents/runningBalance';
import { type Cell, cellAmount, cellText, currencyIn, normalizeHeader } from '../documents/sheetCells';
import { DAY_IN_LINE, dayReader } from '../documents/sheetDays';
import { invoiceNumbersIn } from './invoiceReferences';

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
  /** The company that issued it. */
  readonly registrationNameHint?: string;
  /** Several numbers stand on one line: its amounts are those of all of them together. */
  readonly sharesAmount?: true;
};

const HEADING_ROWS = 24;
/** Stands below the numbers. */
const TOTAL = /^(?:grand |sub ?-?)?(?:total|jumla)\b/i;
/** They stand on the list, too, and may name the invoice that they are for. */
const NO_INVOICE = /\b(?:payments? (?:received|for|of|from|against)|receipt|credit note|malipo ya)\b/i;
const NO_INVOICE_NUMBER = /^(?:rct|rcpt|pmt|cn|crn)[\s/-]*\d/i;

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
  | 'currency';

/** "Rate (USD)" and "Balance TZS" stand beside what the invoice is for. */
const NO_AMOUNT = /\b(?:rate|balance|salio|(?<!be )paid)\b|^(?:vat|tax)\b(?! (?:incl|excl))/;

function pickAmountColumn(heading: string): Column | null {
  if (NO_AMOUNT.test(heading)) return null;
  if (/tzs|tsh/.test(heading)) return 'tzs';
  if (/usd|dola/.test(heading)) return 'usd';
  if (/revenue|rev /.test(heading) || heading === 'rev') return 'revenue';
  if (/total exp/.test(heading)) return null;
  // Whose books the list is taken from decides on which side the invoices stand.
  if (heading === 'credit') return 'credit';
  return /amount|jumla|kiasi/.test(heading) || /^(?:total|debit|value)$/.test(heading) ? 'amount' : null;
}

/** A heading may say several things: "Invoice amount TZS". */
function columnsNamed(heading: string): readonly Column[] {
  if (!heading) return [];
  const isRegistration = /registration name|invoice person|registration owner|registration.*name|name.*registration/;
  const named: readonly (readonly [Column, boolean])[] = [
    [
      'invoice',
      /invoice number|invoice no|namba ya invoice|ankara/.test(heading) ||
        /^(?:(?:invoice|inv)(?: no| number| ref)?|(?:document|doc|bill) (?:no|number))$/.test(heading),
    ],
    ['date', /date|tarehe/.test(heading) && !/\bdue\b/.test(heading)],
    ['truck', /truck|lori|plate|vehicle|\bgari\b/.test(heading)],
    ['routeType', heading === 'route' || /route type|trip type/.test(heading)],
    ['registration', isRegistration.test(heading)],
    ['currency', /^(?:currency|ccy|curr|sarafu)$/.test(heading)],
  ];
  const money = pickAmountColumn(heading);
  return [...named.flatMap(([column, isNamed]) => (isNamed ? column : [])), ...(money ? [money] : [])];
}

interface Headings {
  readonly columns: ReadonlyMap<Column, number>;
  /** Of the first row below them. */
  readonly firstRow: number;
}

function findHeadings(rows: readonly (readonly Cell[])[]): Headings {
  const named = rows.slice(0, HEADING_ROWS).map((row) => row.map((cell) => columnsNamed(normalizeHeader(cell))));
  const withInvoice = named.flatMap((row, index) => (row.some((each) => each.includes('invoice')) ? index : []));
  // A title such as "Taarifa ya ankara" stands alone in its row.
  const isRowOfHeadings = (index: number) => (rows[index]?.filter((cell) => cellText(cell)).length ?? 0) > 1;
  const row = withInvoice.find(isRowOfHeadings) ?? withInvoice[0];
  const columns = new Map<Column, number>();
  // Headings may take two rows; those beside the invoice number count first.
  const searched = row === undefined ? named : [named[row] ?? [], ...named.slice(0, row)];
  for (const headings of searched) {
    for (const [index, each] of headings.entries()) {
      for (const column of each) if (!columns.has(column)) columns.set(column, index);
    }
  }
  return { columns, firstRow: row === undefined ? 0 : row + 1 };
}

/** The rows of one sheet of a workbook. */
export function parseCustomerInvoiceStatementSheet(
  rows: readonly (readonly Cell[])[],
): readonly CustomerStatementLine[] {
  const { columns, firstRow } = findHeadings(rows);
  const below = rows.flatMap((row, at) => (at >= firstRow && row.length > 0 ? { row, at } : []));
  const days = daysOf(below.map(({ row }) => row[columns.get('date') ?? -1]));
  return below.flatMap(({ row, at }, index) => {
    const cell = (column: Column) => row[columns.get(column) ?? -1];
    const stated = cellText(cell('invoice'));
    const words = row.map(cellText).join(' ');
    const isNumber = /\d/.test(stated) && !TOTAL.test(stated);
    const invoiceNumber = isNumber ? stated.replace(/^#/, '').trim() : invoiceNumbersIn(words)[0];
    const money = (['tzs', 'usd', 'revenue', 'amount', 'credit'] as const).map((column) => cellAmount(cell(column)));
    const isCredit = money.some((amount) => amount < 0) && !money.some((amount) => amount > 0);
    if (!invoiceNumber || isCredit || NO_INVOICE.test(words) || NO_INVOICE_NUMBER.test(invoiceNumber)) return [];
    return {
      rowIndex: at + 1,
      invoiceNumber,
      ...amountsOfRow(cell),
      date: days[index],
      truckHint: cellText(cell('truck')) || undefined,
      routeTypeHint: cellText(cell('routeType')).toLowerCase() || undefined,
      registrationNameHint: cellText(cell('registration')) || undefined,
    };
  });
}

function amountsOfRow(cell: (column: Column) => Cell): Amounts {
  const [tzs, usd] = [parseMoney(cell('tzs')), parseMoney(cell('usd'))];
  const plain = [cell('revenue'), cell('amount'), cell('credit')].find((each) => parseMoney(each) !== undefined);
  const isPlainInDollars = currencyIn(`${cellText(plain)} ${cellText(cell('currency'))}`) === 'usd';
  if (isPlainInDollars && tzs === undefined && usd === undefined) return { amountUsd: parseMoney(plain) };
  return amountsOf({ value: tzs ?? parseMoney(plain), isNamed: tzs !== undefined }, { value: usd, isNamed: true });
}

const AMOUNT = String.raw`(?:\d{1,3}(?:,\d{3})+|\d+)(?:\.\d{1,2})?(?![\d,]*\d)`;
const CURRENCY = String.raw`(?:\b(?:usd?|tzs|tshs?)(?![a-z])|\$)`;
const CURRENCY_FIRST = new RegExp(String.raw`(${CURRENCY})[\s.]*(${AMOUNT})`, 'gi');
const AMOUNT_FIRST = new RegExp(String.raw`(?<!\S)(${AMOUNT})\s*(${CURRENCY})`, 'gi');
/** The last currency of a line has its amount behind it. */
const ENDS_IN_AMOUNT = new RegExp(String.raw`${CURRENCY}[\s.]*\d(?!.*${CURRENCY})`, 'i');
/** Also "3,750,000/=". */
const PLAIN_AMOUNT = /(?<!\S)\d{1,3}(?:[.,]\d{3})+(?:[.,]\d{1,2})?(?=(?:\/[=-]?)?(?:\s|$))/g;
const CREDIT = /(?<!\S)(?:\((?:[a-z]{3}\s?)?\d[\d.,]*\)|-\s?\d{1,3}(?:[.,]\d{3})+)/i;
const PLATE = /\b[a-z] ?\d{2,4} ?(?!tzs|tsh|usd)[a-z]{2,4}\b/i;
const COMPANY = /[a-z][a-z .'-]{8,60}?(?:\b(?:limited|ltd|llc|company)\b|\bco\.(?=[a-z\d]))/i;

function plainAmounts(line: string): readonly number[] {
  return (line.match(PLAIN_AMOUNT) ?? []).flatMap((amount) => parseMoney(amount) ?? []);
}

function amountsIn(line: string, endsInBalance: boolean): Amounts {
  const isFirst = ENDS_IN_AMOUNT.test(line);
  const form = isFirst ? CURRENCY_FIRST : AMOUNT_FIRST;
  const named = [...line.matchAll(form)].map(([, first = '', second = '']) => ({
    isDollar: /^(?:us|\$)/i.test(isFirst ? first : second),
    value: parseMoney(isFirst ? second : first),
  }));
  const found = plainAmounts(line.replace(form, ' '));
  const plain = endsInBalance && found.length > 1 ? found.slice(0, -1) : found;
  const dollars = named.find(({ isDollar }) => isDollar)?.value;
  const shillings = named.find(({ isDollar }) => !isDollar)?.value;
  return amountsOf(
    { value: shillings ?? plain.findLast((amount) => amount >= 10_000), isNamed: shillings !== undefined },
    { value: dollars ?? plain.find((amount) => amount < 1_000_000), isNamed: dollars !== undefined },
  );
}

/** What is copied out of a spreadsheet has its cells apart, and amounts without groups. */
const PASTED_AMOUNT = /(?<=\t)\d{5,9}(?=\t|$)/g;

/** The text of a PDF or a picture, or one that was pasted. */
export function parseCustomerInvoiceStatementText(text: string): readonly CustomerStatementLine[] {
  const typed = text.split(/\r?\n/).filter((line) => line.trim());
  const grid = typed.map((line) => line.split('\t'));
  if (grid.some((row) => row.length > 1) && findHeadings(grid).columns.has('invoice')) {
    return uniqueStatementLines(parseCustomerInvoiceStatementSheet(grid));
  }
  const lines = typed.map((line) => line.replace(PASTED_AMOUNT, groupThousands).trim());
  const hasBalance = endInBalance(lines.map(plainAmounts));
  const days = daysOf(lines);
  return uniqueStatementLines(
    lines.flatMap((line, index) => {
      const amounts = amountsIn(line, hasBalance);
      const isCredit = CREDIT.test(line) && (amounts.amount ?? amounts.amountUsd) === undefined;
      if (isCredit || NO_INVOICE.test(line)) return [];
      const numbers = invoiceNumbersIn(line).filter((number) => !NO_INVOICE_NUMBER.test(number));
      const facts = {
        ...amounts,
        date: days[index],
        truckHint: PLATE.exec(line)?.[0].replace(/\s+/g, ' '),
        registrationNameHint: COMPANY.exec(line)?.[0].replace(/\s+/g, ' ').trim(),
        ...(numbers.length > 1 && { sharesAmount: true as const }),
      };
      return numbers.map((invoiceNumber) => ({ rowIndex: index + 1, invoiceNumber, ...facts }));
    }),
  );
}

/** The first line of each number, in any letter case. */
export function uniqueStatementLines(lines: readonly CustomerStatementLine[]): readonly CustomerStatementLine[] {
  const first = new Map<string, CustomerStatementLine>();
  for (const line of lines) {
    const number = line.invoiceNumber.toLowerCase();
    if (!first.has(number)) first.set(number, line);
  }
  return [...first.values()];
}
